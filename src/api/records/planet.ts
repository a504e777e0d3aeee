export interface Planet {
  id: string
  name: string
  icon: string
  descr: string
  headBg: string
  notice: string
  heat: number
  postCount: number
  userCount: number
  isNewUserPlanet: 0 | 1
  roleIds: string[]
  postTypeList: PostType[]
}

/** An area of a planet. */
export interface PostType {
  id: string
  type: number
  name: string
}

export interface Topic {
  id: string
  topic: string
}
