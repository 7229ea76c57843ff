/*
 * Opens a workspace's database from a file name and gives its tables their types. The interface
 * tells the compiler which class the rows of a table have, while the schema, the migrations and
 * the list of classes do the work at run time.
 */
import { CustomEmoji } from './models/workspace/CustomEmoji';
import { FrequentlyUsedEmoji } from './models/workspace/FrequentlyUsedEmoji';
import { Message } from './models/workspace/Message';
import { Permission } from './models/workspace/Permission';
import { Role } from './models/workspace/Role';
import { Room } from './models/workspace/Room';
import { Setting } from './models/workspace/Setting';
import { SlashCommand } from './models/workspace/SlashCommand';
import { Subscription } from './models/workspace/Subscription';
import { Thread } from './models/workspace/Thread';
import { ThreadMessage } from './models/workspace/ThreadMessage';
import { Upload } from './models/workspace/Upload';
import { User } from './models/workspace/User';
import { openDatabase, type TypedDatabase } from './openDatabase';
import { workspaceMigrations } from './schema/workspaceMigrations';
import { workspaceSchema } from './schema/workspaceSchema';

/**
 * Keys are the texts of the constants in tables.ts. Types are gone at run time, so a model named
 * here has to stand in modelClasses too.
 */
interface Tables {
	subscriptions: Subscription;
	rooms: Room;
	messages: Message;
	threads: Thread;
	thread_messages: ThreadMessage;
	custom_emojis: CustomEmoji;
	frequently_used_emojis: FrequentlyUsedEmoji;
	uploads: Upload;
	settings: Setting;
	roles: Role;
	permissions: Permission;
	slash_commands: SlashCommand;
	/**
	 * The signed-in user is in another table of this name, in the servers database.
	 */
	users: User;
}

export type WorkspaceDatabase = TypedDatabase<Tables>;

/**
 * WatermelonDB needs migrations that reach the schema's version, so the two change together.
 */
export function openWorkspaceDatabase(fileName: string): WorkspaceDatabase {
	return openDatabase<Tables>({
		fileName,
		schema: workspaceSchema,
		migrations: workspaceMigrations,
		modelClasses: [
			Subscription,
			Room,
			Message,
			Thread,
			ThreadMessage,
			CustomEmoji,
			FrequentlyUsedEmoji,
			Upload,
			Setting,
			Role,
			Permission,
			SlashCommand,
			User
		]
	});
}
