/*
 * Checks the rules of timed events: phases, reward tiers, tickets, reward tracks, leaderboards,
 * looks and challenges. The fixture builds one event with two phases and lets the game's data
 * point at it, and tests add the player's side of it through Join. Times are small numbers that
 * are compared with a clock the tests set through now. TicketsGained collects what the player
 * reports about fragments.
 */
#include "game/data/goals/event_leaderboard.h"
#include "game/data/races/ghosts.h"
#include "tests/data/small_world.h"

using namespace game;
using Entry = EventLeaderboardEntryData;

namespace {

class Events : public SmallWorld {
 protected:
  // Events are found by id through this pointer, so clearing or replacing it later in a test
  // changes what the same objects answer.
  Events() { data.events = &events; }
  void TicketsGained(const TicketsProgress& progress) override { tickets.push_back(progress); }
  // Adds a state to the player and returns the stored one, so a test can go on changing it in
  // place.
  PlayerEventData& Join(const char* state) {
    return player.eventStates.emplace_back(Read<PlayerEventData>(state));
  }

  // "1 2 me - ..." for the first places, and the last.
  static std::string Shown(const Entry::Leaderboard& board, size_t places) {
    EXPECT_EQ(board.size(), 50u);
    auto name = [](const std::optional<Entry>& row) {
      return !row ? "-" : row->player ? "me" : row->playerName;
    };
    std::string text;
    for (size_t place = 0; place < places; ++place) text += name(board[place]) + " ";
    return text + "... " + name(board.back());
  }

  // Phase p1 runs from 10 to 20 and p2 from 20 to 30. The tiers go from the fastest time with the
  // most points to the slowest with the fewest, and the tests below count on these numbers.
  std::vector<EventData> events = Read<std::vector<EventData>>(R"([{"id":"e","endTime":30,
    "phases":[{"id":"p1","startTime":10,"endTime":20},{"id":"p2","startTime":20,"endTime":30,"cooldownTime":10}],
    "parameters":{"fragmentsPerTicket":5,"ticketPrice":{"HARD_CURRENCY":9},"eventRewardPoints":[30,20]},
    "rewardTiers":{"tiers":[{"level":1,"time":60000,"rewardPoints":300,"vouchers":3,"lootboxVisual":"BIG"},
      {"level":5,"time":70000,"rewardPoints":200},{"level":9,"time":80000,"rewardPoints":100}]},
    "rewardTrack":[{"score":10,"eventId":"e"},{"score":20,"eventId":"e"},{"score":30,"eventId":"e"}]}])");
  EventData& event = events[0];
  std::vector<TicketsProgress> tickets;
};

}  // namespace

TEST_F(Events, PhasesEndAndCoolDownByTheClock) {
  struct Case {
    int now;
    const char* current;
    bool ended, cooledDown, hostedIsCooling;
  };
  // At 20 the first phase has already given way to the second, so an end time no longer belongs to
  // its phase. At 30 no phase is current, yet the event has ended only after 30. Its own cooldown
  // of 10 lasts until 40, while that of the last phase is over after 630.
  for (const Case& each : {Case{10, "p1", false, false, true},
                           {20, "p2", false, false, true},
                           {30, "", false, false, true},
                           {39, "", true, false, true},
                           {40, "", true, false, false},
                           {630, "", true, false, false},
                           {631, "", true, true, false}}) {
    // This also sets the clock, not just the label for failures. Without the line the cases would
    // all run at the same time.
    SCOPED_TRACE(now = each.now);
    EXPECT_EQ(event.CurrentPhase() ? event.CurrentPhase()->id : "", each.current);
    // After the end the last phase stands in for the current one.
    EXPECT_EQ(event.CurrentOrLastPhase()->id, *each.current ? each.current : "p2");
    EXPECT_EQ(event.phases[0].HasStarted(), now > 10);
    EXPECT_EQ(event.HasEnded(), each.ended);
    EXPECT_EQ(event.LastEventPhase()->CooldDownOver(), each.cooledDown);
    EXPECT_EQ(event.IsOnCooldownTime(), each.hostedIsCooling);
  }
  EXPECT_EQ(event.FindPhaseIndex("p2"), 1);
  EXPECT_EQ(event.FindPhaseIndex("p3"), -1);
  EXPECT_FALSE(EventData().IsOnCooldownTime() || EventData().UseEventLeaderboard());
  EXPECT_EQ(event.GetRewardPoints(1), 20);
  // Places count from zero, so 1 gives the second value and 2 lies past the end of the list.
  EXPECT_EQ(event.GetRewardPoints(2), 0);
  EXPECT_TRUE(event.RewardTiersRefreshNeeded());
  // The age of the tiers is measured by the real clock here, not by the one the test sets. A time
  // one hour ahead counts as fresh.
  event.rewardTiersUpdated = std::time(nullptr) + 3600;
  event.rewardTiers->phaseId = "p2";
  EXPECT_FALSE(event.RewardTiersRefreshNeeded());
  event.rewardTiers->phaseId = "p1";
  EXPECT_TRUE(event.RewardTiersRefreshNeeded()) << "the next track has other times";
}

