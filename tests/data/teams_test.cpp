/*
 * Checks the team mode's rules on one small world: a board of three missions and three reward
 * boxes, a team of four and a season's end with three prize tiers. The fixture loads the tables
 * and lends its own TeamsTrack to the shared data, and missions, boxes and members are then asked
 * about themselves through both. Tests change that track, the player's badges, the language or the
 * clock in place and ask again, so the order of lines within a test matters.
 */
#include "tests/data/small_world.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The three missions differ on purpose: the first is finished and claimed, the second finished but
// unclaimed, the third stands at 2 of 8 and names a bike and a level that do not exist. Many
// expected numbers below follow from these values, so a change here shifts several tests.
class Teams : public SmallWorld {
 protected:
  Teams() {
    Load("levels", R"([{"id":"L","name":"LEVEL"}])");
    Load("team_coop", R"({"tiers":[{"tier":2,"missionPointValue":40,"boards":[{"board":1,"missions":[
        {"mission":1,"challenge":"WinCash","target":100,"reward":"m1"},
        {"mission":2,"challenge":"Win","target":10,"reward":"m2","bike":"A","bikeTier":"3","manufacturer":"MAKER","level":"L"},
        {"mission":3,"challenge":"Win","target":8,"reward":"m3","bike":"gone","level":"gone"}],
      "rewardLootboxes":[{"type":"CompleteMissions","target":2,"reward":"b1"},{"type":"CompleteBoard","reward":"b2"},
        {"type":"?","reward":"b3"}]}]}],
      "seasonEnd":{"tiers":[{"maxLeaderBoardPosition":1},{"maxLeaderBoardPosition":3},{"maxLeaderBoardPosition":10}]}})");
    // Missions and boxes hold no progress themselves but find it through this pointer, which is
    // why clearing it later turns their counts to 0.
    data.teams = &teams;
  }
  const Board& board() { return *TeamsData::FindBoard(2, 1); }
  TeamMember& Member(int id) { return *teams.team->FindMember(id); }

  // As a member it is read before the constructor's body loads the tables. Member 4 has its role
  // in small letters, and mission 3 has neither a contribution nor a list of top efforts, so these
  // cases are covered too.
  TeamsTrack teams = Read<TeamsTrack>(R"({"claimed":["m1"],
    "progress":{"board":{"tier":2,"board":1},"missions":[
      {"mission":1,"current":100,"contributed":25,"top":[{"id":2,"contributed":75}]},
      {"mission":2,"current":10,"contributed":5,"top":[{"id":1,"contributed":5}]},{"mission":3,"current":2}]},
    "team":{"members":[{"id":1,"name":"Me","role":"LEADER","isPlayer":true,"trophies":1},
      {"id":2,"name":"Co","role":"CO_LEADER","active":true},{"id":3,"role":"MEMBER","trophies":5,"active":true},
      {"id":4,"role":"member","trophies":9}]}})");
};

}  // namespace

TEST_F(Teams, MissionsOpenTheBoardsBoxes) {
  const std::vector<Mission>& missions = board().missions;
  const std::vector<RewardLootbox>& boxes = board().rewardLootboxes;
  EXPECT_EQ(teams.CurrentBoard(), &board());
  EXPECT_TRUE(missions[0].Claimed() && missions[1].Claimable());
  EXPECT_FALSE(missions[0].Claimable() || missions[1].Claimed() || missions[2].Claimable());
  EXPECT_EQ(missions[2].CurrentPointValue(), 40);
  EXPECT_EQ(board().MissionsCompleted(), 2);
  // Two missions are complete and this box asks for two, while the next one needs the whole board.
  EXPECT_TRUE(boxes[0].Claimable());
  EXPECT_FALSE(boxes[1].Claimable());
  // 8 of 8 completes the last mission and with it the board. Claiming b1 in the next line takes
  // the first box out of the running.
  teams.progress->missions[2].current = 8;
  teams.claimed.push_back("b1");
  EXPECT_TRUE(boxes[1].Claimable());
  EXPECT_FALSE(boxes[0].Claimable() || boxes[2].Claimable());
  // The box of unknown type can't be claimed, yet it counts among the unclaimed.
  EXPECT_THAT(board().GetUnclaimedRewards(), ElementsAre(&boxes[1], &boxes[2]));
  EXPECT_EQ(board().NextRewardLootbox(), &boxes[1]);

  data.teams = nullptr;
  EXPECT_EQ(board().MissionsCompleted() + missions[0].TotalEffort() + missions[0].CurrentPointValue(), 0);
  EXPECT_FALSE(boxes[0].Claimable() || missions[0].BestEffortIcon());
}

