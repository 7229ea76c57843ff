import { openLab } from './pages';
import { measureOpenRoom } from './openRoom';
async function main() {
	const lab = await openLab(process.argv[2] ?? 'dist/web');
	try { await measureOpenRoom(lab, 7); } finally { await lab.close(); }
}
main().catch(e => { console.error(e); process.exit(1); });
