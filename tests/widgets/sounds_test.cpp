/*
 * Checks which clips the controls start, and at which moment of a touch. Each test acts on a
 * widget and then asks Heard, which names the playing clips and stops them, so the next call
 * reports only what has started since. The fixture puts the settings to their defaults first.
 */
#include "engine/audio/audio_source.h"
#include "game/foundation/settings.h"
#include "game/widgets/controls/show_tooltip_widget.h"
#include "game/widgets/controls/toggle_widget.h"
#include "game/widgets/counters/currency_view.h"
#include "game/widgets/lists/swipe_drawer.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

class HeardWidgets : public Widgets {
 protected:
  HeardWidgets() { Settings::SetDefaults(); }

  // The clips that are playing, which are then stopped.
  static std::string Heard() {
    std::string clips;
    for (AudioSource* source : Scenes::FindComponents<AudioSource>()) {
      // Keeps what follows the last slash. Without a slash rfind gives npos, and adding 1 wraps it
      // to 0, so the whole name is kept.
      if (source->IsPlaying()) clips += source->clip.substr(source->clip.rfind('/') + 1) + " ";
      source->Stop();
    }
    return clips;
  }
};

TEST_F(HeardWidgets, ASwitchClicksOnceWhenItIsTouchedAndAgainWhenItsNotchIsDropped) {
  Vec2 track = Make<ToggleWidget>("ui/option").background->OnScreen().Center();
  player.Tap(track);
  EXPECT_EQ(Heard(), "menu_click ");
  // The finger stays down, so the only new sound should come with the release below.
  Pull(track, {-40, 0}, 2);
  EXPECT_EQ(Heard(), "menu_click ");
  Finger(TouchPhase::Ended, track - Vec2{40, 0});
  EXPECT_EQ(Heard(), "menu_click2 ");
}

TEST_F(HeardWidgets, ADrawerSnapsOnlyWhenItIsPulledFarEnough) {
  Make<SwipeDrawer>("ui/drawer");
  // The touch itself clicks both times. A pull of 19 falls short and ends in silence, one of 40
  // snaps.
  for (auto [way, snap] : {std::pair{19.0f, ""}, {40.0f, "menu_click2 "}}) {
    Vec2 handle = PlaceOf("Handle").Center();
    Pull(handle, {0, way}, 2);
    EXPECT_EQ(Heard(), "menu_click ");
    Finger(TouchPhase::Ended, handle + Vec2{0, way}, 2);
    EXPECT_EQ(Heard(), snap);
    // Lets the drawer settle, since the next round looks up the handle's place again.
    Wait(1);
  }
}

TEST_F(HeardWidgets, ACounterRingsForGainsOnly) {
  Make<UiRect>("ui/flying-icons");
  CurrencyView& cash = Make<CurrencyView>("ui/counter");
  // The first amount is silent, the rise from 250 to 400 rings, and the fall to 100 is silent
  // again.
  for (auto [amount, clip] : {std::pair{250, ""}, {400, "collect_reward "}, {100, ""}}) {
    cash.UpdateValue(amount);
    EXPECT_EQ(Heard(), clip) << amount;
    Wait(3);
  }
}

TEST_F(HeardWidgets, ABubbleOpensAndClosesWithoutTheUsualClick) {
  Make<ShowTooltipWidget>("ui/info").SetText("FUEL_FULL");
  player.Press("Info");
  EXPECT_EQ(Heard(), "tooltip_open ");
  Wait(1);
  // A tap near the corner of the screen, away from the button, closes the bubble.
  player.Tap({5, 5});
  EXPECT_EQ(Heard(), "tooltip_close ");
}

}  // namespace
}  // namespace game
