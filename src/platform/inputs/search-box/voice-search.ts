/** What is used of the browser's speech recognition, which has no types of its own yet. */
interface SpeechRecognizer {
  lang: string;
  onresult: (event: { results: { transcript: string }[][] }) => void;
  onspeechend: () => void;
  onerror: () => void;
  start(): void;
  stop(): void;
}

type SpeechRecognizerClass = new () => SpeechRecognizer;

/** Safari may never say that it has heard nothing. */
const longestSilence = 6000;

function recognizerClass(): SpeechRecognizerClass | undefined {
  const globals = window as unknown as Record<string, SpeechRecognizerClass | undefined>;
  return globals['SpeechRecognition'] ?? globals['webkitSpeechRecognition'];
}

/** Turns spoken words into a search term. */
export class OxVoiceSearch {
  static get isSupported(): boolean {
    return !!recognizerClass();
  }

  isListening = false;
  hasFailed = false;
  private readonly recognizer = new (recognizerClass()!)();
  private timer?: ReturnType<typeof setTimeout>;

  /** `report` gets what was heard, or nothing when only the state has changed. */
  constructor(
    language: string,
    private readonly isSafari: boolean,
    report: (term?: string) => void,
  ) {
    this.language = language;
    this.recognizer.onresult = (event) => {
      this.isListening = false;
      report(event.results[0][0].transcript);
    };
    this.recognizer.onspeechend = () => {
      this.stop();
      report();
    };
    this.recognizer.onerror = () => {
      this.stop(true);
      report();
    };
    this.reportSilence = () => {
      if (this.isListening) {
        this.stop(true);
        report();
      }
    };
  }

  private readonly reportSilence: () => void;

  set language(language: string) {
    this.recognizer.lang = language;
  }

  start(): void {
    this.isListening = true;
    this.hasFailed = false;
    this.recognizer.start();
    if (this.isSafari) {
      clearTimeout(this.timer);
      this.timer = setTimeout(this.reportSilence, longestSilence);
    }
  }

  stop(hasFailed = false): void {
    clearTimeout(this.timer);
    this.isListening = false;
    this.hasFailed = hasFailed;
    this.recognizer.stop();
  }
}
