import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { PAGE } from '@/host/page-stack'
import CExperienceInfo from './c-experience-info.vue'

it('fetches the pictures of a new level while it tells what was gained', () => {
  const info = { experience: 20, isUpgrade: '1', levelFrom: 4, levelTo: 5 } as const
  const global = { provide: { [PAGE as symbol]: { backRequests: [] } } }
  const news = mount(CExperienceInfo, { props: { visible: true, info }, global })
  expect(news.find('[role=status]').text()).toBe('角色经验+20')
  expect(news.find('.celebration.prepared .crown').attributes('src')).toContain('icon_upgrade')
})
