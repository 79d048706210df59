// Purchases with the game server, from the report to the claim.
#include <algorithm>

#include "engine/net/crypto.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/text.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/flags.h"
#include "game/foundation/log.h"
#include "game/services/purchases_service.h"
#include "game/services/true_record.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/store_product.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

namespace {

using Output = PurchasesItem::OutputType;

StoreProduct ForStatistics(const PurchasesService::StoreItem& product) {
  return {product.id, "Consumable", product.price, product.isoCurrencyCode, product.receipt};
}

// Tokens for mentors are of no use while the feature is off, so a purchase that brings some
// switches the flag on locally. It is never switched off here.
void SetMentorFlagIfNecessary(const PurchaseResponse& answer) {
  if (answer.rewards && !answer.rewards->convertableRewards.mentorTokens.empty() &&
      !Flags::IsFlagEnabled(Flags::Mentors))
    Flags::SetLocalFlag(Flags::Mentors, true);
}

// Packs grow with the player's best bike, and the game has handed out what its own copy of the offer says.
bool HasGiven(const PurchasesItem& item, const LootboxReward& booked) {
  // Only currencies and tech points are compared. If the offer said 100 coins and the server has
  // booked 120, this is false, and FinishReport loads the record again; a difference in other
  // contents goes unnoticed here.
  return item.contents.currencies == booked.currencies && item.contents.techPoints == booked.techPoints;
}

}  // namespace

// The missing product marks a purchase paid within the game: no price, currency or receipt is
// sent, and nothing has to be confirmed to the store. The status is set before the task starts, as
// its end will overwrite it.
void PurchasesService::PurchaseVirtualCurrencyItem(const std::string& itemId,
                                                   const std::string& sourceItemId) {
  if (!Instance()) return;
  CurrentPurchaseItem.status = PurchaseStatus::InProgress;
  CurrentPurchaseItem.sourceItemId = sourceItemId;
  task_PurchaseItem(Instance()->RoutineHost(), itemId, {});
}

// Reports one purchase and hands the answer to FinishReport. `product` is there only if the
// device's store was paid. The transaction id is made anew at each call, so a product reported
// again has another one.
Routine PurchasesService::task_PurchaseItem(RunsOn, std::string id, std::optional<StoreItem> product) {
  Query query = {{"purchaseItemId", id}, {"uniqueTransactionId", engine::NewGuid()}};
  if (product) {
    query.emplace_back("localizedPrice", Number(product->price));
    query.emplace_back("currencyCode", product->isoCurrencyCode);
  }
  // Until when his offer was to stand: the next one of that name may be for another mentor or bike.
  const PurchasesItem* shown = GetActiveShopItem();
  // A product left from an earlier run has nothing to do with the offer on the screen now, so it
  // mustn't carry that offer's end. `shown` is used only up to the request, not after the wait.
  if (product && CurrentPurchaseItem.awaitedProduct != product->id) shown = nullptr;
  if (shown && shown->expirationTime > 0) query.emplace_back("until", std::to_string(shown->expirationTime));
  std::string url = Url("/api/purchases", query);
  // Shared between the handler and the routine, so the handler can still write to it if the
  // routine has gone. It stays empty when no readable answer came, which is how the routine tells
  // failure from an answer that holds an error.
  auto answer = std::make_shared<std::optional<PurchaseResponse>>();
  RequestEntry::Handler read = [url, id, answer](const std::string& text) {
    PurchaseResponse response;
    if (!ReadAnswer(text, response, NetworkErrorCodes::PurchaseData, url))
      return OnFailure(id, "the answer can't be read");
    *answer = std::move(response);
  };
  Request request = Network().SendPost(url, product ? product->receipt : "", read);
  co_await Completed(request);
  if (!*answer) co_return;  // a product stays pending, and is reported again after the reload
  // What the server has refused stays the store's: it comes again, or the player gets his money back.
  if (product && !(*answer)->error && Instance()->store_)
    Instance()->store_->ConfirmPendingPurchase(*product);
  FinishReport(id, **answer, product);
}

