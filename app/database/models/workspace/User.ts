/*
 * Gives typed access to a row of the users table, where `_id` is a column of its own beside the
 * row's id.
 */
import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { USERS_TABLE } from '../../tables';

/** Somebody else in the workspace. */
export class User extends Model {
	static override table = USERS_TABLE;

	@field('_id') _id!: string;
	@field('name') name?: string | null;
	@field('username') username!: string;
	@field('avatar_etag') avatarETag?: string | null;
}
