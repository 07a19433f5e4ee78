import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  viewChildren,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxBackgroundColor } from '@platform/core/background-color';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { SearchEvents } from '@client/data/client-events';
import { AppConstants } from '@client/data/constants/app-constants';
import { readTyped, writeTyped } from '@client/data/conversions/typed-values';
import { DataType, SearchOperator } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import { DatabaseField } from '@client/data/records/custom-field-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { AppDateTime } from '@client/shell/controls/date-time';
import { ErrorLines } from '@client/shell/controls/error-lines';
import { appStrings, appText } from '@client/strings/app-strings';
import { EntityLists, booleanItems } from './entity-lists';
import type { EntityItem } from './entity-lists';
import { endOfDay } from './fielded-criteria-view-model';
import type {
  CriterionValue,
  CriterionValueName,
  FieldedCriteriaViewModel,
} from './fielded-criteria-view-model';

/** Fields that the panel asks for in other ways, or that mean nothing to users. */
const fieldsNotOffered: readonly (string | undefined)[] = [
  AppConstants.SF_CONTENTTYPE_ID,
  AppConstants.DF_FOLDERID,
  AppConstants.DF_INBOXID,
  AppConstants.DF_MODIFIED_TICKS,
];

/** A row in which the user states one condition on a field. */
@Component({
  selector: 'app-fielded-criteria',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, AppDateTime, ErrorLines, OxButton, OxCard, OxTextBox],
  templateUrl: './fielded-criteria.html',
  styleUrl: './fielded-criteria.scss',
})
export class FieldedCriteria implements OnInit {
  readonly fieldedCriteriaVM = input.required<FieldedCriteriaViewModel>();
  /** All fields that the server knows. */
  readonly fields = input.required<readonly DatabaseField[]>();
  /** The place of the row among the others. */
  readonly currentFC = input.required<number>();

  protected readonly strings = appStrings;
  protected readonly OxBackgroundColor = OxBackgroundColor;
  protected readonly OxButtonStyle = OxButtonStyle;
  /** The fields to choose from, with that of a saved criterion, which another client may have offered. */
  protected readonly offeredFields = computed(() => {
    const { DatabaseField: saved, Type } = this.fieldedCriteriaVM().fieldedCriteria;
    const fields = this.fields().filter(
      ({ ActualName, NonIndexed }) =>
        ActualName === saved || (!NonIndexed && !fieldsNotOffered.includes(ActualName)),
    );
    const isGone = saved && fields.length && !this.findField(saved);
    const gone = { ActualName: saved, DisplayName: appStrings.notAvailable, Type };
    return isGone ? [...fields, new DatabaseField(gone)] : fields;
  });
  protected fieldsModel!: OxComboBoxModel;
  protected readonly entityModel: OxComboBoxModel = { keepsUnknownText: true };
  protected operators: { ActualName: SearchOperator; DisplayName: string }[] = [];
  /** What a field of ids or codes can hold. */
  protected elData: readonly EntityItem[] = [];
  private readonly typed: Partial<Record<CriterionValueName, { text: string; value: unknown }>> =
    {};
  private readonly entityLists = inject(EntityLists);
  private readonly events = inject(VyrEventService);
  private readonly entityList = new ServerQuestion();
  private readonly intl = inject(OxInternationalizationService);
  private readonly dateBoxes = viewChildren(AppDateTime);

