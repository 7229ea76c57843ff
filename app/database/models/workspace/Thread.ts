import { associations, type Relation } from '@nozbe/watermelondb';
import { field, relation } from '@nozbe/watermelondb/decorators';
import { SUBSCRIPTIONS_TABLE, THREADS_TABLE } from '../../tables';
import { MessageRecord } from './MessageRecord';
import type { Subscription } from './Subscription';

/** The message that a thread hangs on. It shares its id with the room's copy. */
export class Thread extends MessageRecord {
	static override table = THREADS_TABLE;

	static override associations = associations([SUBSCRIPTIONS_TABLE, { type: 'belongs_to', key: 'rid' }]);

	/** The room. */
	@relation(SUBSCRIPTIONS_TABLE, 'rid') subscription!: Relation<Subscription>;
	@field('tmid') tmid?: string | null;
	@field('draft_message') draftMessage?: string | null;
}
