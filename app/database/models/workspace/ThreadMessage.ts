import { associations, type Relation } from '@nozbe/watermelondb';
import { field, relation } from '@nozbe/watermelondb/decorators';
import { SUBSCRIPTIONS_TABLE, THREAD_MESSAGES_TABLE } from '../../tables';
import { MessageRecord } from './MessageRecord';
import type { Subscription } from './Subscription';

/** A reply as its thread shows it. `rid` is the thread; `subscription` is the room. */
export class ThreadMessage extends MessageRecord {
	static override table = THREAD_MESSAGES_TABLE;

	static override associations = associations([SUBSCRIPTIONS_TABLE, { type: 'belongs_to', key: 'subscription_id' }]);

	/** The room. */
	@relation(SUBSCRIPTIONS_TABLE, 'subscription_id') subscription!: Relation<Subscription>;
	@field('rid') rid!: string;
}
