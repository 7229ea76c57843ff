/*
 * Puts the families of routes and methods, each defined in a module of its own, into one list in a
 * fixed order. Importing this module loads those modules first, so their top-level code has run by
 * the time the list exists. The list holds the family objects themselves, not copies, and nothing
 * here merges them or checks whether two of them claim the same route.
 */
import type { Family } from '../server/family';
import { administration } from './administration';
import { apps } from './apps';
import { avatars } from './avatars';
import { calls } from './calls';
import { commands } from './commands';
import { conferences } from './conferences';
import { customerPages } from './customerPages';
import { emoji } from './emoji';
import { encryption } from './encryption';
import { externalLogin } from './externalLogin';
import { files } from './files';
import { history } from './history';
import { info } from './info';
import { inviteLinks } from './inviteLinks';
import { login } from './login';
import { mail } from './mail';
import { meetings } from './meetings';
import { membership } from './membership';
import { messageLists } from './messageLists';
import { messages } from './messages';
import { omnichannel } from './omnichannel';
import { pages } from './pages';
import { people } from './people';
import { presence } from './presence';
import { profile } from './profile';
import { push } from './push';
import { registration } from './registration';
import { roles } from './roles';
import { roomCreation } from './roomCreation';
import { roomSettings } from './roomSettings';
import { roomStreams } from './roomStreams';
import { rooms } from './rooms';
import { search } from './search';
import { settings } from './settings';
import { subscriptions } from './subscriptions';
import { teams } from './teams';
import { translation } from './translation';

/**
 * A new family needs both its import above and an entry here. `readonly` is kept by the compiler
 * alone: the array isn't frozen at run time.
 */
export const families: readonly Family[] = [
	info,
	settings,
	login,
	externalLogin,
	people,
	registration,
	mail,
	profile,
	presence,
	roles,
	emoji,
	commands,
	apps,
	rooms,
	roomStreams,
	history,
	messages,
	translation,
	files,
	encryption,
	calls,
	conferences,
	meetings,
	subscriptions,
	roomCreation,
	membership,
	inviteLinks,
	messageLists,
	roomSettings,
	search,
	teams,
	omnichannel,
	customerPages,
	push,
	avatars,
	pages,
	administration
];
