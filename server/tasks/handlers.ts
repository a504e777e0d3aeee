import { taskRows } from '@/api/operations/tasks'
import { text } from '../arguments'
import { answer } from '../handler'
import { levels } from '../roles/levels'

export const tasks = answer(taskRows, {
  getLevelList: () => ({ dataList: levels }),

  doSevenTask: ({ taskType }, { database, account }) =>
    void database.run('insert or ignore into doneTasks values (?, ?, ?)', account.id, text(taskType, 20), Date.now()),
})
