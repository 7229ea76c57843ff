/** The workspace whose people, pictures and emoji the stories of components show. Whoever asks gets them. */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { authorOf } from './records/rooms';
import { describeSample, named } from './records/seeding';
import { startWorkspace, type Workspace } from './startWorkspace';

const EMOJI = { troll: '#f5455c', dancefloor: '#7e22ce', spark_ship: '#1d74f5', comet_ship: '#0f766e' };

export async function startCatalogueWorkspace(port?: number): Promise<Workspace> {
	const workspace = await startWorkspace({ port, settings: { FileUpload_ProtectFiles: false } });
	const { records } = workspace;
	for (const [name, colour] of Object.entries(EMOJI)) records.emoji.add(name, [], colour);

	const owner = named(records, 'alice');
	const rid = records.rooms.of(owner)[0]?._id ?? '';
	// Each at an address that is known beforehand: `/file-upload/wheel.gif/wheel.gif`.
	for (const name of readdirSync(join(__dirname, 'media'))) {
		records.files.add({ ...describeSample(name), _id: name, rid, u: authorOf(owner) });
	}
	// Of whose message a story's banner tells.
	records.rooms.add([owner], { _id: 'rid-1', t: 'c', name: 'general' });
	return workspace;
}
