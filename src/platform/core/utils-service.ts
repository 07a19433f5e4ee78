/*
 * Offers the functions of the `utils` modules as members of one injectable class and adds methods
 * that need HTTP or the log. The static fields serve callers without an instance, and the instance
 * fields repeat part of that set and add some of their own. Both hold references to the same
 * module functions, so a change in a module shows in both places. The loading methods turn failed
 * requests into ordinary values, and the token reader passes its text through the JSON readers,
 * which report bad text without throwing.
 */
import { HttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { catchError, isObservable, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { escapeHtml } from './escape-html';
import { OxLogService } from './log/log-service';
import { copyProperties } from './objects/copy-properties';
import type { OxModel } from './objects/model-object';
import { OxServiceBase } from './objects/service-base';
import { OxSharedService } from './objects/shared-service';
import * as addresses from './utils/addresses';
import * as conversions from './utils/conversions';
import * as guid from './utils/guid';
import * as lists from './utils/lists';
import * as records from './utils/records';
import * as streams from './utils/streams';
import * as text from './utils/text';
import { installTextMethods } from './utils/text-methods';
import { readTokenPayload } from './utils/token-payload';
import * as types from './utils/types';
import * as windows from './utils/window';

/**
 * The small rules that the whole platform shares, for applications and views that look them up on a
 * service. Code of ours imports the plain functions from `utils` and needs the service only for
 * what uses the log or the network.
 */
@Injectable({ providedIn: 'root' })
export class OxUtilsService extends OxServiceBase {
  /**
   * A reference, not a call: loading this class installs nothing, so `initialize()` has to run
   * before a text is used with methods such as `'a{0}'.oxFormat('b')`.
   */
  static readonly initialize = installTextMethods;

  static readonly oxFormat = text.oxFormat;
  static readonly oxStrKeyCi = text.oxStrKeyCi;
  static readonly oxStrEq = text.oxStrEq;
  static readonly oxStrEqCi = text.oxStrEqCi;
  static readonly oxIsOneOfCi = text.oxIsOneOfCi;
  static readonly ensureStartsWith = text.ensureStartsWith;
  static readonly ensureEndsWith = text.ensureEndsWith;
  static readonly removeLeadingString = text.removeLeadingString;
  static readonly removeDoubleSpaces = text.removeDoubleSpaces;
  static readonly escapeHtml = escapeHtml;

  static readonly isNumber = types.isNumber;
  static readonly isString = types.isString;
  static readonly isObject = types.isObject;
  static readonly isArray = types.isArray;
  static readonly isBoolean = types.isBoolean;
  static readonly isDate = types.isDate;
  static readonly isISODate = types.isISODate;
  static readonly isDateString = types.isDateString;
  static readonly isFunction = types.isFunction;
  static readonly isCancelObject = types.isCancelObject;
  static readonly isNullOrUndefined = types.isNullOrUndefined;
  static readonly isNullOrUndefinedOrEmpty = types.isNullOrUndefinedOrEmpty;
  static readonly isDefined = types.isDefined;
  static readonly isEmptyArray = types.isEmptyArray;
  static readonly isInstanceOf = types.isInstanceOf;
  static readonly isObservable = isObservable;
  static readonly equals = types.equals;

  static readonly isGuid = guid.isGuid;
  static readonly emptyGuid = guid.emptyGuid;
  /**
   * Compares exactly with `emptyGuid`, so null, undefined and a form in braces all give false.
   */
  static readonly isEmptyGuid = guid.isEmptyGuid;
  static readonly newGuid = guid.newGuid;
  static readonly getRandomNumber = guid.getRandomNumber;

  /**
   * This function, `moveInArray` and the sorting functions change the list they are given and
   * return that same list. Copy it first if others still need the old order.
   */
  static readonly swapInArray = lists.swapInArray;
  static readonly moveInArray = lists.moveInArray;
  /**
   * Returns a new list with new entries, but objects nested inside an entry are still shared with
   * the original.
   */
  static readonly cloneObjectArray = lists.cloneObjectArray;
  static readonly sort = lists.sort;
  static readonly sortByProps = lists.sortByProps;
  /**
   * Asks the getter for index 0, 1 and so on, and stops at the first index where two entries
   * differ. Later indexes only break ties.
   */
  static readonly sortByUserProps = lists.sortByUserProps;
  /**
   * Undefined is neither greater nor less than another value, so comparing it with 5 gives 0, a
   * tie.
   */
  static readonly compareTwoItems = lists.compareTwoItems;

  static readonly getEnumValues = records.getEnumValues;
  /**
   * The default stands in for a missing part only. A key that exists with the value null or
   * undefined gives that value.
   */
  static readonly getObjectProperty = records.getObjectProperty;
  /**
   * Returns the record that holds the last key, not the one passed in: for the path "b.c" that is
   * the record under `b`. A plain value in the middle of the path is replaced by a record.
   */
  static readonly setObjectProperty = records.setObjectProperty;
  /**
   * Changes the given record itself. Without one it returns a new record whose counter is 1.
   */
  static readonly invalidateStateNum = records.invalidateStateNum;

  static readonly processOxPromise = streams.processOxPromise;
  static readonly delayObservable = streams.delayObservable;
  /**
   * The same function as `delayObservable`, so a change there takes effect under both names.
   */
  static readonly debounceObservable = streams.delayObservable;

  static readonly convertToDate = conversions.convertToDate;
  static readonly convertToNum = conversions.convertToNum;
  static readonly convertToBoolean = conversions.convertToBoolean;
  static readonly convertToString = conversions.convertToString;

  static readonly resolveServerUrl = addresses.resolveServerUrl;

  /** Copies deeply, keeping plain values that the target has when `overwrite` is false. */
  static copyProperties<T extends object>(source: object, target: T, overwrite?: boolean): T {
    // Only an explicit false keeps existing values; leaving `overwrite` out counts as true. The
    // bare name refers to the imported function, so this call does not recurse.
    return copyProperties(source, target, { overwrite: overwrite !== false, replaceLists: true });
  }

  /** The platform's version, once its root component has published it. */
  static getVersion(): string | undefined {
    // Read from the window at each call, so an early undefined does not stick.
    return (window as { QuarlVersion?: string }).QuarlVersion;
  }

  /**
   * The same function as the static `oxFormat`, under another name. Being fields, these members
   * are set during construction and would hide a subclass method of the same name.
   */
  readonly strFormat = text.oxFormat;
  readonly oxStrKeyCi = text.oxStrKeyCi;
  readonly ensureStartsWith = text.ensureStartsWith;
  readonly ensureEndsWith = text.ensureEndsWith;
  readonly removeDoubleSpaces = text.removeDoubleSpaces;
  readonly replaceAll = text.replaceAll;
  readonly toCamelCase = text.toCamelCase;

  readonly isNumber = types.isNumber;
  readonly isDefined = types.isDefined;
  readonly isGuid = guid.isGuid;
  readonly emptyGuid = guid.emptyGuid;
  readonly isEmptyGuid = guid.isEmptyGuid;
  readonly newGuid = guid.newGuid;

  readonly swapInArray = lists.swapInArray;
  readonly sort = lists.sort;
  readonly sortByProps = lists.sortByProps;
  readonly sortByUserProps = lists.sortByUserProps;
  readonly getObjectProperty = records.getObjectProperty;
  readonly setObjectProperty = records.setObjectProperty;
  /**
   * Builds from the last key outwards: ['a', 'b'] gives { a: { b: {} } }, and an empty list gives
   * an empty record.
   */
  readonly nestedObjectFromArray = records.nestedObjectFromArray;

  readonly delayObservable = streams.delayObservable;
  readonly debounceObservable = streams.delayObservable;

  readonly convertToDate = conversions.convertToDate;
  readonly convertToNum = conversions.convertToNum;
  readonly convertToBoolean = conversions.convertToBoolean;
  readonly convertToString = conversions.convertToString;
  /**
   * Not interchangeable with `convertToBoolean`: the text "1" is true here and false there, while
   * "TRUE" is false here and true there.
   */
  readonly primitiveToBoolean = conversions.primitiveToBoolean;

  /**
   * An absent name and an empty value both give "", so the result cannot tell them apart.
   */
  readonly getUrlParameter = addresses.getUrlParameter;
  readonly measureWindow = windows.measureWindow;
  readonly networkStatus = windows.networkStatus;

  constructor(
    sharedService: OxSharedService,
    private readonly logService: OxLogService,
    private readonly http: HttpClient,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxUtilsService', configKey: 'ox.utils' };
  }

  processOxPromise<T>(
    value: streams.OxPromise<T>,
    onResult: (result: T) => void,
    onError?: (error: unknown) => void,
  ): void {
    // Passes no handler for cancel objects. Callers that need one use the static function, which
    // takes it as the fourth argument.
    streams.processOxPromise(value, onResult, onError);
  }

  padEnd(value: string, length: number, padText = ' '): string {
    // `length` is the length of the whole result: "ab" padded to 5 with "xy" gives "abxyx". A text
    // that is already long enough comes back unchanged.
    return value.padEnd(length, padText);
  }

  /** The parsed body of a GET request, or nothing when it fails. */
  loadJsonAsync<T = unknown>(address: string): Observable<T | undefined> {
    // Nothing is sent until someone subscribes, and each subscription sends its own request.
    return this.http.get<T>(address).pipe(
      catchError((error: unknown) => {
        this.logService.warn(`The file "${address}" could not be loaded.`, error);
        // Ends the failed stream with one normal value, so subscribers need no error handler but
        // must expect undefined.
        return of(undefined);
      }),
    );
  }

  doesFileExist(address: string): Observable<boolean> {
    // Asks for text because the default would parse the body as JSON, and an existing file of
    // another kind would then fail and seem absent. Any failure gives false, a lost connection as
    // well as a 404.
    return this.http.get(address, { responseType: 'text' }).pipe(
      map(() => true),
      catchError(() => of(false)),
    );
  }

  /** The body of a GET request, or nothing when it fails. */
  getHttp<T = unknown>(address: string): Observable<T | undefined> {
    return this.http.get<T>(address).pipe(
      catchError((error: unknown) => {
        // Logged as an error, whereas `loadJsonAsync` only warns; the value delivered is the same.
        this.logService.error(`The request to "${address}" failed.`, error);
        return of(undefined);
      }),
    );
  }

  /** The parsed text; an empty record, and an error in the log, when it is not JSON. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  parseJson(json: string, name: string): any {
    const { result, success } = this.tryParseJson(json);
    if (success) {
      // The text "null" is valid JSON, so a successful result can be null.
      return result;
    }
    // On failure `result` holds the parser's error, which is where the message comes from.
    this.logService.error(`Error parsing json file: [${name}] error:${result.message}`);
    return {};
  }

  /** The parsed text, or the parser's error. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  tryParseJson(json: string): { result: any; success: boolean } {
    try {
      return { result: JSON.parse(json), success: true };
    } catch (error) {
      // The error takes the place of the parsed value, so callers must look at `success` before
      // they use `result`.
      return { result: error, success: false };
    }
  }

  /** The claims of a JSON Web Token, for display only: its signature is not checked. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  parseJwt(token: string): Record<string, any> {
    // `parseJson` already returns an empty record for unreadable text. The fallback covers a
    // payload that parses to null, so that callers can read claims from the result without a null
    // check.
    return this.parseJson(readTokenPayload(token), 'Payload') ?? {};
  }
}