TEST_F(Teams, EffortsAndMissionsAreWorded) {
  const std::vector<Mission>& missions = board().missions;
  texts = {{"TEAM_MISSION_DESC_Win", "{0}|{1}|{2}|{3}|{4}"},
           {"NICK_A", "\"Bee\""},
           {"TEAM_COOP_BOARD", "Board {0}"}};
  EXPECT_EQ(missions[0].TargetString(), Painted("100", "SOFT_CURRENCY"));
  // The nickname loses its quotation marks on the way into the text, "Bee" with them becoming Bee
  // without.
  EXPECT_EQ(missions[1].LocalizedDescription(), Painted("10", "TREE") + "|" + Painted("Bee", "TREE") + "|3|" +
                                                    Painted("MAKER", "MAKER") + "|LEVEL");
  // A bike or level that isn't found is written as null, whereas a missing bike tier or
  // manufacturer leaves its place empty.
  EXPECT_EQ(missions[2].LocalizedDescription(),
            Painted("8", "TEAMS_MISSION_TARGET") + "|" + Painted("null", "HIGHLIGHT_YELLOW") + "|||null");
  // The first mission is led by member 2 with 75 against 25, the second by the player himself, and
  // the third has no efforts listed.
  EXPECT_EQ(missions[0].BestEffortMemberName() + missions[1].BestEffortMemberName() +
                missions[2].BestEffortMemberName(),
            "CoTEAM_COOP_YOUTEAM_COOP_NONE");
  EXPECT_EQ(board().BestEffortMemberName(), "Co") << "the first of equals";
  teams.progress->missions[2].top = {{2, 1}};
  EXPECT_EQ(board().BestEffortMemberName(), "TEAM_COOP_YOU");
  // The mean of the player's shares over all three missions: 25/100, 5/10 and 0/8 give (0.25 + 0.5
  // + 0) / 3.
  EXPECT_EQ(board().PlayerEffort(), "25.00%");
  // The others' part is what remains without the player: 75/100, 5/10 and 2/8 give (0.75 + 0.5 +
  // 0.25) / 3.
  EXPECT_EQ(board().TeamEffort(), "50.00%");
  EXPECT_EQ(board().LocalizedName(), "Board LEAGUE_TIER_1");
  EXPECT_EQ(Board{13}.LocalizedName(), "Undefined");
  // Two decimals are kept and rounded, so 9.999% becomes 10.00%.
  for (auto [fraction, text] :
       {std::pair(0.0f, "0.00%"), {0.005f, "0.50%"}, {0.1234f, "12.34%"}, {0.09999f, "10.00%"}})
    EXPECT_EQ(Board::FormatPercentage(fraction), text);
}

TEST_F(Teams, FractionsAreWrittenAsInThePlayersLanguage) {
  // German takes a comma and a no-break space before the percent sign, Portuguese the comma alone.
  // Thousands are not grouped in any of the four.
  for (auto [code, text] : {std::pair("en", "12.34% 1.5K 1234.50"),
                            {"de", "12,34\u00A0% 1,5K 1234,50"},
                            {"pt", "12,34% 1,5K 1234,50"},
                            {"zh-hant", "12.34% 1.5K 1234.50"}}) {
    language = code;
    EXPECT_EQ(Board::FormatPercentage(0.1234f) + " " + Abbreviated(1500) + " " + Decimal(1234.5, 2), text);
  }
}

TEST_F(Teams, ListsAreSortedForTheScreen) {
  auto progress = Read<std::vector<MissionProgress>>(R"([{"mission":1,"current":5,"target":5},
    {"mission":2,"current":3,"target":4},{"mission":3,"current":10,"target":100}])");
  // The order runs from 10 of 100 through 3 of 4 to 5 of 5, so it isn't the bare count that
  // decides.
  std::ranges::sort(progress, MissionProgress::MissionProgressComparer());
  EXPECT_EQ(progress[0].mission * 100 + progress[1].mission * 10 + progress[2].mission, 321);
  // Starting from the reversed list makes sure that the sort has something to do. Role comes
  // first, then trophies: member 4 with 9 goes before member 3 with 5, even though its role is
  // written in small letters.
  std::vector<TeamMember> members(teams.team->members.rbegin(), teams.team->members.rend());
  std::ranges::sort(members, TeamMember::MemberComparer());
  EXPECT_EQ(members[0].id * 1000 + members[1].id * 100 + members[2].id * 10 + members[3].id, 1243);
}

