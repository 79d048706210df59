/*
 * Gathers what a player card shows from the player's record and words the date he joined.
 * CreateFrom copies the fields of any player and leaves the team empty; CreateFromPlayerData
 * builds on it and adds the team from the current context.
 */
#include "game/data/player/player_card.h"

#include <chrono>

#include "engine/text/unicode.h"
#include "game/data/data_context.h"
#include "game/data/look_up.h"
#include "game/data/markup.h"
#include "game/data/text.h"

namespace game {

std::string PlayerCardData::LocalizedJoinDate() const {
  using namespace std::chrono;
  // Rounds down to whole days in UTC: 1777800000 falls on May 3rd 2026, whatever the device's time
  // zone.
  year_month_day date{floor<days>(sys_seconds{seconds{dateJoined}})};
  unsigned day = static_cast<unsigned>(date.day());
  // 11, 12 and 13 fall through to the last case, as "11th" needs.
  const char* ordinal = day == 1 || day == 21 || day == 31 ? "ORDER_FIRST"
                        : day == 2 || day == 22            ? "ORDER_SECOND"
                        : day == 3 || day == 23            ? "ORDER_THIRD"
                                                           : "ORDER_FOURTH";
  return FormatText(Localize("DATE_JOINED"),
                    {Localize(MonthKey(static_cast<int>(static_cast<unsigned>(date.month())))),
                     std::to_string(day) + engine::ToLowerCase(Localize(ordinal)),
                     std::to_string(static_cast<int>(date.year()))});
}

PlayerCardData PlayerCardData::CreateFrom(const PlayerData& player) {
  // Filled by position, so the order must follow the fields of PlayerCardData; the empty braces
  // stand for teamStatus.
  return {player.playerName,
          player.icon,
          player.characterCustomization,
          player.dateJoined,
          player.reputationTrack.league,
          player.reputationTrack.playerReputation,
          {},
          player.bikes,
          player.earnedBadges};
}

PlayerCardData PlayerCardData::CreateFromPlayerData() {
  const DataContext& context = DataContext::Current();
  if (!context.player) return {};
  PlayerCardData card = CreateFrom(*context.player);
  if (context.teams) card.teamStatus = *context.teams;
  return card;
}

}  // namespace game
