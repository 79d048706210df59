#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "game/data/bikes/bike_upgrades.h"
#include "game/data/goals/season.h"
#include "server/calendar/calendar.h"
#include "server/subjects/deed.h"

namespace game {
class PlayerData;
}

namespace server {

inline constexpr Cycle kSeasons(4 * kWeek);

// content/server/season.json: what seasons are made of, and the missions that bring their points.
struct SeasonTable {
  struct Prize {
    FIELDS(Prize, type, parameter, own)
    std::string type, parameter;  // as on the other tracks of rewards
    int own = -1;                 // or one of the season's own, by its place
  };
  struct Level {
    FIELDS(Level, score, free, premium)
    int score = 0;
    Prize free, premium;
  };
  struct Season {
    FIELDS(Season, id, picture, own)
    std::string id;  // its name is the text SEASON_<id>
    std::string picture;
    std::vector<Prize> own;
  };
  struct Mission {
    FIELDS(Mission, id, icon, deed, inOneRace, story, needs, target, points, currencies, lootbox)
    std::string id;  // its texts are SEASON_MISSION_<id> and SEASON_MISSION_<id>_TEXT
    std::string icon;
    Deed::Kind deed = Deed::Kind::RaceFinished;
    bool inOneRace = false;  // the best race counts, not the sum
    bool story = false;      // only duels of the main story count
    std::string needs;       // a flag of the game that must be on
    int target = 0, points = 0;
    game::PriceMap currencies;  // for a first bike; more with better ones
    std::string lootbox;
  };

  FIELDS(SeasonTable, owned, levels, seasons, repeated, daily)
  Prize owned;  // in place of clothes and trails that he has already
  std::vector<Level> levels;
  std::vector<Season> seasons;           // they take turns
  std::vector<Mission> repeated, daily;  // always there, and drawn anew each day

  static SeasonTable Read(const std::filesystem::path& content);  // throws when it promises what nobody knows

  // As the game reads it: two rewards to a level. `held` has what is collected already, which stays as it
  // was.
  game::SeasonData SeasonFor(const Period& period, int tier, const game::SeasonTrack& held) const;
  const Mission* FindMission(const std::string& id) const;

 private:
  game::SeasonRewardTrackItemData ItemOf(const Season& season, int score, const Prize& prize, int tier) const;
};

}  // namespace server
