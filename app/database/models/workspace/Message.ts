/*
 * Adds to the shared message columns what only the room's copy has: the link to its room, three
 * thread columns, the parsed text and a comment. `asPlain` builds on the parent's version and puts
 * in the room's id.
 */
import { associations, type Relation } from '@nozbe/watermelondb';
import { field, relation } from '@nozbe/watermelondb/decorators';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '../../tables';
import type { ColumnValues } from '../columns';
import { json } from '../jsonColumn';
import { type Node, parsedText } from '../values';
import { MessageRecord } from './MessageRecord';
import type { Subscription } from './Subscription';

/** A message as its room shows it. */
export class Message extends MessageRecord {
	static override table = MESSAGES_TABLE;

	static override associations = associations([SUBSCRIPTIONS_TABLE, { type: 'belongs_to', key: 'rid' }]);

	/** The room. */
	@relation(SUBSCRIPTIONS_TABLE, 'rid') subscription!: Relation<Subscription>;
	@field('tmid') tmid?: string | null;
	@field('tmsg') tmsg?: string | null;
	@field('tshow') tshow?: boolean | null;
	@json('md', parsedText) md?: readonly Node[] | null;
	@field('comment') comment?: string | null;

	override asPlain(): { id: string; rid: string } & ColumnValues<this> {
		// The relation's id is read from this row's own `rid` column, so the room is not loaded
		// and the call stays synchronous.
		return { ...super.asPlain(), rid: this.subscription.id };
	}
}
