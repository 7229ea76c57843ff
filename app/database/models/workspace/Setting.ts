import { Model } from '@nozbe/watermelondb';
import { date, field } from '@nozbe/watermelondb/decorators';
import * as v from 'valibot';
import { SETTINGS_TABLE } from '../../tables';
import { json } from '../jsonColumn';

/** A public setting of the workspace. Its value is in the one column that fits its type. */
export class Setting extends Model {
	static override table = SETTINGS_TABLE;

	@field('value_as_string') valueAsString?: string | null;
	@field('value_as_boolean') valueAsBoolean?: boolean | null;
	@field('value_as_number') valueAsNumber?: number | null;
	@json('value_as_array', v.array(v.unknown())) valueAsArray?: readonly unknown[] | null;
	@date('_updated_at') _updatedAt?: Date | null;
}
