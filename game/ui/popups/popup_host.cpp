/*
 * Builds popups from templates and keeps two records of them: visiblePopups_ in stacking order,
 * and for each blocking type the popups that want its blocker, the latest last. ShowPopup enters a
 * popup in these lists before its Init runs, and PopupClosed takes it out again when it ends. Each
 * change of the stack sorts the canvases anew, and the single blocker object of a type travels
 * between the popups as they come and go.
 */
#include "game/ui/popups/popup_host.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(PopupHost);

namespace {
constexpr std::string_view kTag = "PopupHost";
constexpr float kBeyond = 80;  // canvas units: popups keep to the safe area, but their blockers cover all
}  // namespace

void PopupHost::OnCreated() {
  // A second host leaves the first in charge and doesn't listen for scenes.
  if (instance_) return;
  instance_ = this;
  Scenes::loaded.Add(*this, [this](Scene&, LoadMode) {
    if (followsScenes_) ResetCanvas();
    CloseAll();
  });
}

void PopupHost::ResetCamera() {
  if (Camera* main = Camera::Main()) SetWorldCamera(main);
}

void PopupHost::ResetCanvas() {
  // Without a main camera this clears the world camera, whereas ResetCamera keeps the old one.
  SetWorldCamera(Camera::Main());
  if (Canvas* canvas = object().Find<Canvas>()) canvas->sortingLayer = SortingSettings.Layer;
}

Popup* PopupHost::Get(const std::type_info& type) {
  if (!instance_) return nullptr;
  // References to destroyed popups can still be in the list, hence the test for null before
  // typeid.
  for (const Ref<Popup>& popup : instance_->visiblePopups_)
    if (popup && typeid(*popup.Get()) == type) return popup.Get();
  return nullptr;
}

Popup* PopupHost::ShowPopup(std::string_view templateName, const std::any& content, bool addToChildren) {
  std::string name = "popups/" + std::string(templateName);
  if (!instance_ || !Resources::Find(name + ".xml")) {
    Log::Error(kTag, instance_ ? "There is no template for the popup " + std::string(templateName)
                               : "There is no host");
    return nullptr;
  }
  UiRect& parent = instance_->PopupRoot ? *instance_->PopupRoot : UiRect::Of(instance_->object());
  Popup* popup = Object::Instantiate(name, addToChildren ? &parent.object() : nullptr).Find<Popup>();
  if (!popup) {
    Log::Error(kTag, "The template of " + std::string(templateName) + " has no such component");
    return nullptr;
  }
  // The popup is in the lists before Init, so Init already finds it on top; a failing Init has to
  // be undone below.
  instance_->PopupSetup(*popup, addToChildren);
  try {
    popup->Init(*instance_, content);
  } catch (const std::exception& error) {
    Log::Error(kTag, "The popup " + std::string(templateName) + " can't open: " + error.what());
    // The blocker has to leave before the popup is destroyed, or it would go with it as its child.
    instance_->HandleBlockingPopupDisappearing(*popup);
    // Keeps OnDestroyed from calling PopupClosed: listeners would hear of the closing of a popup
    // whose opening was never announced.
    popup->closed_ = true;
    // Destroyed at once, so that the reference in visiblePopups_ is empty when SortTopmostAlone
    // clears out the dead ones.
    popup->object().DestroyNow();
    instance_->SortTopmostAlone();
    return nullptr;
  }
  instance_->OnPopupOpened(*popup);
  return popup;
}

// Only the topmost one sorts by itself; the others follow their place in the tree.
void PopupHost::SortTopmostAlone() {
  // TopmostPopup also erases dead references, which is why the loop can use each entry without a
  // test.
  const Popup* top = TopmostPopup();
  for (const Ref<Popup>& open : visiblePopups_) open->Canvas()->overrideSorting = open == top;
}

void PopupHost::PopupSetup(Popup& popup, bool addToChildren) {
  UiRect::Of(popup.object()).Fill();
  if (!popup.Canvas()) popup.object().Add<Canvas>();
  Canvas& canvas = *popup.Canvas();
  // A popup outside the list keeps this setting, since SortTopmostAlone touches only the listed
  // ones.
  canvas.overrideSorting = true;
  canvas.sortingLayer = SortingSettings.Layer;
  canvas.sortingOrder = SortingSettings.Order;
  if (addToChildren) visiblePopups_.emplace_back(&popup);
  SortTopmostAlone();
  if (popup.PopupBlockingType == BlockingType::NotBlocking) return;
  SetShadeAsChild(popup);
  // The last in the list has the blocker. If A and then B want the shade, it lies in B; when B
  // closes it goes back to A.
  blockingPopups_[popup.PopupBlockingType].emplace_back(&popup);
}

