/*
 * Maps a row of the servers table to an object whose properties each read and write one column.
 * Plain values go through `field`, moments through `date`, which stores them as milliseconds, and
 * the one structured value through `json` with its schema. Nothing is computed here, and as in any
 * WatermelonDB model, properties may be assigned only while a row is being created or updated in a
 * writer.
 */
import { Model } from '@nozbe/watermelondb';
import { date, field } from '@nozbe/watermelondb/decorators';
import { type SupportedVersionsDocument, supportedVersionsDocument } from '@/lib/supportedVersions';
import { SERVERS_TABLE } from '../../tables';
import { json } from '../jsonColumn';

/** A known workspace. The row's id is its address. */
export class Server extends Model {
	static override table = SERVERS_TABLE;

	@field('name') name?: string | null;
	@field('icon_url') iconURL?: string | null;
	@field('use_real_name') useRealName?: boolean | null;
	@field('file_upload_media_type_white_list') FileUpload_MediaTypeWhiteList?: string | null;
	@field('file_upload_max_file_size') FileUpload_MaxFileSize?: number | null;
	@date('rooms_updated_at') roomsUpdatedAt?: Date | null;
	@field('version') version?: string | null;
	@date('last_local_authenticated_session') lastLocalAuthenticatedSession?: Date | null;
	@field('auto_lock') autoLock?: boolean | null;
	@field('auto_lock_time') autoLockTime?: number | null;
	@field('biometry') biometry?: boolean | null;
	@field('unique_id') uniqueID?: string | null;
	@field('e2e_enable') E2E_Enable?: boolean | null;
	/**
	 * The schema handed to the decorator and the declared type describe the same document, so they
	 * have to change together.
	 */
	@json('supported_versions', supportedVersionsDocument) supportedVersions?: SupportedVersionsDocument | null;
	@date('supported_versions_warning_at') supportedVersionsWarningAt?: Date | null;
	@date('supported_versions_updated_at') supportedVersionsUpdatedAt?: Date | null;
}
