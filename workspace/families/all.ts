import type { Family } from '../server/family';
import { avatars } from './avatars';
import { commands } from './commands';
import { emoji } from './emoji';
import { info } from './info';
import { login } from './login';
import { people } from './people';
import { presence } from './presence';
import { profile } from './profile';
import { push } from './push';
import { roles } from './roles';
import { rooms } from './rooms';
import { settings } from './settings';

export const families: readonly Family[] = [
	info,
	settings,
	login,
	people,
	profile,
	presence,
	roles,
	emoji,
	commands,
	rooms,
	push,
	avatars
];
