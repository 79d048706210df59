/*
 * Keeps the challenges that the server has sent, by id, and remembers which of them is the daily
 * one. The daily getters answer only after `Async_GetDailyChallengeData` has brought one in
 * through `Take`. Entering a tier and getting another attempt, by purchase or by video, send a
 * request whose handler replaces the stored progress with the server's, and the caller's callback
 * follows once the request has succeeded.
 */
#include "game/services/challenge_service.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/ad_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

SERVICE(3, ChallengeService);

bool ChallengeService::DataReady() {
  // With daily challenges switched off there is nothing to wait for, so the service is ready as
  // soon as it exists.
  return Instance() && (!Flags::IsFlagEnabled(Flags::DailyChallenges) || dailyChallengeDataReady_);
}

bool ChallengeService::HasDailyChallenge() {
  return Flags::IsFlagEnabled(Flags::DailyChallenges) && DailyChallengeData();
}

const ChallengeData* ChallengeService::DailyChallengeData() {
  // Null during a fetch, even if the old challenge is still stored: `GetChallengeData` finds that
  // one by its id.
  return dailyChallengeDataReady_ ? GetChallengeData(dailyChallengeId_) : nullptr;
}

// The pointer leads into the dictionary and dies when `Take` clears it, so don't keep it across a
// fetch.
ChallengeData* ChallengeService::Find(std::string_view challengeId) {
  auto found = challengeDataDict_.find(challengeId);
  return found == challengeDataDict_.end() ? nullptr : &found->second;
}

const ChallengeData* ChallengeService::GetChallengeData(std::string_view challengeId) {
  return Find(challengeId);
}

const ChallengeProgress* ChallengeService::GetChallengeProgressData(std::string_view challengeId) {
  const ChallengeData* challenge = Find(challengeId);
  return challenge ? &challenge->progress : nullptr;
}

bool ChallengeService::DailyChallengeOngoing() {
  return DailyChallengeData() && DailyChallengeData()->Available();
}

bool ChallengeService::DailyChallengesUnlocked() { return Flags::IsFlagEnabled(Flags::EnterDailyChallenges); }

bool ChallengeService::HasEnteredChallenge() {
  // Tier 0 stands for not entered. `HasDailyChallenge` has to come first, as it rules out the null
  // pointer.
  return HasDailyChallenge() && DailyChallengeData()->progress.selectedTier != 0;
}

const ChallengeMission* ChallengeService::GetCurrentDailyChallengeMission() {
  return HasDailyChallenge() ? DailyChallengeData()->CurrentMission() : nullptr;
}

void ChallengeService::UseAttempt(std::string_view challengeId) {
  // Counted down here without a request, until the next progress from the server replaces the
  // number. An unknown id changes nothing.
  if (ChallengeData* challenge = Find(challengeId)) --challenge->progress.attemptsLeft;
}

void ChallengeService::UpdateChallengeProgress(std::string_view challengeId,
                                               const ChallengeProgress& progress) {
  if (ChallengeData* challenge = Find(challengeId)) challenge->progress = progress;
}

size_t ChallengeService::BikesOwned() {
  const PlayerData* player = DataContext::Current().player;
  return player ? player->AvailableBikes().size() : 0;
}

// Compares with the number noted when the last challenge was taken: with 4 bikes then and 5 now it
// is true, until the next `Take` notes 5.
bool ChallengeService::HasNewBike() { return BikesOwned() != bikesThen_; }

void ChallengeService::Take(ChallengeData challenge, bool overwriteOld) {
  if (overwriteOld) challengeDataDict_.clear();
  // The id and the alerts are read before the challenge is moved into the dictionary, since
  // nothing may be expected of it afterwards.
  dailyChallengeId_ = challenge.id;
  PlayerData* player = DataContext::Current().player;
  if (player && !challenge.newAlerts.empty()) player->AddAlerts(challenge.newAlerts);
  challengeDataDict_[dailyChallengeId_] = std::move(challenge);
  bikesThen_ = BikesOwned();
  // Set last, when the id and the entry it leads to are both in place.
  dailyChallengeDataReady_ = true;
}

