/*
 * Sends the portal's requests about finances, checkout, subscriptions and invoices through the
 * helpers of BaseService, with the service first, then the path segments, then a query or body.
 * Lists and details are read with Get, while invoice documents go through Launch by their id.
 * Apart from one Subject in StripeService, the classes declare no state of their own.
 */
import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { CacheId, ServiceNames } from '@app/model';
import type { Query } from '../http/http-base';
import { BaseService } from '../http/base-service';

// What the web portal asks of the cloud about money. No screen of this application calls these.

const { Checkout, EntityUnitFinance, Payment, RobotRtkBase, Subscription } = ServiceNames;

@Injectable({ providedIn: 'root' })
export class EntityFinanceService extends BaseService {
  readonly GetFinanceInfo = () => this.Get(EntityUnitFinance, ['self']);
  readonly GetFinanceInfoForEntityUnit = (id: number) => this.Get(EntityUnitFinance, [id]);
  /**
   * Has the same path shape as the request by entity unit: one bare segment, 42 there or
   * 'VL000102' here. The cloud has just the value to tell an id from a serial number.
   */
  readonly GetFinanceInfoForRobot = (serial: string) => this.Get(EntityUnitFinance, [serial]);
  readonly UpdateInfo = (record: object) => this.Post(EntityUnitFinance, ['update'], record);
  readonly GetPaymentMethods = (id: number) => this.Get(EntityUnitFinance, [id, 'paymentMethods']);
  readonly GetVATPatterns = () => this.Get(EntityUnitFinance, ['vatpatterns']);
  readonly GetVATInfo = () => this.Get(EntityUnitFinance, ['vatinfo']);
}

@Injectable({ providedIn: 'root' })
export class StripeService extends BaseService {
  /**
   * A plain Subject keeps nothing, so a subscriber hears only of cancellations announced after it
   * has subscribed. CancelSession sends its Delete without firing this.
   */
  readonly OnSessionCanceled = new Subject<void>();
  readonly CreateSession = (record: object) => this.Post(Checkout, ['session'], record);
  readonly CancelSession = (id: string) => this.Delete(Checkout, ['session', id]);
  readonly CreatePaymentIntent = (record: object) =>
    this.Post(Checkout, ['session', 'existing'], record);
  /**
   * Shares its path with CancelBankTransfer up to the last segment, which alone decides between
   * the two outcomes.
   */
  readonly ConfirmBankTransfer = (id: string) =>
    this.Post(Checkout, ['banktransfer', id, 'confirm']);
  readonly CancelBankTransfer = (id: string) => this.Post(Checkout, ['banktransfer', id, 'cancel']);
}

@Injectable({ providedIn: 'root' })
export class SubscriptionService extends BaseService {
  readonly CheckEntityUnitForRTKBase = (id: number) =>
    this.Get(RobotRtkBase, ['CheckEntityUnit', id]);
  readonly CheckEntityUnitForAllRTKBase = () => this.Get(RobotRtkBase, ['CheckAllEntityUnit']);
  /**
   * Both arguments are strings, so swapping them still compiles. Their place in the path varies
   * too: after 'details' here, but in front of 'emailsdata' in GetEmailsData.
   */
  readonly GetSubscriptionDetails = (a: string, b: string) =>
    this.Get(Subscription, ['details', a, b]);
  readonly GetSubscriptionList = (query: Query) => this.Get(Subscription, ['list'], query);
  readonly CheckBasket = (basket: object) => this.Post(Subscription, ['checkbasket'], basket);
  readonly GetBasketPrice = (basket: object) => this.Post(Subscription, ['basketprice'], basket);
  /**
   * Takes a record in the body and goes to Subscription, whereas the request of the same name in
   * StripeService puts an id in the path of Checkout.
   */
  readonly ConfirmBankTransfer = (record: object) =>
    this.Post(Subscription, ['banktransfer'], record);
  readonly ConfirmBankTransferPayment = (id: number) =>
    this.Post(Subscription, ['payment', 'confirm', id]);
  readonly GetInvoice2List = (query: Query) => this.Get(Subscription, ['invoices'], query);
  readonly GetInvoice2Details = (id: number) => this.Get(Subscription, ['invoicedetails', id]);
  readonly GetInvoicePDF = (id: number) => this.Launch(Subscription, ['invoicepdf', id]);
  readonly GetEmailsData = (a: string, b: string) => this.Get(Subscription, [a, b, 'emailsdata']);
  readonly UpdateDueDate = (a: string, b: string, record: object) =>
    this.Post(Subscription, [a, b, 'paymentduedate'], record);
  readonly SendEmail = (a: string, b: string, kind: string) =>
    this.Post(Subscription, [a, b, 'renewalemail', kind]);
  /**
   * The flag is part of the path even when the caller leaves it out: the last segment is then
   * false.
   */
  readonly SwitchOffline = (a: string, b: string, flag = false) =>
    this.Post(Subscription, ['switchoffline', a, b, flag]);
  readonly Reactivate = (a: string, b: string, record: object) =>
    this.Post(Subscription, ['reactivate', a, b], record);
}

@Injectable({ providedIn: 'root' })
export class InvoiceService extends BaseService {
  readonly GetInvoice = (id: number) => this.Launch(ServiceNames.Invoice, [id]);
}

@Injectable({ providedIn: 'root' })
export class PaymentService extends BaseService {
  readonly GetInvoicesList = (query: Query) => this.Get(Payment, ['invoice'], query);
  readonly VerifyPendingPayments = () => this.Get(Payment, ['verify']);
}

@Injectable({ providedIn: 'root' })
export class PaymentStatusService extends BaseService {
  readonly GetAll = () => this.GetCached(ServiceNames.PaymentStatus, null, CacheId.PAYMENT_STATUS);
}
