import { createPrompt } from '@/core/prompts/prompt'

interface SignatureQuestion {
  /** Who signs so; its friends can be mentioned. */
  roleId: string
  signature?: string
  /** The user goes on writing when it fails. */
  save: (signature: string) => Promise<unknown>
}

export const signatureEdit = createPrompt<SignatureQuestion>()
/** Lets the user change the signature of a role. */
export const editSignature = (question: SignatureQuestion) => signatureEdit.raise(question)
