/** The workspace whose people, pictures and emoji the stories show. `npm run catalogue` runs it beside them. */
export const DEMO_WORKSPACE = process.env.EXPO_PUBLIC_CATALOGUE_WORKSPACE || 'http://localhost:3000';

/** The user whose client the stories show, and the author of many of their messages. */
export const BOT = { username: 'sorvel.bot', name: 'Sorvel Bot' };

type Sample =
	'beam-test.mp4' | 'bracket-drafts.png' | 'manual.pdf' | 'night-ride.jpg' | 'poster.jpg' | 'voice.mp3' | 'wheel.gif';

/** Where the workspace has this file of `workspace/media`. */
export const pathOfFile = (name: Sample): string => `/file-upload/${name}/${name}`;

export const addressOfFile = (name: Sample): string => DEMO_WORKSPACE + pathOfFile(name);
