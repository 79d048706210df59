/*
 * Rides the daily challenge from the badge on the map to the box: choosing a tier, winning, giving
 * up, buying further tries, and passing midnight at awkward moments. The helpers for a race start
 * from the open challenge panel and end in ReturnToThePanel, so they can follow one another in any
 * order. That is also where the progress in the game is compared with the server's. UNLOCK_DAILY
 * is earned in a session before the one that rides.
 */
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/race/game_session.h"
#include "game/services/challenge_service.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using game::ChallengeService;
using game::SceneLoader;

constexpr const char* kBadge = "CHALLENGE_DAILY/Challenge/Plate";

void OpenTheChallenge(Player& player) {
  player.GoToTheMap();
  player.Press(kBadge);
  player.Wait(1);
}

// Refers to the challenge that the game holds now. It has to be loaded, and after midnight it may
// be another one, so nobody should keep the reference.
const ChallengeProgress& Progress() { return ChallengeService::DailyChallengeData()->progress; }

ChallengeProgress OnServer(Player& player) {
  ChallengeData challenge;
  EXPECT_TRUE(FromJson(player.Post("/api/challenge/daily"), challenge));
  return challenge.progress;
}

// Compares the whole progress as text, so a difference in any field that ToString writes is seen
// after each race.
void ReturnToThePanel(Player& player) {
  player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
  player.WaitFor("ChallengePanel/Panel", 40);
  player.Settle();
  EXPECT_EQ(OnServer(player).ToString(), Progress().ToString());
}

// Needs a tier that is chosen and an attempt that is left. The ASSERT leaves only this function,
// so after a lost ride the caller continues from wherever the race ended.
void Win(Player& player) {
  player.Press("ChallengePanel/Panel/Race/Go");
  player.GoToTheStart();
  ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
  player.WaitFor("Results", 40);
  player.Settle();
  // The pages after a race vary, so each round presses the first of the three buttons that is
  // there, until the map is loaded. After 20 rounds it gives up, and the wait for the map reports
  // it.
  for (int taps = 0; taps < 20 && !SceneLoader::IsMapSceneLoaded(); ++taps) {
    for (const char* button : {"ContinueRow/Continue", "ToRewards", "Ways/BackToMenu"})
      if (Player::Exists(button)) {
        player.Press(button, 10);
        break;
      }
    player.Wait(1);
  }
  ReturnToThePanel(player);
}

// The bike is prescribed, but it's his: he makes it better on the way to the start.
void UpgradeTheBike(Player& player) {
  const std::string bike = ChallengeService::DailyChallengeData()->SelectedTier()->bikeId;
  // Taken from the server before the upgrade, so that the new level shows the upgrade has been
  // booked there and not only drawn.
  const int level = player.RecordOnServer().bikeUpgrades[bike].engineLevel;
  player.Press("ChallengePanel/Panel/Race/Go");
  player.WaitFor("Ways/Start", 40);
  player.Settle();
  while (player.Exists("ContinueRow/Continue")) {
    player.Press("ContinueRow/Continue");
    player.Wait(1);
  }
  const std::string card = "LentBike/Card/" + bike;
  const std::string power = player.TextOf(card + "/Content/Power/Amount");
  player.Press(card + "/Foot/Upgrade");
  player.Press("PartPanel/Upgrade");
  player.Press("UpgradeView/Close");
  player.Settle();
  EXPECT_EQ(player.RecordOnServer().bikeUpgrades[bike].engineLevel, level + 1);
  // Compared as numbers: as text, "1000" would be less than "999".
  EXPECT_GT(std::stoi(player.TextOf(card + "/Content/Power/Amount")), std::stoi(power));
  // Leaves before the start, so no attempt is used; the test counts them afterwards.
  player.Press("Ways/Quit");
  ReturnToThePanel(player);
}

// He leaves in the middle of the race.
void GiveUp(Player& player) {
  player.Press("ChallengePanel/Panel/Race/Go");
  player.GoToTheStart();
  player.Ride(SimulatedRider::kPlain, 3);
  player.Back();
  player.Press("PauseMenu/Panel/Quit");
  player.Press("MessageBox/Ok");
  ReturnToThePanel(player);
}

// The line breaks while he waits for his opponent.
void BeCalledOff(Player& player) {
  player.Press("ChallengePanel/Panel/Race/Go");
  player.GoToTheStart();
  // The attempt is used up here, before the waiting is broken off, so a called-off race costs one
  // and no more.
  ChallengeService::UseAttempt(ChallengeService::DailyChallengeData()->id);  // the server knows of one only
  game::GameSession::AbortMatchMaking();
  player.Press("MessageBox/Ok");
  ReturnToThePanel(player);
}

void OpenTheBox(Player& player) {
  player.Press("ChallengePanel/Panel/Collect/Claim");
  player.Settle();
  // How many taps a box takes depends on what is in it, so it taps the last of the targets until
  // the button to collect is gone, at most 30 times.
  for (int taps = 0; taps < 30 && Player::Exists("ChallengePanel/Panel/Collect"); ++taps) {
    player.Tap(Player::Targets().back().pixel);
    player.Wait(1);
  }
  player.Settle();
}

