/*
 * Answers what the data rules ask of the running game, and passes on what they report to
 * statistics, services and screens. The object registers itself in the current DataContext when it
 * is built and withdraws when it is destroyed; in between, the rules reach it through the
 * context's `calls`. Apart from that registration it holds no state, and each method looks up what
 * it needs when called.
 */
#include "game/backend/game_answers.h"

#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/backend/reward_calls.h"
#include "game/backend/service_calls.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/build_info.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/skad_network_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// The context keeps a bare pointer to this object, so it must not be moved or outlive its
// registration. The tables must exist already, as the version is written into them.
GameAnswers::GameAnswers() {
  DataContext& data = DataContext::Current();
  data.calls = this;
  data.now = NetworkClient::ServerTimeStamp;
  data.tables->appVersion = BuildInfo::Version();
}

// Withdraws only if it is still the registered one. If B was built while A was alive, destroying A
// leaves B and its clock in place. Otherwise Nobody() steps in, so that `calls` never becomes null
// here, while `now` is emptied and must be checked or set again before use.
GameAnswers::~GameAnswers() {
  DataContext& data = DataContext::Current();
  if (data.calls != this) return;
  data.calls = &Nobody();
  data.now = nullptr;
}

// An unknown name is no error: it counts as off.
bool GameAnswers::IsFlagEnabled(std::string_view name) {
  std::optional<Flags::Flag> flag = Flags::Parse(name);
  return flag && Flags::IsFlagEnabled(*flag);
}

// An unknown name changes nothing, and the caller is not told.
void GameAnswers::SetLocalFlag(std::string_view name, bool on) {
  if (std::optional<Flags::Flag> flag = Flags::Parse(name)) Flags::SetLocalFlag(*flag, on);
}

void GameAnswers::SetLocalFlags(std::string_view gameEvent) { Flags::SetLocalFlags(gameEvent, false); }

// An empty key gives an empty text without any lookup.
std::string GameAnswers::FindTextOrKey(std::string_view key) {
  return key.empty() ? "" : LocalizationHelper::Find(key, true);
}

std::string GameAnswers::FindSprite(std::string_view id) { return Upstairs<UiCalls>().FindSprite(id); }

std::string GameAnswers::FindText(std::string_view key) { return LocalizationHelper::Find(key); }

Color GameAnswers::FindColor(std::string_view id) { return Upstairs<UiCalls>().FindColor(id); }

std::string GameAnswers::LocalLanguage() { return Language::Serialize(Settings::Language()); }

void GameAnswers::InventoryModified(const InventoryChange& change) {
  AnalyticsHit::InventoryModified(change.key, change.amount, change.source, change.itemId,
                                  change.currencyType);
}

void GameAnswers::BikeUpgraded(const BikeData& bike, UpgradeType type, int level, int price) {
  AnalyticsHit::BikeUpgrade(bike, type, level, price);
}

// Reports the change, not the new value: 150 to 120 gives -30. The sum is formed from a 64-bit
// negation, which can't overflow for any int. Without a current race the source is Undefined.
void GameAnswers::ReputationChanged(int before, int after) {
  ItemSource source = RaceEvent::Current() ? RaceEvent::Current()->AnalyticsSource : ItemSource::Undefined;
  AnalyticsHit::BikeRatingModified(Sum(after, -int64_t{before}), source);
}

// Separate from ReputationChanged because these receivers work from the state reached and not from
// the difference.
void GameAnswers::ReputationTrackSet(const ReputationTrack& track) {
  AnalyticsService::UpdatePlayerReputationsAttributes();
  SKAdNetworkHelper::CheckReputation(track);
}

void GameAnswers::BikeGiven() { AnalyticsService::RefreshBikeAndSkinsCache(); }

void GameAnswers::GameEvent(std::string_view name) { PlayerDataService::SendGameFlagEvent(name); }

// This and the next two go to whoever implements the calls one layer up; nothing is changed here.
void GameAnswers::RaceAnswered(const SendGhostDataResponse& answer) {
  Upstairs<ServiceCalls>().RaceAnswered(answer);
}

void GameAnswers::TicketsGained(const TicketsProgress& progress) {
  Upstairs<ServiceCalls>().TicketsGained(progress);
}

void GameAnswers::RewardsComing() { Upstairs<RewardCalls>().RewardsComing(); }

void GameAnswers::RefreshViews() { UIObservables::Refresh(); }

}  // namespace game
