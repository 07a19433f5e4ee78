/** What the REST service uses of the shell's view service, which registers as "OxViewService". */
export interface OxProgressBarPort {
  showProgressBar(isShown: boolean): void;
}
