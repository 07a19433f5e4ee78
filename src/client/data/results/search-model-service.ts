import { Injectable, inject } from '@angular/core';
import { oxStrKey } from '@platform/core/utils/text';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxShellService } from '@platform/shell/shell-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';

/** The one model of the search panel, whoever opens it. */
@Injectable({ providedIn: 'root' })
export class SearchModelService {
  private readonly shell = inject(OxShellService);
  private readonly model = new SlidePanelModel({
    title: oxStrKey(appStrings.$id, 'search'),
    hideClose: true,
    onOkHandler: () => this.shell.collapseSlidingPanel(),
    onCancelHandler: () => this.shell.collapseSlidingPanel(),
  });

  constructor() {
    inject(OxSessionScope).onClear(() => (this.model.data = undefined));
  }

  /** The panel shows the given search, in the JSON text in which it was run, unless it knows it already. */
  getModel(edited?: string): SlidePanelModel {
    this.model.data = edited;
    return this.model;
  }
}
