// Stands in until the messages' own modules are there.
import type { LastMessage } from '@/database/models/values';
export const messagesStatus = { SENT: 0, TEMP: 1, ERROR: 2 } as const;
export const normalizeMessage = (message: LastMessage): LastMessage => ({ ...message, attachments: message.attachments ?? [] });
export const updateMessages = async (_: { rid: string; update: readonly object[] }): Promise<number> => 0;
