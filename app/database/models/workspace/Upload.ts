import { associations, Model, type Relation } from '@nozbe/watermelondb';
import { field, relation } from '@nozbe/watermelondb/decorators';
import { SUBSCRIPTIONS_TABLE, UPLOADS_TABLE } from '../../tables';
import type { Subscription } from './Subscription';

/** A file on its way to a room, or one that didn't get there. */
export class Upload extends Model {
	static override table = UPLOADS_TABLE;

	static override associations = associations([SUBSCRIPTIONS_TABLE, { type: 'belongs_to', key: 'rid' }]);

	@relation(SUBSCRIPTIONS_TABLE, 'rid') subscription!: Relation<Subscription>;
	@field('path') path?: string | null;
	@field('name') name?: string | null;
	@field('tmid') tmid?: string | null;
	@field('description') description?: string | null;
	@field('size') size!: number;
	@field('type') type?: string | null;
	@field('store') store?: string | null;
	@field('progress') progress!: number;
	@field('error') error!: boolean;

	/** What a new attempt needs to know of the file. */
	asPlain() {
		const { id, path, name, tmid, description, size, type, store } = this;
		const rid: string = this.subscription.id;
		return { id, rid, path, name, tmid, description, size, type, store };
	}
}
