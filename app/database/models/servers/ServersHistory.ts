import { Model } from '@nozbe/watermelondb';
import { date, field, readonly } from '@nozbe/watermelondb/decorators';
import { SERVERS_HISTORY_TABLE } from '../../tables';

/** An address used before, with the user who last signed in there. */
export class ServersHistory extends Model {
	static override table = SERVERS_HISTORY_TABLE;

	@field('url') url!: string;
	@field('username') username?: string | null;
	@readonly @date('updated_at') readonly updatedAt!: Date;
	@field('icon_url') iconURL?: string | null;
}
