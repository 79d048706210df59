/*
 * Leads a beginner through teams, sponsor's box and token store, and through the hints that come
 * after the tutorial's end. AtStep sets where a phone begins; a further Play on the same phone is
 * a new session that goes on with what the last one left, which is how the tests see what is
 * remembered. PressWhatIsPointedAt follows the highlights, Listen and Answer deal with the mentor,
 * and TutorialIsSilent tells when he has finished. Steps are read from the phone, presents from
 * the server.
 */
#include "game/backend/player_data_service.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/race_setup.h"
#include "game/services/teams_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/newcomer.h"

// Teams, shop, and what is introduced later: the tutorial from step 180 on.
namespace journeys {
namespace {

int Step() { return Player::Record().FtueProgress(); }

// Nothing is said, pointed at or kept away from fingers any more.
bool TutorialIsSilent() { return !MentorDialog::Visible() && !TutorialRoot::Instance()->Visible(); }

// To the end of the line: a tap before only completes it.
void Answer(Player& player, const char* button) {
  player.WaitUntil(MentorDialog::Visible, "somebody to talk", 20);
  player.Wait(2);
  player.Press(button);
}

// The number of lines has to be exact: one too many waits in vain for a dialogue, one too few
// leaves it open and TutorialIsSilent stays false.
void Listen(Player& player, int lines) {
  for (int line = 0; line < lines; ++line) Answer(player, "MentorDialog/Continue");
}

void PressWhatIsPointedAt(Player& player, const char* id) {
  auto shown = [id] {
    return TutorialButton::FindButton(id) && TutorialButton::FindButton(id)->IsHighlighted();
  };
  player.WaitUntil(shown, id);
  player.Press(TutorialButton::FindButton(id)->object().Path());
}

Phone::Options AtStep(int step) { return {.tutorialStep = step}; }

// By their store tokens; the sponsor's box may have some more of them.
int PresentsOnServer(Player& player) {
  // A present is 25 tokens, and the division drops the rest: 50 tokens make 2 presents, and so do
  // 60. Up to 24 tokens more from the box therefore change nothing.
  return player.RecordOnServer().GetCurrency("TOKEN_STORE_CURRENCY") / 25;
}

void EnterTheMenuAgain(Player& player) {
  SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  // Settle alone could be content with the old menu, so the loading must be seen to begin first.
  player.WaitUntil([] { return SceneLoader::SceneLoading(); }, "the way to the menu");
  player.Settle();
}

// As whoever returns after a long time.
void SeeTheTokenStore(Player& player) {
  // The mentor's line comes between the tab and the box, so the rewards can be put away only after
  // Listen.
  PressWhatIsPointedAt(player, "SHOP");
  PressWhatIsPointedAt(player, "TOKEN_STORE_TAB");
  Listen(player, 1);
  player.WaitUntil([] { return Player::Place() == "OVERLAY_LOOT_BOX"; }, "the box");
  player.PutAwayRewards();
  player.WaitUntil(TutorialIsSilent, "silence");
}

// From the way to the shop to the end of the tutorial.
void TakeTheSponsorsPresents(Player& player) {
  // Stops once the rewards are put away, without waiting for a step or for silence: what follows
  // the box differs from test to test, the token store's tab in one and the end of the tutorial in
  // another.
  PressWhatIsPointedAt(player, "SHOP");
  PressWhatIsPointedAt(player, "FREE_DAILY_SPONSOR_BOX");
  player.WaitUntil([] { return Player::Place() == "OVERLAY_LOOT_BOX"; }, "the box");
  player.PutAwayRewards();
}

}  // namespace

TEST_F(Journey, TheTutorialLeadsIntoATeam) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::TeamsIntro));
  phone.Play([](Player& player) {
    EXPECT_EQ(Step(), FTUEProgress::TeamsIntroForced) << "who was interrupted is led there";
    PressWhatIsPointedAt(player, "TEAMS");
    player.Press("FtueTeams/TeamRow", 20);
    player.Press("TeamInfo/Join");
    Listen(player, 1);
    EXPECT_EQ(Step(), FTUEProgress::TeamsJoined);
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::InTeam));
    EXPECT_FALSE(player.Exists("FtueTeams/Content"));
    // Joining alone leaves him at TeamsJoined; it takes the menu and one more line there to reach
    // Store.
    player.Press("MAIN");
    Listen(player, 1);
    player.WaitUntil(TutorialIsSilent, "silence");
    EXPECT_EQ(Step(), FTUEProgress::Store);
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
    EXPECT_EQ(player.Disagreement(), "");

    player.Race();
    player.Press("BackToMenu", 40);
    player.Settle();
    TakeTheSponsorsPresents(player);  // the mentor waits for him there
    player.WaitUntil([] { return Step() == FTUEProgress::Done; }, "the end of the tutorial");
  });
}

