/** What the user has said so far, by the keys under which it is sent. Of what was picked it holds the id. */
export type Answers = Record<string, string>

export interface Option {
  id: string
  name: string
}

/** A question of an application that fits on one page. */
export interface Question {
  key: string
  label: string
  placeholder?: string
  /** In characters. */
  longest?: number
  /** Else one line of text. */
  control?: 'digits' | 'long' | 'switch' | 'options' | 'row'
  /** To pick from: in a sheet, or side by side, where one is chosen from the start. Nothing when it is too early. */
  options?: (answers: Answers) => Promise<Option[] | undefined>
  /** What a new pick takes back. */
  clears?: string
}

/** What the operators ask for, in the order in which the user is told of it, and how much of it at least. */
export type Demand = [key: string, lack: string, shortest?: number]

export const lackOf = (answers: Answers, demands: Demand[]) =>
  demands.find(([key, , shortest = 1]) => (answers[key] ?? '').length < shortest)?.[1]
