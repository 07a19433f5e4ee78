/*
 * Drives the view model of the fields panel against a small imitation of the server. `setUp` keeps
 * one stored document with a stamp; requests wait until a test answers them or loses their answer,
 * so a test can type, save, reload or switch documents in between. The tests then compare three
 * things: what the rows show, whether `disableSave` says that nothing is left to save, and what
 * has reached the stored document. Order matters throughout, since an edit made before or after a
 * press of save belongs to different saves.
 */
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { registerStartLocales } from '@platform/core/intl/start-locales';
import { OxInternationalConfigService } from '@platform/core/language/international-config-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { ContainerType } from '@client/data/enums/client-enums';
import { DataType } from '@client/data/enums/search-enums';
import { ContentTypePackage } from '@client/data/records/content-type-records';
import { CustomFieldMeta } from '@client/data/records/custom-field-records';
import { DocumentPackage } from '@client/data/records/document-records';
import type { DocumentSavePackage } from '@client/data/records/save-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { Question } from '@client/shell/dialogs/confirm-dialog';
import { setUpServerAccess, tearDownServerAccess } from '../../../testing/server-access';
import { ContentFieldViewModel } from './content-field-view-model';
import { ContentFieldName } from './content-field-view';

const pallets = new CustomFieldMeta({ Id: 'pallets', Name: 'Pallets', Type: DataType.Int32 });
const total = new CustomFieldMeta({ Id: 'total', Type: DataType.Int32, Formula: '[pallets] * 2' });
/**
 * Neither the document nor a content type has this field, which makes it the one definition left
 * to offer for a new value.
 */
const note = new CustomFieldMeta({ Id: 'note', Name: 'Note', Type: DataType.String });
/** Their values come from an outside source. */
const partners = ['supplier', 'carrier'].map(
  (Id) => new CustomFieldMeta({ Id, Name: Id, Type: DataType.String }),
);
/**
 * The mask puts 'pallets' first, so tests find it at `fieldViews[0]`. The link id 'partners' ties
 * both partner fields to the query that `setUp` puts into the store.
 */
const contentType = new ContentTypePackage({
  Id: 'type',
  DisplayMask: JSON.stringify({
    IsDisplayed: { pallets: true, supplier: true, carrier: true },
    DisplayOrder: [{ pallets: true }, { supplier: true }, { carrier: true }],
  }),
  DefaultCustomFields: partners.map(({ Id }) => ({
    CustomFieldMetaID: Id,
    TypeAheadDataLinkId: 'partners',
  })),
});
/** Shows no fields but those that all documents have, and those with a value. */
const plainType = new ContentTypePackage({ Id: 'plain' });
/**
 * Here 'pallets' is hidden by name, whereas `plainType` says nothing about it.
 */
const hidingType = new ContentTypePackage({
  Id: 'hiding',
  DisplayMask: JSON.stringify({ DisplayOrder: [{ pallets: false }] }),
});

