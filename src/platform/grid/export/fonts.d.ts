/** A font that a document carries along, read by the loader "base64". */
declare module '*.ttf' {
  const content: string;
  export default content;
}
