/** The slash commands that the workspace knows. */
import { type Family, signedIn } from '../server/family';

const COMMANDS = [
	{ command: 'help', params: '', description: 'Show the keyboard shortcuts' },
	{ command: 'invite', params: '@username', description: 'Invite one user to join this channel' },
	{ command: 'join', params: '#channel', description: 'Join the given channel' },
	{ command: 'kick', params: '@username', description: 'Remove someone from the room' },
	{ command: 'leave', params: '', description: 'Leave the current channel' },
	{ command: 'me', params: 'your_message', description: 'Displays action text' },
	{ command: 'msg', params: '@username message', description: 'Direct message someone' },
	{ command: 'shrug', params: 'your_message', description: 'Displays ¯\\_(ツ)_/¯ after your message' },
	{ command: 'status', params: 'your_message', description: 'Set your status message' },
	{ command: 'topic', params: 'your_message', description: 'Set the topic' }
].map(command => ({ ...command, clientOnly: false, providesPreview: false }));

export const commands: Family = {
	rest: {
		'GET commands.list': signedIn(() => ({
			commands: COMMANDS,
			offset: 0,
			count: COMMANDS.length,
			total: COMMANDS.length
		}))
	}
};
