/*
 * Reads a league and a step out of an id's text and builds from them the keys for localized names,
 * bank colours and sprites. The other methods all go through Key or Step, so a change in how ids
 * are read reaches all of them.
 */
#include "game/data/player/league.h"

#include "game/data/data_constants.h"
#include "game/data/look_up.h"

namespace game {

// The longest key counts: "GRANDMASTER" holds "MASTER".
std::string_view League::Key(std::string_view leagueId) {
  std::string_view found;
  for (std::string_view key : LEAGUE_KEYS)
    if (key.size() > found.size() && leagueId.find(key) != leagueId.npos) found = key;
  return found;
}

// Looks for the digit anywhere in the id and tries 1 first, so the lowest digit present wins:
// "GOLD_3" gives 3.
int League::Step(std::string_view leagueId) {
  for (int step = 1; step <= 5; ++step)
    if (leagueId.find(static_cast<char>('0' + step)) != leagueId.npos) return step;
  return 0;
}

std::string League::Name(std::string_view leagueId, bool tierOnly, bool leagueOnly) {
  std::string key(Key(leagueId));
  std::string league = Localize("LEAGUE_" + (key.empty() ? "UNRANKED" : key));
  std::string tier = Step(leagueId) ? Localize("LEAGUE_TIER_" + std::to_string(Step(leagueId))) : "";
  // Asked for both, the tier alone wins, and it is empty when the id has no step.
  if (tierOnly) return tier;
  return leagueOnly || tier.empty() ? league : league + " " + tier;
}

std::string League::Title(std::string_view leagueId) {
  if (Key(leagueId).empty()) return Name(leagueId);
  return Localize("LEAGUE_TITLE", {Name(leagueId, false, true)});
}

engine::Color League::Color(std::string_view leagueId) {
  std::string key(Key(leagueId));
  return key.empty() ? engine::Color{1, 1, 1, 1} : BankColor("REP_" + key);
}

std::string League::Sprite(std::string_view leagueId) {
  std::string key(Key(leagueId));
  int step = Step(leagueId);
  // "GOLD_3" becomes "REP_GOLD_3"; both parts are needed to form a key.
  return key.empty() || step == 0 ? "" : BankSprite("REP_" + key + "_" + std::to_string(step));
}

}  // namespace game
