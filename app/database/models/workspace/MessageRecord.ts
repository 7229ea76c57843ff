/*
 * Declares the columns that `Message`, `Thread` and `ThreadMessage` have in common, so that their
 * tables must all provide them. Structured values pass through `json` with a schema from `values`,
 * and `asPlain` turns a row into an ordinary object. The class names no table and no room: each
 * subclass sets its own, because the column that leads to the room is `rid` in two of them and
 * `subscription_id` in the third.
 */
import { Model } from '@nozbe/watermelondb';
import { date, field } from '@nozbe/watermelondb/decorators';
import * as v from 'valibot';
import { texts } from '@/lib/schema';
import { type ColumnValues, columnValues } from '../columns';
import { json } from '../jsonColumn';
import {
	type Attachment,
	attachment,
	type EncryptedContent,
	encryptedContent,
	type MentionedChannel,
	mentionedChannel,
	type Node,
	node,
	type Person,
	person,
	type Reaction,
	reaction,
	type Translation,
	translation,
	type UrlPreview,
	urlPreview
} from '../values';

/** What a message holds wherever it is kept: in its room, at the head of a thread or among a thread's replies. */
export abstract class MessageRecord extends Model {
	@field('msg') msg?: string | null;
	@field('t') t?: string | null;
	@date('ts') ts!: Date;
	@json('u', person) u?: Person | null;
	@field('alias') alias?: string | null;
	/**
	 * A flag in a JSON column, unlike `groupable` or `pinned`, so it needs `json` to come back as
	 * a boolean.
	 */
	@json('parse_urls', v.boolean()) parseUrls?: boolean | null;
	@field('groupable') groupable?: boolean | null;
	@field('avatar') avatar?: string | null;
	@field('emoji') emoji?: string | null;
	@json('attachments', v.array(attachment)) attachments?: readonly Attachment[] | null;
	@json('urls', v.array(urlPreview)) urls?: readonly UrlPreview[] | null;
	@date('_updated_at') _updatedAt!: Date;
	@field('status') status?: number | null;
	@field('pinned') pinned?: boolean | null;
	@field('starred') starred?: boolean | null;
	/**
	 * With `partial` no key is required: `{}` fits here, while `u` demands an `_id`. Readers must
	 * expect an editor without one.
	 */
	@json('edited_by', v.partial(person)) editedBy?: Partial<Person> | null;
	@json('reactions', v.array(reaction)) reactions?: readonly Reaction[] | null;
	@field('role') role?: string | null;
	@field('drid') drid?: string | null;
	@field('dcount') dcount?: number | null;
	@date('dlm') dlm?: Date | null;
	@field('tcount') tcount?: number | null;
	@date('tlm') tlm?: Date | null;
	@json('replies', texts) replies?: readonly string[] | null;
	@json('mentions', v.array(person)) mentions?: readonly Person[] | null;
	@json('channels', v.array(mentionedChannel)) channels?: readonly MentionedChannel[] | null;
	@field('unread') unread?: boolean | null;
	@field('auto_translate') autoTranslate?: boolean | null;
	/**
	 * A list of entries with `language` and `value`, whereas the `translations` of an attachment
	 * are a record keyed by language.
	 */
	@json('translations', v.array(translation)) translations?: readonly Translation[] | null;
	@field('e2e') e2e?: string | null;
	@json('content', encryptedContent) content?: EncryptedContent | null;
	@json('blocks', v.array(node)) blocks?: readonly Node[] | null;

	/** What the row holds at this moment. */
	asPlain(): { id: string } & ColumnValues<this> {
		return { id: this.id, ...columnValues(this) };
	}
}
