/*
 * Follows a team's mission board through races, claims, boxes, and the ends of rounds and seasons,
 * with one player or two. Most tests prepare the server in a first run, by requests, races without
 * riding and leaps in time, and let a later run show what the game makes of it. Claims are taken
 * by the game first and told to the server later, so the tests keep asking whether the two still
 * agree. Tests about an ending stop the clock shortly before it and let the rest pass while the
 * board is open.
 */
#include <atomic>
#include <chrono>
#include <thread>

#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/teams_service.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/shared.h"

namespace journeys {

namespace {

constexpr int kDay = 24 * 3600;
constexpr int kBeforeTheEnd = 280;  // seconds; a busy machine needs some of them to start the game

// Asks the server anew at each call, so it can differ from TeamsService::Teams(), which is the
// game's own copy.
TeamsTrack OnServer(Player& player) { return player.Fetch<TeamsTrack>("/api/team"); }

void OpenTeams(Player& player) {
  player.GoHome();
  player.Press("TEAMS");
  player.Settle();
}

// One box may follow another.
void PutAwayBoxes(Player& player) {
  // Without this wait the loop could find no box open yet, end at once, and leave the box for the
  // steps that follow.
  player.WaitUntil([] { return LootboxController::LootboxOpen; }, "a box");
  // The summary has a button of its own, and before it a tap moves the box on. If 120 presses are
  // not enough, the check at the end fails.
  for (int taps = 0; taps < 120 && LootboxController::LootboxOpen; ++taps) {
    player.Press(Player::Exists("Summary/Collect") ? "Summary/Collect" : "Tap");
    player.Wait(0.7f);
    player.Settle();
  }
  EXPECT_FALSE(LootboxController::LootboxOpen);
}

// Ladder races without the riding, until his team has done that many of the six missions on its board.
void DoMissions(Player& player, int count = 6) {
  // True while fewer than count missions have reached their target. With count 1, a single mission
  // at 7 of 7 makes the comparison 1 < 1, and the races stop.
  auto open = [&] {
    const TeamsTrack team = OnServer(player);
    return std::ranges::count_if(team.progress->missions, [](const MissionProgress& mission) {
             return mission.current >= mission.target;
           }) < count;
  };
  for (int races = 0; races < 30 && open(); ++races) {
    player.LetPassOnServer(200);  // a new can of fuel
    // One result carries stars, boosts, landings and corners together, so a single race can move
    // several missions on.
    player.WinWithoutRiding("PVP_LADDER", LevelData::CurrentLevel()->scene,
                            "&starCount=15&timesBoostGained=4&timesLandedDownhill=2&timesFlawlessCorners=1");
  }
}

// A board that the game has got wrong.
void PretendToBeDone() {
  // Changes the game's copy and nothing on the server. Both the progress and the claimed rewards
  // are filled in, and Renew makes the open page show them.
  TeamsTrack& team = *TeamsService::Teams();
  for (MissionProgress& mission : team.progress->missions) mission.current = mission.target;
  for (const Mission& mission : team.CurrentBoard()->missions) team.claimed.push_back(mission.reward);
  PagesStack::Find<TeamsPage>("TEAMS")->Renew();
}

}  // namespace

TEST_F(Journey, ABoardFromItsFirstRaceToItsLastBox) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Post("/api/team/create", R"({"teamName":"Only me","description":"","teamIcon":{"id":"FLAG"}})");
    OpenTeams(player);
    EXPECT_EQ(player.TextOf("T1B1M1/Count"), "0/7");
    player.Press("T1B1M1");
    EXPECT_EQ(player.TextOf("Bubble/Words"), "Finish 7 league races");
    player.Back();
    player.GoHome();
    player.Race();
    OpenTeams(player);
    EXPECT_EQ(player.TextOf("T1B1M1/Count"), "1/7");
    player.Press("TierBlock/Prizes");
    EXPECT_EQ(Player::Place(), "OVERLAY_MISSION_TIER_REWARDS");
    player.Press("TeamPrizes/Close");
    player.Press("Times/Season");
    player.Press("TeamLeaderboard/World/Content/Row");
    player.Settle();
    EXPECT_EQ(Player::Place(), "TEAM_OVERVIEW");
    player.GoHome();
    // These races go past the screens, so the next run is the one that shows them on the board.
    DoMissions(player);
  });
  phone.Play([](Player& player) {
    OpenTeams(player);
    const int cash = Cash();
    player.Press("T1B1M1");
    player.Press("T1B1M2");
    EXPECT_EQ(Cash(), cash + 200);
    EXPECT_TRUE(OnServer(player).claimed.empty()) << "it hears of them when he goes elsewhere";
    player.Press("Tabs/Team");
    player.Settle();
    EXPECT_EQ(OnServer(player).claimed.size(), 2u);
    EXPECT_EQ(player.Disagreement(), "");

    player.Press("Tabs/Missions");
    // The box is asked for while the server cannot be reached. The game must not keep anything the
    // server has not granted, and the same press has to work once the page is opened again.
    player.PressWithoutServer("TierBlock/Box");
    player.Settle();
    EXPECT_EQ(player.Disagreement(), "");
    OpenTeams(player);
    player.Press("TierBlock/Box");
    PutAwayBoxes(player);
    player.Wait(1);
    EXPECT_EQ(player.TextOf("Titles/Board"), "Board II");
    EXPECT_TRUE(player.Exists("T1B2M2"));
    EXPECT_EQ(player.Disagreement(), "");

    // Now the game believes the second board is finished. The server refuses the box, and after
    // the message the page must show the server's count again.
    PretendToBeDone();
    player.Press("TierBlock/Box");
    player.Settle();
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_EQ(player.TextOf("TierBlock/Bar/Count"), "0/2") << "the server knows better";
    EXPECT_FALSE(LootboxController::LootboxOpen);
  });
  phone.Play([](Player& player) {
    EXPECT_EQ(player.Disagreement(), "");
    OpenTeams(player);
    EXPECT_TRUE(player.Exists("T1B2M2"));
  });
}