  constructor() {
    this.events
      .on(OxEvents.OxLocaleLoaded)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.refreshLists());
  }

  ngOnInit(): void {
    // Whoever adds a row goes on by choosing its field.
    this.fieldsModel = { autoFocus: !this.fieldedCriteriaVM().fieldedCriteria.DatabaseField };
    this.refreshLists();
  }

  protected onFieldChange(actualName: unknown): void {
    this.dropUnreadableDates();
    this.fieldedCriteriaVM().chooseField(this.findField(actualName));
    this.refreshLists();
    this.announceChange();
  }

  protected onOperatorChange(operator: unknown): void {
    this.dropUnreadableDates();
    this.fieldedCriteriaVM().chooseOperator(operator as SearchOperator | undefined);
    this.refreshLists();
    this.announceChange();
  }

  /** What a text box shows: the text as it was typed, while the value is still that of it. */
  protected textOf(name: CriterionValueName): string {
    const { text, value } = this.typed[name] ?? {};
    const current = this.fieldedCriteriaVM()[name];
    return value === current
      ? (text ?? '')
      : writeTyped(String(current ?? ''), this.type, this.intl);
  }

  protected takeText(name: CriterionValueName, event: Event): void {
    const text = (event.target as HTMLInputElement).value;
    const value = readTyped(text, this.type, this.intl);
    this.typed[name] = { text, value };
    this.takeValue(name, value);
  }

  protected takeValue(name: CriterionValueName, value: unknown): void {
    const fieldedCriteriaVM = this.fieldedCriteriaVM();
    fieldedCriteriaVM[name] = value as CriterionValue;
    fieldedCriteriaVM.setValueAndValidate();
    this.announceChange();
  }

  /** Takes the end of a range of dates. A day that is picked for an empty one means all of it. */
  protected takeEnd(date: Date | null): void {
    const isDay = date && !this.fieldedCriteriaVM().fieldValue2 && isMidnight(date);
    this.takeValue('fieldValue2', isDay ? endOfDay(date) : date);
  }

  /** Takes an entry of the list; any other text stops the search. */
  protected takeEntity(idOrText: unknown): void {
    const isKnown = !idOrText || this.elData.some(({ Id }) => Id === idOrText);
    this.takeValidity('fieldValue1', isKnown);
    this.takeValue('fieldValue1', idOrText);
  }

  /** Also called while something is typed: a date is only taken when its field is left. */
  protected announceChange(): void {
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  protected takeValidity(name: CriterionValueName, isValid: boolean): void {
    const { unreadable } = this.fieldedCriteriaVM();
    if (isValid) {
      unreadable.delete(name);
    } else {
      unreadable.add(name);
    }
    this.fieldedCriteriaVM().validateModel();
  }

  protected deleteFieldedCriteria(): void {
    this.events.broadcast(SearchEvents.FieldedCriteriaRemoved, this.currentFC());
  }

  /** The search would use the dates that another choice begins with, while the boxes show the text. */
  private dropUnreadableDates(): void {
    this.dateBoxes().forEach((box) => box.dropTyped());
  }

  private get type(): DataType | undefined {
    return DataType[this.fieldedCriteriaVM().fieldedCriteria.Type as keyof typeof DataType];
  }

  private refreshLists(): void {
    const { fieldedCriteria, input, operators } = this.fieldedCriteriaVM();
    this.operators = operators.map((ActualName) => ({
      ActualName,
      DisplayName: appText(`fso_${SearchOperator[ActualName]}`) ?? '',
    }));
    if (input === 'list') {
      const isBoolean = fieldedCriteria.Type === 'Boolean';
      const { DatabaseField: name } = fieldedCriteria;
      this.showEntities(isBoolean ? booleanItems : []);
      if (!isBoolean) {
        this.entityList
          .ask(this.entityLists.getEntityList(this.findField(name)?.Id ?? name))
          .subscribe((items) => this.showEntities(items));
      }
    }
  }

  /** What is searched for is among the entries, also when its list lacks it or isn't there yet. */
  private showEntities(items: readonly EntityItem[]): void {
    const { fieldValue1: value, unreadable } = this.fieldedCriteriaVM();
    const isListed = !value || unreadable.size || items.some(({ Id }) => Id === value);
    this.elData = isListed ? items : [this.entityLists.describe(String(value)), ...items];
  }

  private findField(actualName: unknown): DatabaseField | undefined {
    return this.fields().find(({ ActualName }) => ActualName === actualName);
  }
}

function isMidnight(date: Date): boolean {
  return !date.getHours() && !date.getMinutes();
}
