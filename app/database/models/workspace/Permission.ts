import { Model } from '@nozbe/watermelondb';
import { date } from '@nozbe/watermelondb/decorators';
import { texts } from '@/lib/schema';
import { PERMISSIONS_TABLE } from '../../tables';
import { json } from '../jsonColumn';

/** The row's id is the name of the permission. */
export class Permission extends Model {
	static override table = PERMISSIONS_TABLE;

	@json('roles', texts) roles?: readonly string[] | null;
	@date('_updated_at') _updatedAt?: Date | null;
}
