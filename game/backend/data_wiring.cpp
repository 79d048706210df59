/*
 * Fills the function hooks of the current DataContext, of ServerClock and of Flags with calls into
 * the network, settings, text and statistics code. The data rules then call these hooks without
 * including that code. It has to run before a rule uses one of them, and the context must already
 * have its tables, since the version is written there at once.
 */
#include "game/backend/data_wiring.h"

#include "game/backend/network_client.h"
#include "game/backend/player_data_service.h"
#include "game/backend/progress_tracking.h"
#include "game/data/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/ghosts.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/build_info.h"
#include "game/foundation/flags.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/server_clock.h"
#include "game/foundation/settings.h"
#include "game/foundation/text_util.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/analytics_service.h"

namespace game {

void ConnectGameData() {
  DataContext& data = DataContext::Current();
  data.tables->appVersion = BuildInfo::Version();
  data.now = [] { return NetworkClient::ServerTimeStamp(); };
  data.findText = [](std::string_view key) { return LocalizationHelper::Find(key); };
  // A name that Flags does not know counts as switched off.
  data.flagEnabled = [](std::string_view name) {
    std::optional<Flags::Flag> flag = Flags::Parse(name);
    return flag && Flags::IsFlagEnabled(*flag);
  };
  data.inventoryModified = &AnalyticsHit::InventoryModified;
  data.bikeUpgraded = [](const BikeData& bike, UpgradeType type, int level, int price) {
    AnalyticsHit::BikeUpgrade(bike.id, engine::TextOf(engine::TypeOf<UpgradeType>(), &type), level, price);
  };
  // The statistics get the difference, not the new value: from 120 to 150 is 30, from 150 to 120
  // is -30. Widening `before` first keeps the negation from overflowing even for the smallest int.
  // Outside a race the source is Undefined.
  data.reputationChanged = [](int before, int after) {
    ItemSource source = RaceEvent::Current() ? RaceEvent::Current()->AnalyticsSource : ItemSource::Undefined;
    AnalyticsHit::BikeRatingModified(Sum(after, -int64_t{before}),
                                     engine::TextOf(engine::TypeOf<ItemSource>(), &source));
    AnalyticsService::UpdatePlayerReputationsAttributes();
    SKAdNetworkHelper::CheckReputation(after);
  };
  // The race hook is optional and is served first; the season's state is taken in either case.
  data.raceAnswer = [](const SendGhostDataResponse& answer) {
    if (ProgressTracking::race) ProgressTracking::race(answer);
    ProgressTracking::Take(answer.seasonState);
  };
  data.romanNumber = &TextUtil::NumberToRomanNumber;
  data.localLanguage = [] { return Language::Serialize(Settings::Language()); };
  data.gameEvent = [](std::string_view event) { PlayerDataService::SendGameFlagEvent(event); };

  ServerClock::now = &NetworkClient::ServerTimeStamp;
  // The pointer leads into the table itself and is good only as long as that entry stays. An event
  // without an entry gives null.
  Flags::unlocksOf = [](std::string_view event) -> const Flags::Unlocks* {
    const FlagData* flag = DataContext::Current().tables->gameFlags->Find(event);
    return flag ? &flag->unlocks : nullptr;
  };
  // The player is looked up when the names arrive, not when this is wired. Without a player they
  // are dropped.
  Flags::storeInPlayerRecord = [](std::vector<std::string> names) {
    if (PlayerData* player = DataContext::Current().player) player->gameFlags = std::move(names);
  };
}

}  // namespace game