// Only the missions pay for the lesson, which he takes on a page above the board.
TEST_F(Journey, WhatABoardHasPaidCanBeSpentAtOnce) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Post("/api/team/create", R"({"teamName":"Only me","description":"","teamIcon":{"id":"FLAG"}})");
    DoMissions(player);
    player.Post("/api/dev/shop/mentors");
    // Comes last, so that whatever the races and the shop left is counted: a balance of 1500
    // becomes "add cash -1500".
    player.Bot("add cash " + std::to_string(-player.RecordOnServer().GetCurrency("SOFT_CURRENCY")));
  });
  phone.Play([](Player& player) {
    OpenTeams(player);
    // With any other balance the lesson could be paid from old money, and the rest would prove
    // nothing.
    ASSERT_EQ(Cash(), 0);
    player.Press("T1B1M1");
    player.Press("T1B1M2");
    player.Press("Bar/Profile");
    player.Press("List/MENTOR_KELUNE");
    player.Settle();
    const int level = Player::Record().GetMentorLevel("MENTOR_KELUNE");
    // The button is named after the level to be reached, so at level 2 it is Level3. The server
    // last knew of no cash, so it has to hear of both claims before this purchase if the two are
    // to agree below.
    player.Press("Level" + std::to_string(level + 1) + "/LevelUp/Face");
    EXPECT_EQ(Player::Record().GetMentorLevel("MENTOR_KELUNE"), level + 1);
    player.Back();
    player.Settle();
    player.RefuseErrorPopup();
    EXPECT_EQ(player.Disagreement(), "");

    player.GoHome();
    OpenTeams(player);
    player.Press("T1B1M3");
    EXPECT_EQ(player.Reload(), "");
  });
}

// Two players, each in a game of his own, who wait for each other.
void Await(Player& player, const std::atomic<int>& stage, int reached) {
  // Sleeping a little at each question leaves the machine to the other game. Comparing with >=
  // means that a stage already passed counts as reached.
  auto patiently = [&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return stage >= reached;
  };
  player.WaitUntil(patiently, "the other player at stage " + std::to_string(reached), 3000);
}

