/*
 * Gives typed access to a row of the slash commands table. Each declared column may be null, so
 * readers have to handle a missing text, flag or app id.
 */
import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { SLASH_COMMANDS_TABLE } from '../../tables';

/** The row's id is the command's word, without the slash. */
export class SlashCommand extends Model {
	static override table = SLASH_COMMANDS_TABLE;

	@field('params') params?: string | null;
	@field('description') description?: string | null;
	@field('client_only') clientOnly?: boolean | null;
	@field('provides_preview') providesPreview?: boolean | null;
	@field('app_id') appId?: string | null;
}
