/*
 * Redeems promotion codes in two steps and keeps the outcome for others to read. The campaign has
 * to be fetched first: that fills the shared `campaign`, whose promotion key goes out with each
 * code, and until it is ready no code is sent and the last result reads as Undefined. The account
 * host then accepts the code and returns a token, which the game server checks for an event and
 * answers with rewards. The outcomes go through Note into the service's instance.
 */
#include "game/services/code_redemption_service.h"

#include "game/backend/logins/zar_service.h"
#include "game/data/rewards/promotion_codes.h"

namespace game {

SERVICE(27, CodeRedemptionService);

namespace {

constexpr const char* STATE_RUNNING = "RUNNING";
constexpr const char* STATUS_OK = "OK";

}  // namespace

CodeRedemptionService::CodeRedemptionResult CodeRedemptionService::LastCodeRedemptionResult() {
  return Instance() && campaign.ready ? Instance()->lastRedemptionResult_ : CodeRedemptionResult::Undefined;
}

// Points into the instance's own copy, which the next Note replaces, so a caller that keeps the
// rewards has to copy them.
const LootboxReward* CodeRedemptionService::LastCodeRedemptionRewards() {
  return Instance() && campaign.ready && Instance()->lastRedemptionRewards_
             ? &*Instance()->lastRedemptionRewards_
             : nullptr;
}

Routine CodeRedemptionService::Async_GetCampaign(RunsOn host, std::string campaignKey) {
  if (campaignKey.empty() || !ZARService::LoggedIn()) co_return;
  if (ZARService::IdTokenHasExpired()) co_await ZARService::Async_RefreshZAR(host);
  campaign.ready = false;
  campaign.asking = true;
  const std::string campaignUrl = ZARService::HostUrl() + "/api/campaign/" + campaignKey;
  Request status = Network().SendGet(campaignUrl);
  co_await Completed(status);
  CampaignResponse found;
  // `ready` was lowered before the request, so an unreadable answer, no active campaign or one in
  // another state all leave redemption closed.
  if (!ReadAnswer(status->answer, found, NetworkErrorCodes::CodeRedemptionGetCampaign, campaignUrl) ||
      !found.active || found.active->state != STATE_RUNNING) {
    campaign.asking = false;
    co_return;
  }
  campaign.canRedeemCode = false;
  const std::string allowanceUrl = ZARService::HostUrl() + "/api/code/redemption/" + found.active->key;
  Request allowance = Network().SendGet(allowanceUrl, {}, {}, {}, ZARService::IdToken_Base64());
  co_await Completed(allowance);
  AllowanceResponse allowed;
  // An unreadable allowance leaves canRedeemCode false, although `ready` is still raised below.
  if (ReadAnswer(allowance->answer, allowed, NetworkErrorCodes::CodeRedemptionRedemption, allowanceUrl))
    campaign.canRedeemCode = allowed.canRedeemCode;
  campaign.codesLeft = allowed.maxRedemptionCount - allowed.actualRedemptionCount;
  campaign.promotionKey = found.active->key;
  co_await NextFrame();
  campaign.ready = true;
  campaign.asking = false;
}

Routine CodeRedemptionService::Async_RedeemCode(RunsOn host, std::string eventId, std::string code) {
  constexpr long kUsedBefore = 400, kWrong = 404;
  if (code.empty() || !CampaignActive() || !Instance()) co_return;
  if (ZARService::IdTokenHasExpired()) co_await ZARService::Async_RefreshZAR(host);
  // Wipes the previous code's result and rewards, so that neither can be taken for this one's
  // while the requests run.
  Note(CodeRedemptionResult::Undefined);
  const std::string url = ZARService::HostUrl() + "/api/code/redemption";
  const std::string body = ToJson(CodeRedemptionMessage{code, campaign.promotionKey});
  RequestEntry::Actions refusals = {{kUsedBefore, [] {}}, {kWrong, [] {}}};
  Request redemption = Network().SendPost(url, body, {}, refusals, {}, ZARService::IdToken_Base64());
  co_await Completed(redemption);
  if (redemption->status == kUsedBefore) co_return Note(CodeRedemptionResult::AlreadyClaimed);
  if (redemption->status == kWrong) co_return Note(CodeRedemptionResult::IncorrectCode);
  CodeRedemptionResponse accepted;
  if (!ReadAnswer(redemption->answer, accepted, NetworkErrorCodes::CodeRedemptionRedeemCode, url) ||
      accepted.status != STATUS_OK)
    co_return Note(CodeRedemptionResult::Failed);

  const std::string verifyUrl = Url("/api/event/verifycode");
  Request verification = Network().SendPost(verifyUrl, ToJson(CodeVerifyMessage{accepted.idToken, eventId}));
  co_await Completed(verification);
  CodeVerifyResponse verified;
  if (!ReadAnswer(verification->answer, verified, NetworkErrorCodes::CodeRedemptionVerify, verifyUrl) ||
      !verified.accepted)
    co_return Note(CodeRedemptionResult::AlreadyClaimed);
  Note(CodeRedemptionResult::Success, std::move(verified.rewards));
  // With a limit of 5 and 4 used, 1 is left: it drops to 0 and closes redemption. A count that
  // starts at 0 or below goes further down and never meets 0, so it closes nothing.
  if (--campaign.codesLeft == 0) campaign.canRedeemCode = false;
}

// Rewards default to none, so an outcome noted without them clears the old ones. The instance is
// looked up anew because it may have gone during a request.
void CodeRedemptionService::Note(CodeRedemptionResult result, std::optional<LootboxReward> rewards) {
  if (!Instance()) return;
  Instance()->lastRedemptionResult_ = result;
  Instance()->lastRedemptionRewards_ = std::move(rewards);
}

}  // namespace game
