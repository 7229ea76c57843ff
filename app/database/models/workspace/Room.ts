import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { texts } from '@/lib/schema';
import { ROOMS_TABLE } from '../../tables';
import { json } from '../jsonColumn';
import { type CustomFields, customFields, type Person, person, type Visitor, visitor } from '../values';

/** What the server told of a room before the user's subscription to it arrived. The row's id is the room's id. */
export class Room extends Model {
	static override table = ROOMS_TABLE;

	@json('custom_fields', customFields) customFields?: CustomFields | null;
	@field('broadcast') broadcast!: boolean;
	@field('encrypted') encrypted!: boolean;
	@field('e2e_key_id') e2eKeyId?: string | null;
	@field('ro') ro!: boolean;
	@json('v', visitor) v?: Visitor | null;
	@json('served_by', person) servedBy?: Person | null;
	@field('department_id') departmentId?: string | null;
	@json('livechat_data', customFields) livechatData?: CustomFields | null;
	@json('tags', texts) tags?: readonly string[] | null;
	@field('avatar_etag') avatarETag?: string | null;
}