TEST_F(Events, ATimeEarnsItsTierAndAimsAtTheNext) {
  struct Case {
    int time, points, nextRank, nextTime, nextPoints;
  };
  // With no time yet, the aim is the slowest tier, level 9. A time of 50000 is already in the best
  // tier, so the next rank stays 1 and the next time is its own. A time of 65000 earns level 5 and
  // aims at 60000. A time of 90000 is slower than the last tier, yet earns its 100 points and aims
  // at level 5.
  for (const Case& each : {Case{0, 0, 9, 80000, 100},
                           {50000, 300, 1, 50000, 300},
                           {65000, 200, 1, 60000, 300},
                           {90000, 100, 5, 70000, 200}}) {
    PlayerEventData::Phase phase{"p1", each.time};
    SCOPED_TRACE(each.time);
    EXPECT_EQ(phase.GetRewardPoints(), each.points);
    EXPECT_EQ(phase.GetNextRank(), each.nextRank);
    EXPECT_EQ(phase.GetNextTimeMillis(), each.nextTime);
    EXPECT_EQ(phase.GetNextRewardPoints(), each.nextPoints);
  }
  PlayerEventData::Phase own{"p1", 90000}, stranger{"gone", 50000};
  // The time handed in is judged, not the phase's own 90000, which would fall into the last tier.
  EXPECT_EQ(own.GetRewardVouchers(45000), 3);
  // Tiers stored with the phase go before those of the event, so the same 90000 now earns 7 points
  // and not 100.
  own.rewardTiers = EventRewardTiers{"p1", {{1, 0, 7, 99000}}};
  EXPECT_EQ(own.GetRewardPoints(), 7);
  EXPECT_EQ(own.GetRewardLootbox(&event, 45000), "BIG") << "its own tiers have no box";
  // No event knows this phase, so there are no tiers to look in and the answers are zero.
  EXPECT_EQ(stranger.GetRewardPoints() + stranger.GetNextRank() + stranger.GetNextTimeMillis(), 0);
}

TEST_F(Events, TicketsAreHeldBoughtOrNotNeeded) {
  // A ticket counts only if its event is known, so "gone" has none in spite of its count. A state
  // marked as a custom event is excused from that.
  for (auto [state, has] : {std::pair(R"({"id":"e"})", false),
                            {R"({"id":"e","ticketCount":1})", true},
                            {R"({"id":"e","unlimitedTicketsForPro":true})", true},
                            {R"({"id":"gone","ticketCount":1})", false},
                            {R"({"id":"gone","ticketCount":1,"type":"CustomEvent"})", true}})
    EXPECT_EQ(Read<PlayerEventData>(state).HasTickets(), has) << state;
  EXPECT_EQ(event.parameters->GetTicketPrice("HARD_CURRENCY"), 9);
  EXPECT_EQ(event.parameters->GetTicketPrice("SOFT_CURRENCY"), -1);
  event.parameters->freeEntry = true;
  // Free entry takes the price away, and -1 means that nothing can be bought, as with an unknown
  // currency.
  EXPECT_EQ(event.parameters->GetTicketPrice("HARD_CURRENCY"), -1);
  // Holds no ticket, but needs none now that entry is free.
  EXPECT_TRUE(Join(R"({"id":"e"})").HasTickets());
  EXPECT_TRUE(player.GetPlayerEventData(&event).IsRegisteredToEvent(&event));
  EXPECT_FALSE(PlayerEventData::CreateEmptyEvent().IsRegisteredToEvent(&event));
}

