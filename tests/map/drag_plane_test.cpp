/*
 * Drags, flicks and zooms the map in its own scene and reads the result from the plane's place or
 * from where things appear on the screen. Pull moves a finger but leaves it down, so a test can
 * look at the map in the middle of a drag and then end the touch itself.
 */
#include "game/menus/map/drag_plane.h"
#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "game/tabs/menu_camera_controller.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

// The map as its scene has it: the finger moves the land.
class DraggedMap : public Widgets {
 protected:
  DraggedMap() {
    // Added to what is already loaded, so the objects of the fixture stay.
    Scenes::Load("MapScene", LoadMode::Additive);
    player.Step(2);
  }
  static DragPlane& Plane() { return *Scenes::FindComponent<DragPlane>(); }
  static Camera& Eye() { return *MenuCameraController::Instance()->SceneCamera(); }
};

TEST_F(DraggedMap, StaysUnderTheFinger) {
  // Hung onto the land, so the tree goes where the land goes, and its place on the screen can be
  // compared with the finger's way.
  Object& tree = Object::Make("Tree", Plane().object().Descendant("Land"));
  tree.SetLocalPosition({3, 0, 2});
  const Vec3 before = Eye().WorldToScreen(tree.Position());
  Pull({150, 300}, {90, 60}, 30);
  const Vec3 after = Eye().WorldToScreen(tree.Position());
  EXPECT_NEAR(after.x - before.x, 90, 12);
  EXPECT_NEAR(after.y - before.y, 60, 12);
}

TEST_F(DraggedMap, GivesWayALittleBeyondItsLimitsAndSpringsBack) {
  const DragPlane::Limits limits = Plane().AreaRect();
  for (int i = 0; i < 6; ++i) {
    Pull({240, 100}, {0, 700}, 40);
    // The sixth pull isn't let go, which leaves the map stretched beyond its edge for the next two
    // checks.
    if (i < 5) Finger(TouchPhase::Ended, {240, 800});
  }
  EXPECT_GT(Plane().Place().y, limits.y + limits.height);
  EXPECT_LE(Plane().Place().y, limits.y + limits.height + Plane().elasticBoundOffset);
  Finger(TouchPhase::Ended, {240, 800});
  Wait(1.5f);
  EXPECT_NEAR(Plane().Place().y, limits.y + limits.height, 0.1f);
}

TEST_F(DraggedMap, GlidesOnOnlyAfterAFlick) {
  // One pixel a frame is a slow drag and must stop with the finger. The second pull makes 20
  // pixels a frame, and that has to carry on.
  Pull({240, 300}, {0, 20}, 20);
  Finger(TouchPhase::Ended, {240, 320});
  const float released = Plane().Place().y;
  Wait(0.5f);
  EXPECT_NEAR(Plane().Place().y, released, 0.2f);
  Pull({240, 300}, {0, 60}, 3);
  Finger(TouchPhase::Ended, {240, 360});
  const float flicked = Plane().Place().y;
  Wait(0.5f);
  EXPECT_GT(Plane().Place().y, flicked + 3);
}

TEST_F(DraggedMap, BringsABadgeToAPlaceOfTheWindow) {
  Input::InjectWheel(5);  // close by it may go everywhere
  Wait(1);
  const Vec2 wanted{200, 600};
  for (const char* name : {"DESERT", "SUMMIT", "CUSTOM_EVENT", "TUTORIAL_TRICK"}) {
    const Object& place = player.Get(name);
    // The focus point is worked out anew for each badge, as the map stands elsewhere after the
    // last move.
    Plane().MoveMap(Plane().GetFocusPoint(place, wanted));
    Wait(1);
    const Vec3 seen = Eye().WorldToScreen(place.Position());
    EXPECT_NEAR(seen.x, wanted.x, 4) << name;
    EXPECT_NEAR(seen.y, wanted.y, 4) << name;
  }
}

TEST_F(DraggedMap, ComesCloserAndMayThenBeDraggedFurther) {
  const float width = Plane().AreaRect().width;
  Input::InjectWheel(9);
  Wait(1.5f);
  // The first bound is the narrowest view and so the closest, the second the widest. Both turns of
  // the wheel go as far as the bounds allow.
  EXPECT_NEAR(Eye().fieldOfView, MapZoom::ZoomBounds[0], 0.1f);
  EXPECT_GT(Plane().AreaRect().width, width * 1.5f);
  Input::InjectWheel(-9);
  Wait(1.5f);
  EXPECT_NEAR(Eye().fieldOfView, MapZoom::ZoomBounds[1], 0.1f);
}

TEST_F(DraggedMap, LeavesPanelsToTheirOwnSwipesWhileABadgeIsSelected) {
  Make<UiRect>("ui/button");
  player.Step();
  const Vec2 button = Screen::Size() / 2;
  Plane().FilterUIDrags(true);
  Pull(button, {0, 100}, 10);
  Finger(TouchPhase::Ended, button + Vec2{0, 100});
  // The map still lies at -40, so the drag that began on the button didn't reach it. Without the
  // filter the same pull moves it by more than 5.
  EXPECT_NEAR(Plane().Place().y, -40, 0.1f);
  Plane().FilterUIDrags(false);
  Pull(button, {0, 100}, 10);
  EXPECT_GT(Plane().Place().y, -35);
}

}  // namespace
}  // namespace game
