/*
 * Takes the player through an event on the server: its terms, registration, tiers, boards, tickets
 * and claims. The policy types gathered with the rules are kept for the registration that follows,
 * so the rules have to be fetched first where consent is wanted. Answers to registering, buying
 * and claiming carry the player's part in the event, which is synced into his data, and a phase
 * claim's answer is also kept for reading afterwards. The board and purchase routines get their
 * storage or their update function as a parameter, which lets other kinds of event share them.
 */
#include <chrono>

#include "engine/net/encoding.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/event_service.h"
#include "game/services/track_claim.h"
#include "game/services/true_record.h"

// Joining an event, standing in it, and what it pays.
namespace game {

namespace {

std::string Country() {
  const RegionData* region = PlayerDataService::RegionData();
  return region ? region->isoCountryCode : "";
}

// Needs a loaded player, as it reads through the pointer without asking.
std::string Language() { return DataContext::Current().player->CurrentLanguage(); }

// A given id wins; an empty one stands for the current or last phase. The result is still empty
// when the event has neither.
std::string PhaseOr(const std::string& phaseId, const EventData& event) {
  const EventPhase* phase = phaseId.empty() ? event.CurrentOrLastPhase() : nullptr;
  return phase ? phase->id : phaseId;
}

// A plain function, because task_Purchase takes a function pointer and a member function wouldn't
// fit it.
void Sync(const PlayerEventData& part) { part.SyncPlayerEventData(); }

}  // namespace

// The terms must have their zarData, since value() throws without it. The participation text goes
// in only if it is found; otherwise the query starts at the country, as in
// "policies?country=...&language=...".
Routine EventService::Async_GetDynamicRules(RunsOn, const Terms& terms,
                                            std::function<void(const Rules*)> answered) {
  std::string url =
      ZARService::ZarApiUrl() + "/consent/form/" + UrlEncode(terms.zarData.value().formAlias) + "/policies?";
  if (std::string participation = LocalizationHelper::Find(terms.termsUrl); !participation.empty())
    url += "customPolicy=" + UrlEncode("participation:" + participation) + "&";
  url += "country=" + UrlEncode(Country()) + "&language=" + UrlEncode(Language());

  auto rules = std::make_shared<std::optional<Rules>>();
  auto take = [rules, url](const std::string& text) {
    Rules answer;
    if (ReadAnswer(text, answer, NetworkErrorCodes::ZarCustomPolicy, url)) *rules = std::move(answer);
  };
  Request request =
      Network().SendGetUrlWithCustomHeaders(url, {{"Accept", "application/vnd.kv.zar-v16+json"}}, take);
  co_await Completed(request);
  if (*rules) {
    // Gathered anew from each readable answer, so the types of another event's rules don't pile
    // up. Async_Register sends them as what the player has agreed to.
    latestPolicyTypes_.clear();
    for (const ZarPolicyResponse& rule : **rules)
      latestPolicyTypes_.insert(latestPolicyTypes_.end(), rule.policyTypes.begin(), rule.policyTypes.end());
  }
  answered(*rules ? &**rules : nullptr);
}

// After a refusal he isn't in it: it has ended while he made up his mind.
Routine EventService::Async_Register(RunsOn, const EventData& event, int selectedRegion) {
  constexpr long kOver = 410;
  if (!EventDataReady) co_return;
  // Consent goes out only if the event asks for it and policy types have been gathered. Otherwise
  // the body stays empty and policyConsent is false.
  const bool consents = event.HasZarDynamicConsent() && !latestPolicyTypes_.empty();
  std::string body;
  if (consents) {
    const Terms& terms = *event.terms;
    body = engine::ToJson(ZarConsentData{.language = Language(),
                                         .country = Country(),
                                         .lucidId = terms.zarData->lucidId,
                                         .source = terms.zarData->source,
                                         .participationUrl = LocalizationHelper::Find(terms.termsUrl),
                                         .policyTypes = latestPolicyTypes_});
  }
  Query query{{"eventId", event.id}, {"policyConsent", QueryValue(consents)}};
  // A negative region means that none was chosen, and the parameter is left out; 0 is a valid
  // choice and is sent.
  if (selectedRegion >= 0) query.emplace_back("selectedRegion", std::to_string(selectedRegion));
  Request request = Post<PlayerEventData>(Url("/api/event/register", query),
                                          NetworkErrorCodes::EventRegistration, Sync, body, {{kOver, [] {}}});
  co_await Completed(request);
  // Succeeded abandons the routine after a failure. Skipping it for 410 lets the routine end
  // normally, so a caller waiting for it carries on and finds the player not registered.
  if (request->status != kOver) co_await Succeeded(request);
}

Routine EventService::Async_ClaimPhase(RunsOn host, const EventData& event) {
  const PlayerData* player = DataContext::Current().player;
  if (!EventDataReady || !player) co_return;
  // Claims the last phase in the player's part, which need not be the event's current one. He may
  // have no part or a phase without an id, and then nothing is sent.
  const PlayerEventData part = PlayersPartIn(event);
  if (part.phases.empty() || part.phases.back().id.empty()) co_return;
  const EventData claimed = event;  // the list may be fetched anew meanwhile
  co_await Async_ClaimPhase(host, claimed, part.phases.back().id);
  co_await Async_GetPhaseTiers(host, claimed);
}

Routine EventService::Async_ClaimPhase(RunsOn, const EventData& event, std::string phaseId) {
  lastClaim_.reset();  // a claim that fails must not pay the one before again
  // Captures the event by value, since the answer comes later than the call that passed the
  // reference.
  auto take = [event, phaseId](EventPhaseClaimResponse& answer) {
    answer.state.value().SyncPlayerEventData();
    answer.eventId = event.id;
    // Fills in the lootbox picture from the claimed phase only when the server named none. This
    // has to come before the move below, which empties the answer.
    for (const PlayerEventData::Phase& phase : answer.state->phases)
      if (phase.id == phaseId && answer.lootboxVisual.empty())
        answer.lootboxVisual = phase.GetRewardLootbox(&event, -1);
    lastClaim_ = std::move(answer);
  };
  Request request = Post<EventPhaseClaimResponse>(Url("/api/event/claim/v2", {{"phaseId", phaseId}}),
                                                  NetworkErrorCodes::EventPhaseClaim, take);
  co_await Succeeded(request);
}

// Null until a claim has succeeded. The pointer goes stale with the next claim, which resets the
// answer as it starts.
const EventPhaseClaimResponse* EventService::LastEventClaimResponse() {
  return lastClaim_ ? &*lastClaim_ : nullptr;
}

Routine EventService::Async_GetPhaseTiers(RunsOn, const EventData& event, std::string phaseId) {
  phaseId = PhaseOr(phaseId, event);
  // Settled before the request goes out, for the phase that was current then. An empty phaseId
  // always counts as current, as both sides resolve alike.
  const bool isCurrent = phaseId == PhaseOr("", event);
  auto take = [eventId = event.id, phaseId, isCurrent](const EventRewardTiers& tiers) {
    if (PlayerData* player = DataContext::Current().player) {
      // A copy, so the new tiers reach the player's data only through the sync below. An empty
      // part isn't synced, which keeps an event he hasn't joined out of his data.
      PlayerEventData part = player->GetPlayerEventData(eventId);
      for (PlayerEventData::Phase& phase : part.phases)
        if (phase.id == phaseId) phase.rewardTiers = tiers;
      if (!part.Empty()) part.SyncPlayerEventData();
    }
    // Looked up again by id, because the list may have been replaced while the request ran. The
    // event itself shows the current phase's tiers only, so those of an older phase stop here.
    EventData* known = FindById(CurrentEvents, eventId);
    if (!known || !isCurrent) return;
    known->rewardTiers = tiers;
    known->rewardTiersUpdated = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
  };
  Request request = Get<EventRewardTiers>(Url("/api/event/rewardTiers", {{"phaseId", phaseId}}),
                                          NetworkErrorCodes::EventPhaseTiers, take);
  co_await Completed(request);
}

Routine EventService::Async_GetLeaderboard(RunsOn host, const EventData& event, std::string phaseId,
                                           bool final) {
  phaseId = PhaseOr(phaseId, event);
  std::string url = Url("/api/event/highscores", {{"phaseId", phaseId}, {"final", QueryValue(final)}});
  return task_FetchBoard(host, url, phaseId, &leaderboards_, false);
}

// Writes into `boards` when the answer arrives, so the map must outlive the request. With keepsOld
// an empty answer leaves the known rows alone; without it the empty board replaces them.
Routine EventService::task_FetchBoard(RunsOn, std::string url, std::string phaseId, Boards* boards,
                                      bool keepsOld) {
  auto take = [phaseId, boards, keepsOld](EventLeaderboardEntryData::Rows& rows) {
    if (!rows.empty() || !keepsOld) (*boards)[phaseId] = std::move(rows);
  };
  Request request = Get<EventLeaderboardEntryData::Rows>(url, NetworkErrorCodes::EventLeaderboard, take);
  co_await Ended(request);
  // A failure forgets the phase's rows even with keepsOld, which covers empty answers only. Ended
  // lets the routine get here after a failure, so the erasing comes before Completed.
  if (!request->Succeeded()) boards->erase(phaseId);
  co_await Completed(request);
}

// Null means not fetched or failed; a board that nobody is on yet gives empty rows instead.
const EventLeaderboardEntryData::Rows* EventService::GetLeaderboardData(std::string_view phaseId) {
  auto known = leaderboards_.find(phaseId);
  return known == leaderboards_.end() ? nullptr : &known->second;
}

Routine EventService::Async_PurchaseTicket(RunsOn host, const EventData& event, int ticketCount,
                                           std::string currencyId, int price) {
  std::string url =
      Url("/api/event/ticket", {{"eventId", event.id}, {"clientTicketCount", std::to_string(ticketCount)}});
  return task_Purchase(host, url, currencyId, price, ItemSource::EventTicketPurchase, "EventTicketPurchase",
                       Sync);
}

Routine EventService::Async_PurchaseRewardTrack(RunsOn host, const EventData& event) {
  // A copy held by the routine: `target` points into it and is used until the purchase has been
  // handed over.
  const PlayerEventData part = PlayersPartIn(event);
  const auto* target = part.FirstReputationTrackInstantPurchaseTarget();
  if (!target) co_return;
  std::string url = Url("/api/event/purchaseRewardPoints",
                        {{"eventId", event.id}, {"rewardPoints", std::to_string(target->score)}});
  co_await task_Purchase(host, url, target->currency, target->price, ItemSource::EventRewardPointsPurchase,
                         "EventRewardPointsPurchase", Sync);
}

// The player pays here only once the server has answered. `itemId` is kept as a bare pointer until
// then, so it has to be a literal or something else that lasts.
Routine EventService::task_Purchase(RunsOn, std::string url, std::string currencyId, int price,
                                    ItemSource source, const char* itemId,
                                    void (*take)(const PlayerEventData&)) {
  // A price of 0 passes and is still sent, so something free can be bought; a negative one would
  // add currency through the minus sign below.
  if (currencyId.empty() || price < 0) co_return;
  auto pay = [currencyId, price, source, itemId, take](const PlayerEventData& part) {
    take(part);
    DataContext::Current().player->AdjustCurrency(currencyId, -price, source, itemId);
  };
  Request request = Post<PlayerEventData>(url, NetworkErrorCodes::EventTicketPurchase, pay);
  co_await Succeeded(request);
}

Routine EventService::Async_ClaimEventRewardTrack(RunsOn, const EventRewardTrackItemData& item,
                                                  std::function<void()> onComplete) {
  using Handler = LootboxRewardsHandler;
  // Set when the claim needs no answer from the server. Sub-items are turned away in that case,
  // and Begin is asked last, so it isn't run for them.
  const bool credited = !item.ClaimNeedsServerResponse();
  if ((credited && item.subItem) || !TrackClaim::Begin(item, ItemSource::EventRewardTrack)) co_return;

  auto take = [credited](const EventRewardTrackRewardData& answer) {
    if (answer.state) answer.state->SyncPlayerEventData();
    if (credited) return TrueRecord::Confirm(answer.rewards);
    Handler::Hook_EventRewardTrackLootboxReward(answer);
  };
  std::string url = Url("/api/event/rewardTrack/claim",
                        {{"rewardPoints", std::to_string(item.score)}, {"eventId", item.eventId}});
  Request request = Post<EventRewardTrackRewardData>(url, NetworkErrorCodes::EventRewardTrackReward, take);
  // Here the routine ends without waiting, and `take` confirms the rewards when the answer comes.
  // So onComplete runs only for claims that need the server's response, and only after they
  // succeed.
  if (credited) co_return;
  co_await Succeeded(request);
  if (onComplete) onComplete();
}

}  // namespace game
