/*
 * Turns the JSON text of an asset type into one of the tables. Parse finds the type in kParsers
 * and calls the parser beside it, which reads into a value of its own, finishes that value where
 * the table needs it, and calls Replace as the last step. So a text that doesn't fit changes
 * nothing, and no half-made table is put in place. FindDetail stands apart and searches a list
 * that its caller passes in.
 */
#include "game/data/tables.h"

#include "engine/core/json.h"
#include "game/data/text.h"

namespace game {

namespace {

using Parser = bool (*)(Tables&, std::string_view content, std::string* error);

template <class T>
bool Read(std::string_view content, T& value, std::string* error) {
  return engine::FromJson(content, value, error);
}

// The asset is the table itself.
template <auto table>
bool Whole(Tables& tables, std::string_view content, std::string* error) {
  // decay_t strips the reference that operator* returns, so value is a fresh object and not the
  // live table.
  auto value = std::decay_t<decltype(*(tables.*table))>{};
  if (!Read(content, value, error)) return false;
  (tables.*table).Replace(std::move(value));
  return true;
}

// The asset is a record around the list that the table keeps.
template <class Record, auto table, auto list>
bool ListOf(Tables& tables, std::string_view content, std::string* error) {
  // Only the list is kept and the rest of the record is dropped: "bike_skins" is read as a
  // BikeSkinDataResponse, and the table gets its skins.
  Record value;
  if (!Read(content, value, error)) return false;
  (tables.*table).Replace(std::move(value.*list));
  return true;
}

bool ParseClothing(Tables& tables, std::string_view content, std::string* error) {
  ClothingDataResponse clothing;
  if (!Read(content, clothing, error)) return false;
  // The filter uses appVersion as it stands now; a version set later has no effect on the clothing
  // until the asset is parsed again.
  clothing.RemoveUnsupportedItems(tables.appVersion);
  tables.clothing.Replace(std::move(clothing));
  return true;
}

bool ParseGameFlags(Tables& tables, std::string_view content, std::string* error) {
  std::vector<FlagData> flags;
  if (!Read(content, flags, error)) return false;
  tables.gameFlags.Replace(GameFlagsData(std::move(flags)));
  return true;
}

bool ParsePveRaces(Tables& tables, std::string_view content, std::string* error) {
  PvERaceActsData acts;
  if (!Read(content, acts, error)) return false;
  // Has to come before the move below, which takes the contents out of acts.
  NumberActs(acts.acts);
  tables.pveRaces.Replace(std::move(acts));
  return true;
}

bool ParseReputationTrack(Tables& tables, std::string_view content, std::string* error) {
  std::vector<ReputationTrackItemData> items;
  if (!Read(content, items, error)) return false;
  tables.reputationTrack.Replace(ReputationTrackData(std::move(items)));
  return true;
}

bool ParseTeams(Tables& tables, std::string_view content, std::string* error) {
  TeamsData teams;
  if (!Read(content, teams, error)) return false;
  // Fills in the numbers of the missions' bike tiers, which arrive as text.
  teams.Initialize();
  tables.teamCoop.Replace(std::move(teams));
  return true;
}

// Types must match exactly, suffix included: "bikes_2_3_2" is found, "bikes" isn't. Parse and
// AssetTypes share this list, so a new line here also gives ReadShippedTables another file to look
// for.
constexpr std::pair<std::string_view, Parser> kParsers[] = {
    {"achievements", Whole<&Tables::achievements>},
    {"adjust_whitelisting", Whole<&Tables::adjustWhitelisting>},
    {"af_whitelisting", Whole<&Tables::appsflyerWhitelisting>},
    {"analytics_blacklist", Whole<&Tables::analyticsBlacklist>},
    {"android_details", Whole<&Tables::androidDetails>},
    {"bike_reputation_levels", Whole<&Tables::bikeReputationLevels>},
    {"bike_skins", ListOf<BikeSkinDataResponse, &Tables::bikeSkins, &BikeSkinDataResponse::skins>},
    {"bike_upgrades",
     ListOf<BikeUpgradeDataResponse, &Tables::bikeUpgrades, &BikeUpgradeDataResponse::bikes>},
    {"bikes_2_3_2", Whole<&Tables::bikes>},
    {"boosters", Whole<&Tables::boosters>},
    {"clothing_1_1_0", ParseClothing},
    {"custom_event_creation_configuration", Whole<&Tables::customEventConfiguration>},
    {"custom_reward_tracks", Whole<&Tables::customRewardTracks>},
    {"ftue_outfits_1_1_0", Whole<&Tables::ftueOutfits>},
    {"game_flag_conditions", ParseGameFlags},
    {"levels", Whole<&Tables::levels>},
    {"mentor_secondary_boosts", Whole<&Tables::mentorSecondaryBoosts>},
    {"mentors", Whole<&Tables::mentors>},
    {"perks", Whole<&Tables::perks>},
    {"physics_mapper", Whole<&Tables::physicsMapper>},
    {"pve_races", ParsePveRaces},
    {"reputation_track_rewards_1_1_0", ParseReputationTrack},
    {"shop_rerolls", Whole<&Tables::shopRerolls>},
    {"team_coop", ParseTeams},
    {"tech_tree", ListOf<TechTreesResponse, &Tables::techTrees, &TechTreesResponse::techTrees>},
    {"trail_effects", Whole<&Tables::trailEffects>},
    {"victory_animations", Whole<&Tables::victoryAnimations>}};

}  // namespace

bool Tables::Parse(std::string_view assetType, std::string_view content, std::string* error) {
  for (auto [type, parser] : kParsers) {
    if (type != assetType) continue;
    // A null is turned down before a parser sees it, so the table keeps its old contents.
    if (!IsJsonNull(content)) return parser(*this, content, error);
    if (error) *error = "null is no table";
    return false;
  }
  return true;
}

std::vector<std::string_view> Tables::AssetTypes() {
  std::vector<std::string_view> types;
  // The views point at string literals, so they stay good for the whole run.
  for (auto [type, parser] : kParsers) types.push_back(type);
  return types;
}

const AndroidDetailEntry* AndroidDetailEntry::FindDetail(const std::vector<AndroidDetailEntry>& entries,
                                                         std::string_view gpu, std::string_view device) {
  // Without the test for an empty entry, a row that names no chip would match a caller who passes
  // "" for the chip.
  auto names = [](const std::string& entry, std::string_view own) {
    return !entry.empty() && !EqualIgnoringCase(entry, "Medium") && EqualIgnoringCase(entry, own);
  };
  // The order of the entries decides, not the kind of match: a row that names the chip beats a
  // later one that names the device.
  for (const AndroidDetailEntry& entry : entries)
    if (names(entry.deviceName, device) || names(entry.gpuName, gpu)) return &entry;
  return nullptr;
}

}  // namespace game
