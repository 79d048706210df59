/*
 * Answers questions about a bike by looking its ids up in the tables, the player's record and the
 * team's state of the current DataContext. Nothing is cached here, so an answer follows the data
 * present at the time of the call. Statistics start in the upgrade table, and the look comes from
 * the skins, where a preview goes before the player's choice. Several methods return pointers to
 * table entries; keep an id rather than such a pointer if the tables may be replaced.
 */
#include "game/data/bikes/bike_data.h"

#include "engine/math/numbers.h"
#include "engine/text/unicode.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/look_up.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

namespace {
// The context must already have its tables, as the pointer is not checked.
const Tables& AllTables() { return *DataContext::Current().tables; }
}  // namespace

int BikeStats::GetValue(Stat stat) const {
  switch (stat) {
    case Stat::TopSpeed:
      return topSpeed;
    case Stat::Acceleration:
      return acceleration;
    case Stat::Suspension:
      return suspension;
    case Stat::Traction:
      return traction;
    default:
      return -1;
  }
}

// Reads just the four real statistics, so amounts that BikeUpgrade::StatChanges gathered under
// Undefined have no effect. AddTo stops at the end of the int range instead of wrapping.
void BikeStats::AddUpgradeEffect(const engine::OrderedMap<Stat, int>& changes) {
  AddTo(topSpeed, changes.Get(Stat::TopSpeed));
  AddTo(acceleration, changes.Get(Stat::Acceleration));
  AddTo(suspension, changes.Get(Stat::Suspension));
  AddTo(traction, changes.Get(Stat::Traction));
}

// An unknown name gives Undefined rather than an error.
BikeStats::Stat BikeStats::DeserializeStat(std::string_view text) {
  if (EqualIgnoringCase(text, "topspeed")) return Stat::TopSpeed;
  if (EqualIgnoringCase(text, "acceleration")) return Stat::Acceleration;
  if (EqualIgnoringCase(text, "suspension")) return Stat::Suspension;
  if (EqualIgnoringCase(text, "traction")) return Stat::Traction;
  return Stat::Undefined;
}

BikeData::EngineClass BikeData::Engine() const {
  // Compared with exact case, unlike the names of statistics. A new class needs a row here as well
  // as an enum value, or its bikes report Undefined.
  static constexpr std::pair<const char*, EngineClass> kClasses[] = {
      {"ENGINE_CLASS_2STROKE_SMALL", EngineClass::TwoStrokeSmall},
      {"ENGINE_CLASS_2STROKE_MEDIUM", EngineClass::TwoStrokeMedium},
      {"ENGINE_CLASS_2STROKE_LARGE", EngineClass::TwoStrokeLarge},
      {"ENGINE_CLASS_4STROKE_SMALL", EngineClass::FourStrokeSmall},
      {"ENGINE_CLASS_4STROKE_MEDIUM", EngineClass::FourStrokeMedium},
      {"ENGINE_CLASS_4STROKE_LARGE", EngineClass::FourStrokeLarge},
      {"ENGINE_CLASS_ELECTRIC", EngineClass::Electric}};
  for (auto [text, value] : kClasses)
    if (engineClass == text) return value;
  return EngineClass::Undefined;
}

std::string BikeData::TierRoman() const { return RomanNumber(tier); }

engine::Color BikeData::TierColor() const {
  engine::Color color = DataContext::Current().FindColor("TIER_" + std::to_string(tier));
  // A colour counts as missing when all four channels are practically zero. Opaque black has alpha
  // 1, so its sum is 1 and it is kept.
  bool missing = color.r * color.r + color.g * color.g + color.b * color.b + color.a * color.a < 1e-10f;
  return missing ? engine::Color{1, 1, 1, 1} : color;
}

// Without a model key the result is "NULL", even if the maker is known.
std::string BikeData::LocalizedName() const {
  return name.empty() ? "NULL" : Localize(manufacturer) + " " + Localize(name);
}

std::string BikeData::LocalizedModelName() const { return LocalizeOr(name, "NULL"); }
std::string BikeData::LocalizedNickname() const { return LocalizeOr(nickname, "NULL"); }