TEST_F(Events, ARaceBringsTicketFragmentsToCountUp) {
  Join(R"({"id":"e","ticketCount":1,"ticketFragments":3})");
  player.Hook_SentGhostDataResponse(
      Read<SendGhostDataResponse>(R"({"eventStates":[{"id":"gone","ticketCount":4},
    {"id":"e","ticketCount":2,"ticketFragments":1,"fragmentsGainedNormal":2,"fragmentsGainedPerk":1,"perkId":"P"}]})"));
  // Two states came back but one report went out, because "gone" has no event to report on. Its
  // state is stored all the same.
  ASSERT_EQ(tickets.size(), 1u);
  // The player had 1 ticket and 3 fragments and now has 2 and 1. One new ticket is worth 5
  // fragments, so the count runs from 3 to 5 + 1 = 6, which matches the gain of 2 and 1.
  EXPECT_EQ(std::tuple(tickets[0].eventData.id, tickets[0].fragmentsFrom, tickets[0].fragmentsTo,
                       tickets[0].fragmentsGainedNormal, tickets[0].fragmentsGainedPerk, tickets[0].perkId),
            std::tuple("e", 3, 6, 2, 1, "P"));
  EXPECT_EQ(player.GetPlayerEventData("gone").ticketCount, 4);

  player.HandleGhostResponseEventState(
      &event, Read<PlayerEventData>(R"({"id":"e","ticketCount":2,"ticketFragments":1,"rewardPoints":8})"));
  // Tickets and fragments are as before, so nothing is reported, though the new points are stored.
  EXPECT_EQ(tickets.size(), 1u);
  EXPECT_EQ(player.GetPlayerEventData(&event).rewardPoints, 8);
  player.HandleGhostResponseEventState(&event, Read<PlayerEventData>(R"({"id":"e","ticketFragments":2})"));
  EXPECT_EQ(tickets.back().fragmentsTo, 2) << "spent tickets take no fragments away";
}

TEST_F(Events, ItsTrackFollowsThePlayersPoints) {
  Join(R"({"id":"e","rewardPoints":20,"claimed":[10]})");
  const auto& track = event.rewardTrack;
  // With 20 points the rewards at 10 and 20 are reached. The one at 10 is claimed, which leaves 20
  // to collect, and 30 is still too far.
  EXPECT_TRUE(track[0].AlreadyClaimed() && track[1].CanCollect());
  EXPECT_FALSE(track[0].CanCollect() || track[2].CanCollect());
  EXPECT_EQ(track[2].Index(), 2);

  auto hosted = Read<std::vector<CustomEventData>>(R"([{"id":"e","rewardTrack":[{"score":30}]}])");
  data.events = nullptr;
  // Without its event the entry can't find its place in a track.
  EXPECT_EQ(track[2].Index(), -1);
  data.customEvents = &hosted;
  // The hosted event has the same id and one reward of 30, so the place is found by score, not by
  // address.
  EXPECT_EQ(track[2].Index(), 0);
  // The state that was joined belongs to a normal event and doesn't count for a hosted one.
  EXPECT_FALSE(track[0].AlreadyClaimed() || track[1].CanCollect());
}

TEST_F(Events, TheLeaderboardHasFiftyPlacesAndOneIsThePlayers) {
  // Falls into the second phase, so the best time that counts is the one stored under p2.
  now = 25;
  PlayerEventData& state =
      Join(R"({"id":"e","rewardPoints":15,"phases":[{"id":"p1","bestTimeMillis":100}]})");
  // The rows come unsorted: b has time 300 and 20 points, a has time 200 and 10 points.
  Entry::Rows rows = {{"", "b", "", 300, false, 20}, {"", "a", "", 200, false, 10}};
  auto shown = [&](bool byPoints) {
    return Shown(Entry::GetLeaderBoardWithPlayerEntry(event, rows, byPoints), 4);
  };
  EXPECT_EQ(shown(false), "a b - - ... me") << "his time is that of another phase";
  state.phases.push_back({"p2", 250});
  // A time of 250 lies between 200 and 300, and the player gets a place although no row is his.
  EXPECT_EQ(shown(false), "a me b - ... -");
  state.phases.back().bestTimeMillis = 400;
  EXPECT_EQ(shown(false), "a b me - ... -");
  event.parameters->starBasedLeaderboard = true;
  // By points the order turns around: 20 for b, 15 for the player, 10 for a.
  EXPECT_EQ(shown(true), "b me a - ... -");

  // A row marked as the player's, with a time of 1 that would lead the board if it were believed.
  rows.push_back({"", "", "", 1, true, 0});
  EXPECT_EQ(shown(false), "a b me - ... -") << "his own record counts";
  state.phases.pop_back();
  EXPECT_EQ(shown(false), "a b me - ... -") << "no time doesn't lead";

  rows.assign(60, {"", "x", "", 200, false, 0});
  rows[55].player = true;
  state.phases.push_back({"p2", 400});
  // Sixty rows don't fit into fifty places. The player would come after the cut, so he takes the
  // last place instead.
  EXPECT_EQ(shown(false), "x x x x ... me");

  auto hosted = Read<CustomEventData>(R"({"id":"h","phase":{"id":"hp"}})");
  rows = {{"", "a", "", 200}, {"", "b", "", 300}};
  // The last place, counted from zero, since he has no time in this event yet.
  EXPECT_EQ(Entry::GetPlayerIndexInLeaderboardForCustomEvents(hosted, rows), 49);
  player.customEvents = {Read<PlayerEventData>(R"({"id":"h","phases":[{"id":"hp","bestTimeMillis":250}]})")};
  EXPECT_EQ(Entry::GetPlayerIndexInLeaderboardForCustomEvents(hosted, rows), 1);
}

