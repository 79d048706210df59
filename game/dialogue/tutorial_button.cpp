/*
 * Lifts a control of a page or of the 3D scene above the tutorial's dimmer and puts it back when
 * it is pressed. Buttons register in a shared list, where the static calls find them by id. Begin
 * listens for the press, raises the control and starts task_Follow, which keeps it in place from
 * frame to frame; End undoes this. A press goes through UnHighlight_Internal, which runs the hide
 * callback after End, while End by itself drops the callback.
 */
#include "game/dialogue/tutorial_button.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/ui/reach.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/ui.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/exceptions.h"
#include "game/ui/canvas_order.h"
#include "game/ui/ui_button.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(TutorialButton);

namespace {

// Hears the taps on what isn't a Button: tabs, switches, meshes.
class HighlightPress : public Component, public PointerClickHandler {
 public:
  FIELDS(HighlightPress)
  std::function<void(PointerEvent&)> pressed;
  void OnPointerClick(PointerEvent& event) override {
    // A copy, because End clears pressed while the action is still running.
    if (auto action = pressed) action(event);
  }
};

// Only a button can be told where its home is. Tabs, and buttons further down, look among their parents.
bool NeedsItsParents(const Object& control) {
  return std::ranges::any_of(control.FindAllInChildren<Selectable>(),
                             [&](Selectable* part) { return part != control.Find<Button>(); });
}

Rect Projected(const BoxCollider& box, const Camera& camera) {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  // Each bit of the number picks one side of an axis: corner 5 is 101 in binary, so x and z go up
  // and y goes down. The result is the smallest upright rectangle around the eight corners on
  // screen.
  for (int corner = 0; corner < 8; ++corner) {
    auto half = [&](int bit, float size) { return corner & bit ? size / 2 : -size / 2; };
    Vec3 offset{half(1, box.size.x), half(2, box.size.y), half(4, box.size.z)};
    Vec3 pixel = camera.WorldToScreen(box.object().ToWorld(box.center + offset));
    low = {std::min(low.x, pixel.x), std::min(low.y, pixel.y)};
    high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

void TutorialButton::OnCreated() {
  if (useAnimation && !object().Find<Animator>()) throw NotFoundException("Cannot find Animator component");
  if (useGlow && glowTemplate.empty()) throw NotFoundException("No glow template on " + object().name);
  if (useAnimation) object().Find<Animator>()->SetEnabled(false);
  if (fakeButton) ToggleButtonComponents(false);
  tutorialButtons_.push_back(this);
}

void TutorialButton::OnDestroyed() {
  std::erase(tutorialButtons_, this);
  // The twin camera and the glow's canvas aren't children of this object and wouldn't go with it.
  for (const Ref<Object>& temporary : tempObjects_)
    if (temporary) temporary->Destroy();
}

void TutorialButton::LateInit(std::string newId, bool duplicate) {
  id = std::move(newId);
  createDuplicate = duplicate;
}

TutorialButton* TutorialButton::FindButton(std::string_view id) {
  // Ids may repeat; the first enabled button in order of creation wins.
  auto found = std::ranges::find_if(
      tutorialButtons_, [id](const TutorialButton* button) { return button->enabled() && button->id == id; });
  return found == tutorialButtons_.end() ? nullptr : *found;
}

TutorialButton* TutorialButton::Highlight(std::string_view id, std::function<void()> hideCallback,
                                          bool useDimmer) {
  TutorialButton* button = FindButton(id);
  if (!button || !TutorialRoot::Instance()) return nullptr;
  if (button->isHighlighted_) button->End();  // or the overlay would become its home
  // End sets the dimmer's layer too, so this has to come after it.
  TutorialRoot::Instance()->SetDimmerLayer(useDimmer);
  button->Begin();
  button->cb_hide_ = std::move(hideCallback);
  return button;
}

void TutorialButton::UnHighlight(std::string_view id) {
  if (TutorialButton* button = FindButton(id)) button->UnHighlight_Internal();
}

void TutorialButton::CancelHighlights() {
  // A copy of the list, as buttons that come or go during the walk would upset its iterators.
  for (TutorialButton* button : std::vector(tutorialButtons_))
    if (button->isHighlighted_) button->End();
}

void TutorialButton::HighlightItem(Object& item, bool createDuplicate) {
  if (!TutorialRoot::Instance()) return;
  Ui::Layout();
  Object& lifted = createDuplicate ? Object::Copy(item, item.Parent()) : item;
  LiftedControl::Into(*TutorialRoot::Instance()->buttonsContainer, lifted);
}

void TutorialButton::UnHighlight_Internal() {
  if (!isHighlighted_) return;
  // Taken out first, since End clears it.
  std::function<void()> hidden = std::move(cb_hide_);
  End();  // first: the next step may highlight this very button
  if (hidden) hidden();
}

bool TutorialButton::CanBePressed() const {
  if (isWorldSpaceButton && isHighlighted_ && !(camera_ && camera_->IsActive()))
    return false;  // behind a page
  const auto* control = object().Find<Selectable>();
  return control ? control->IsInteractable() : object().IsActive();
}

void TutorialButton::Begin() {
  isHighlighted_ = true;
  if (fakeButton) ToggleButtonComponents(true);
  if (useAnimation) object().Find<Animator>()->SetEnabled(true);
  // A Button reports its own click, with this object as the key by which End removes the listener;
  // anything else gets a HighlightPress.
  if (Button* button = object().Find<Button>()) {
    button->clicked.Add(*this, [this] { UnHighlight_Internal(); });
  } else {
    OnPress(object(), [this](PointerEvent&) { UnHighlight_Internal(); });
  }
  isWorldSpaceButton ? RaiseInWorld() : RaiseOnScreen();
  follow_ = task_Follow();
}

void TutorialButton::End() {
  isHighlighted_ = false;
  cb_hide_ = nullptr;
  follow_.Stop();
  if (fakeButton) ToggleButtonComponents(false);
  if (useAnimation) object().Find<Animator>()->SetEnabled(false);
  if (Button* button = object().Find<Button>()) button->clicked.Remove(*this);
  if (auto* press = object().Find<HighlightPress>()) press->pressed = nullptr;
  if (TutorialRoot::Instance()) TutorialRoot::Instance()->SetDimmerLayer(false);
  // The placeholder goes before the control is put back, so the row doesn't have to hold both.
  for (const Ref<Object>& temporary : std::exchange(tempObjects_, {})) {
    if (!temporary) continue;
    temporary->SetActive(false);
    temporary->Destroy();
  }
  if (isWorldSpaceButton) object().SetLayer(originalLayer_, true);
  if (auto lifted = std::exchange(lifted_, std::nullopt)) lifted->PutBack();
  if (Ref<Object> tip = std::exchange(buttonTip_, {})) tip->SetActive(false);
}

void TutorialButton::ToggleButtonComponents(bool on) {
  if (Button* button = object().Find<Button>()) button->SetEnabled(on);
  if (Image* image = object().Find<Image>()) image->raycastTarget = on;
}

void TutorialButton::OnPress(Object& target, std::function<void(PointerEvent&)> action) {
  auto* press = target.Find<HighlightPress>();
  (press ? *press : target.Add<HighlightPress>()).pressed = std::move(action);
}

// Its list may be scrolled elsewhere, and still grow above it.
void TutorialButton::ScrollIntoView() {
  auto* list = object().FindInParents<ScrollRect>();
  if (!list) return;
  const Vec2 middle = list->View().FromScreen(UiRect::Of(object()).OnScreen().Center());
  // The middle decides, so a control that is merely cut off at an edge doesn't move its list,
  // though task_Follow asks again and again.
  if (!list->View().Local().Contains(middle))
    ScrollRectExtension::Ext_FocusToChild(*list, UiRect::Of(object()));
}

void TutorialButton::RaiseOnScreen() {
  Ui::Layout();
  // Before the lifting, because under the container the control no longer has its list among its
  // parents.
  ScrollIntoView();
  if (doNotMove || NeedsItsParents(object())) {
    lifted_ = LiftedControl::InPlace(object(), CanvasOrder::Highlight);
  } else {
    // Made while the control still stands in its row; without it the neighbours would close up.
    if (createDuplicate) tempObjects_.emplace_back(&LiftedControl::MakePlaceholder(object()));
    lifted_ = LiftedControl::Into(*TutorialRoot::Instance()->buttonsContainer, object());
  }
  if (!useGlow) return;
  // As a child of the control it moves along by itself; task_Follow places just the glow of a
  // world button.
  glowObject_ = &Object::Instantiate(glowTemplate, &object());
  // SetOffsets takes the lower left corner first, as in task_Follow, hence the crossed names.
  UiRect::Of(*glowObject_).SetOffsets(glowUpperRightOffset, glowBottomLeftOffset);
  tempObjects_.push_back(glowObject_);
}

// A twin of its camera draws it above the dimmer, and the glow lies on a canvas above both.
void TutorialButton::RaiseInWorld() {
  // Asked while the object is still on its own layer, as cameras draw by layer.
  camera_ = Reach::CameraSeeing(object());
  originalLayer_ = object().layer();
  object().SetLayer(HIGHLIGHT_LAYER, true);
  if (!camera_) return;

  // Made inactive and switched on when all is set, so it doesn't draw half prepared. Under the
  // camera's object it follows that camera's moves.
  Object& eye = Object::Make("Highlight Camera", &camera_->object(), false);
  eye.tag = camera_->object().tag;  // letters in the scene are drawn for those cameras alone
  Camera& twin = eye.Add<Camera>();
  twin.fieldOfView = camera_->fieldOfView;
  twin.orthographicSize = camera_->orthographicSize;
  twin.nearPlane = camera_->nearPlane;
  twin.farPlane = camera_->farPlane;
  twin.order = camera_->order + 1;
  twin.layers = HIGHLIGHT_LAYER;
  // Keeps the picture drawn so far and clears the depth, so nothing nearer in the scene covers the
  // control.
  twin.clear = CameraClear::Depth;
  twin.shadows = false;
  twin.aboveCanvases = CanvasOrder::Tutorial;
  eye.SetActive(true);
  tempObjects_.emplace_back(&eye);
  if (!useGlow) return;

  Object& screen = Object::Make("Highlight Canvas");
  screen.Add<Canvas>().sortingOrder = CanvasOrder::Highlight;
  tempObjects_.emplace_back(&screen);
  glowObject_ = &Object::Instantiate(glowTemplate, &screen);
  // The glow takes the tap in place of the mesh under it and passes it on through PressInWorld.
  if (Image* face = glowObject_->Find<Image>()) face->raycastTarget = true;
  OnPress(*glowObject_, [self = Ref<TutorialButton>(this)](PointerEvent& event) {
    if (self) self->PressInWorld(event);
  });
}

void TutorialButton::PressInWorld(PointerEvent& event) {
  // The press may destroy this object, and the reference then turns null. If it has ended the
  // highlight already, the last call finds nothing to do.
  Ref<TutorialButton> self(this);
  if (auto* mesh = object().Find<MeshButton>()) {
    mesh->OnPointerDown(event);
    mesh->OnPointerUp(event);
    mesh->OnPointerClick(event);
  } else if (auto* menuButton = object().Find<MenuButton>()) {
    menuButton->OnClick();
  }
  if (self) UnHighlight_Internal();
}

// Pages slide and cameras drive while a highlight is up.
Routine TutorialButton::task_Follow() {
  while (true) {
    if (lifted_) {
      ScrollIntoView();
      lifted_->FollowHome();
    }
    if (isWorldSpaceButton && glowObject_ && glowObject_->IsActive()) {
      UiRect& glow = UiRect::Of(*glowObject_);
      Rect place = OnScreen();
      // OnScreen gives window pixels, but offsets are in canvas units: at a scale of 1.5 an edge
      // at 300 becomes 200. With both anchors at zero they count from the lower left corner.
      float scale = Canvas::Of(*glowObject_)->Scale();
      glow.anchorMin = glow.anchorMax = {0, 0};
      glow.SetOffsets(Vec2{place.x, place.y} / scale, Vec2{place.Right(), place.Top()} / scale);
    }
    co_await NextFrame();
  }
}

Rect TutorialButton::OnScreen() const {
  if (!isWorldSpaceButton) return UiRect::Of(glowObject_ ? *glowObject_ : object()).OnScreen();
  const auto* box = object().Find<BoxCollider>();
  // Without a collider or a camera there is nothing to project, and callers get an empty
  // rectangle.
  return box && camera_ ? Projected(*box, *camera_) : Rect{};
}

Vec2 TutorialButton::AlignmentPoint() const {
  if (!alignmentPoint) return OnScreen().Center();
  // An upper edge that runs from 100 to 300 gives 200 for x.
  Rect place = alignmentPoint->OnScreen();
  return {place.Center().x, place.Top()};
}

}  // namespace game