std::string BikeData::LocalizedNameWithNoBr() const {
  return name.empty() ? LocalizedName() : "<nobr>" + LocalizedName() + "</nobr>";
}

std::string BikeData::BikeImage() const { return DataManager::BikeImageDatabase().FindSprite(id); }
std::string BikeData::BikeRewardImage() const {
  return DataManager::BikeImageDatabase().FindRewardSprite(id);
}
std::string BikeData::BikeSpecialImage() const {
  return DataManager::BikeImageDatabase().FindSpecialSprite(id);
}

// Each part of the team's state may be absent, and then the answer is false. The progress holds
// just the tier and number of its board; the missions come from the board found under them.
bool BikeData::HasTeamMission() const {
  const TeamsTrack* teams = DataContext::Current().teams;
  if (!teams || !teams->team || !teams->progress || !teams->progress->board) return false;
  const Board* board = TeamsData::FindBoard(teams->progress->board->tier, teams->progress->board->board);
  if (!board) return false;
  return std::any_of(board->missions.begin(), board->missions.end(), [&](const Mission& mission) {
    // A mission counts only if it asks for a bike, accepts this one at the mission's own level and
    // has not been reached yet.
    return mission.AsksForBike() && mission.Allows(this, mission.level) &&
           !teams->progress->HasReached(mission);
  });
}

const BikeUpgradeData* BikeData::UpgradeData() const {
  // The ids of the upgrade table are in upper case, so the bike's spelling is raised to match.
  return FindById(*AllTables().bikeUpgrades, engine::ToUpperCase(upgradeId));
}

const TechTreeData* BikeData::TechTree() const {
  // If several trees unlock the bike, the first in table order wins.
  for (const TechTreeData& tree : *AllTables().techTrees)
    if (tree.FindNodeByUnlock(this)) return &tree;
  return nullptr;
}

// All zeros for a bike without an upgrade table. The statistics are copied, so the conversion for
// display leaves the table as it is.
BikeStats BikeData::GetBaseStats(bool visual) const {
  const BikeUpgradeData* upgrades = UpgradeData();
  if (!upgrades) return {};
  BikeStats stats = upgrades->baseStats;
  return visual ? PlayerData::ConvertToVisualStats(stats) : stats;
}

const AvatarAssembly* BikeData::Assembly() const {
  const BikeSkinData* skin = BikeSkinData::GetPreviewFor(this);
  const PlayerData* player = DataContext::Current().player;
  // The default skin stands in only when there is no player at all; with a player, the answer of
  // GetSelectedSkin is final, even if it is null.
  if (!skin) skin = player ? player->GetSelectedSkin(this) : BikeSkinData::FindDefaultSkinForBike(this);
  return skin ? &skin->avatarAssembly : nullptr;
}

std::string BikeData::ToString() const {
  return "Bike " + id + " (" + name + ", tier " + std::to_string(tier) + ", " + manufacturer + ", " +
         upgradeId + ")";
}

const BikeData* BikeData::Find(std::string_view id) { return FindById(AllTables().bikes->bikes, id); }

// Hidden bikes are passed over, and the first match in table order is returned.
const BikeData* BikeData::FindByTier(int tier) {
  for (const BikeData& bike : AllTables().bikes->bikes)
    if (!bike.hidden && bike.tier == tier) return &bike;
  return nullptr;
}

float BikeData::NormalizeBikePower(int stat) {
  // The lower bound of 1 prevents a division by zero. The result is not clamped: with a maximum of
  // 500, 250 gives 0.5 and 600 gives 1.2.
  return static_cast<float>(stat) / static_cast<float>(std::max(AllTables().bikes->maxBikePerformance, 1));
}

// Rescales from performance points to display points: with maxima of 500 and 100, a statistic of
// 250 becomes 0.5 and then 50.
int BikeData::GetVisualBikeStat(int stat) {
  return engine::RoundToInt(NormalizeBikePower(stat) *
                            static_cast<float>(AllTables().bikes->maxBikeVisualPower));
}

}  // namespace game