TEST_F(Journey, KickedWhileHeLooksAtTheBoard) {
  Phone ada(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  // The team is written before ben's game starts, so a plain int will do. The stage changes while
  // both games run and has to be atomic.
  Shared<int> team;
  Shared<std::atomic<int>> stage;
  ada.Play([&](Player& player) {
    player.Post("/api/team/create", R"({"teamName":"We two","description":"","teamIcon":{"id":"FLAG"}})");
    *team = OnServer(player).team->id;
  });
  // PlayBeside returns while ben is still playing. Ben waits for stage 2, which ada sets in her
  // next run, so the two runs have to overlap.
  Phone::Running bens = ben.PlayBeside([&](Player& player) {
    player.Post("/api/team/join", ToJson(JoinTeamRequest{*team}));
    DoMissions(player, 1);
    OpenTeams(player);
    *stage = 1;
    Await(player, *stage, 2);
    const int cash = Cash();
    // His game has not heard of the kick and still pays. The refusal comes when he leaves the tab,
    // which is when claims are sent.
    player.Press("T1B1M6");  // races won
    EXPECT_EQ(Cash(), cash + 100);
    player.Press("Tabs/Team");
    player.WaitFor("MessageBox/Ok");
    player.Press("MessageBox/Ok");  // the game begins anew
    player.Settle();
    OpenTeams(player);
    EXPECT_TRUE(player.Exists("Find/Search")) << "he can look for another team";
    EXPECT_EQ(player.Disagreement(), "");
  });
  ada.Play([&](Player& player) {
    Await(player, *stage, 1);
    // The founder is member 0 and ben, who joined later, is member 1. The request wants the id of
    // the membership.
    const int membership = OnServer(player).team->members.at(1).id;
    player.Post("/api/team/kick?membershipId=" + std::to_string(membership));
    *stage = 2;
  });
  bens.Wait();
}

// For the server first, and for the game in short absences: after a longer one it would load anew.
void LetItEnd(Player& player) {
  constexpr int kShort = 100;  // seconds
  player.LetPassOnServer(kBeforeTheEnd);
  // Passes at 0, 100 and 200 make three leaps, 300 seconds in all, which is enough to cover the
  // 280.
  for (int passed = 0; passed < kBeforeTheEnd; passed += kShort) player.LetPass(kShort);
}

TEST_F(Journey, ARoundEndsWhileHeLooksAtTheBoard) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    // He has no team yet, so another team's board is asked when the round ends.
    const auto others = player.Fetch<TeamOverviewResponse>("/api/team/overview?teamId=1");
    const BoardProgress board = others.progress->board.value();
    int64_t left = board.roundEnds - DataContext::Current().Now();
    if (board.round == board.roundsInSeason) {  // its end has prizes to tell of
      // Goes a minute into the next season, where a round of seven days has 604740 seconds left.
      // This also keeps the round + 1 expected later within the season.
      player.LetPass(left + 60);
      left = 7 * kDay - 60;
    }
    player.Post("/api/team/create", R"({"teamName":"Only me","description":"","teamIcon":{"id":"FLAG"}})");
    // Stops 280 seconds before the end, which leaves the next run time to start and open the
    // board.
    player.LetPass(left - kBeforeTheEnd);
  });
  phone.Play([](Player& player) {
    OpenTeams(player);
    const int round = TeamsService::Teams()->progress->round;
    LetItEnd(player);
    EXPECT_EQ(player.TextOf("MessageBox/Title"), "The round is over");
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_EQ(player.TextOf("Round/Number"), "Round " + std::to_string(round + 1) + "/4");
    player.Wait(2);
    EXPECT_EQ(Player::Place(), "TEAMS");
  });
}

