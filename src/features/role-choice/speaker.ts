import { inject, provide, type InjectionKey } from 'vue'
import type { UserRole } from '@/api/records/role'
import { useUserStore } from '@/stores/user'

const speaker: InjectionKey<() => UserRole> = Symbol('speaker')

/** In set-up of a page on which another of the user's roles may act than the current one: all its parts follow. */
export const provideSpeaker = (role: () => UserRole) => provide(speaker, role)

/** In set-up of whatever acts or shows what the user has done: the role that does it on this page. */
export const useSpeaker = () => inject(speaker, () => () => useUserStore().userRole, true)
