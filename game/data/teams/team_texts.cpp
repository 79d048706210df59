/*
 * Builds the display texts for missions, boards, tiers and team errors. Mission texts combine a
 * localized sentence with colored accents for the target, bike and manufacturer, and fall back to
 * fixed words where a lookup fails. Board texts sum up the efforts of the missions as percentages
 * and name the member who leads the most of them. Progress and member names are those of the
 * current player's team.
 */
#include "game/data/bikes/tech_tree.h"
#include "game/data/data_constants.h"
#include "game/data/look_up.h"
#include "game/data/races/level_data.h"
#include "game/data/teams/teams.h"

// How a team's boards and missions are worded.
namespace game {

namespace {

std::string Accented(const std::string& text, engine::Color color) {
  return WithColoredAccents("<a>" + text + "</a>", color);
}

// An id that no member has, such as the -1 for nobody, gives the text for none.
std::string NameOfMember(int membershipId) {
  const TeamsTrack* teams = DataContext::Current().teams;
  const TeamMember* member = teams && teams->team ? teams->team->FindMember(membershipId) : nullptr;
  if (!member) return Localize("TEAM_COOP_NONE");
  return member->isPlayer ? Localize("TEAM_COOP_YOU") : member->name;
}

// The mean over the missions of how much of the target an effort is.
template <class Effort>
std::string MeanEffort(const std::vector<Mission>& missions, Effort effort) {
  // A mission without a positive target adds nothing but still counts in the divisor: one at 5 of
  // 10 and one with target 0 average 25%.
  float sum = 0;
  for (const Mission& mission : missions)
    if (mission.target > 0) sum += static_cast<float>(effort(mission)) / static_cast<float>(mission.target);
  return Board::FormatPercentage(missions.empty() ? 0 : sum / static_cast<float>(missions.size()));
}

}  // namespace

std::string Mission::Icon() const { return BankSprite(icon); }
std::string Mission::BestEffortMemberName() const { return NameOfMember(BestEffortMemberId()); }

// Goes by the named bike, not by the mission's manufacturer field, so a mission limited only to a
// manufacturer has no color here.
std::optional<engine::Color> Mission::ManufacturerColor() const {
  const BikeData* named = BikeData::Find(bike);
  const TechTreeData* tree = named && !named->manufacturer.empty() ? named->TechTree() : nullptr;
  return tree ? std::optional(tree->Color()) : std::nullopt;
}

std::string Mission::TargetString() const {
  // Matches part of the challenge name, and "Cash" is tried first. Anything that counts neither
  // currency takes the color of the bike's manufacturer, or else the general target color.
  auto counts = [this](std::string_view what) { return challenge.find(what) != challenge.npos; };
  engine::Color color = counts("Cash") ? BankColor(KEY_CURRENCY_SOFT)
                        : counts("TechPoints")
                            ? BankColor(KEY_CURRENCY_TECH_POINTS)
                            : ManufacturerColor().value_or(BankColor("TEAMS_MISSION_TARGET"));
  return Accented(std::to_string(target), color);
}

std::string Mission::LocalizedDescription() const {
  std::string bikeText, makerText, levelText;
  if (!bike.empty()) {
    const BikeData* named = BikeData::Find(bike);
    std::string nickname = named ? named->LocalizedNickname() : "null";
    std::erase(nickname, '"');
    bikeText = Accented(nickname, ManufacturerColor().value_or(BankColor("HIGHLIGHT_YELLOW")));
  }
  if (!manufacturer.empty()) makerText = Accented(Localize(manufacturer), BankColor(manufacturer));
  if (!level.empty())
    levelText = LevelData::FindLevel(level) ? LevelData::FindLevel(level)->LocalizedName() : "null";
  // The order of the arguments is what the localized texts rely on. A limit the mission doesn't
  // have is passed as an empty string, so that the later ones keep their places.
  return Localize("TEAM_MISSION_DESC_" + challenge,
                  {TargetString(), bikeText, bikeTier, makerText, levelText});
}

std::string Board::LocalizedName() const {
  // Only boards 1 to 12 have a number text; others, or an empty text, give "Undefined".
  constexpr int kNamed = 12;
  std::string number = board >= 1 && board <= kNamed ? Localize("LEAGUE_TIER_" + std::to_string(board)) : "";
  return number.empty() ? "Undefined" : Localize("TEAM_COOP_BOARD", {number});
}

// The mem_fn wrapper is needed because MeanEffort calls effort(mission) like a plain function.
std::string Board::PlayerEffort() const { return MeanEffort(missions, std::mem_fn(&Mission::PlayerEffort)); }

// The last race of a mission may bring more than was missing.
std::string Board::TeamEffort() const {
  // With target 100, a team total of 130 and 40 from the player, the others get 100 - 40 = 60. If
  // the player alone brought 110, the difference of -10 becomes 0.
  return MeanEffort(missions, [](const Mission& mission) {
    return std::max(0,
                    Sum(std::min(mission.TotalEffort(), mission.target), -int64_t{mission.PlayerEffort()}));
  });
}

std::string Board::BestEffortMemberName() const {
  // Missions without a contributor are left out, or else -1 could win as if it were a member. On a
  // tie the first in the map's order is taken.
  engine::OrderedMap<int, int> leads;  // missions that a member leads
  for (const Mission& mission : missions)
    if (mission.BestEffortMemberId() != -1) ++leads[mission.BestEffortMemberId()];
  auto most = std::ranges::max_element(leads, {}, &std::pair<int, int>::second);
  return NameOfMember(most == leads.end() ? -1 : most->first);
}

std::string Board::FormatPercentage(float fraction) { return Percent(fraction, 2); }

std::string Tier::LocalizedName() const { return Localize(name); }
std::string TeamError::LocalizedTitle() const { return LocalizeOr(title, "null"); }
std::string TeamError::LocalizedMessage() const { return LocalizeOr(message, "null"); }

}  // namespace game
