/*
 * Gives typed access to a row of the frequently used emojis table, in which only `content` and
 * `extension` are declared nullable.
 */
import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { FREQUENTLY_USED_EMOJIS_TABLE } from '../../tables';

export class FrequentlyUsedEmoji extends Model {
	static override table = FREQUENTLY_USED_EMOJIS_TABLE;

	@field('content') content?: string | null;
	@field('extension') extension?: string | null;
	@field('is_custom') isCustom!: boolean;
	@field('count') count!: number;
}
