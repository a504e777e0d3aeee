/** A work of fiction in the public domain with its planet and the characters that people may play. */
export interface Work {
  name: string
  planet: { name: string; descr: string; notice: string }
  /** By the name of the character's portrait. */
  characters: Record<string, { name: string; descr: string }>
}