TEST_F(Journey, AChallengeIsWonLostContinuedAndPaidTheDayAfter) {
  constexpr float kVideo = 8;  // seconds
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenTheChallenge(player);
    EXPECT_TRUE(Player::Exists("LockedCard/Panel"));
    player.Earn("UNLOCK_DAILY");
  });
  phone.Play([](Player& player) {
    player.AllowVideos();
    OpenTheChallenge(player);
    player.Press("MentorDialog/Continue");  // completes the introduction's typing
    player.Press("MentorDialog/Continue");
    player.ScrollAndPress("Tiers/Row/Tier1");
    player.Press("ChallengeTiers/Panel/Bottom/One/Enter");
    player.Settle();
    EXPECT_EQ(Progress().selectedTier, 1);
    const int attempts = Progress().attemptsLeft;

    UpgradeTheBike(player);
    Win(player);
    // Neither the visit to the garage nor the victory has cost an attempt.
    EXPECT_EQ(Progress().attemptsLeft, attempts);
    OpenTheBox(player);
    EXPECT_EQ(Progress().claimed, std::vector{0});
    EXPECT_EQ(player.Disagreement(), "");

    BeCalledOff(player);
    // The race that was called off took one and the first GiveUp takes the next, hence attempts -
    // 2: with 3 attempts the loop expects 1 and then 0.
    for (int left = attempts - 2; left >= 0; --left) {
      GiveUp(player);
      EXPECT_EQ(Progress().attemptsLeft, left);
    }
    player.Press("Continue/Video");
    player.Wait(kVideo);
    ReturnToThePanel(player);
    EXPECT_EQ(Progress().attemptsLeft, 1);

    // Uses up the try that the video brought, since buying is offered only when none is left.
    GiveUp(player);
    const int gold = Gold();
    player.Press("Continue/Buy");
    player.Press("MessageBox/Ok");
    player.Wait(1);
    ReturnToThePanel(player);
    EXPECT_LT(Gold(), gold);
    EXPECT_EQ(player.Disagreement(), "");

    Win(player);
    // He wins but leaves the box closed, so that the next session finds yesterday's reward still
    // waiting.
    player.LetPass(24 * 3600);
  });
  phone.Play([](Player& player) {
    OpenTheChallenge(player);
    OpenTheBox(player);
    EXPECT_EQ(player.Disagreement(), "");
    // With the old box opened, the badge leads to the tiers of the new day.
    player.Press(kBadge);
    player.Wait(1);
    EXPECT_TRUE(Player::Exists("ChallengeTiers/Panel"));
  });
}

// A beginner lacks the bike for the second tier. He buys it from within the challenge and must
// then be able to enter and ride that tier without a restart.
TEST_F(Journey, ABikeThatIsBoughtOnTheSpotRidesItsTier) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoHome();
    // Gives him the means to buy the bike below; a beginner's own might not be enough.
    for (const char* grant : {"currencies", "techpoints"}) player.Post(std::string("/api/dev/shop/") + grant);
    player.Earn("UNLOCK_DAILY");
  });
  phone.Play([](Player& player) {
    OpenTheChallenge(player);
    player.Press("MentorDialog/Continue");
    player.Press("MentorDialog/Continue");
    player.Press("Tiers/Row/Tier2/Get");
    player.Press("GetBikePage/GetBike");
    player.Press("BikeReveal/Content/Front/Safe/Collect");
    player.WaitUntil([] { return !BikeUnlockView::Visible(); }, "the tiers");
    player.Press("ChallengeTiers/Panel/Host/Close");
    player.Press(kBadge);  // the server may have chosen other bikes by now
    player.Wait(1);
    player.Press("Tiers/Row/Tier2");
    player.Press("ChallengeTiers/Panel/Bottom/One/Enter");
    player.Settle();
    EXPECT_EQ(Progress().selectedTier, 2);
    GiveUp(player);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, MidnightFindsHimInTheChallenge) {
  constexpr int kAlmost = 50;  // seconds; who is away for longer starts anew
  // Worked out anew at each call, because both the end of the challenge and the clock change
  // during the test.
  auto untilMidnight = [] {
    return static_cast<int>(ChallengeService::DailyChallengeData()->endsAt - DataContext::Current().Now());
  };
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) { player.Earn("UNLOCK_DAILY"); });
  phone.Play([&](Player& player) {
    // With 3600 seconds to go it moves on by 3550, so 50 are left in which to open the page before
    // the day ends.
    player.LetPass(untilMidnight() - kAlmost);
    OpenTheChallenge(player);
    player.Press("MentorDialog/Continue");
    player.Press("MentorDialog/Continue");
    player.Press("Tiers/Row/Tier5");  // of the five that he may ride, the best is in front
    player.LetPass(kAlmost);
    player.Press("ChallengeTiers/Panel/Bottom/One/Enter");
    player.Settle();
    // The tier was picked before midnight and entered after it. It mustn't be booked for the new
    // day, so none is selected, and he chooses again below.
    EXPECT_EQ(Progress().selectedTier, 0) << "that day is over";
    player.Press(kBadge);
    player.Press("Tiers/Row/Tier5");
    player.Press("ChallengeTiers/Panel/Bottom/One/Enter");
    player.Settle();

    while (Progress().AttemptsLeft()) GiveUp(player);
    player.LetPass(untilMidnight() - kAlmost);
    OpenTheChallenge(player);
    // The question about the price stays open over midnight. Confirming it then would pay for a
    // day that has ended, so the gold must stay as it is.
    player.Press("Continue/Buy");
    const int gold = Gold();
    player.LetPass(kAlmost);
    player.Press("MessageBox/Ok");
    player.Settle();
    EXPECT_EQ(Gold(), gold) << "he pays for a try that he can't use";
    EXPECT_EQ(player.Disagreement(), "");

    player.LetPass(untilMidnight() - kAlmost);
    player.GoToTheMap();
    player.LetPass(kAlmost);
    player.Press(kBadge);  // has run out, and brings the new one
    player.Settle();
    // The old challenge has no time left by now, so more than 50 seconds to go can only mean that
    // the new one has been loaded.
    EXPECT_GT(untilMidnight(), kAlmost);
  });
}

}  // namespace
}  // namespace journeys
