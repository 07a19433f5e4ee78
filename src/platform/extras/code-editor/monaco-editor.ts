import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { finalize, of, switchMap, take } from 'rxjs';
import type { Subscription } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxValueComponent } from '@platform/components/base/value-component';
import { OxButton } from '@platform/components/button/button';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { loadCodeEditor } from './code-editor-library';
import type {
  OxCodeEditorHandle,
  OxCodeEditorModel,
  OxEditorCheckResult,
} from './code-editor-model';
import { codeEditorStrings } from './code-editor-strings';
import { OxEditorService } from './editor-service';

/** The place of a code editor, with its buttons and messages. What it edits is up to its model. */
@Component({
  selector: 'ox-monaco-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxButton, OxSplitter, OxSplitterPane],
  templateUrl: './monaco-editor.html',
  styleUrl: './monaco-editor.scss',
})
export class OxMonacoEditorComponent
  extends OxValueComponent<OxCodeEditorModel>
  implements AfterViewInit, OnDestroy
{
  @Output() readonly oxOnSave = new EventEmitter<OxComponentEventArgs>();

  @ViewChild('container') private readonly container!: ElementRef<HTMLElement>;
  @ViewChild('buttons') private readonly buttons?: ElementRef<HTMLElement>;

  protected readonly strings = codeEditorStrings;
  protected readonly failureText = menuBarStrings.loadFailed;
  protected readonly buttonSize = OxButtonSize.Small;
  protected readonly buttonStyle = OxButtonStyle.Outline;
  /** The editor, once it stands. */
  protected handle?: OxCodeEditorHandle;
  /** Whether the library could not be loaded. */
  protected hasFailed = false;
  private saving?: Subscription;
  private readonly editorService = inject(OxEditorService);

  override getDefaultModel(): Partial<OxCodeEditorModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMonacoEditorComponent',
      configKey: 'ox-monaco-editor',
      supportsFocus: true,
      showButtons: true,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { oxLog, zone } = this.oxComponentShared;
    // The library listens to much, which would have the page checked each time.
    zone.runOutsideAngular(() => {
      loadCodeEditor().then(
        () => !this.ngDestroyCompleted && this.createEditor(),
        (error: unknown) => {
          oxLog.error('The code editor could not be loaded.', error);
          zone.run(() => (this.hasFailed = true));
        },
      );
    });
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.editorService.hasUnsavedText = undefined;
    const { codeEditorInstance, completionProvider, hoverProvider, signatureProvider } =
      this.handle ?? {};
    [codeEditorInstance, completionProvider, hoverProvider, signatureProvider].forEach((part) =>
      part?.dispose(),
    );
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'readonly') {
      this.lockText();
    }
    if (!this.handle || !current) {
      return;
    }
    if (key === 'value') {
      this.model.help = '';
    } else if (key === 'insert') {
      this.insertText();
    }
  }

  private createEditor(): void {
    const { model } = this;
    const { oxEvents, zone } = this.oxComponentShared;
    if (typeof model.oxOnInitialize !== 'function') {
      return;
    }
    const { nativeElement: container } = this.container;
    const handle = model.oxOnInitialize(container);
    const { codeEditorInstance: editor } = handle;
    zone.run(() => (this.handle = handle));
    const savedText = editor.getValue();
    this.editorService.hasUnsavedText = () => editor.getValue() !== savedText;
    // The library keeps the keys that it has used, such as an Escape that closes its list of proposals.
    container.parentElement!.addEventListener('keydown', (event) => {
      // Page-wide keys must not act while the user types.
      if (!this.preventIfViewLockInProgress('oxOnKeyDown', event)) {
        event.stopPropagation();
      }
      if (event.key === 'Escape') {
        this.leaveText();
      }
    });
    editor.onDidFocusEditorText(() => {
      if (model.help) {
        zone.run(() => (model.help = ''));
      }
    });
    this.subs.sink = oxEvents
      .on<{ item?: { message?: string } }>(OxEvents.BuilderyProblemEntityClicked)
      .subscribe((problem) => this.selectProblem(problem?.item?.message ?? ''));
    // The dialog has looked for a field before there was one.
    const dialog = this.elementReference.nativeElement.closest('.ox-dialog');
    if (dialog?.contains(document.activeElement)) {
      editor.focus();
    }
  }

  /** Puts the focus behind the text, where the Tab key doesn't write any more. */
  private leaveText(): void {
    (this.buttons ?? this.oxComponentTopElement)?.nativeElement.focus();
  }

  /** Puts the text that the model brings at the cursor, once the text may be changed. */
  private insertText(): void {
    const { insert: text, readonly } = this.model;
    if (!text || readonly || this.isSaving) {
      return;
    }
    delete this.model.insert;
    const editor = this.handle!.codeEditorInstance;
    const { lineNumber, column } = editor.getPosition()!;
    const range = {
      startLineNumber: lineNumber,
      startColumn: column,
      endLineNumber: lineNumber,
      endColumn: column,
    };
    editor.executeEdits('insert', [{ range, text, forceMoveMarkers: true }]);
  }

  /** Selects what the message names last, between quotes. */
  private selectProblem(message: string): void {
    const text = [...message.matchAll(/'([^']+)'/g)].at(-1)?.[1];
    const editor = this.handle!.codeEditorInstance;
    const [match] = text
      ? editor.getModel()!.findMatches(text, false, false, false, null, false)
      : [];
    if (match) {
      editor.setSelection(match.range);
      editor.revealRangeInCenterIfOutsideViewport(match.range);
    }
  }

  protected checkSyntax(): void {
    this.subs.sink = this.model.oxOnCheckSyntax!(this.handle!)
      .pipe(take(1))
      .subscribe(({ valid, error }) => {
        this.model.help = valid ? this.strings.syntaxOk : error;
      });
  }

  /** Hands the text over and closes the dialog, unless the text is refused. */
  protected save(): void {
    if (this.isSaving) {
      return;
    }
    const { handle, model } = this;
    const { codeEditorInstance: editor } = handle!;
    const validation = model.oxOnValidate?.(handle!) ?? of<OxEditorCheckResult>({ valid: true });
    // What is typed from now on would be saved unchecked.
    editor.updateOptions({ readOnly: true });
    this.saving = validation
      .pipe(
        take(1),
        switchMap((result) => {
          if (!result.valid) {
            model.help = result.error;
            return of(result);
          }
          return model.oxOnValidated?.(handle!) ?? of({ valid: true, value: editor.getValue() });
        }),
        take(1),
        finalize(() => {
          this.lockText();
          this.insertText();
        }),
      )
      .subscribe(({ valid, value }) => {
        // A rule may have locked the record meanwhile.
        if (valid && !model.readonly) {
          this.oxEventHandler('oxOnSave', value);
          this.editorService.closeEditor();
        }
      });
    this.subs.sink = this.saving;
  }

  /** Lets the text be changed, or not, as the model says by now. */
  private lockText(): void {
    const readOnly = !!this.model.readonly || this.isSaving;
    this.handle?.codeEditorInstance.updateOptions({ readOnly });
  }

  /** Whether the text is being checked before it is saved. */
  private get isSaving(): boolean {
    return !!this.saving && !this.saving.closed;
  }
}
