#include "game/dialogue/mentor_dialog.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/flags.h"
#include "game/foundation/scene_loader.h"
#include "game/services/teams_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/pages_stack.h"
#include "tests/journeys/journey.h"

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

void EnterTheMenuAgain(Player& player) {
  SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  player.WaitUntil([] { return SceneLoader::SceneLoading(); }, "the way to the menu");
  player.Settle();
}

// From the mentor's first word about the shop to the end of the tutorial.
void TakeTheSponsorsPresents(Player& player) {
  Listen(player, 1);
  player.Press("SHOP");
  Listen(player, 1);
  PressWhatIsPointedAt(player, "FREE_DAILY_SPONSOR_BOX");
}

}  // namespace

TEST_F(Journey, TheTutorialLeadsIntoATeam) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::TeamsIntro));
  phone.Play([](Player& player) {
    EXPECT_EQ(Step(), FTUEProgress::TeamsIntroForced) << "who was interrupted is led there";
    Listen(player, 1);
    player.Press("TEAMS");
    player.Press("FtueTeams/TeamRow", 20);
    player.Press("TeamInfo/Join");
    Listen(player, 1);
    EXPECT_EQ(Step(), FTUEProgress::TeamsJoined);
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::InTeam));
    EXPECT_FALSE(player.Exists("FtueTeams/Content"));
    player.Press("MAIN");
    Listen(player, 1);
    player.WaitUntil(TutorialIsSilent, "silence");
    EXPECT_EQ(Step(), FTUEProgress::Store);
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, WhoDeclinesATeamGoesOnToTheShop) {
  Phone phone(server, Phone::Owner::Beginner, AtStep(FTUEProgress::TeamsIntro));
  phone.Play([](Player& player) {
    Listen(player, 1);
    player.Press("TEAMS");
    player.Press("FtueTeams/Later", 20);
    Answer(player, "MentorDialog/Yes");  // another look
    player.Press("FtueTeams/Search");    // at all the teams
    EXPECT_EQ(Step(), FTUEProgress::TeamsPageVisited);
    player.Press("GARAGE");
    Answer(player, "MentorDialog/No");
    player.Settle();
    EXPECT_EQ(Player::Place(), "GARAGE");
    EXPECT_EQ(Step(), FTUEProgress::TeamsNotJoined);

    EnterTheMenuAgain(player);
    TakeTheSponsorsPresents(player);
    player.PutAwayRewards();
    Listen(player, 1);
    PressWhatIsPointedAt(player, "TOKEN_STORE_TAB");
    Listen(player, 3);
    player.PutAwayRewards();
    player.WaitUntil(TutorialIsSilent, "silence");
    EXPECT_EQ(Step(), FTUEProgress::Done);
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::Ftue) || Flags::IsFlagEnabled(Flags::FTUEShopTutorialActive));
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_TRUE(TutorialIsSilent());
    EXPECT_TRUE(Player::AtHome());
  });
}

}  // namespace journeys