// Sorts the answer by two questions: was the store paid, and is it the purchase the player is
// waiting for. A purchase without a product always counts as awaited. Each way out ends in
// PurchaseComplete, directly, through OnFailure or through the handler.
void PurchasesService::FinishReport(const std::string& id, const PurchaseResponse& answer,
                                    const std::optional<StoreItem>& product) {
  const bool awaited = !product || CurrentPurchaseItem.awaitedProduct == product->id;
  // Cleared only after `awaited` is worked out. A further report of the same product then counts
  // as an old one and no longer takes over the screen.
  if (product && awaited) CurrentPurchaseItem.awaitedProduct.clear();
  if (answer.error) {
    if (!awaited) {  // the store reports it at every start, and he knows it already
      Log::log("still refused: " + id, Log::LogType::Shop);
      return PurchaseComplete();
    }
    OnFailure(id, DataContext::Current().calls->FindTextOrKey(answer.error->message));
    // OnFailure has already called PurchaseComplete, so it isn't called again. For a purchase
    // within the game the record is loaded anew, since the local one may already reckon with the
    // purchase.
    if (!product) TrueRecord::Load();
    return;
  }
  Log::log("bought " + id, Log::LogType::Shop);
  SetMentorFlagIfNecessary(answer);
  if (product && answer.rewards) ReportPurchase(id, answer, product);

  const PurchasesItem* active = GetActiveShopItem();
  // Reached for a store product that isn't awaited, or whose offer is no longer active. It isn't
  // shown now but queued for ClaimUnfinishedPurchase, once per transaction id, so a repeated
  // answer adds no second entry.
  if (product && !(awaited && active)) {
    // Paid in an earlier run: it waits with the other unfinished purchases until a screen has time for it.
    PlayerData* player = DataContext::Current().player;
    if (player && answer.rewards &&
        !FindBy(player->unfinishedPurchases, &UnfinishedPurchase::uniqueTransactionId,
                answer.uniqueTransactionId))
      player->unfinishedPurchases.push_back(
          {answer.purchaseItemId, *answer.rewards, answer.uniqueTransactionId});
    return PurchaseComplete();
  }
  Output output = active ? active->PurchaseOutputType() : Output::Direct;
  // Only these two kinds wait for the server before the goods are shown. Without an active item
  // the output is Direct, and the purchase just ends.
  bool shownNow =
      output == Output::DirectAfterBackendResponse || output == Output::LootboxAfterBackendResponse;
  if (!shownNow || !answer.rewards) {
    // The goods were shown from the game's own copy of the offer, so the record is loaded again if
    // the server booked something else.
    if (!product && active && answer.rewards && !HasGiven(*active, *answer.rewards)) TrueRecord::Load();
    return PurchaseComplete();
  }
  // The handler gets the claim and the end as two actions and runs them once the goods are shown;
  // calling PurchaseComplete here as well would end the purchase twice.
  PurchaseHandler().HandlePurchaseResponse(id, answer, ClaimOf(id, answer.uniqueTransactionId),
                                           PurchaseComplete, CurrentPurchaseItem);
}

// Called only with a product, which is why it can be dereferenced without a check.
void PurchasesService::ReportPurchase(const std::string& id, const PurchaseResponse& answer,
                                      const std::optional<StoreItem>& product) {
  if (PlayerData* player = DataContext::Current().player) player->UpdatePurchaseStatistics(answer);
  AnalyticsService::PurchaseSuccessAnalytics(id, ForStatistics(*product), false);
}

// Leaves the status alone and shows nothing: the answer matters only when it holds an error, and
// then the record is loaded again.
void PurchasesService::GetFreeItem(const std::string& itemId) {
  CurrentPurchaseItem.sourceItemId = itemId;
  auto take = [](const PurchaseResponse& answer) {
    if (answer.error) TrueRecord::Load();  // he has had it already, on another device
  };
  Post<PurchaseResponse>(
      Url("/api/purchases", {{"purchaseItemId", itemId}, {"uniqueTransactionId", engine::NewGuid()}}),
      NetworkErrorCodes::PurchaseData, take);
}

