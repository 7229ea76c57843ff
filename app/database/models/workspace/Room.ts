import { Model } from '@nozbe/watermelondb';
import { field } from '@nozbe/watermelondb/decorators';
import { ROOMS_TABLE } from '../../tables';
import { json } from '../jsonColumn';
import type { CustomFields, Person, Visitor } from '../values';

/** What the server told of a room before the user's subscription to it arrived. The row's id is the room's id. */
export class Room extends Model {
	static override table = ROOMS_TABLE;

	@json('custom_fields') customFields?: CustomFields | null;
	@field('broadcast') broadcast!: boolean;
	@field('encrypted') encrypted!: boolean;
	@field('e2e_key_id') e2eKeyId?: string | null;
	@field('ro') ro!: boolean;
	@json('v') v?: Visitor | null;
	@json('served_by') servedBy?: Person | null;
	@field('department_id') departmentId?: string | null;
	@json('livechat_data') livechatData?: CustomFields | null;
	@json('tags') tags?: readonly string[] | null;
	@field('avatar_etag') avatarETag?: string | null;
}
