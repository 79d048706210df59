/*
 * Works out how the current player's team stands in the season: which missions are reached or
 * claimed, which boxes can be opened, and what a season's end brings. The table gives the
 * requirements, the TeamsTrack in the current DataContext the progress, and the two are matched by
 * tier, board and mission number. Mission and box queries read that track through Own and judge a
 * mission by TeamProgress::HasReached, so claims, boxes and board counts agree. Initialize must
 * have filled in the bike tiers before AsksForBike or Allows is used, and the table lookups need
 * the context's tables to be set.
 */
#include "game/data/teams/teams.h"

#include "engine/math/numbers.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/data/text.h"

namespace game {

namespace {

// Without a track this gives an empty one that lives as long as the program, so callers need to
// check only the optional parts, not the track itself.
const TeamsTrack& Own() {
  static const TeamsTrack none;
  const TeamsTrack* teams = DataContext::Current().teams;
  return teams ? *teams : none;
}

bool Reached(const Mission& mission) { return Own().progress && Own().progress->HasReached(mission); }

// Shared by the player's own track and the overview of another team. Null if there is no progress,
// no board in it, or no such tier in the table.
const Tier* TierOf(const std::optional<TeamProgress>& progress) {
  return progress && progress->board ? TeamsData::FindTier(progress->board->tier) : nullptr;
}

}  // namespace

bool Mission::AsksForBike() const {
  return !bike.empty() || !manufacturer.empty() || BikeTier() != BIKE_TIER_NONE;
}

bool Mission::Allows(const BikeData* ridden, std::string_view levelId) const {
  if (!level.empty() && level != levelId) return false;
  // Every limit that is set has to fit. A null bike is fine for a mission that asks for none, but
  // fails one that does.
  return !AsksForBike() || (ridden && (bike.empty() || bike == ridden->id) &&
                            (manufacturer.empty() || manufacturer == ridden->manufacturer) &&
                            (BikeTier() == BIKE_TIER_NONE || BikeTier() == ridden->tier));
}

const MissionProgress* Mission::MissionProgress() const {
  return Own().progress ? FindBy(Own().progress->missions, &game::MissionProgress::mission, mission)
                        : nullptr;
}

int Mission::TotalEffort() const { return MissionProgress() ? MissionProgress()->current : 0; }
int Mission::PlayerEffort() const { return MissionProgress() ? MissionProgress()->contributed : 0; }
// The value comes from the tier the team is in now, not from the tier this mission belongs to.
int Mission::CurrentPointValue() const {
  return Own().CurrentTier() ? Own().CurrentTier()->missionPointValue : 0;
}
// The reward id in the list isn't enough: the mission must be reached too. A box, in contrast,
// goes by the list alone.
bool Mission::Claimed() const { return Reached(*this) && Contains(Own().claimed, reward); }
bool Mission::Claimable() const { return Reached(*this) && !Claimed(); }

const MissionContributor* Mission::TopContributor() const {
  return MissionProgress() ? ElementAt(MissionProgress()->top, 0) : nullptr;
}

int Mission::BestEffortFromIndividualPlayer() const {
  return TopContributor() ? TopContributor()->contributed : 0;
}
int Mission::BestEffortMemberId() const { return TopContributor() ? TopContributor()->id : -1; }

// Null also when the leading contributor's id isn't among the team's members, so an id from
// BestEffortMemberId doesn't guarantee a member here.
const TeamMember* Mission::BestEffortMember() const {
  return Own().team && TopContributor() ? Own().team->FindMember(TopContributor()->id) : nullptr;
}

const PlayerIcon* Mission::BestEffortIcon() const {
  return BestEffortMember() ? &BestEffortMember()->icon : nullptr;
}

RewardLootbox::Type RewardLootbox::LootboxType() const {
  if (type == "CompleteMissions") return Type::CompleteMissions;
  return type == "CompleteBoard" ? Type::CompleteBoard : Type::Undefined;
}

bool RewardLootbox::Claimed() const { return Contains(Own().claimed, reward); }

// Counts missions on the team's current board, whichever board the box itself is from, so it is
// meaningful for boxes of that board. A box of unknown type can't be claimed.
bool RewardLootbox::Claimable() const {
  const Board* board = Own().CurrentBoard();
  if (!board || LootboxType() == Type::Undefined || Claimed()) return false;
  // On a board of 9 missions, a "CompleteBoard" box needs 9 and a "CompleteMissions" box with
  // target 3 needs 3.
  int needed = LootboxType() == Type::CompleteBoard ? static_cast<int>(board->missions.size()) : target;
  return board->MissionsCompleted() >= needed;
}

const Mission* Board::FindMission(int missionId) const {
  return FindBy(missions, &Mission::mission, missionId);
}
int Board::MissionsCompleted() const { return static_cast<int>(std::ranges::count_if(missions, Reached)); }

// The first unclaimed box in table order; it need not be claimable yet.
const RewardLootbox* Board::NextRewardLootbox() const {
  std::vector<const RewardLootbox*> unclaimed = GetUnclaimedRewards();
  return unclaimed.empty() ? nullptr : unclaimed.front();
}

// The pointers lead into this board's boxes, so they must not outlive the board.
std::vector<const RewardLootbox*> Board::GetUnclaimedRewards() const {
  std::vector<const RewardLootbox*> unclaimed;
  for (const RewardLootbox& box : rewardLootboxes)
    if (!box.Claimed()) unclaimed.push_back(&box);
  return unclaimed;
}

std::string Tier::ToString() const {
  std::string text = "Tier " + std::to_string(tier) + " (" + name + "), " +
                     std::to_string(missionPointValue) + " points a mission";
  for (const Board& board : boards)
    text += "\n  Board " + std::to_string(board.board) + ": " + std::to_string(board.missions.size()) +
            " missions, " + std::to_string(board.rewardLootboxes.size()) + " boxes";
  return text;
}

// The first entry that reaches down to the place wins, which relies on rising maxima. With 1, 3
// and 10, place 2 gets the second entry and place 11 none. Places below 1 aren't sorted out here
// but in CheckIfInTopWinningPosition.
const SeasonEndTier* SeasonEnd::GetTierDataByPosition(int position) const {
  for (const SeasonEndTier& tier : tiers)
    if (tier.maxLeaderBoardPosition >= position) return &tier;
  return nullptr;
}

// Looking at the last entry is enough because it reaches furthest down. The default position of -1
// is no place and wins nothing.
bool SeasonEnd::CheckIfInTopWinningPosition(int position) const {
  return position > 0 && !tiers.empty() && tiers.back().maxLeaderBoardPosition >= position;
}

const SeasonBadgeData* SeasonEnd::GetBadge(int seasonIndex) {
  const PlayerData* player = DataContext::Current().player;
  return player ? FindBy(player->earnedBadges, &SeasonBadgeData::seasonNumber, seasonIndex) : nullptr;
}

bool SeasonEnd::CheckIfAlreadyClaimed(int seasonIndex) {
  // HasBadge comes first because GetBadge may return null.
  return HasBadge(seasonIndex) && GetBadge(seasonIndex)->claimed;
}

// Text that yields no whole number becomes BIKE_TIER_NONE, which lifts the limit. The numbers are
// derived from the text alone, so running it again does no harm.
void TeamsData::Initialize() {
  for (Tier& tier : tiers)
    for (Board& board : tier.boards)
      for (Mission& mission : board.missions)
        mission.SetBikeTier(WholeNumber(mission.bikeTier).value_or(Mission::BIKE_TIER_NONE));
}

std::string TeamsData::ToString() const {
  std::string text = "Teams: " + std::to_string(seasonEnd.tiers.size()) + " prizes at a season's end";
  for (const Tier& tier : tiers) text += "\n" + tier.ToString();
  return text;
}

// Reads the table of the current context and dereferences it unchecked, so the tables must be
// loaded first. An unknown number gives null.
const Tier* TeamsData::FindTier(int tier) {
  return FindBy(DataContext::Current().tables->teamCoop->tiers, &Tier::tier, tier);
}

const Board* TeamsData::FindBoard(int tier, int board) {
  return FindTier(tier) ? FindBy(FindTier(tier)->boards, &Board::board, board) : nullptr;
}

int MissionProgress::MissionProgressComparer::Compare(const MissionProgress& a, const MissionProgress& b) {
  bool aReached = a.current >= a.target, bReached = b.current >= b.target;
  // Being reached outweighs the share done, so reached missions sink below the open ones.
  if (aReached != bReached) return aReached ? 1 : -1;
  // Compares thousandths of the target, so that missions of different size can be ranked: 50 of
  // 200 gives 250 and 90 of 100 gives 900, and the first one sorts ahead. A target below 1 counts
  // as 0, which avoids a division by zero.
  auto permille = [](const MissionProgress& of) -> int64_t {
    if (of.target < 1) return 0;
    return engine::RoundToLong(static_cast<float>(of.current) / static_cast<float>(of.target) * 1000);
  };
  return Sum(permille(a), -permille(b));
}

// With 100 in the table but 150 in the entry, a current value of 120 isn't enough. The table's
// target applies only if the entry has no positive one, and a mission without an entry isn't
// reached.
bool TeamProgress::HasReached(const Mission& mission) const {
  const MissionProgress* entry = FindBy(missions, &MissionProgress::mission, mission.mission);
  if (!entry) return false;
  // The server asks more of a large team than the table says.
  return entry->current >= (entry->target > 0 ? entry->target : mission.target);
}

// The whole entry is overwritten, contributors included. Missions not yet held aren't added, so
// the list must already contain them.
void TeamProgress::UpdateMissions(const std::vector<MissionProgress>& updated) {
  for (const MissionProgress& update : updated)
    for (MissionProgress& held : missions)
      if (held.mission == update.mission) held = update;
}

const Tier* TeamsTrack::CurrentTier() const { return TierOf(progress); }

const Board* TeamsTrack::CurrentBoard() const {
  // A tier from CurrentTier proves that progress and its board are present, which is why both can
  // be dereferenced here.
  return CurrentTier() ? TeamsData::FindBoard(progress->board->tier, progress->board->board) : nullptr;
}

const Tier* TeamOverviewResponse::Tier() const { return TierOf(progress); }

const Tier* TeamAlertResponse::EndedBoardTier() const {
  return endedBoardProgress ? TeamsData::FindTier(endedBoardProgress->tier) : nullptr;
}

// Takes all three: the season and not just a round has ended, the ended board is known, and the
// place is among the winning ones.
bool TeamAlertResponse::AwardsSeasonEnd() const {
  const SeasonEnd& prizes = DataContext::Current().tables->teamCoop->seasonEnd;
  return seasonEnd && endedBoardProgress && prizes.CheckIfInTopWinningPosition(leaderboardPosition);
}

bool TeamAlertResponse::SeasonEndWaits() const {
  // AwardsSeasonEnd has to be tested first, since it makes sure that endedBoardProgress holds a
  // value.
  return AwardsSeasonEnd() && !SeasonEnd::CheckIfAlreadyClaimed(endedBoardProgress->season);
}

}  // namespace game

// The one explicit instantiation that matches the extern template declaration in the header;
// without it, code relying on that declaration would fail to link.
template const engine::Type& engine::TypeOf<game::TeamProgress>();
