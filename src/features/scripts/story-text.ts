import { h, type FunctionalComponent } from 'vue'
import { RichText } from '@/components/text/rich-text'

/** Draws what stands in brackets, also over several tags: how something is said, or what is done meanwhile. */
function directions() {
  let isInside = false
  return (words: string) =>
    words.split(/(?=[[【])|(?<=[\]】])/).map(part => {
      isInside ||= /^[[【]/.test(part)
      const drawn = isInside ? h('i', { class: 'stage-direction' }, part) : part
      if (/[\]】]$/.test(part)) isInside = false
      return drawn
    })
}

/** A line of a script, or the part of it that has been typed. */
export const StoryText: FunctionalComponent<{ text: string; typed?: number }> = ({ text, typed }) =>
  h(RichText, { markup: text, typed, wordsOnly: true, say: directions() })
StoryText.props = ['text', 'typed']