TEST_F(Journey, TheTeamsArePresentedToWhoeverLooksForThem) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::PvpRacing));
  phone.Play([](Player& player) {
    // The step is set while the menu is open, so he isn't led as after a start, where TeamsIntro
    // has become TeamsIntroForced; he presses TEAMS of his own accord and is greeted there.
    PlayerDataService::SendSetFtueStep(FTUEProgress::TeamsIntro);  // as the season's introduction ends
    player.Press("TEAMS");
    Listen(player, 1);
    player.WaitFor("FtueTeams/TeamRow", 20);
    EXPECT_EQ(Step(), FTUEProgress::TeamsPageVisited);
    player.Back();
    // To leave the page is not yet to decline: the mentor asks, and his No sets TeamsNotJoined.
    Answer(player, "MentorDialog/No");
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
    EXPECT_EQ(Step(), FTUEProgress::TeamsNotJoined);

    player.Wait(1);         // for the page to slide in
    player.Press("TEAMS");  // and he changes his mind
    player.Settle();
    player.Press("Scroll/Content/TeamList/TeamRow");
    player.Press("Panel/Join");
    Listen(player, 1);
    EXPECT_EQ(Step(), FTUEProgress::TeamsJoined);
  });
}

TEST_F(Journey, WhoDeclinesATeamGoesOnToTheShop) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::TeamsIntro));
  phone.Play([](Player& player) {
    PressWhatIsPointedAt(player, "TEAMS");
    player.Press("FtueTeams/Later", 20);
    Answer(player, "MentorDialog/Yes");  // another look
    player.Press("FtueTeams/Search");    // at all the teams
    EXPECT_EQ(Step(), FTUEProgress::TeamsPageVisited);
    player.Press("GARAGE");
    Answer(player, "MentorDialog/No");
    player.Settle();
    EXPECT_EQ(Player::Place(), "GARAGE");
    EXPECT_EQ(Step(), FTUEProgress::TeamsNotJoined);

    // He is still in the garage; the menu is loaded anew, and the way to the shop begins from
    // there.
    EnterTheMenuAgain(player);
    TakeTheSponsorsPresents(player);
    PressWhatIsPointedAt(player, "TOKEN_STORE_TAB");
    Listen(player, 1);
    player.PutAwayRewards();
    player.WaitUntil(TutorialIsSilent, "silence");
    EXPECT_EQ(Step(), FTUEProgress::Done);
    // One from the sponsor's box and one from the token store.
    EXPECT_EQ(PresentsOnServer(player), 2);
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Ftue) || Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive));
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_TRUE(TutorialIsSilent());
    EXPECT_TRUE(Player::AtHome());
  });
}

TEST_F(Journey, WhoChangesHisMindAboutTeamsIsNotSentToTheShop) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::PvpRacing));
  phone.Play([](Player& player) {
    PlayerDataService::SendSetFtueStep(FTUEProgress::TeamsNotJoined);
    player.Race();
    player.Press("Buttons/ToRewards");
    // The way in is a hint after the race, not the TEAMS page, and it too must turn TeamsNotJoined
    // into TeamsJoined.
    player.Press("TeamHint/Join/Side/JoinTeam", 20);
    player.Press("Scroll/Content/TeamList/TeamRow", 20);
    player.Press("Panel/Join");
    Listen(player, 1);
    EXPECT_EQ(Step(), FTUEProgress::TeamsJoined);
  });
}

