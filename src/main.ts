/*
 * Starts the client with its configuration; nothing else happens here.
 */
import { appConfig } from '@client/shell/app-config';
import { startClient } from '@client/shell/start-client';

startClient(appConfig);
