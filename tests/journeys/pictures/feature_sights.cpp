/*
 * Lists the pictures of lessons and introductions, which depend on how far somebody has come. An
 * entry gets there by a tutorial step given to At, by a beginner as the owner of the phone, or by
 * a flag that WithFlag sets before the way begins. Following and the shared helpers then press the
 * buttons.
 */
#include "game/dialogue/mentor_dialog.h"
#include "game/foundation/flags.h"
#include "tests/journeys/pictures/sights.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// Following compares buttons with this text, so a mentor's line must be passed by this name to be
// waited for.
constexpr const char* kGoOn = "MentorDialog/Continue";

// The mentors' words are typed, and the first tap only completes them.
Phone::Doing Following(std::vector<std::string> buttons) {
  // Four seconds let the words finish by themselves, so that one press goes on. An empty list only
  // waits.
  return [buttons](Player& player) {
    for (const std::string& button : buttons) {
      if (button == kGoOn) {
        player.WaitUntil(MentorDialog::Visible, "a mentor's line");
        player.Wait(4);
      }
      player.Press(button, 20);
    }
    player.Wait(2.5f);
  };
}

// The flag is set before `way` runs, as the pages it opens may look at it.
Phone::Doing WithFlag(Flags::Flag flag, Phone::Doing way) {
  return [flag, way](Player& player) {
    Flags::SetLocalFlag(flag, true);
    way(player);
    player.Wait(2.5f);
  };
}

}  // namespace

// The same lesson plate gives two pictures: locked for a beginner, open once ScrubTutorial is set.
std::vector<Sight> FeatureSights() {
  return {
      At(FTUEProgress::TeamsIntroForced, "teams-suggested", Following({"TEAMS"})),
      At(FTUEProgress::TeamsIntroForced, "teams-later", Following({"TEAMS", "FtueTeams/Later"})),
      At(FTUEProgress::TeamsIntroForced, "teams-joined",
         Following({"TEAMS", "FtueTeams/TeamRow", "TeamInfo/Join"})),
      At(FTUEProgress::TeamsIntroForced, "teams-farewell",
         Following({"TEAMS", "FtueTeams/TeamRow", "TeamInfo/Join", kGoOn, "GARAGE"})),
      At(FTUEProgress::Store, "store-free-box", Following({"SHOP"})),
      At(FTUEProgress::TeamsNotJoined, "store-without-team", Following({})),
      At(FTUEProgress::Done, "token-store", Following({"SHOP"})),
      At(FTUEProgress::Done, "tokens", Following({"SHOP", "Tabs/TokenStore"})),
      {"map-lessons", OnTheMap({}), Phone::Owner::Beginner},
      {"map-lessons-done", WithFlag(Flags::ScrubLessonComplete, OnTheMap({}))},
      {"map-lesson-locked", OnTheMap({"TUTORIAL_SCRUB/Lesson/Plate"}), Phone::Owner::Beginner},
      {"map-lesson", WithFlag(Flags::ScrubTutorial, OnTheMap({"TUTORIAL_SCRUB/Lesson/Plate"}))},
      {"map-lesson-trick", WithFlag(Flags::TrickTutorial, OnTheMap({"TUTORIAL_TRICK/Lesson/Plate"}))},
      {"intro-matchmaking", WithFlag(Flags::FTUEMatchmakingIntro, ChooseABike)},
      {"intro-map", WithFlag(Flags::FTUEChallengesIntro, OnTheMap({}))},
      {"intro-next-bike", WithFlag(Flags::FTUEBikeUnlockIntro, Pressing({"GARAGE"}))},
      {"intro-bike-rank", WithFlag(Flags::FTUEBikeRankIntro, Pressing({"GARAGE", "Foot/Upgrade"}))},
  };
}

}  // namespace journeys