TEST_F(Journey, WithoutAFreeDealTheSponsorsBoxEndsTheTutorial) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::Store));
  phone.Play([](Player& player) {
    // With the free offer off, Done follows the sponsor's box directly, and one present is on the
    // server. The token store's own present comes in the next session and makes it two.
    Flags::SetLocalFlag(Flags::DailyDealFreeOffer, false);
    TakeTheSponsorsPresents(player);
    player.WaitUntil([] { return Step() == FTUEProgress::Done; }, "the end of the tutorial");
    EXPECT_EQ(PresentsOnServer(player), 1);
  });  // and he leaves before the mentor has said the rest
  phone.Play([](Player& player) {
    SeeTheTokenStore(player);
    EXPECT_EQ(PresentsOnServer(player), 2);
  });
}

TEST_F(Journey, AReloadOverTheSponsorsBoxDoesntKeepHimFromTheEnd) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::Store));
  phone.Play([](Player& player) {
    PressWhatIsPointedAt(player, "SHOP");
    PressWhatIsPointedAt(player, "FREE_DAILY_SPONSOR_BOX");
    player.WaitUntil([] { return Player::Place() == "OVERLAY_LOOT_BOX"; }, "the box");
    player.Wait(1);
    // The box is open but its rewards are not put away, so the reload comes before the end is
    // recorded. Newcomer then goes on from whatever the game shows, and has to reach Done all the
    // same.
    player.Reload();
    EXPECT_NE(Step(), FTUEProgress::Done);
    Newcomer(player).PlayUntil(FTUEProgress::Done);
    player.Settle();
    player.RefuseErrorPopup();
  });
}

TEST_F(Journey, WhoIsInATeamIsSentOnToTheShop) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::PvpRacing));
  phone.Play([](Player& player) {
    player.Press("TEAMS");
    player.Settle();
    player.Press("TeamList/TeamRow");
    player.Press("Panel/Join");
    player.Settle();
    // The step is completed on the server directly, and what the game makes of it is looked for in
    // the next session. As he is already in a team, one line is enough to bring the shop's turn.
    player.Post("/api/tutorial/ftue?stepCompleted=190");
  });
  phone.Play([](Player& player) {
    Listen(player, 1);
    player.WaitUntil([] { return Step() == FTUEProgress::Store; }, "the shop's turn");
  });
}

TEST_F(Journey, WhoLeavesAmongTheTeamsStillGetsHisTokens) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::TeamsIntroForced));
  phone.Play([](Player& player) {
    PressWhatIsPointedAt(player, "TEAMS");
    player.WaitFor("FtueTeams/TeamRow", 20);
  });
  phone.Play([](Player& player) {
    // He left on the team page, and the next start puts him at Done rather than back among the
    // teams. The token store is still shown to him.
    EXPECT_EQ(Step(), FTUEProgress::Done);
    SeeTheTokenStore(player);
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Ftue));
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_TRUE(TutorialIsSilent()) << "the token store is shown once";

    player.Press("GARAGE");
    Listen(player, 1);
    player.WaitUntil(TutorialIsSilent, "silence");
    player.GoToTheMap();
    Listen(player, 1);
    player.Post("/api/dev/shop/bikes");
  });
  phone.Play([](Player& player) {
    player.Press("GARAGE");
    player.Settle();
    EXPECT_TRUE(TutorialIsSilent()) << "his next bike was shown before";
    player.GoHome();
    player.Press("Race");
    Listen(player, 1);  // now he has a choice
    player.WaitUntil(TutorialIsSilent, "silence");
    player.GoToTheStart();
  });
}