TEST_F(Events, ItsLookHasStandInsForWhatIsMissing) {
  EventUIDefinitionData look;
  // A missing caption shows its placeholder between number signs, so a gap is easy to spot on the
  // screen.
  EXPECT_EQ(look.LocalizedPointsCaption() + look.LocalizedRaceButtonCaption() +
                look.LocalizedPhaseDurationCaption(),
            "#EVENT_POINTS##RACE_BUTTON##PHASE_DURATION#");
  // With no colour set, the value is magenta while the name falls back to a real colour.
  EXPECT_EQ(look.EventIconColor(), (engine::Color{1, 0, 1, 1}));
  EXPECT_EQ(look.EventIconColorString(), "HIGHLIGHT_YELLOW");
  look.common.eventIconColor = "RED";
  look.common.phaseDurationCaption = "EVENT_PHASE_NAME_DAY";
  texts["EVENT_PHASE_NAME_DAY"] = "Day";
  EXPECT_EQ(look.EventIconColor(), FindColor("RED"));
  EXPECT_EQ(look.LocalizedPhaseDurationCaption(), "Day");
  EXPECT_TRUE(look.PhaseLastsOneDay());
}

TEST_F(Events, AChallengeIsWonAndClaimedMissionByMission) {
  auto challenge = Read<ChallengeData>(
      R"({"endsAt":1000,"challengeTiers":[{"tier":2,"missions":[{"order":0},{"order":1},{"order":2}]}]})");
  struct Case {
    const char* progress;
    int latestUnclaimed, current;
    bool complete, failed;
  };
  // The current mission is the first one not yet won, so 2 means that missions 0 and 1 are won. In
  // the third case 0 is claimed, which leaves 1, and with no attempts left the tier has failed. In
  // the fourth both 0 and 2 are open, and the later one is returned. The tier is complete only
  // once the won missions are claimed too.
  const Case cases[] = {
      {R"({"selectedTier":0})", -1, -1, false, false},
      {R"({"selectedTier":2,"attemptsLeft":1})", -1, 0, false, false},
      {R"({"selectedTier":2,"currentMission":2,"claimed":[0]})", 1, 2, false, true},
      {R"({"selectedTier":2,"currentMission":3,"claimed":[1],"attemptsLeft":1})", 2, -1, false, false},
      {R"({"selectedTier":2,"currentMission":3,"claimed":[0,1,2],"attemptsLeft":1})", -1, -1, true, false}};
  // Gives -1 for no mission, so a missing one can stand in the same column as an order.
  auto order = [](const ChallengeMission* mission) { return mission ? mission->order : -1; };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.progress);
    challenge.progress = Read<ChallengeProgress>(each.progress);
    EXPECT_EQ(order(challenge.LatestUnclaimedMission()), each.latestUnclaimed);
    EXPECT_EQ(challenge.HasUnclaimedRewards(), each.latestUnclaimed >= 0);
    EXPECT_EQ(order(challenge.CurrentMission()), each.current);
    EXPECT_EQ(challenge.SelectedTierComplete(), each.complete);
    EXPECT_EQ(challenge.SelectedTierFailed(), each.failed);
  }
  EXPECT_TRUE(challenge.IsMissionComplete(2) && challenge.IsMissionClaimed(2));
  challenge.progress.selectedTier = 0;
  // The claimed list is unchanged, but without a selected tier it counts for nothing.
  EXPECT_FALSE(challenge.IsMissionComplete(2) || challenge.IsMissionClaimed(2));
  EXPECT_FALSE(challenge.Available());
  // One before the end at 1000, the challenge is open.
  now = 999;
  EXPECT_TRUE(challenge.Available());
}