TEST_F(Teams, ARoleDecidesWhatOneMayDoToWhom) {
  // Kick, promote and demote, for the leader, a co-leader and two members.
  for (auto [role, allowed] : {std::pair("MEMBER", "--- --- --- --- "),
                               {"CO_LEADER", "--- --- kp- kp- "},
                               {"LEADER", "--- kpd kp- kp- "}}) {
    MemberPermissions may = MemberPermissions::ForRole(role);
    std::string found;
    for (const TeamMember& member : teams.team->members)
      found += {may.CanKick(&member) ? 'k' : '-', may.CanPromote(&member) ? 'p' : '-',
                may.CanDemote(&member) ? 'd' : '-', ' '};
    EXPECT_EQ(found, allowed) << role;
    // One side has to be a std::string, or the pointers would be compared instead of the words.
    EXPECT_EQ(may.canEdit, role != std::string("MEMBER"));
    EXPECT_FALSE(may.CanManageMember(nullptr));
  }

  // There is one leader at most, so raising the co-leader makes the two change places. The player
  // is member 1, and his permissions shrink along with his role.
  Member(2).Promote();
  EXPECT_EQ(Member(2).role + " " + Member(1).role, "LEADER CO_LEADER");
  EXPECT_THAT(teams.permissions->canKick, ElementsAre("MEMBER"));
  Member(1).Demote();
  EXPECT_FALSE(teams.permissions->canEdit);
  // This leaves the team without a leader. Member 4 then rises to co-leader and the second
  // promotion changes nothing.
  Member(2).Demote();
  Member(4).Promote();
  Member(4).Promote();
  EXPECT_EQ(Member(4).role, "CO_LEADER") << "there is no leader to change places with";
}

TEST_F(Teams, WhoWasSeenWithinTheHourIsOnline) {
  now = 10000;
  Member(1).lastSeenAt = now;  // but no longer active
  Member(2).lastSeenAt = now - 3599;
  // Exactly an hour is already too long, and 3599 seconds are 59 whole minutes.
  Member(3).lastSeenAt = now - 3600;
  EXPECT_EQ(Member(2).MinutesSinceLastAction(), 59);
  EXPECT_EQ(teams.team->OnlineMemberCount(), 1);
  EXPECT_EQ(teams.team->FindPlayer(), &Member(1));
}

TEST_F(Teams, ASeasonsEndGivesBadgesByPlace) {
  const SeasonEnd& end = data.tables->teamCoop->seasonEnd;
  // The first tier whose limit reaches the place is taken: 2 is beyond 1 but within 3. Place 11 is
  // beyond the last limit, 10.
  EXPECT_EQ(end.GetTierDataByPosition(2), &end.tiers[1]);
  EXPECT_EQ(end.GetTierDataByPosition(11), nullptr);
  for (auto [position, wins] : {std::pair(0, false), {1, true}, {10, true}, {11, false}})
    EXPECT_EQ(end.CheckIfInTopWinningPosition(position), wins) << position;

  // The reference is to the player's own list, so the pointers compared below point into it and
  // the SeasonEnd checks see the same badges.
  auto& badges =
      player.earnedBadges = {{"SILVER", 0, 2, 1, true}, {"GOLD", 0, 1, 2, false}, {"GOLD", 0, 1, 3, true}};
  // Both gold badges are equally good, and the earlier one is returned although it is unclaimed.
  EXPECT_EQ(SeasonBadgeData::GetBestBadge(badges), &badges[1]);
  EXPECT_EQ(SeasonBadgeData::MapEarnedBadges(badges), (PriceMap{{"SILVER", 1}, {"GOLD", 2}}));
  EXPECT_EQ(SeasonBadgeData::GetUnclaimedBadges(badges).at(0).seasonNumber, 2);
  EXPECT_TRUE(SeasonEnd::HasBadge(2) && SeasonEnd::CheckIfAlreadyClaimed(3));
  // Season 2 has a badge that is still unclaimed, season 4 has none at all.
  EXPECT_FALSE(SeasonEnd::CheckIfAlreadyClaimed(2) || SeasonEnd::CheckIfAlreadyClaimed(4));
}
