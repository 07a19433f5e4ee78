/**
 * Gives the two dynamically imported scripts just enough typing for the hub loader.
 */
declare module 'jquery' {
  const jQuery: import('./hub-library').HubLibrary;
  export default jQuery;
}

declare module 'signalr';
