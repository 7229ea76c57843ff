import { spawn } from 'node:child_process';
import { resolve } from 'node:path';

export const projectFolder = resolve(__dirname, '..');
export const webFolder = resolve(projectFolder, 'dist/web');
export const catalogueFolder = resolve(projectFolder, 'dist/catalogue');
export const androidFolder = resolve(projectFolder, 'dist/android');

/** Runs a command in the project's folder, its output shown as it comes. Rejects when the command fails. */
export function run(command: string, parameters: string[], environment: Record<string, string> = {}): Promise<void> {
	return new Promise((succeed, fail) => {
		const child = spawn(command, parameters, {
			cwd: projectFolder,
			stdio: ['ignore', 'inherit', 'inherit'],
			env: { ...process.env, ...environment }
		});
		child.on('error', fail);
		child.on('close', code => {
			if (code === 0) succeed();
			else fail(new Error(`"${[command, ...parameters].join(' ')}" ended with code ${code}`));
		});
	});
}

type Settings = Record<string, string>;

export const bundle = (platform: 'web' | 'android', folder: string, settings?: Settings): Promise<void> =>
	runBundler(['export', '--platform', platform, '--output-dir', folder], settings);

/** Offline, because the bundler would otherwise ask its maker's service for versions and wait for it. */
export const runBundler = (parameters: string[], settings: Settings = {}): Promise<void> =>
	run('npx', ['expo', ...parameters], { ...settings, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' });

/** Ends the script with the error's message alone: whoever ran it needs no stack trace. */
export function explainAndExit(error: unknown): never {
	console.error(error instanceof Error ? error.message : error);
	process.exit(1);
}
