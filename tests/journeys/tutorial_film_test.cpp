/*
 * Times the way from a new player's first screen to his bike, and checks that a tap ends the film
 * for good. Both tests call WaitForTheFilm first, so that what follows is known to act on a
 * playing film.
 */
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "game/race/game_session.h"
#include "game/ui/video/video_manager.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {
namespace {

using game::VideoManager;

void WaitForTheFilm(Player& player) {
  player.WaitUntil([] { return VideoManager::VideoState() == VideoManager::State::Playing; }, "the film");
}

TEST_F(Journey, WhoWatchesTheFilmIsOnTheBikeWithinAMinute) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    // Unscaled time, so a change of the game's speed can't make the minute longer or shorter.
    const double begun = game::Time::unscaledNow;
    player.Press("Terms/Accept");
    player.Press("SkipLogin");
    WaitForTheFilm(player);
    ListenToKelune(player);
    EXPECT_LT(game::Time::unscaledNow - begun, 60);
  });
}

TEST_F(Journey, ATapLeadsPastTheFilmAndItIsShownOnceARide) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = game::FTUEProgress::FirstRide})
      .Play([](Player& player) {
        WaitForTheFilm(player);
        player.Tap(game::Screen::Size() * 0.5f);
        EXPECT_EQ(VideoManager::VideoState(), VideoManager::State::Done);
        player.Back();  // once too often
        EXPECT_FALSE(Player::Exists("PauseMenu/Safe/PauseButton"));
        ListenToKelune(player);
        // The level starts again, but the film must stay Done while Kelune is heard once more.
        game::GameSession::ReloadLevel();
        ListenToKelune(player);
        EXPECT_EQ(VideoManager::VideoState(), VideoManager::State::Done);
      });
}

}  // namespace
}  // namespace journeys
