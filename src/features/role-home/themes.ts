import type { homeSkins } from './skins'

/** How the profile stands on a home: above the picture of the header, or on a card of its own below. */
export type ProfileLayout =
  'default' | 'glass-card' | 'avatar-overlap' | 'bottom-sheet' | 'avatar-right' | 'avatar-center'

interface LayoutPreset {
  profile: ProfileLayout
  /** In rpx, from the top of the screen. */
  headerHeight: number
  /** The profile stands on the header itself. */
  isProfileInHeader?: boolean
  bondTitle?: string
  badgeActionText?: string
}

export const ROLE_HOME_LAYOUT_PRESETS = {
  system: { profile: 'default', headerHeight: 456 },
  theme1: { profile: 'glass-card', headerHeight: 888, isProfileInHeader: true },
  theme2: { profile: 'avatar-overlap', headerHeight: 548, bondTitle: '亲友羁绊', badgeActionText: '成就见证' },
  theme3: { profile: 'bottom-sheet', headerHeight: 900, isProfileInHeader: true },
  theme4: { profile: 'avatar-right', headerHeight: 496 },
  theme5: {
    profile: 'avatar-center',
    headerHeight: 888,
    isProfileInHeader: true,
    bondTitle: '亲友羁绊',
    badgeActionText: '成就见证',
  },
} satisfies Record<string, LayoutPreset>

interface RoleHomeTheme {
  name: string
  /** Without one the home follows the app's theme. */
  tone: 'dark' | 'light' | ''
  layoutKey: keyof typeof ROLE_HOME_LAYOUT_PRESETS
  skinKey: keyof typeof homeSkins
  /** The picture of the header, until the role has one of its own. */
  headerBackground?: string
  /** Drawn over the header's lower edge. */
  decoration?: string
  /** Snow lies on the profile. */
  showProfileSnow?: boolean
}

/** What a home may be dressed in, by the code of the item that its role wears. */
export const ROLE_HOME_THEMES = {
  system: { name: '', tone: '', layoutKey: 'system', skinKey: 'system' },
  overlay: {
    name: '银河微光',
    tone: 'light',
    layoutKey: 'theme3',
    skinKey: 'silver',
    headerBackground: '/static/my/theme/role-home-overlay-header.png',
  },
  banner: {
    name: '星云漫游',
    tone: 'dark',
    layoutKey: 'theme4',
    skinKey: 'cloud',
    headerBackground: '/static/my/theme/role-home-banner-header.png',
  },
  daylight: {
    name: '月下星尘',
    tone: 'light',
    layoutKey: 'theme2',
    skinKey: 'starlight',
    headerBackground: '/static/my/theme/role-home-daylight-header.png',
  },
  glass: {
    name: '星海回响',
    tone: 'dark',
    layoutKey: 'theme1',
    skinKey: 'galaxy',
    headerBackground: '/static/my/theme/theme-galaxy-header.png',
  },
  spotlight: {
    name: '紫夜流光',
    tone: 'dark',
    layoutKey: 'theme5',
    skinKey: 'violet',
    headerBackground: '/static/my/theme/role-home-spotlight-header.png',
  },
  'daylight-ice': {
    name: '冰雪',
    tone: 'light',
    layoutKey: 'theme2',
    skinKey: 'ice',
    showProfileSnow: true,
    headerBackground: '/static/my/theme/role-home-theme2-ice-header.png',
    decoration: '/static/my/theme/role-home-daylight-ice-header-decoration.png',
  },
  'daylight-cyber': {
    name: '赛博科技',
    tone: 'dark',
    layoutKey: 'theme2',
    skinKey: 'cyber',
    headerBackground: '/static/my/theme/role-home-daylight-cyber-header.png',
  },
  'daylight-rose': {
    name: '哥特风玫瑰',
    tone: 'dark',
    layoutKey: 'theme2',
    skinKey: 'rose',
    headerBackground: '/static/my/theme/role-home-daylight-rose-header.png',
    decoration: '/static/my/theme/role-home-daylight-rose-header-decoration.png',
  },
  'daylight-flower': {
    name: '梦幻花海',
    tone: 'light',
    layoutKey: 'theme2',
    skinKey: 'flower',
    headerBackground: '/static/my/theme/role-home-daylight-flower-header-overlay.png',
  },
} satisfies Record<string, RoleHomeTheme>

export type ThemeCode = keyof typeof ROLE_HOME_THEMES

export const ROLE_HOME_THEME_CODES = Object.keys(ROLE_HOME_THEMES) as ThemeCode[]

/** The code that an item names, under whichever of its fields; "system" when none is a theme's. */
export function normalizeRoleHomeThemeCode(value: unknown): ThemeCode {
  const { animationName, animalName, code } = (typeof value === 'object' && value ? value : { code: value }) as Record<
    string,
    unknown
  >
  const known = [animationName, animalName, code]
    .map(name => (typeof name === 'string' ? name.trim() : ''))
    .find(name => Object.hasOwn(ROLE_HOME_THEMES, name))
  return (known as ThemeCode | undefined) ?? 'system'
}

export function resolveRoleHomeTheme(value: unknown) {
  const code = normalizeRoleHomeThemeCode(value)
  const theme: RoleHomeTheme = ROLE_HOME_THEMES[code]
  const layout: LayoutPreset = ROLE_HOME_LAYOUT_PRESETS[theme.layoutKey]
  return { code, ...theme, ...layout }
}

export type ResolvedTheme = ReturnType<typeof resolveRoleHomeTheme>
