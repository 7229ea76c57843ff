import { associations, Model, type Relation } from '@nozbe/watermelondb';
import { date, field, relation } from '@nozbe/watermelondb/decorators';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '../../tables';
import { type ColumnValues, columnValues, json } from '../columns';
import type {
	Attachment,
	EncryptedContent,
	MentionedChannel,
	Node,
	Person,
	Reaction,
	Translation,
	UrlPreview
} from '../values';
import type { Subscription } from './Subscription';

/** A message as its room shows it. */
export class Message extends Model {
	static override table = MESSAGES_TABLE;

	static override associations = associations([SUBSCRIPTIONS_TABLE, { type: 'belongs_to', key: 'rid' }]);

	/** The room. */
	@relation(SUBSCRIPTIONS_TABLE, 'rid') subscription!: Relation<Subscription>;
	@field('msg') msg?: string | null;
	@field('t') t?: string | null;
	@date('ts') ts!: Date;
	@json('u') u?: Person | null;
	@field('alias') alias!: string;
	@json('parse_urls') parseUrls?: boolean | null;
	@field('groupable') groupable?: boolean | null;
	@field('avatar') avatar?: string | null;
	@field('emoji') emoji?: string | null;
	@json('attachments') attachments?: readonly Attachment[] | null;
	@json('urls') urls?: readonly UrlPreview[] | null;
	@date('_updated_at') _updatedAt!: Date;
	@field('status') status?: number | null;
	@field('pinned') pinned?: boolean | null;
	@field('starred') starred?: boolean | null;
	@json('edited_by') editedBy?: Partial<Person> | null;
	@json('reactions') reactions?: readonly Reaction[] | null;
	@field('role') role?: string | null;
	@field('drid') drid?: string | null;
	@field('dcount') dcount?: number | null;
	@date('dlm') dlm?: Date | null;
	@field('tmid') tmid?: string | null;
	@field('tcount') tcount?: number | null;
	@date('tlm') tlm?: Date | null;
	@json('replies') replies?: readonly string[] | null;
	@json('mentions') mentions?: readonly Person[] | null;
	@json('channels') channels?: readonly MentionedChannel[] | null;
	@field('unread') unread?: boolean | null;
	@field('auto_translate') autoTranslate?: boolean | null;
	@json('translations') translations?: readonly Translation[] | null;
	@field('tmsg') tmsg?: string | null;
	@json('blocks') blocks?: readonly Node[] | null;
	@field('e2e') e2e?: string | null;
	@field('tshow') tshow?: boolean | null;
	@json('md') md?: readonly Node[] | null;
	@json('content') content?: EncryptedContent | null;
	@field('comment') comment?: string | null;

	/** What the row holds at this moment. */
	asPlain(): { id: string; rid: string } & ColumnValues<this> {
		return { id: this.id, rid: this.subscription.id, ...columnValues(this) };
	}
}
