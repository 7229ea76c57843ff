/*
 * Gives typed access to a row of the custom emojis table. `aliases` is a whole list in one JSON
 * column, described by `texts`; the others are single values.
 */
import { Model } from '@nozbe/watermelondb';
import { date, field } from '@nozbe/watermelondb/decorators';
import { texts } from '@/lib/schema';
import { CUSTOM_EMOJIS_TABLE } from '../../tables';
import { json } from '../jsonColumn';

export class CustomEmoji extends Model {
	static override table = CUSTOM_EMOJIS_TABLE;

	@field('name') name?: string | null;
	@json('aliases', texts) aliases?: readonly string[] | null;
	@field('extension') extension!: string;
	@date('_updated_at') _updatedAt!: Date;
}
