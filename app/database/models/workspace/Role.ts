/*
 * Gives typed access to a role's row, whose one declared column is `description`.
 */
import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { ROLES_TABLE } from '../../tables';

export class Role extends Model {
	static override table = ROLES_TABLE;

	@field('description') description?: string | null;
}
