import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { texts } from '@/lib/schema';
import { LOGGED_USERS_TABLE } from '../../tables';
import { json } from '../jsonColumn';

/**
 * The signed-in user of a workspace. The login token is kept in the encrypted key-value store: the column `token` stays
 * empty and has no property, so that a copied record can't fill it.
 */
export class User extends Model {
	static override table = LOGGED_USERS_TABLE;

	@field('username') username?: string | null;
	@field('name') name?: string | null;
	@field('language') language?: string | null;
	@field('status') status?: string | null;
	@field('statusText') statusText?: string | null;
	@json('roles', texts) roles?: readonly string[] | null;
	@field('show_message_in_main_thread') showMessageInMainThread?: boolean | null;
	@field('avatar_etag') avatarETag?: string | null;
	@field('is_from_webview') isFromWebView?: boolean | null;
	@field('enable_message_parser_early_adoption') enableMessageParserEarlyAdoption?: boolean | null;
	@field('nickname') nickname?: string | null;
	@field('bio') bio?: string | null;
	@field('require_password_change') requirePasswordChange?: boolean | null;
}