// The best team that has a free seat, eight days before the season ends.
void JoinTheBest(Player& player) {
  const auto team = player.Fetch<TeamOverviewResponse>("/api/team/overview?teamId=1");
  const int64_t left = team.progress->board->seasonEnds - DataContext::Current().Now();
  // With 20 days left, 12 pass. With 5 left it is too late for this season, so 25 pass: 20 days
  // into the next one, which has 8 left if its four rounds last seven days each.
  player.LetPass(left > 8 * kDay ? left - 8 * kDay : left + 20 * kDay);
  TeamsLeaderboardData ranking;
  engine::FromJson(player.Post("/api/team/leaderboard"), ranking);
  for (const TeamInfo& info : ranking.teams)
    if (info.teamSize < info.maxSize) {
      player.Post("/api/team/join", ToJson(JoinTeamRequest{info.teamId}));
      break;
    }
  // Asked again, because the leap may have led into another season with another end.
  const int64_t end = OnServer(player).progress->board->seasonEnds;
  player.LetPass(end - DataContext::Current().Now() - kBeforeTheEnd);
}

// The prizes depend on the place in the ranking that the badge remembers. The reference points
// into the game's tables and is not a copy.
const SeasonEndTier& PrizesOf(const SeasonBadgeData& badge) {
  return *DataContext::Current().tables->teamCoop->seasonEnd.GetTierDataByPosition(badge.leaderboardPosition);
}

TEST_F(Journey, ASeasonEndsWhileHeLooksAtTheBoard) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(JoinTheBest);
  phone.Play([](Player& player) {
    player.WaitFor("TeamAlert/Content");  // the round before
    player.Press("Panel/Continue");
    OpenTeams(player);
    const int season = TeamsService::Teams()->progress->season;
    LetItEnd(player);
    player.WaitFor("TeamSeasonEnd/Content");
    const int gold = Gold();
    player.Press("Panel/Claim");
    PutAwayBoxes(player);
    // An assertion that stops the test, since front() below needs a badge to be there.
    ASSERT_EQ(Player::Record().earnedBadges.size(), 1u);
    const SeasonBadgeData& badge = Player::Record().earnedBadges.front();
    EXPECT_TRUE(badge.claimed);
    // A lower bound, which leaves room for anything the boxes add.
    EXPECT_GE(Gold() - gold, PrizesOf(badge).HardCurrencyRewardCount());
    EXPECT_EQ(player.Disagreement(), "");
    EXPECT_EQ(TeamsService::Teams()->progress->season, season + 1);
    EXPECT_EQ(player.TextOf("Titles/Board"), "Board I");
    player.Wait(3);
    EXPECT_EQ(Player::Place(), "TEAMS") << "that was all";
  });
}

TEST_F(Journey, PrizesOfASeasonWhoseClaimFailsAtFirst) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    JoinTheBest(player);
    // JoinTheBest stops 280 seconds before the end, so an hour more puts the next start well into
    // the new season.
    player.LetPass(3600);
  });
  phone.Play([](Player& player) {
    player.WaitFor("TeamSeasonEnd/Content");
    const int gold = Gold();
    // The claim does not reach the server, so the window has to come back and the gold must stay
    // as it was.
    player.PressWithoutServer("Panel/Claim");
    player.WaitFor("TeamSeasonEnd/Content", 30);
    EXPECT_EQ(Gold(), gold);
    // With the alert cleared on the server, the next run cannot count on the window opening by
    // itself. The prizes must still be waiting on the player's card.
    const std::string alert = std::to_string(TeamsService::LastTeamAlert()->ordinal);
    player.Post("/api/alerts/clear?ordinals=" + alert);  // he has read it, and taken nothing
  });
  phone.Play([](Player& player) {
    const int gold = Gold();
    player.GoHome();
    player.Press("Bar/Profile");
    player.Press("Buttons/Card");
    player.Settle();
    player.Press("PlayerBadges/Claim");
    player.Press("Panel/Claim");
    PutAwayBoxes(player);
    EXPECT_GT(Gold(), gold);
    EXPECT_EQ(player.Disagreement(), "");
  });
  // After the claim the badge stays on the card, but neither the window nor the button may offer
  // the prizes again.
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_FALSE(player.Exists("TeamSeasonEnd/Content")) << "once is enough";
    player.GoHome();
    player.Press("Bar/Profile");
    player.Press("Buttons/Card");
    player.Settle();
    EXPECT_TRUE(player.Exists("PlayerBadges/Tiles/Large"));
    EXPECT_FALSE(player.Exists("PlayerBadges/Claim"));
  });
}

}  // namespace journeys