/** A document on a server that refuses saves with an old stamp, and computes a field with each. */
function setUp() {
  const { http } = setUpServerAccess();
  const panels: OxSlidingPanelModel[] = [];
  // No panel is drawn: the questions to the user are collected, and a test can look at them or run
  // their action.
  vi.spyOn(TestBed.inject(OxShellService), 'pushSlidePanel').mockImplementation((_type, panel) => {
    panels.push(panel as OxSlidingPanelModel);
  });
  const store = TestBed.inject(DataStoreService);
  store.setData(DataStoreKeys.ContentTypes, [contentType, plainType, hidingType]);
  store.setData(DataStoreKeys.CustomFields, [pallets, total, note, ...partners]);
  store.setData(DataStoreKeys.DataLinkQueries, [{ Id: 'partners' }]);
  const stored = { Title: 'Offer', Keywords: 'oak', ModifiedTicks: 1 };
  const saves: DocumentSavePackage[] = [];
  /** Changes the document on the server. */
  const change = (fields: Partial<typeof stored>) =>
    Object.assign(stored, { ModifiedTicks: stored.ModifiedTicks + 1, ...fields });
  // Builds a new package from the stored state, as a reload would. The value of 'total' follows
  // the stamp, so after one accepted save it goes from 1 to 2 without anybody having edited it.
  // Another `Id` stands for another document.
  const load = (Id = 'version') =>
    new DocumentPackage({
      Document: { ContentTypeId: 'type', CreatedOn: new Date(2026, 11, 9) },
      Version: {
        Id,
        Title: stored.Title,
        Keywords: stored.Keywords,
        CustomFieldValues: [
          {
            Id: 'value',
            CustomFieldMetaId: 'pallets',
            CustomFieldName: pallets.Name,
            TypeCode: pallets.Type,
          },
          {
            Id: 'sum',
            CustomFieldMetaId: 'total',
            TypeCode: total.Type,
            IntValue: stored.ModifiedTicks,
            DisplayValue: String(stored.ModifiedTicks),
          },
        ],
      },
      ModifiedTicks: stored.ModifiedTicks,
    });

  /** Does what the next request asks for, and finds its answer. */
  const serve = async () => {
    await vi.advanceTimersByTimeAsync(0);
    // `expectOne` fails when there are none or several, so two saves under way at the same time
    // would break the test.
    const request = http.expectOne(({ url }) => url.includes('Document.svc'));
    if (request.request.url.endsWith('GetByVersion')) {
      return { request, Result: load() };
    }
    const [save] = JSON.parse(request.request.body as string) as DocumentSavePackage[];
    saves.push(save);
    // A save must carry the current stamp. The first one with stamp 1 is accepted and moves the
    // stamp to 2; another with 1 is then refused, which the client sees as an empty
    // `ResultByVerId`.
    const isAccepted = save.ModifiedTicks === stored.ModifiedTicks;
    if (isAccepted) {
      const { Title = stored.Title, Keywords = stored.Keywords } = save;
      change({ Title, Keywords });
    }
    return { request, Result: { ResultByVerId: isAccepted ? [{}] : [] } };
  };

  // The model gets an injector of its own, so that a test can destroy the screen while the
  // services live on. The constructor calls `inject` and must run in that context.
  const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const model = screen.runInContext(() => new ContentFieldViewModel());
  model.takePackage(load());
  return {
    model,
    screen,
    panels,
    http,
    stored,
    saves,
    load,
    change,
    // The row is looked up at each edit, because rows are built anew after a reload or a change of
    // type. For `CustomFieldById` the first match is 'pallets'.
    edit: (name: ContentFieldName, value: string) =>
      model.setContentFieldValue(
        value,
        model.fieldViews.find((row) => row.fieldName === name)!,
      ),
    /** Answers the requests that wait, one after the other. */
    async answer(count = 1) {
      // A save that is accepted takes two answers: one for the save and one for the reload after
      // it. A save refused for its old stamp and sent again takes four.
      for (; count > 0; count--) {
        const { request, Result } = await serve();
        request.flush(JSON.stringify({ Result }));
      }
      await vi.advanceTimersByTimeAsync(0);
    },
    /** Types into a field of an outside source, and leaves it. */
    look(id: string, text: string) {
      const row = model.fieldViews.find((view) => view.id === id)!;
      row.sourcedFieldModel ??= {};
      model.typeSourced(text, row);
      model.takeSourced(text, row);
      return row;
    },
    /** Answers the lookups that have been sent, and says for how many texts they were. */
    async find(...names: string[]) {
      // The order counts: the query is executed only after its definition has arrived, so time
      // moves on between the two. The count returned is that of the executions, one for each text.
      const answers = {
        GetDataLinkQuery: { QueryDefinition: JSON.stringify({ Params: { '@LOOKUP': {} } }) },
        ExecuteQuery: { Columns: [{ Key: 'Name', Value: names }] },
      };
      let count = 0;
      for (const [operation, Result] of Object.entries(answers)) {
        const requests = http.match(({ url }) => url.endsWith(operation));
        requests.forEach((request) => request.flush(JSON.stringify({ Result })));
        count = requests.length;
        await vi.advanceTimersByTimeAsync(0);
      }
      return count;
    },
    /** Does what the next request asks for, but its answer gets lost. */
    async loseAnswer() {
      // `serve` has already changed the stored document by now. The client sees status 500
      // although the server has taken the save.
      const { request } = await serve();
      request.flush('', { status: 500, statusText: 'Lost' });
      await vi.advanceTimersByTimeAsync(0);
    },
  };
}

const { Title, Keywords, Created, CustomFieldById } = ContentFieldName;

