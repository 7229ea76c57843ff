/**
 * Pictures that people have changed since the app started. The workspace tells it of everybody, also of those of whom
 * nothing is stored, and whose messages would keep the old picture.
 */
import { create } from 'zustand';

/** By workspace and user name: what makes the picture's address a new one. */
const useVersions = create<Readonly<Record<string, string>>>(() => ({}));

const keyOf = (server: string, username: string) => `${server}\n${username}`;

/** A picture that was taken away has no version. The address without one may still stand for it in a cache. */
export const noteChangedAvatar = (server: string, username: string, version = ''): void =>
	useVersions.setState({ [keyOf(server, username)]: version || `none${Date.now()}` });

export const useChangedAvatar = (server: string, username: string): string | undefined =>
	useVersions(versions => versions[keyOf(server, username)]);
