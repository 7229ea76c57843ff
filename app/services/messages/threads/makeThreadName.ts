import { spokenTextOf } from '@/ui-kit/pieces';

interface ThreadHead {
	readonly msg?: string | null;
	readonly attachments?: readonly { readonly title?: string }[] | null;
	readonly blocks?: readonly object[] | null;
}

/** A thread is called by how it begins. */
export const makeThreadName = ({ msg, attachments, blocks }: ThreadHead): string | undefined =>
	msg || attachments?.[0]?.title || spokenTextOf(blocks ?? []) || undefined;
