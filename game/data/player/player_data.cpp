/*
 * Keeps the player's balances, looks, statistics, alerts and event states. Balance changes go
 * through the Adjust methods, which alter the record and then report the change with its source to
 * the current context, while SetCurrency writes without a report. Some changes also raise named
 * game events or calls. Looks apply to the rider of the selected gender, so ChangeGender decides
 * which rider the later changes reach.
 */
#include "game/data/player/player_data.h"

#include "engine/math/numbers.h"
#include "game/data/amounts.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_data.h"
#include "game/data/races/race_event.h"
#include "game/data/rewards/shop_rules.h"
#include "game/data/riders/cosmetic_tracks.h"
#include "game/data/tables.h"

namespace game {

using Gender = ClothingData::Gender;

int PlayerData::GetCurrency(std::string_view currencyId) const { return currencies.Get(currencyId); }

void PlayerData::SetCurrency(std::string_view currencyId, int value) {
  // An empty id is ignored, so no nameless currency gets into the map.
  if (!currencyId.empty()) currencies[std::string(currencyId)] = value;
}

void PlayerData::AdjustCurrency(std::string_view currencyId, int delta, ItemSource source,
                                std::string_view itemId, std::string_view currencyType) {
  SetCurrency(currencyId, Sum(GetCurrency(currencyId), delta));
  DataContext::Current().Report({currencyId, delta, source, itemId, currencyType});
}

void PlayerData::AdjustTechPoints(std::string_view techTreeId, int delta, ItemSource source,
                                  std::string_view itemId, std::string_view currencyType) {
  // The [] starts a track for a tree that has none yet.
  AddTo(techTrees[std::string(techTreeId)].techPoints, delta);
  // Without an item the report names the tree itself.
  DataContext::Current().Report(
      {KEY_CURRENCY_TECH_POINTS, delta, source, itemId.empty() ? techTreeId : itemId, currencyType});
}

void PlayerData::AdjustBikeRankTokens(std::string_view bikeId, int delta, ItemSource source,
                                      std::string_view currencyType) {
  // Must come before the [] below, which puts an entry in the map: the event is for the first
  // tokens of any bike, and players who skipped the tutorial do not get it.
  if (bikeRankTokens.empty() && FtueProgress() != FTUEProgress::Skipped)
    DataContext::Current().calls->GameEvent("FIRST_BIKE_RANK_TOKENS");
  AddTo(bikeRankTokens[std::string(bikeId)], delta);
  DataContext::Current().Report({KEY_CURRENCY_BIKE_RANK_TOKEN, delta, source, bikeId, currencyType});
}

int PlayerData::GetBikeTokens(std::string_view bikeId) const { return bikeRankTokens.Get(bikeId); }

void PlayerData::AdjustMentorTokenCount(std::string_view mentorId, int delta, ItemSource source,
                                        std::string_view currencyType) {
  const DataContext& context = DataContext::Current();
  if (MentorTrack* mentor = mentors.Find(mentorId))
    AddTo(mentor->tokens, delta);
  else
    mentors[std::string(mentorId)] = {1, delta};
  // Raised on each gain for as long as the flag is off, not just for the first mentor.
  if (!context.IsFlagEnabled("Mentors")) context.calls->GameEvent("MENTOR_UNLOCK");
  context.Report({"Mentor", delta, source, mentorId, currencyType});
}

std::string PlayerData::CurrentLanguage() const {
  // The player's own choice goes first; the local language is asked for only while none is stored.
  return !language.empty() ? language : DataContext::Current().calls->LocalLanguage();
}

Gender PlayerData::SelectedGender() const {
  return ClothingData::DeserializeGender(characterCustomization.selectedGender);
}

int PlayerData::SkinTone() const {
  const AvatarConstructInfo* rider = characterCustomization.ForGender(SelectedGender());
  // -1 says that there is no rider for the selected gender.
  return rider ? rider->skinTone : -1;
}

void PlayerData::ChangeGender(Gender gender) {
  characterCustomization.selectedGender = ClothingData::SerializeGender(gender);
  CharacterCustomizationData::ClearCachedAssembly();
}

void PlayerData::ChangeSkinTone(int skinTone) {
  if (AvatarConstructInfo* rider = characterCustomization.ForGender(SelectedGender()))
    rider->skinTone = skinTone;
}

void PlayerData::ChangeClothing(const ClothingData* item) {
  if (AvatarConstructInfo* rider = characterCustomization.ForGender(SelectedGender()))
    rider->ChangeClothingItem(item);
}

void VictoryAnimationTrack::SetNextRandomAnimation() {
  int count = static_cast<int>(GetSelectableAnimations().size());
  // With nothing to choose from the index is 0, and no number is drawn from an empty range.
  currentAnimationIndex = count > 0 ? engine::Random::Range(0, count) : 0;
}

void PlayerData::ChangeVictoryAnimation(std::string animation) {
  victoryAnimationTrack.selectedAnimation = std::move(animation);
}

void PlayerData::ChangeTrailEffect(std::string effect) {
  trailEffectTrack.selectedEffect = std::move(effect);
}

void PlayerData::UpdatePurchaseStatistics(const PurchaseResponse& answer) {
  // An answer without statistics leaves the held ones as they are.
  if (answer.purchaseStatistics) statistics.purchases = *answer.purchaseStatistics;
}

void PlayerData::UpdateGamePlayStatistics(bool win) {
  const BikeData* bike = RecentBike();
  // A race without a known bike is still counted, under the empty id. A win adds to both the
  // finished and the won races.
  std::string bikeId = bike ? bike->id : "";
  GamePlayStatistics& races = statistics.gameplay;
  AddTo(races.racesFinished, 1);
  AddTo(races.racesFinishedWithBike[bikeId], 1);
  if (!win) return;
  AddTo(races.racesWon, 1);
  AddTo(races.racesWonWithBike[bikeId], 1);
}

// More than a question: for a block without a state, a yes also stores one that starts at 1 and
// carries the block's expiration time. A block that has a state leaves the answer to it.
bool PlayerData::CanRerollShopBlock(const std::string& id, const PurchasesBlock& block) {
  if (ShopRules::IsExhausted(block)) return false;
  if (ShopRerollState* state = shopRerollStates.Find(id)) return state->CanReroll(id);
  shopRerollStates[id] = {1, block.expirationTime};
  return true;
}

void PlayerData::AddAlerts(const std::vector<Alert>& newAlerts) {
  // A single ordinal that is already held turns away the whole batch: with 4 and 5 held, a batch
  // of 5 and 6 adds nothing.
  for (const Alert& alert : newAlerts)
    for (const Alert& held : alerts)
      if (held.ordinal == alert.ordinal) return;
  alerts.insert(alerts.end(), newAlerts.begin(), newAlerts.end());
}

void PlayerData::LocalClearAlert(const Alert& alert) {
  auto held = std::find_if(alerts.begin(), alerts.end(), [ordinal = alert.ordinal](const Alert& entry) {
    return entry.ordinal == ordinal;
  });
  // Removes at most one entry, and an alert that is not held changes nothing. The argument may be
  // an element of the list itself, as it is not read after the erase.
  if (held != alerts.end()) alerts.erase(held);
}

const Alert* PlayerData::GetAlert(std::string_view category) const {
  return FindBy(alerts, &Alert::category, category);
}

// Returns a copy, so changes to it do not reach eventStates; an event without a state gives a
// default one.
PlayerEventData PlayerData::GetPlayerEventData(std::string_view eventId) const {
  const PlayerEventData* state = FindById(eventStates, eventId);
  return state ? *state : PlayerEventData{};
}

PlayerEventData PlayerData::GetPlayerEventData(const EventData* eventData) const {
  return eventData ? GetPlayerEventData(eventData->id) : PlayerEventData::CreateEmptyEvent();
}

void PlayerData::HandleGhostResponseEventState(const EventData* eventData, const PlayerEventData& updated) {
  // A copy of the state before the update, needed because SyncInto at the end writes the new one
  // into eventStates.
  PlayerEventData held = GetPlayerEventData(eventData);
  bool changed = updated.ticketCount != held.ticketCount || updated.ticketFragments != held.ticketFragments;
  if (eventData && changed) {
    // Spent tickets count as none gained. The held count is widened before it is negated, so that
    // even the smallest int can be.
    int64_t tickets = std::max(0, Sum(updated.ticketCount, -int64_t{held.ticketCount}));
    int perTicket = eventData->parameters ? eventData->parameters->fragmentsPerTicket : 0;
    // Fragments turned into tickets are added back, so the end value continues from the start
    // value. With 100 per ticket, going from 2 tickets and 30 fragments to 3 tickets and 10 gives
    // 30 and 110.
    DataContext::Current().calls->TicketsGained(
        {*eventData, held.ticketFragments, Sum(updated.ticketFragments, tickets * perTicket),
         updated.fragmentsGainedNormal, updated.fragmentsGainedPerk, updated.perkId});
  }
  // Done even without a change or an event, so the record follows the answer in each case.
  updated.SyncInto(eventStates);
}

}  // namespace game

// An explicit instantiation: the type description of PlayerData is generated in this unit.
template const engine::Type& engine::TypeOf<game::PlayerData>();