UiRect* PopupHost::BlockOf(BlockingType type) const {
  switch (type) {
    case BlockingType::Shade:
      return Shade.Get();
    case BlockingType::Opaque1:
      return OpaqueBlock1.Get();
    case BlockingType::Opaque2:
      return OpaqueBlock2.Get();
    case BlockingType::Opaque3:
      return OpaqueBlock3.Get();
    case BlockingType::NotBlocking:
      break;
  }
  return nullptr;
}

void PopupHost::SetShadeAsChild(Popup& popup) {
  UiRect* block = BlockOf(popup.PopupBlockingType);
  if (!block) return Log::Error(kTag, "The blocker of " + popup.object().name + " is missing");
  TransformExtension::SetUIParent(*block, popup.object(), false);
  // Negative margins let the blocker reach 80 units past each edge of the popup.
  block->Fill({-kBeyond, -kBeyond, -kBeyond, -kBeyond});
  // The first child is drawn first, so the blocker lies behind the popup's own content.
  block->object().SetSiblingIndex(0);
  block->object().SetActive(true);
}

void PopupHost::HandleBlockingPopupDisappearing(Popup& popup) {
  auto& holders = blockingPopups_[popup.PopupBlockingType];
  std::erase_if(holders, [](const Ref<Popup>& one) { return !one; });
  // Must be found out before the popup is erased below. If a popup further down closes, the
  // blocker stays where it is.
  bool holds = !holders.empty() && holders.back() == &popup;
  std::erase_if(holders, [&](const Ref<Popup>& one) { return one == &popup; });
  UiRect* block = BlockOf(popup.PopupBlockingType);
  if (!holds || !block) return;
  if (!holders.empty()) return SetShadeAsChild(*holders.back());
  // Back to the host's side, out of the popup that is about to be destroyed, and hidden until the
  // next one wants it.
  block->object().SetParent(PopupRoot ? &PopupRoot->object() : &object(), false);
  block->object().SetActive(false);
}

void PopupHost::PopupClosed(Popup& popup) {
  // Popups that end without their animation still hold their blocker.
  HandleBlockingPopupDisappearing(popup);
  std::erase_if(visiblePopups_, [&](const Ref<Popup>& open) { return !open || open == &popup; });
  SortTopmostAlone();
  OnPopupClosed(popup);
}

void PopupHost::MoveToFront(Popup& popup) {
  auto place = std::find_if(visiblePopups_.begin(), visiblePopups_.end(),
                            [&](const Ref<Popup>& open) { return open == &popup; });
  // Moves the popup to the end and keeps the order of the rest: with A, B, C, moving A gives B, C,
  // A.
  if (place != visiblePopups_.end()) std::rotate(place, place + 1, visiblePopups_.end());
  popup.object().SetAsLastSibling();
  SortTopmostAlone();
  std::vector<Ref<Popup>>& holders = blockingPopups_[popup.PopupBlockingType];
  // A popup that isn't waiting for a blocker, such as a NotBlocking one, is done here.
  if (std::erase_if(holders, [&](const Ref<Popup>& one) { return one == &popup; }) == 0) return;
  holders.emplace_back(&popup);
  SetShadeAsChild(popup);
}

Popup* PopupHost::TopmostPopup() {
  if (!instance_) return nullptr;
  std::erase_if(instance_->visiblePopups_, [](const Ref<Popup>& open) { return !open; });
  return instance_->visiblePopups_.empty() ? nullptr : instance_->visiblePopups_.back().Get();
}

bool PopupHost::Blocking() {
  if (!instance_) return false;
  for (const Ref<Popup>& open : instance_->visiblePopups_)
    if (open && open->PopupBlockingType != BlockingType::NotBlocking) return true;
  return false;
}

void PopupHost::CloseAll() {
  if (!instance_) return;
  // A copy, because Close can reach PopupClosed at once, which erases from visiblePopups_.
  std::vector<Ref<Popup>> open = instance_->visiblePopups_;
  for (const Ref<Popup>& popup : open) {
    try {
      // One popup that throws doesn't keep the others open.
      if (popup) popup->Close();
    } catch (const std::exception& error) {
      Log::Error(kTag, std::string("Failed to close popup: ") + error.what());
    }
  }
}

bool PopupHost::HandleBackKey() {
  // From the top down, over a copy, since a popup that takes the key may close and change the
  // list. One that declines passes the key to the next below.
  std::vector<Ref<Popup>> open = visiblePopups_;
  for (size_t i = open.size(); i-- > 0;)
    if (open[i] && open[i]->OnBackButtonPressed()) return true;
  return false;
}

}  // namespace game