// Garage and map are no news to him.
TEST_F(Journey, WhoReturnsAfterALongTimeHearsOfTheTokenStoreAlone) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::Done));
  phone.Play([](Player& player) {
    SeeTheTokenStore(player);
    player.Press("GARAGE");
    player.Settle();
    EXPECT_TRUE(TutorialIsSilent());
    player.GoToTheMap();
    EXPECT_TRUE(TutorialIsSilent());
  });
}

TEST_F(Journey, TheFirstRankTokensBringAWordAboutRanksOnce) {
  // Used in both sessions, so the second takes the very same way and differs only in what is
  // remembered.
  auto openTheUpgrades = [](Player& player) {
    player.Press("GARAGE");
    player.Settle();
    player.Press("Foot/Upgrade");
    player.Wait(1);
  };
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::Done));
  phone.Play([&](Player& player) {
    SeeTheTokenStore(player);
    PlayerData& record = Player::Record();
    // Two lots of three tokens, yet one Listen has to be enough for silence.
    for (int box = 0; box < 2; ++box)
      record.AdjustBikeRankTokens(record.recentBike, 3, ItemSource::DailyDeal);
    openTheUpgrades(player);
    EXPECT_TRUE(TutorialButton::FindButton("BIKE_RANK_TAB")->IsHighlighted());
    Listen(player, 1);
    player.WaitUntil(TutorialIsSilent, "silence");
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::FTUEBikeRankIntro));
  });
  phone.Play([&](Player& player) {
    openTheUpgrades(player);
    EXPECT_TRUE(TutorialIsSilent());
  });
}

TEST_F(Journey, AnOutageNeitherTakesNorDoublesTheTokens) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::Done));
  phone.Play([](Player& player) {
    PressWhatIsPointedAt(player, "SHOP");
    PressWhatIsPointedAt(player, "TOKEN_STORE_TAB");
    // The server goes down while the last line is still open, so the tap that ends it can't be
    // answered.
    player.WaitUntil(MentorDialog::Visible, "the last word");
    player.server().Stop();
    Listen(player, 1);
    player.WaitFor("NetworkError/Reload", 120);
    player.server().Start();
    player.Press("NetworkError/Reload");
    player.Settle();
    SeeTheTokenStore(player);
    // Exactly one: 0 would mean that the outage swallowed the tokens, 2 that the second visit gave
    // them again.
    EXPECT_EQ(PresentsOnServer(player), 1);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ALessonOfTheMap) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) {
    player.GoToTheMap();
    player.Press("TUTORIAL_TRICK/Lesson/Plate");
    player.Settle();
    EXPECT_FALSE(player.Get<Button>("LessonPanel/Panel/Race").interactable);
    player.Press("LessonPanel/Panel/Close");
    // Both conditions are posted to the server at the end of the session; the next one finds the
    // lessons marked as new.
    player.Post("/api/gameFlags?condition=TRICKS_UNLOCK");
    player.Post("/api/gameFlags?condition=REP_TRACK_SCRUBUNLOCK");
  });
  phone.Play([](Player& player) {
    player.GoToTheMap();
    for (const char* lesson : {"TUTORIAL_TRICK", "TUTORIAL_SCRUB"}) {
      const std::string badge = std::string(lesson) + "/Lesson/";
      // A marker is there until the lesson has been looked at, and gone afterwards.
      EXPECT_TRUE(player.Exists(badge + "Marker")) << lesson;
      player.Press(badge + "Plate");
      player.Settle();
      EXPECT_FALSE(player.Exists(badge + "Marker")) << lesson;
    }
    // The panel still open is that of TUTORIAL_SCRUB, the last of the loop.
    player.Press("LessonPanel/Panel/Race");
    player.WaitUntil([] { return SceneLoader::SceneLoading(); }, "the way to the track");
    player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
    EXPECT_EQ(RaceEvent::Current()->GameMode, GameMode::Tutorial);
  });
}

}  // namespace journeys