describe('ContentFieldViewModel', () => {
  afterEach(tearDownServerAccess);

  it('keeps what is typed while a save runs, and saves it with the next', async () => {
    const { model, edit, answer, stored } = setUp();
    edit(Title, 'New');
    const save = model.save();
    await vi.advanceTimersByTimeAsync(0);
    expect(model.disableSave).toBe(true);
    edit(Keywords, 'ash');
    await answer(2);
    // So that nobody leaves without what was typed last.
    expect([await save, model.disableSave, stored.Title]).toEqual([false, false, 'New']);

    // The first save returned false although the title was stored, because the keywords were still
    // unsaved. This one has nothing left over and returns true.
    const nextSave = model.save();
    await answer(2);
    expect([await nextSave, model.disableSave, stored.Keywords]).toEqual([true, true, 'ash']);
  });

  it('counts a save from its press, also while another one runs', async () => {
    const { model, edit, answer, stored } = setUp();
    edit(Title, 'New');
    const first = model.save();
    await vi.advanceTimersByTimeAsync(0);
    edit(Keywords, 'ash');
    const second = model.save();
    expect(model.disableSave).toBe(true);
    await answer(4);
    // Nobody may leave before the second one.
    expect([await first, await second]).toEqual([false, true]);
    expect(stored).toMatchObject({ Title: 'New', Keywords: 'ash' });
  });

  // Four answers belong to the first save, which is refused and sent again. Its second sending
  // must still leave out 'ash', so the keywords stay 'oak' until the next two answers. 'Half a w'
  // was typed after both presses: it is never sent, and `disableSave` ends as false because of it.
  it('saves the document as it was at the press, also for who gives up what was typed since', async () => {
    const { model, edit, answer, change, stored } = setUp();
    edit(Title, 'New');
    void model.save();
    // Others have moved it on, so that it is sent twice.
    change({});
    await vi.advanceTimersByTimeAsync(0);
    edit(Keywords, 'ash');
    void model.save();
    await vi.advanceTimersByTimeAsync(0);
    edit(Title, 'Half a w');
    const isFinished = model.finishSaves();
    await answer(4);
    expect(stored).toMatchObject({ Title: 'New', Keywords: 'oak' });
    await answer(2);
    expect([await isFinished, model.disableSave]).toEqual([true, false]);
    expect(stored).toMatchObject({ Title: 'New', Keywords: 'ash' });
  });

  it('keeps what a second save would have sent when the first one has failed', async () => {
    const { model, edit, loseAnswer, saves } = setUp();
    edit(Title, 'New');
    void model.save();
    await vi.advanceTimersByTimeAsync(0);
    edit(Title, 'Newer');
    const second = model.save();
    await loseAnswer();
    // One entry in `saves` shows that the second save was dropped rather than sent after the
    // failure. Its text is still there to be saved, hence `disableSave` is false.
    expect([await second, model.disableSave, saves.length]).toEqual([false, false, 1]);
  });

  it('sends nothing that waits for its turn when its screen has gone with the session', async () => {
    const { model, edit, screen, http } = setUp();
    for (const title of ['New', 'Newer']) {
      edit(Title, title);
      void model.save();
      await vi.advanceTimersByTimeAsync(0);
    }
    screen.destroy();
    // That ends the calls of the former user.
    TestBed.inject(OxSessionService).setConnection({ serverUrl: 'server', username: 'bob' });
    await vi.advanceTimersByTimeAsync(0);
    // The list holds all requests that were sent. A single one, cancelled, means that the first
    // save was ended and the waiting one never left.
    expect(http.match(() => true).map(({ cancelled }) => cancelled)).toEqual([true]);
  });

  it('counts as saved once the server has it in spite of a failure, unless more was typed', async () => {
    const { model, edit, loseAnswer, load } = setUp();
    const fail = async (title: string) => {
      edit(Title, title);
      void model.save();
      await loseAnswer();
      expect(model.disableSave).toBe(false);
    };
    await fail('New');
    // The reload brings the title 'New' from the server, which shows that the failed save got
    // through.
    model.takePackage(load());
    expect(model.disableSave).toBe(true);

    await fail('Newer');
    // The text '12a' is no integer and was not part of the failed save. The reload may settle the
    // title, but must not wipe this text.
    edit(CustomFieldById, '12a');
    model.takePackage(load());
    expect([model.disableSave, model.fieldViews[0].value]).toEqual([false, '12a']);
  });

  it('saves edits after a reload, and after a change that is none of the fields', async () => {
    const { model, edit, answer, change, load, saves, stored } = setUp();
    edit(Title, 'New');
    change({});
    model.takePackage(load());
    change({});
    const save = model.save();
    await answer(4);

    expect(await save).toBe(true);
    // The first reload moved the model to stamp 2, and the server went on to 3. The save with 2 is
    // refused, and the one after the reload goes through with 3.
    expect(saves.map(({ ModifiedTicks }) => ModifiedTicks)).toEqual([2, 3]);

    // Both happen while the next save is on its way.
    edit(Title, 'Newer');
    const nextSave = model.save();
    await vi.advanceTimersByTimeAsync(0);
    change({});
    model.takePackage(load());
    await answer(4);
    expect([await nextSave, stored.Title]).toEqual([true, 'Newer']);
  });

  it('holds nobody up at a document that is deleted while a save is on its way', async () => {
    const { model, edit, answer } = setUp();
    edit(Title, 'New');
    void model.save();
    await vi.advanceTimersByTimeAsync(0);
    expect(model.disableSave).toBe(true);
    model.clear();
    expect(await model.save()).toBe(true);
    // The save was sent before `clear`, so its two requests still come and are answered here.
    await answer(2);
  });

  // The stamps explain the counts. The first save moves the server to 2 unseen, so the next goes
  // out with 1, is refused, reloads and succeeds with 2; only its last reload is lost. The model
  // then lags behind again: 'Newest' is refused, and with the reload lost, too, it stays unsaved.
  // No question may come up, since the other changes were the user's own.
  it('knows its own saves again, though their answers were lost', async () => {
    const { model, edit, answer, loseAnswer, panels, stored } = setUp();
    edit(Title, 'New');
    void model.save();
    await loseAnswer();
    expect(model.disableSave).toBe(false);
    edit(Title, 'Newer');
    void model.save();
    await answer(3);
    await loseAnswer();
    expect([model.disableSave, stored.Title]).toEqual([true, 'Newer']);

    edit(Title, 'Newest');
    void model.save();
    await answer();
    await loseAnswer();
    expect([model.disableSave, panels]).toEqual([false, []]);
    void model.save();
    await answer(4);
    expect(stored.Title).toBe('Newest');
  });

  // This time somebody else has changed a field, the keywords. Unlike a mere new stamp, that must
  // not be passed over: the save ends after the refusal and a reload, and the user is asked.
  it('leaves all as it was typed after a refused save, until the user gives it up', async () => {
    const { model, edit, answer, change, load, panels, stored } = setUp();
    edit(Title, 'New');
    change({ Keywords: 'ash' });
    model.takePackage(load());
    const save = model.save();
    await answer(2);

    expect([await save, model.disableSave]).toEqual([false, false]);
    expect(model.fieldViews.map(({ value }) => value)).toContain('New');
    expect(stored).toMatchObject({ Title: 'Offer', Keywords: 'ash' });

    // Stands for the user's consent. The edits are given up, and one more answer brings the stored
    // title and keywords into the rows.
    const { run } = panels[0].data as Question;
    (run() as Observable<unknown>).subscribe();
    await answer();
    expect(model.disableSave).toBe(true);
    expect(model.fieldViews.map(({ value }) => value)).toEqual(
      expect.arrayContaining(['Offer', 'ash']),
    );
  });

  it('sends no text that its field refuses', async () => {
    const { model, edit } = setUp();
    edit(CustomFieldById, '12');
    edit(CustomFieldById, '12a');
    expect(model.fieldViews[0].validationErrorMsg).toBe('Integer value is invalid');
    // No request is answered here, so the save has to end by itself without sending anything.
    expect(await model.save()).toBe(false);

    // Goes back to the last text that the field accepted.
    model.showTypedNumber(model.fieldViews[0]);
    expect(model.fieldViews[0].value).toBe('12');
  });

  it('keeps a refused text under another content type, but not in another document', async () => {
    const { model, edit, answer, load } = setUp();
    const findPallets = () => model.fieldViews.find(({ label }) => label === 'Pallets')!;
    edit(CustomFieldById, '12a');
    for (const type of [plainType, contentType]) {
      model.selectContentType(type);
      const validationErrorMsg = 'Integer value is invalid';
      expect(findPallets()).toMatchObject({ value: '12a', validationErrorMsg });
      expect(await model.save()).toBe(false);
    }
    // Nobody could correct it there.
    model.selectContentType(hidingType);
    // With its row hidden, the refused text no longer holds up the save, which goes through with
    // the new content type.
    const save = model.save();
    await answer(2);
    expect(await save).toBe(true);

    model.takePackage(load('other'));
    expect(findPallets()).toMatchObject({ value: '', validationErrorMsg: undefined });
  });

  // The plain type has no defaults for 'supplier'. The row stays because it has a value, and its
  // label must come from elsewhere than the type.
  it('names a field also under a content type that lacks it', () => {
    const { model } = setUp();
    model.setContentFieldValue(
      'Oak',
      model.fieldViews.find(({ id }) => id === 'supplier')!,
    );
    model.selectContentType(plainType);
    expect(model.fieldViews.at(-1)).toMatchObject({ label: 'supplier', value: 'Oak' });
  });

  // Case and outer blanks don't count: 'oak & ash ' finds 'Oak & Ash', and not the longer name
  // listed before it. 'Elm' has no equal among the names, so that field is marked and the whole
  // save is held back.
  it('saves what an outside source has for a text, and keeps others until they are found', async () => {
    const { model, look, find, answer, saves, panels } = setUp();
    look('supplier', 'oak & ash ');
    const carrier = look('carrier', 'Elm');
    let save = model.save();
    await vi.advanceTimersByTimeAsync(300);
    expect(await find('Oak & Ash Ltd', 'Oak & Ash')).toBe(2);
    expect([await save, panels.length, saves]).toEqual([false, 1, []]);
    expect(carrier).toMatchObject({ value: 'Elm', validationErrorMsg: 'Not Found' });

    look('carrier', 'ELMS');
    save = model.save();
    await vi.advanceTimersByTimeAsync(300);
    expect(model.disableSave).toBe(true);
    // Typed after the press, while the save still waits for the lookup of 'ELMS'. The save must go
    // on with 'Oak & Ash' for this field.
    const supplier = look('supplier', 'Beech');
    await find('Elms');
    await answer(2);
    await save;
    // The first two values are those of 'pallets' and 'total', which the document had from the
    // start.
    expect(saves[0].CustomFieldValues.slice(2)).toMatchObject([
      { CustomFieldMetaId: 'supplier', StringValue: 'Oak & Ash' },
      { CustomFieldMetaId: 'carrier', StringValue: 'Elms' },
    ]);
    // It was typed too late for this save.
    expect([supplier.value, model.disableSave]).toEqual(['Beech', false]);
    // Compares by identity: the very row the user typed into must survive the reload.
    expect(model.fieldViews).toContain(supplier);
  });

  // Both documents ask for the same text. The list must hold the carrier alone, since the supplier
  // was typed into the former document.
  it('leaves an answer of an outside source to the document that asked', async () => {
    const { model, look, find, load } = setUp();
    look('supplier', 'Oak');
    model.takePackage(load('other'));
    look('carrier', 'Oak');
    await vi.advanceTimersByTimeAsync(300);
    await find('Oak');
    expect(model.documentGetPackage!.Version.CustomFieldValues.slice(2)).toMatchObject([
      { CustomFieldMetaId: 'carrier', StringValue: 'Oak' },
    ]);
  });

  it('offers for a new value only fields that the document lacks', async () => {
    const { http, model } = setUp();
    for (const Result of ['one', 'other']) {
      model.addField();
      await vi.advanceTimersByTimeAsync(0);
      http.expectOne(({ url }) => url.endsWith('GetSequentialGuid')).flush({ Result });
    }
    const [one, other] = model.fieldViews.slice(-2);
    // Four of the five definitions are taken by rows of the document, which leaves 'note' for both
    // new rows. Once the first has chosen it, that row still lists its own choice, while the
    // second has none left.
    expect([one, other].map(({ definitions }) => definitions)).toEqual([[note], [note]]);
    model.customFieldsMetaSelection(note, one);
    expect([one, other].map(({ definitions }) => definitions)).toEqual([[note], []]);

    // It stays without a value, too, for the user to enter one.
    model.selectContentType(contentType);
    // Choosing the type that is already selected changes nothing, so the rows are rebuilt by a
    // call of their own.
    model.loadContentTypeData();
    expect(model.fieldViews.map(({ id }) => id)).toEqual(expect.arrayContaining(['one', 'other']));
  });

  it('follows a way of writing dates that becomes known after the document', () => {
    const { model } = setUp();
    const created = () => model.fieldViews.find(({ fieldName }) => fieldName === Created)?.value;
    // Months count from 0 in `Date`, so 11 is December.
    expect(created()).toMatch(/^12\/9\/2026/);
    registerStartLocales();
    TestBed.inject(OxInternationalConfigService).formatBy('fr-CA');
    expect(created()).toMatch(/^2026-12-09/);
  });

  it('takes nothing along to another document', async () => {
    const { model, edit, answer, load, saves } = setUp();
    edit(Title, 'New');
    model.onMoveTo({ id: 'inbox', text: 'Mail', type: ContainerType.Inbox });
    model.takePackage(load('other'));
    // Neither the title nor the move to the inbox is left to save, as both belonged to the former
    // document.
    expect(model.disableSave).toBe(true);
    edit(Keywords, 'ash');
    void model.save();
    await answer();

    expect(saves).toEqual([expect.not.objectContaining({ Title: 'New', InboxId: 'inbox' })]);
    expect(saves[0]).toMatchObject({ VersionId: 'other', Keywords: 'ash' });
    await answer();
  });
});