Routine ChallengeService::Async_GetDailyChallengeData(RunsOn, bool overwriteOld, Callback onComplete) {
  // Only `Take` sets this again. If the fetch fails, it stays false and the daily getters keep
  // answering as if there were no challenge.
  dailyChallengeDataReady_ = false;
  auto take = [overwriteOld](ChallengeData& answer) { Take(std::move(answer), overwriteOld); };
  co_await Succeeded(
      Post<ChallengeData>(Url("/api/challenge/daily"), NetworkErrorCodes::DailyChallengeData, take));
  if (onComplete) onComplete();
}

Routine ChallengeService::Async_EnterChallengeTier(RunsOn, std::string challengeId, int tier,
                                                   Callback onComplete) {
  // The id is copied into the handler, which thus doesn't depend on this routine's own copy.
  auto take = [challengeId](const ChallengeProgress& answer) {
    UpdateChallengeProgress(challengeId, answer);
  };
  std::string url = Url("/api/challenge/enter", {{"id", challengeId}, {"tier", std::to_string(tier)}});
  co_await Succeeded(Post<ChallengeProgress>(url, NetworkErrorCodes::DailyChallengeEnter, take));
  if (onComplete) onComplete();
}

Routine ChallengeService::Async_PurchaseRetryAttempt(RunsOn, std::string challengeId, Callback onComplete) {
  auto take = [challengeId](const ChallengePurchaseResponse& answer) {
    // Reported before the update below, because the price paid stands in the old progress and the
    // answer brings a new one. A price of 50 is booked as -50, once for each currency.
    if (const ChallengeData* challenge = Find(challengeId)) {
      AnalyticsHit::DailyChallengeRetryCurrency(*challenge);
      for (const auto& [currency, price] : challenge->progress.attemptPurchasePrice)
        AnalyticsHit::InventoryModified(currency, -price, ItemSource::ChallengeRetry);
    }
    // The balance is replaced by the server's, not reduced by the price, so nothing is taken off
    // twice.
    if (PlayerData* player = DataContext::Current().player) player->currencies = answer.currencies;
    UpdateChallengeProgress(challengeId, answer.progress);
    UIObservables::Refresh();
  };
  std::string url = Url("/api/challenge/attempt/purchase", {{"id", challengeId}});
  co_await Succeeded(
      Post<ChallengePurchaseResponse>(url, NetworkErrorCodes::DailyChallengeRetryPurchase, take));
  if (onComplete) onComplete();
}

Routine ChallengeService::Async_ClaimRetryForVideo(RunsOn, std::string challengeId, Callback onComplete) {
  auto take = [challengeId](const ChallengeProgress& answer) {
    if (const ChallengeData* challenge = Find(challengeId))
      AnalyticsHit::DailyChallengeRetryAdReward(*challenge);
    UpdateChallengeProgress(challengeId, answer);
    // The attempt counts in either case. Only the unit of fuel that comes with it, and its report,
    // depend on the flag.
    if (!Flags::IsFlagEnabled(Flags::DailyChallengeFuel)) return;
    Fuel::CreditFuel(1);
    AnalyticsHit::InventoryModified("FUEL", 1, ItemSource::ChallengeRetryAd);
  };
  std::string url = Url("/api/challenge/attempt/ad", {{"id", challengeId}});
  co_await Succeeded(Post<ChallengeProgress>(url, NetworkErrorCodes::DailyChallengeClaimRetryVideo, take));
  // The progress is booked as soon as the answer is in, even with the video still open. Only the
  // callback waits for the close and then for the end of that frame.
  auto closed = [] { return AdService::VideoClosed(); };
  co_await Until(closed);
  co_await EndOfFrame();
  if (onComplete) onComplete();
}

}  // namespace game