// Copies both ids and looks for the service only when run, since the player may take his time with
// the goods and the service may be gone by then.
std::function<void()> PurchasesService::ClaimOf(const std::string& itemId, const std::string& transactionId) {
  return [itemId, transactionId] {
    if (Instance()) Async_ClaimPurchase(Instance()->RoutineHost(), itemId, transactionId);
  };
}

// Tells the server that the goods have been handed over. `callback` runs only if the request
// succeeds.
Routine PurchasesService::Async_ClaimPurchase(RunsOn, std::string productId, std::string transactionId,
                                              std::function<void()> callback) {
  std::string url =
      Url("/api/claim", {{"purchaseItemId", productId}, {"uniqueTransactionId", transactionId}});
  Request request = Network().SendPost(url);
  co_await Succeeded(request);
  if (callback) callback();
}

// The common end of good and failed purchases. A failed status is kept, so that whoever is told by
// OnPurchaseComplete can still ask LastPurchaseFailed. The source fields are cleared after that
// call, so they can be read during it; `secondarySource` and `shopItem` stay.
void PurchasesService::PurchaseComplete() {
  if (!LastPurchaseFailed()) CurrentPurchaseItem.status = PurchaseStatus::Completed;
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(Instance());
  PurchaseHandler().SetFullScreenBusyIndicator(false);
  PurchaseHandler().OnPurchaseComplete();
  CurrentPurchaseItem.sourceItemId.clear();
  CurrentPurchaseItem.source = ItemSource::Undefined;
}

void PurchasesService::OnFailure(const std::string& productId, const std::string& errorContent) {
  Log::log("no purchase of " + productId + ": " + errorContent, Log::LogType::Shop);
  // Has to come before PurchaseComplete, which would otherwise set the status to Completed. The
  // popup comes last, when the busy indicator is off and the box is closed.
  CurrentPurchaseItem.status = PurchaseStatus::Failed;
  AnalyticsHit::PurchaseIAPFailed(productId, errorContent);
  PurchaseComplete();
  PurchaseHandler().CloseShopLootbox();
  PurchaseHandler().ShowPurchaseFailedPopup(errorContent, productId);
}

// Takes the purchase by value: a reference into `unfinishedPurchases` would no longer hold once
// the entry is erased. False means that nothing was started, because the service wasn't ready,
// another purchase was running or the entry was already taken.
bool PurchasesService::ClaimUnfinishedPurchase(UnfinishedPurchase purchase) {
  PlayerData* player = DataContext::Current().player;
  if (!player || !Initialized() || PurchaseInProgress()) return false;
  // Menu and shop both ask for all that wait: each is shown and given once.
  if (!std::erase_if(player->unfinishedPurchases, [&purchase](const UnfinishedPurchase& entry) {
        return entry.uniqueTransactionId == purchase.uniqueTransactionId;
      }))
    return false;
  // Set before the handler is called, because the handler may run both actions at once, as the
  // default one does. Set afterwards, it would overwrite Completed and the purchase would seem to
  // go on.
  CurrentPurchaseItem.status = PurchaseStatus::InProgress;
  PurchaseHandler().HandleUnfinishedPurchase(
      purchase, ClaimOf(purchase.purchaseItemId, purchase.uniqueTransactionId), PurchaseComplete);
  return true;
}

// Everything but `secondarySource` goes back to its default, `awaitedProduct` too. If the store
// reports that product later, FinishReport no longer counts it as awaited and, unless it was
// refused, puts it with the unfinished ones.
void PurchasesService::ClearCurrentPurchase() {
  CurrentPurchaseItem = {.secondarySource = CurrentPurchaseItem.secondarySource};
  PurchaseHandler().Reset();
}

}  // namespace game
