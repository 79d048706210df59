/*
 * Moves the map's plane by drags, flings and glides, and narrows the camera's view to zoom. Each
 * frame DragPlane reads the finger first, which sets targetPosition_, and then moves the plane
 * there: directly under a finger, damped after it, or by the glide while one runs. One value
 * serves as both sideways place and turn in degrees, so the two must be written together through
 * Put. MapZoom changes the limits in areaRect_ through ResizeRect, and the plane keeps to them
 * from its next update.
 */
#include "game/menus/map/drag_plane.h"

#include <cmath>

#include "engine/core/frame_pace.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/menus/map/map_view.h"
#include "game/tabs/menu_camera_controller.h"
#include "game/widgets/helpers/phone_pixels.h"

namespace game {

COMPONENT(DragPlane);
COMPONENT(MapZoom);

namespace {

// Sideways the plane needs a tenth of the units: turning moves the land much further.
constexpr Vec2 kShare{0.1f, 1};

// As many pixels as it would be on a window 540 wide, so that a swipe goes equally far on every screen.
Vec2 Measured(Vec2 pixels) { return pixels * (PhonePixels() / 2); }

// The finger that moves the map. The space bar is none.
const Touch* Pointer() {
  for (const Touch& touch : Input::Touches())
    if (touch.id != Touch::kSpaceBar) return &touch;
  return nullptr;
}

bool TouchesUI() {
  for (const Touch& touch : Input::Touches())
    if (touch.id != Touch::kSpaceBar && Ui::IsOverUi(touch.position)) return true;
  return false;
}

}  // namespace

void DragPlane::OnCreated() { areaRect_ = rectZoomedOut; }

Vec2 DragPlane::Place() const {
  Vec3 place = object().LocalPosition();
  return {place.x, place.y};
}

void DragPlane::Put(Vec2 place, float turn) {
  object().SetLocalPosition({place.x, place.y, 0});
  object().SetLocalRotation(Quat::Euler(0, turn, 0));
}

void DragPlane::OnFrame() {
  const Touch* pointer = Pointer();
  if (pointer && pointer->phase == TouchPhase::Began) {
    InputBegin(pointer->position);
  } else if (pointer && pointer->IsDown()) {
    InputActive(pointer->position);
  } else if (pointer) {
    InputEnd();
  }
  if (glide_.Running()) {
    // A glide has the plane to itself; speed left from a swipe would otherwise carry the map on
    // after it.
    velocity_ = {};
  } else {
    UpdatePosition();
  }
}

void DragPlane::InputBegin(Vec2 pointer) {
  dragDelta_ = {};
  largeSwipeDetected_ = false;
  // Leaves dragging_ false, so the rest of this touch moves nothing, even after the finger has
  // left the interface.
  if (filterUIDrags_ && TouchesUI()) return;
  inputStart_ = pointer;
  Follow(pointer);
  dragging_ = true;
}

void DragPlane::InputActive(Vec2 pointer) {
  // A second finger zooms: the map must not jump from one to the other.
  if (Input::Touches().size() > 1) inputStart_ = pointer;
  // Cleared before the test, so that letting go of an ignored touch gives no fling.
  dragDelta_ = {};
  if (!dragging_) return;
  Follow(pointer);
  inputStart_ = pointer;
  // A real movement makes this the player's new place, and MoveBack then does nothing.
  if (dragDelta_ != Vec2()) playersPlace_.reset();
  // At a dragSpeed of 0.1 this takes more than 10 measured pixels in one frame. It is reported
  // once for each touch.
  if (largeSwipeDetected_ || dragDelta_.Length() <= LARGE_SWIPE_THRESHOLD) return;
  largeSwipeDetected_ = true;
  MapView::OnLargeMapGesture();
}

void DragPlane::Follow(Vec2 pointer) {
  dragDelta_ = Measured(pointer - inputStart_) * dragSpeed;
  // The start moves along with the finger, so this is one frame's step: 20 measured pixels both
  // ways give a delta of 2, which is 0.2 sideways and 2 upwards.
  targetPosition_ = Place() + dragDelta_ * kShare;
}

void DragPlane::InputEnd() {
  dragging_ = false;
  // The frame's length in sixtieths of a second, as velocity_ is counted. A delta of 3 upwards in
  // a thirtieth gives 1.5. The lower bound keeps the division from zero.
  float steps = std::max(Time::unscaledDelta * 60, 0.01f);
  velocity_ = dragDelta_.Length() > LARGE_SWIPE_THRESHOLD ? dragDelta_ * kShare / steps : Vec2();
}

void DragPlane::UpdatePosition() {
  const Vec2 elastic = kShare * elasticBoundOffset;
  auto held = [](float value, float low, float size, float beyond) {
    return std::clamp(value, low - beyond, low + size + beyond);
  };
  if (!firstFrame_) {
    // A finger may pull past the limits: zoomed out, y runs from -70 to -10 and may be dragged
    // from -100 to 20.
    targetPosition_ = {held(targetPosition_.x, areaRect_.x, areaRect_.width, elastic.x),
                       held(targetPosition_.y, areaRect_.y, areaRect_.height, elastic.y)};
    if (dragging_) return Put(targetPosition_, targetPosition_.x);
  }

  const float steps = FramePace::Sixtieths();
  if (velocity_.Length() > 0.01f) {
    targetPosition_ += velocity_ * steps;
    velocity_ *= 1 - FramePace::Eased(DAMP_DURATION);
  } else {
    velocity_ = {};
  }
  Vec2 start = Place();
  if (firstFrame_) {
    firstFrame_ = false;
    velocity_ = {};
    // Start and target are made equal, so the map opens in its place instead of sliding there from
    // where the scene has it.
    start = targetPosition_ = GetClosestPointInRect(targetPosition_);
  }
  // Heads for the nearest place inside the limits, so a map that was let go beyond them springs
  // back.
  Vec2 place =
      SmoothDamp(start, GetClosestPointInRect(targetPosition_), dampVelocity_, DAMP_DURATION, Time::delta);
  Put(place, place.x);
}

Vec2 DragPlane::GetClosestPointInRect(Vec2 position) const {
  return {std::clamp(position.x, areaRect_.x, areaRect_.x + areaRect_.width),
          std::clamp(position.y, areaRect_.y, areaRect_.y + areaRect_.height)};
}

void DragPlane::ResizeRect(float scale) {
  auto between = [scale](float out, float in) { return Lerp(out, in, scale); };
  // Halfway, at 0.5, x is -80 and the width 145.
  areaRect_ = {between(rectZoomedOut.x, rectZoomedIn.x), between(rectZoomedOut.y, rectZoomedIn.y),
               between(rectZoomedOut.width, rectZoomedIn.width),
               between(rectZoomedOut.height, rectZoomedIn.height)};
}

void DragPlane::MoveMap(Vec2 movement) {
  glide_.Stop();
  playersPlace_.reset();
  // Despite its name, movement is the place to go to, not a distance.
  targetPosition_ = GetClosestPointInRect(movement);
  velocity_ = dampVelocity_ = {};
  glide_ = task_MoveMap();
}

void DragPlane::MakeRoom(Vec2 movement) {
  // If room is made twice in a row, the player's place from before the first time is kept.
  const Vec2 before = playersPlace_.value_or(targetPosition_);
  MoveMap(movement);
  // Only after MoveMap, which forgets it.
  playersPlace_ = before;
}

void DragPlane::MoveBack() {
  if (playersPlace_) MoveMap(*playersPlace_);
}

Routine DragPlane::task_MoveMap() {
  constexpr float kDuration = 0.5f;  // seconds
  for (float t = 0; t < kDuration; t += Time::delta) {
    float part = FramePace::Eased(std::min(t / kDuration, 0.999f));
    // Goes part of what is left from the present place, and reads the target anew each frame, so a
    // drag meanwhile can redirect it. The last Put lands exactly.
    Vec2 place = Lerp(Place(), targetPosition_, part);
    Put(place, place.x);
    co_await NextFrame();
  }
  Put(targetPosition_, targetPosition_.x);
}

void DragPlane::SetTarget(const Object& badge) {
  MenuCameraController* cameras = MenuCameraController::Instance();
  if (!cameras || !cameras->SceneCamera()) return;
  // Clear of the window's edges, of the title and of whatever comes up from below.
  const Vec2 window = cameras->SceneCamera()->PixelSize();
  const Vec3 seen = cameras->SceneCamera()->WorldToScreen(badge.Position());
  // On a window of 1000 by 2000 the badge must lie within 290 to 710 and 500 to 1400. One that
  // does keeps its point, and the map hardly moves.
  const Vec2 wanted{std::clamp(seen.x, window.x * 0.29f, window.x * 0.71f),
                    std::clamp(seen.y, window.y * 0.25f, window.y * 0.7f)};
  targetPosition_ = GetClosestPointInRect(GetFocusPoint(badge, wanted));
  Put(targetPosition_, targetPosition_.x);
}

Vec2 DragPlane::GetFocusPoint(const Object& badge, Vec2 screenPoint) const {
  MenuCameraController* cameras = MenuCameraController::Instance();
  const Object* parent = object().Parent();
  if (!cameras || !cameras->SceneCamera() || !parent) return {};
  // Both as the plane's parent sees them: there the ground is flat, and z leads into it.
  const Ray ray = cameras->SceneCamera()->ScreenRay(screenPoint);
  const Vec3 eye = parent->ToLocal(ray.origin), way = parent->ToLocal(ray.origin + ray.direction) - eye;
  // In the plane's own space, where the badge stays put however the plane moves.
  const Vec3 there = object().ToLocal(badge.Position());
  // Such a view never meets the ground ahead, so there is no place to work out.
  if (way.z < 0.01f) return {};

  // How far it must turn for that: each step comes much closer.
  Vec2 place = Place();
  for (int i = 0; i < 4; ++i) {
    const Vec3 now = Quat::Euler(0, place.x, 0) * there;
    const Vec3 wanted = eye + way * ((now.z - eye.z) / way.z);
    // Moving by one unit shifts the badge by one and also turns it by a degree, which at depth z
    // adds z times kRadians: at 100 about 1.7, so 2.7 in all. The remaining error is divided by
    // that. Turning leaves the height alone, so y needs no such share.
    place = {place.x + (wanted.x - now.x - place.x) / (1 + now.z * kRadians), wanted.y - there.y};
  }
  return place;
}

void MapZoom::OnFrame() {
  const std::vector<Touch>& touches = Input::Touches();
  // A finger that has just come down has no earlier position to compare with.
  if (touches.size() == 2 && touches[0].phase != TouchPhase::Began && touches[1].phase != TouchPhase::Began) {
    const Touch &one = touches[0], &other = touches[1];
    float apart = Distance(one.position, other.position) -
                  Distance(one.position - one.movement, other.position - other.movement);
    constexpr float kDegrees = 0.05f;  // for each pixel that two fingers part
    // Fingers 180 and then 200 measured pixels apart give 1, and with the touch speed 2 degrees
    // less of view.
    Zoom(Measured({apart, 0}).x * kDegrees, ZoomSpeedTouch);
  } else {
    bool overUi = Input::Wheel() != 0 && Ui::IsOverUi(Input::MousePosition());
    // Called with 0 as well, so that the view goes on easing to its target after the wheel has
    // stopped.
    Zoom(overUi ? 0 : Input::Wheel(), ZoomSpeedMouse);
  }
}

void MapZoom::Zoom(float amount, float speed) {
  auto* camera = object().Find<Camera>();
  if (!camera || (amount == 0 && Approximately(targetFov_, camera->fieldOfView))) return;
  targetFov_ = std::clamp(targetFov_ - amount * speed, ZoomBounds[0], ZoomBounds[1]);
  camera->fieldOfView = SmoothDamp(camera->fieldOfView, targetFov_, fovVelocity_, 0.1f, Time::delta);
  // Ends the easing, so that the test above can stop the work on later frames.
  if (std::abs(camera->fieldOfView - targetFov_) < 0.01f) camera->fieldOfView = targetFov_;
  // A view of 65 degrees gives 0, 47.5 gives 0.5 and 30 gives 1.
  dragPlane->ResizeRect(1 - (camera->fieldOfView - ZoomBounds[0]) / (ZoomBounds[1] - ZoomBounds[0]));
}

}  // namespace game
