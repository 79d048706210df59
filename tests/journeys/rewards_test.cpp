/*
 * Collects what the game owes the player, from the reputation track, the calendar, crates and an
 * ended event, and checks that each reward comes once even when an answer is lost. Helpers bring
 * him to a page or tap one reward, and the journeys compare the game's record with
 * RecordOnServer(). Time moves by LetPass, usually a day at once, and each new Play is a fresh
 * start of the game. Some scripts end with _exit in mid-action, and the following run has to find
 * either the reward or the chance to claim it.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "game/backend/requests/network_client.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/rewards/growth.h"
#include "game/data/tables.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/menus/main/main_menu_manager.h"
#include "game/presentation/podium/podium_animation_driver.h"
#include "game/race/results/session_score.h"
#include "game/services/event_service.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

// Taps a "Collect" that is in sight, and puts away what it has brought.
bool ClaimOne(Player& player) {
  // A target counts if its path holds "/Reward" and ends in "/Collect", so other buttons named
  // Collect are passed over.
  for (const Player::Target& target : Player::Targets()) {
    if (target.path.find("/Reward") == std::string::npos || !target.path.ends_with("/Collect")) continue;
    player.Tap(target.pixel);
    player.Settle();
    player.Wait(1);
    player.PutAwayRewards();
    EXPECT_EQ(Player::Place(), "REPTRACK") << target.path;
    EXPECT_EQ(player.Disagreement(), "") << target.path;
    // One claim for each call: the list of targets was taken before the tap and no longer fits the
    // page. False tells the caller that nothing is in sight and it should scroll.
    return true;
  }
  return false;
}

// One trophy with each visit, as long as there are some: a tap hurries it on, another one leads to the track.
int AdmireTrophies(Player& player) {
  int trophies = 0;
  // The loop relies on each visit using up a trophy, until the record no longer holds the alert.
  // The count is that of the visits.
  for (; Player::Record().HasAlert("RankUp"); ++trophies) {
    player.Press("Main/Reputation");
    player.Press("RankUp/Anywhere");
    player.Press("RankUp/Anywhere");
    player.WaitFor("RepTrack/Scroll");
    player.GoHome();
  }
  return trophies;
}

TEST_F(Journey, EveryRewardOfTheReputationTrackCanBeCollected) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Post("/api/dev/shop/reputation?change=20000");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    // A copy, since the live record changes with every claim below and this is what the gains are
    // measured from.
    PlayerData before = Player::Record();
    std::set<std::string> reported;
    AnalyticsService::OnEventBuffered.Add(*NetworkClient::Instance(), [&](const AnalyticsEvent& event) {
      if (event.eventId == "Clothing" || event.eventId.starts_with("Unlock_")) reported.insert(event.eventId);
    });
    EXPECT_GT(AdmireTrophies(player), 0);
    player.Press("Main/Reputation");
    player.Wait(1);
    // Each turn either claims one reward or scrolls on. The limit of 500 ends the journey if a
    // reward can't be reached, and the check for an empty list below then reports it.
    for (int moves = 0; moves < 500 && !Player::Record().reputationTrack.unclaimed.empty(); ++moves) {
      if (ClaimOne(player)) continue;
      player.Drag("RepTrack/Scroll", {0, -150}, 30);  // the page opens at the far end
      player.Wait(1);
    }
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    // The handler holds a reference to the local set, so it has to be taken off before the set
    // goes out of scope.
    AnalyticsService::OnEventBuffered.Remove(*NetworkClient::Instance());
    EXPECT_TRUE(reported.contains("Clothing") && reported.contains("Unlock_Feature_SCRUBS"));

    // From here on the server's record is judged, so a reward that only the game believed in would
    // show.
    PlayerData after = player.RecordOnServer();
    EXPECT_EQ(after.reputationTrack.unclaimed, std::vector<int>());
    EXPECT_TRUE(before.HasAlert("RankUp"));
    EXPECT_FALSE(after.HasAlert("RankUp"));
    EXPECT_FALSE(Player::Exists("Reputation/News/Waiting")) << "nothing is left to call him to the track";
    // Boxes hold money too.
    std::map<std::string, int> money;
    for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack) {
      if (!item.Collectable()) continue;
      // An item may wrap the actual reward; then the inner one tells the type and the amount.
      const RewardTrackItemBase& reward = item.subItem ? *item.subItem : item;
      if (reward.IsCurrency()) money[reward.type] += std::stoi(reward.parameter);
      if (reward.type == "UNLOCK_CLOTHING") {
        // Exactly one: none would mean a lost reward, two a reward given twice.
        EXPECT_EQ(std::ranges::count(after.unlocks, ClothingData::Find(reward.parameter)->unlockGroup), 1);
      }
      if (reward.type == "TRAIL_EFFECT") {
        EXPECT_THAT(after.trailEffectTrack.unlockedEffects, testing::Contains(reward.parameter));
      }
    }
    // The sums must cover three currencies, so an empty table can't pass by leaving the next loop
    // without work.
    EXPECT_EQ(money.size(), 3u);
    EXPECT_EQ(BikeData::Find(after.recentBike)->tier, 4) << "he goes on with the best bike of the track";
    // The track's own sums are a lower bound. With 300 and 500 of one currency on it, he must have
    // at least 800 more than before.
    for (const auto& [currency, amount] : money)
      EXPECT_GE(after.GetCurrency(currency), before.GetCurrency(currency) + amount) << currency;
    for (const MentorData& mentor : DataContext::Current().tables->mentors->mentors)
      EXPECT_GE(after.GetMentorLevel(mentor.id), 1) << mentor.id;
  });
}

// What the winner does on the podium, as far as it is seen within that time.
std::string Celebration(Player& player, float seconds) {
  std::string seen;
  const auto& rider = *player.Get("Podium/First/Rider").FindInChildren<PodiumAnimationDriver>();
  player.StepUntil(
      [&] {
        // Looked up anew in each step, while the driver above is found once.
        const Animator& body = *rider.object().FindInChildren<Animator>();
        seen = body.CurrentState(body.FindLayer("Emotes")).name;
        return seen != "None";
      },
      seconds);
  // Still "None" if the time runs out before an emote begins, which fails the comparison in the
  // caller.
  return seen;
}

// From the ladder into a new league: a few races until one is won, the trophy, the track, and the reward that
// the league has opened.
TEST_F(Journey, FromTheLadderIntoANewLeague) {
  constexpr int kLeague = 780;  // trophies
  Shared<size_t> collected;
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    AdmireTrophies(player);
    player.Press("GEAR");
    player.Wait(1);
    player.Press("Victory/Face");
    player.Press("Safe/Next");
    player.Press("Buttons/Select");
    player.GoHome();
    EXPECT_EQ(Player::Record().victoryAnimationTrack.selectedAnimation, "SALUTE");
    // Brings him to 5 below the league: with 700 now, 75 are added and he stands at 775, so one
    // good race can carry him over 780.
    int missing = kLeague - 5 - player.RecordOnServer().GetPlayerReputation();
    player.Post("/api/dev/shop/reputation?change=" + std::to_string(missing));
    // Without a team there would be no mission for the rewards page to show further down.
    player.Post("/api/team/create", R"({"teamName":"Climbers","description":"","teamIcon":{"id":"FLAG"}})");
  });
  phone.Play([&](Player& player) {
    player.GoHome();
    // Just under the league, so no trophy may be waiting yet. The one after the races is then
    // earned by them.
    EXPECT_FALSE(Player::Record().HasAlert("RankUp"));
    player.Press("Race");
    std::string track;
    // Twelve tries at most; he leaves the loop with the first win, while the rewards page is still
    // open.
    for (int race = 0; race < 12; ++race) {
      player.GoToTheStart();
      EXPECT_NE(RaceEvent::Current()->Level->id, track) << "the same track twice in a row";
      // Noted after the comparison, so each race is held against the one before it. The first is
      // compared with an empty string.
      track = RaceEvent::Current()->Level->id;
      const int cash = Cash();
      if (!player.Ride(SimulatedRider::kGood)) continue;  // a wreck leads to the next race too
      player.WaitFor("Results", 40);
      const bool won = SessionScore::GetPlayerPositionIndex() == 0;
      if (won) {
        EXPECT_EQ(Celebration(player, 8), "Salute");
        EXPECT_EQ(player.TextOf("First/Foot/Plate/Content/Name"), Player::Record().playerName);
      }
      player.Press("ToRewards", 10);
      player.Wait(4);
      // The page must name exactly what the race has added to his cash, measured from just before
      // the start.
      EXPECT_EQ(player.TextOf("Lines/SOFT_CURRENCY/Number"), std::to_string(Cash() - cash));
      player.WaitFor("Content/TeamMission/Bar/Count");
      if (won) break;
      player.Press("NextRace");
    }
    // The loop also ends when all tries are used up. The position of the last race tells the two
    // cases apart, index 0 being the winner.
    ASSERT_EQ(SessionScore::GetPlayerPositionIndex(), 0) << "he never won";
    EXPECT_TRUE(Player::Exists("RewardsPage/BackToMenu/Marker"));
    player.Press("RewardsPage/BackToMenu");
    auto flying = [] {
      return SceneLoader::IsMainMenuLoaded() && Player::Exists("Header/FlyingIcons/Middle/Icon");
    };
    // Watched for before Settle(), since the icons may have landed by the time it returns.
    EXPECT_TRUE(player.StepUntil(flying, 20)) << "what he has won flies into its counters";
    player.Settle();
    EXPECT_TRUE(Player::Exists("Reputation/News/Waiting"));
    player.Press("Main/Reputation");
    player.Press("RankUp/Anywhere");
    player.Press("RankUp/Anywhere");
    player.WaitFor("RepTrack/Scroll");
    player.Wait(1);
    EXPECT_TRUE(ClaimOne(player)) << "the track opens on what waits longest";
    *collected = Player::Record().reputationTrack.claimed.size();
    player.GoHome();
    EXPECT_FALSE(Player::Record().HasAlert("RankUp"));
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([&](Player& player) {
    player.GoHome();
    // A fresh start must find the same number of claimed rewards, which shows that the claim was
    // stored.
    EXPECT_EQ(Player::Record().reputationTrack.claimed.size(), *collected);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

// The game is closed just as the first mentor's crate is asked for: he and his tokens come once, or wait.
TEST_F(Journey, ACrateWhoseAnswerIsLostIsPaidOnce) {
  static constexpr int tokens = 5;
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Main/Reputation");
    // The script ends with the tap and doesn't wait for an answer. Whether the server has heard of
    // the claim is left open on purpose.
    player.Press("Reward0/Collect");
  });
  phone.Play([](Player& player) {
    player.GoHome();
    PlayerData record = player.RecordOnServer();
    // Both outcomes are allowed, but the server and the game must tell the same story: 5 tokens if
    // the crate counts as claimed, otherwise -1, as for a mentor he doesn't have.
    const bool claimed = !record.reputationTrack.claimed.empty();
    EXPECT_EQ(record.GetMentorTokenCount("MENTOR_KELUNE"), claimed ? tokens : -1);
    EXPECT_EQ(Player::Record().GetMentorTokenCount("MENTOR_KELUNE"), claimed ? tokens : -1);
    if (!claimed) {
      player.Press("Main/Reputation");
      player.Press("Reward0/Collect");
      player.Settle();
      player.PutAwayRewards();
      player.GoHome();
    }
    // Whichever way it went, he ends with 5 tokens. A crate paid twice would show here.
    EXPECT_EQ(player.RecordOnServer().GetMentorTokenCount("MENTOR_KELUNE"), tokens);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

void EarnTheCalendar(Player& player) {
  // Three races are what the journeys below ride before they expect the calendar on the next
  // start.
  for (int race = 0; race < 3; ++race) {
    player.GoHome();
    player.Race();
  }
}

void WaitForTheCalendar(Player& player) {
  player.Settle();
  // The calendar opens by itself after the start, so this waits for the page instead of pressing a
  // button.
  player.WaitUntil([] { return Player::Place() == "LOYALTY_TRACK"; }, "the calendar");
  player.Wait(1);
}

// A week of presents and the first of the next, a day at a time; the game starts anew each morning.
TEST_F(Journey, EveryDayOfTheCalendarCanBeCollected) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(EarnTheCalendar);
  // Eight days for seven presents: the last turn shows that the calendar begins again.
  for (int day = 0; day < 8; ++day)
    phone.Play([day](Player& player) {
      WaitForTheCalendar(player);
      const LoyaltyTrackState today = Player::Record().loyaltyTrackState;
      // The index counts from 0 and the buttons from 1. Day 6 has index 6 and "Day7/Now"; day 7 is
      // back at index 0 and "Day1/Now".
      EXPECT_EQ(today.trackIndex, day % 7);
      player.Press("Day" + std::to_string(day % 7 + 1) + "/Now");
      player.Settle();
      player.Wait(1);
      player.PutAwayRewards();
      EXPECT_NE(Player::Place(), "LOYALTY_TRACK");
      EXPECT_EQ(player.Disagreement(), "");
      const LoyaltyTrackState after = player.RecordOnServer().loyaltyTrackState;
      EXPECT_EQ(after.trackId, today.trackId);
      EXPECT_THAT(after.claimed, testing::Contains(today.trackIndex));
      EXPECT_FALSE(after.canClaim) << "one a day";
      // Goes past the page and asks the server for the following present on the same day. The
      // answer must hold no currencies.
      const std::string again = player.Post("/api/loyaltyTrack/claim?index=" + std::to_string((day + 1) % 7));
      EXPECT_NE(again.find(R"("currencies":{})"), again.npos) << again;
      // Makes the next present due, so that the following run opens on the calendar again.
      player.LetPass(24 * 3600);
    });
}

// What a crate's cash comes to for somebody with his bikes.
int Grown(Player& player, int cash) {
  // The amount depends on his best bike, so the limits in the tests are passed through the same
  // function that the game data offers.
  return game::Grown(KEY_CURRENCY_SOFT, cash, BestTier(player.RecordOnServer()));
}

// The phone dies so many frames after the tap on each of the first three: two crates, 10 gold.
TEST_F(Journey, APresentWhoseAnswerIsLostIsGivenOnce) {
  struct Wealth {
    int cash, gold;
  };
  auto wealth = [](const PlayerData& record) {
    return Wealth{record.GetCurrency("SOFT_CURRENCY"), record.GetCurrency("HARD_CURRENCY")};
  };
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(EarnTheCalendar);
  Shared<Wealth> before;
  // The delay grows with the day: 0, 5 and 10 steps after the tap, so the end falls at different
  // points of the claim.
  for (int day = 0; day < 3; ++day) {
    SCOPED_TRACE(day);
    const std::string present = "Day" + std::to_string(day + 1) + "/Now";
    phone.Play([&](Player& player) {
      WaitForTheCalendar(player);
      *before = wealth(player.RecordOnServer());
      player.Press(present);
      player.Step(day * 5);
      // Ends the process at once, without the usual tidying up. The exit status carries the result
      // of the checks made so far, which would otherwise be lost with it.
      _exit(Phone::checksFailed());
    });
    phone.Play([&](Player& player) {
      player.Settle();
      player.Wait(3);
      // If the server can still give today's present, the claim hadn't reached it and is made
      // again. If not, the present has been given and the calendar must stay away.
      if (player.RecordOnServer().loyaltyTrackState.canClaim) {
        WaitForTheCalendar(player);
        player.Press(present);
        player.Settle();
        player.Wait(1);
        player.PutAwayRewards();
      }
      EXPECT_NE(Player::Place(), "LOYALTY_TRACK") << "one a day";
      const auto [cash, gold] = wealth(player.RecordOnServer());
      constexpr std::pair<int, int> kCash[] = {{300, 500}, {80, 140}, {0, 0}};  // least and most
      // The gain since before the first tap must fit one crate, whether it came before or after
      // the restart. A crate paid twice can pass the upper limit, and on the third day the cash
      // may not change at all.
      EXPECT_GE(cash - before->cash, Grown(player, kCash[day].first));
      EXPECT_LE(cash - before->cash, Grown(player, kCash[day].second));
      // Compares two truths: a gain of 10 gold or more must come on the third day, and may not
      // come on the first two.
      EXPECT_EQ(gold - before->gold >= 10, day == 2) << gold - before->gold;
      EXPECT_EQ(player.Disagreement(), "");
      player.LetPass(24 * 3600);
    });
  }
}

void WaitForAnOfferOnTheMainPage(Player& player) {
  auto offered = [] { return !PurchasesService::PurchasesData()->FindMainMenuTriggerItems().empty(); };
  // Offers depend on the day, so he lets up to 60 pass, one at a time, and returns to the main
  // page after each. If none has come by then, the assertion reports it.
  for (int day = 0; day < 60 && !offered(); ++day) {
    player.LetPass(24 * 3600);
    player.GoHome();
  }
  ASSERT_TRUE(offered());
}

// A crate each morning, on the second with another one that he bought the night before and hasn't opened.
// Each claim of a present fails at first. An offer comes last, and not again after a look at the map.
TEST_F(Journey, InTheMorningThePresentComesFirstAndThenOneOffer) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    for (int race = 0; race < 5; ++race) {
      player.GoHome();
      player.Race();
    }
    player.GoHome();
    WaitForAnOfferOnTheMainPage(player);
  });
  for (int day = 0; day < 2; ++day)
    phone.Play([day](Player& player) {
      auto cash = [&player] { return player.RecordOnServer().GetCurrency("SOFT_CURRENCY"); };
      const std::string present = "Day" + std::to_string(day + 1) + "/Now";
      WaitForTheCalendar(player);
      EXPECT_EQ(Player::Record().loyaltyTrackState.trackIndex, day);
      // Has to be reset before the present is claimed, or the offer awaited at the end wouldn't
      // appear.
      MainMenuManager::mainMenuOfferShown = false;  // journeys go without
      const int before = cash();
      // The claim can't get through. The calendar must come back by itself with the cash
      // untouched, and only then is the present taken in earnest.
      player.PressWithoutServer(present);
      WaitForTheCalendar(player);
      EXPECT_EQ(cash(), before);
      EXPECT_EQ(player.Disagreement(), "");

      player.Press(present);
      player.Settle();
      player.Wait(1);
      EXPECT_EQ(Player::Place(), "OVERLAY_LOOT_BOX");
      player.PutAwayRewards();
      // On the first morning there is no crate from the night before, so these steps belong to the
      // second alone.
      if (day == 1) {
        player.Wait(3);
        player.PutAwayRewards();                  // what he has bought
        player.WaitFor("MessageBox/Cancel", 20);  // who buys something is asked to sign in
        player.Press("MessageBox/Cancel");
        // The opened crate must be settled on the server too, or it would come again at the next
        // start.
        EXPECT_TRUE(player.RecordOnServer().unfinishedPurchases.empty());
      }
      player.WaitFor("SpecialOffer/Content/Safe/Close", 10);
      constexpr int kMost[] = {500, 140};
      EXPECT_GT(cash(), before);
      // The upper limit is the most that a single present can hold on that day, so a failed claim
      // that was paid after all would show as too much.
      EXPECT_LE(cash(), before + Grown(player, kMost[day]));
      EXPECT_EQ(player.Disagreement(), "");

      player.Press("SpecialOffer/Content/Safe/Close");
      player.Wait(3);
      EXPECT_TRUE(Player::AtHome()) << Player::Place();
      // Coming back from the map opens the main page once more, which would be the occasion for a
      // second offer.
      player.GoToTheMap();
      player.Back();
      player.Settle();
      player.Wait(3);
      EXPECT_TRUE(Player::AtHome()) << Player::Place();
      player.LetPass(24 * 3600);
      player.GoHome();
      WaitForAnOfferOnTheMainPage(player);
      const PurchasesItem* crate = PurchasesService::PurchasesData()->FindItemById("bundle.shop.box.tech");
      PurchasesService::PurchaseHandler().BuyItem(*crate, "");
      player.Press("Purchase/Ok");
      // Waits until the crate is on the screen, so that the purchase has gone through but isn't
      // finished when the process ends.
      player.WaitUntil([] { return LootboxController::LootboxOpen; }, "the crate");
      _exit(Phone::checksFailed());
    });
}

// He has ridden in an event and slept through its end. What it owes him comes after the calendar and before
// an offer; the first claim fails.
TEST_F(Journey, AnEventThatEndedOverNightIsPaidBetweenThePresentAndTheOffer) {
  // Returns a copy of the event as it is at the time of the call, so each week of the loop below
  // gets its own end time.
  auto event = [] { return *EventService::GetEvent(EventService::EventContext::Primary); };
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([&](Player& player) {
    for (int race = 0; race < 5; ++race) {  // before, there are neither presents nor offers
      player.GoHome();
      player.Race();
    }
    auto offered = [] { return !PurchasesService::PurchasesData()->FindMainMenuTriggerItems().empty(); };
    // An unpaid event and an offer have to fall together. Each round rides in an event, sleeps
    // through its end and looks for an offer for some days, until there is one.
    for (int week = 0; week < 12 && !offered(); ++week) {
      RaceInTheEvent(player);
      // One hour past the end: with the end at 10000 and the server at 4000, 9600 seconds go by.
      player.LetPass(event().endTime + 3600 - NetworkClient::ServerTimeStamp());
      for (int day = 0; day < 5 && !offered(); ++day) player.LetPass(24 * 3600);  // it owes him for a week
    }
    ASSERT_TRUE(offered());
  });
  phone.Play([](Player& player) {
    // Counts on the server, over all his events, the phases that haven't been claimed.
    auto unpaid = [&player] {
      int phases = 0;
      for (const PlayerEventData& part : player.RecordOnServer().eventStates)
        for (const PlayerEventData::Phase& phase : part.phases) phases += !phase.claimed;
      return phases;
    };
    WaitForTheCalendar(player);
    MainMenuManager::mainMenuOfferShown = false;  // journeys go without
    player.Press("Day1/Now");
    player.Settle();
    player.Wait(1);
    player.PutAwayRewards();
    player.Wait(3);
    player.PutAwayRewards();  // what the last season has left him
    player.WaitFor("MessageBox/Ok", 20);
    if (Player::Exists(
            "MessageBox/Cancel")) {  // prizes of the event came first, and whether he would sign in
      player.Press("MessageBox/Cancel");
      player.Wait(1);
      player.WaitFor("MessageBox/Ok", 20);
    }
    // Taken while the box is open and before it is answered, as the mark for both the failed claim
    // and the paid one.
    const int phases = unpaid();
    EXPECT_GT(phases, 0);
    // This claim fails, so the box must come back and the number of unpaid phases stay the same.
    player.PressWithoutServer("MessageBox/Ok");
    player.WaitFor("MessageBox/Ok", 60);
    EXPECT_EQ(unpaid(), phases);
    // Goes on as long as another box follows. The rewards are put away in each turn, since they
    // would cover the next one.
    while (Player::Exists("MessageBox/Ok")) {  // a box for each phase
      player.Press("MessageBox/Ok");
      player.Settle();
      player.Wait(1);
      player.PutAwayRewards();
      player.Wait(1);
    }
    player.WaitFor("SpecialOffer/Content/Safe/Close", 10);
    // The offer has come only after the boxes, and by now at least one phase more must be paid.
    EXPECT_LT(unpaid(), phases);
    player.Press("SpecialOffer/Content/Safe/Close");
    player.Wait(3);
    EXPECT_TRUE(Player::AtHome()) << Player::Place();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
