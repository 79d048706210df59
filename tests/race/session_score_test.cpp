/*
 * Checks how results are ranked, how the finish is put into words, and how many points an event
 * pays. Rows enter SessionScore one at a time, and Scores gives them back in order; FinishTitle
 * reads that same list. The list, the remote player and the race event are shared static state, so
 * each test sets up what it needs first.
 */
#include "game/race/results/session_score.h"

#include <gtest/gtest.h>

#include "game/data/goals/event_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/race/live/remote_player_manager.h"
#include "game/race/results/finish_title.h"
#include "tests/english_texts.h"

namespace game {
namespace {

std::string Order() {
  std::string names;
  for (const auto& row : SessionScore::Scores()) names += row.IsPlayer() ? "me " : row.Name() + " ";
  return names;
}

void AddRival(const char* name, float seconds, bool gaveUp = false) {
  auto opponent = std::make_shared<OpponentData>();
  opponent->playerName = name;
  SessionScore::AddScore({seconds, opponent, gaveUp});
}

TEST(SessionScore, FasterRidersComeFirstAndThePlayerWinsTies) {
  SessionScore::Initialize();
  EXPECT_EQ(SessionScore::GetPlayerPositionIndex(), -1);
  AddRival("out", 12, true);
  AddRival("slow", 40);
  AddRival("even", 31.234f);
  AddRival("fast", 31.233f);
  // The player is added last and still lands between the others, so the order does not depend on
  // who was added when. Cut to thousandths, 31.2349 ties with "even" and stays one thousandth
  // behind "fast".
  SessionScore::AddPlayerResultScoresPvp(31.2349f, false);
  EXPECT_EQ(Order(), "fast me even slow out ");
  EXPECT_EQ(SessionScore::GetPlayerPositionIndex(), 1);
  EXPECT_FLOAT_EQ(SessionScore::GetPlayerFinishTime(), 31.234f);

  SessionScore::CreateResultScores(20, true);
  // The call above dropped the old rows, so only this rival and the player are left. The player's
  // 20 would win, but the flag puts it last.
  AddRival("slow", 40);
  EXPECT_EQ(Order(), "slow me ");
}

TEST(SessionScore, TheFinishTellsVictoryFromDefeatAndHowCloseItWas) {
  // The expected titles are English, so these texts must live as long as the test.
  const EnglishTexts texts;
  struct Case {
    std::vector<float> rivals;
    const char* says;
    bool won;
  };
  // The player always rides 30. A lead of 3.5 s is plain victory, one of 0.35 s is worth telling.
  // Two rivals are ahead in both lost races: the gap is measured to the winner, 29, not to 29.5,
  // and when the winner is ten seconds ahead the place is told instead.
  for (const Case& each :
       {Case{{}, "Finish", true}, Case{{40, 33.5f}, "Victory!", true},
        Case{{40, 30.35f}, "Won by 0.35 s", true}, Case{{29.5f, 29, 40}, "Lost by 1.00 s", false},
        Case{{29.5f, 20, 40}, "3rd place", false}}) {
    SessionScore::Initialize();
    SessionScore::AddPlayerResultScoresPvp(30, false);
    for (float seconds : each.rivals) AddRival("rival", seconds);
    const FinishTitle title = FinishTitle::Of(SessionScore::Scores());
    EXPECT_EQ(title.text, each.says);
    EXPECT_EQ(title.isVictory, each.won) << each.says;
  }

  SessionScore::Initialize();
  SessionScore::AddPlayerResultScoresPvp(30, false);
  // An opponent still on the track has a row but no finish to compare with, so no gap is told.
  SessionScore::AddOpponentResultScoresPvpInRace();
  EXPECT_EQ(FinishTitle::Of(SessionScore::Scores()).text, "Victory!") << "the other one still rides";
}

TEST(SessionScore, ALiveOpponentWhoGaveUpIsLastEvenWhenBothCrashed) {
  OpponentData odile;
  odile.skinId = "SKIN";
  odile.playerName = "Odile";
  // The opponent's row takes its name and skin from this shared data, so it must be set before the
  // row is added.
  RemotePlayerManager::remotePlayerData = std::make_shared<OpponentData>(odile);
  for (bool playerCrashed : {false, true}) {
    SessionScore::Initialize();
    SessionScore::AddPlayerResultScoresPvp(50, playerCrashed);
    SessionScore::AddOpponentResultScoresPvpDNF();
    EXPECT_EQ(Order(), "me Odile ");
    EXPECT_TRUE(SessionScore::Scores()[1].didNotFinish);
    EXPECT_EQ(SessionScore::Scores()[1].opponentData->skinId, "SKIN");
  }
}

TEST(SessionScore, EventsPayByTimeByPlaceOrByStars) {
  struct Case {
    int tierPoints;
    bool perPosition, byStars;
    int place, points;
  };
  // Points come from the tier the time reaches, unless places or stars are to pay. Places index
  // the list {9, 5}: place 0 gets 9, and place 2 lies past its end and gets 0. A tier without
  // points falls back to that list too.
  for (Case each : {Case{70, false, false, 0, 70},
                    {70, true, false, 0, 9},
                    {0, false, false, 0, 9},  // tiers that only give vouchers
                    {0, false, true, 0, 4},
                    {70, true, false, 2, 0}}) {
    auto event = std::make_shared<EventData>();
    event->rewardTiers.emplace().tiers = {{.vouchers = 1, .rewardPoints = each.tierPoints, .time = 60000}};
    event->parameters.emplace().eventRewardPoints = {9, 5};
    event->parameters->rewardsPerPosition = each.perPosition;
    event->parameters->starsAsRewardPoints = each.byStars;
    RaceEvent::CreateNewRaceEvent("", GameMode::Event, std::shared_ptr<const EventData>(event), 0, false, "");
    SessionScore::Initialize();
    SessionScore::AddStars(4);
    // Creating the results leaves the collected stars alone, or the row paid by stars would not
    // get its 4.
    SessionScore::CreateResultScores(50, false);
    EXPECT_EQ(SessionScore::GetReputationGain(each.place, true), each.points);
  }
}

}  // namespace
}  // namespace game
