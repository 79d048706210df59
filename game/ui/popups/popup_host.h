#pragma once

#include <map>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/event.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_rect.h"
#include "game/foundation/device/back_key.h"
#include "game/ui/popups/popup.h"

namespace game {

// Makes popups from the templates content/popups/CLASS.xml, stacks them, keeps one blocker of each kind
// behind the topmost popup that wants it, gives them the back key first, and closes them when a scene loads.
class PopupHost : public engine::Component {
 public:
  struct SortingSettingsRecord {
    FIELDS(SortingSettingsRecord, Layer, Order)
    std::string Layer;
    int Order = 0;
  };
  FIELDS(PopupHost, SortingSettings, DefaultAppearAnimName, DefaultDisappearAnimName, PopupRoot, Shade,
         OpaqueBlock1, OpaqueBlock2, OpaqueBlock3)
  static constexpr const char* DefaultPopupAppearAnimName = "PopupAppearAnimation";
  static constexpr const char* DefaultPopupDisappearAnimName = "PopupDisappearAnimation";

  SortingSettingsRecord SortingSettings;
  std::string DefaultAppearAnimName = DefaultPopupAppearAnimName;
  std::string DefaultDisappearAnimName = DefaultPopupDisappearAnimName;
  Ref<UiRect> PopupRoot, Shade, OpaqueBlock1, OpaqueBlock2, OpaqueBlock3;
  engine::Event<Popup&> OnPopupOpened, OnPopupClosed;

  static PopupHost* Instance() { return instance_.Get(); }

  // Null, with a line in the log, when there is no template or no host.
  template <class T>
  static T* Show(const std::any& content = {}) {
    return dynamic_cast<T*>(ShowPopup(T::TypeName(), content));
  }
  // Without `addToChildren` the popup stands alone in its scene, and the host doesn't keep track of it.
  static Popup* ShowPopup(std::string_view templateName, const std::any& content = {},
                          bool addToChildren = true);
  template <class T>
  static T* Get() {
    if (instance_)
      for (const Ref<Popup>& popup : instance_->visiblePopups_)
        if (T* found = dynamic_cast<T*>(popup.Get())) return found;
    return nullptr;
  }
  static Popup* Get(const std::type_info& type);  // exactly that class
  template <class T>
  static bool IsOpen() {
    return Get(typeid(T)) != nullptr;
  }
  template <class T>
  static void BringToFront() {  // only tests call it
    if (T* popup = Get<T>()) instance_->MoveToFront(*popup);
  }
  static bool Empty() { return TopmostPopup() == nullptr; }
  static Popup* TopmostPopup();
  static bool Blocking();  // only tests call it
  static void CloseAll();

  bool HandleBackKey();  // true when a popup has taken it
  // The camera whose picture the popups lie on, for those that show something in its world. It is the main
  // one of each new scene until Destroy.
  engine::Camera* WorldCamera() const { return worldCamera_.Get(); }
  void SetWorldCamera(engine::Camera* camera) { worldCamera_ = camera; }
  void ResetCamera();  // nothing calls it
  void ResetCanvas();
  void Destroy() { followsScenes_ = false; }

  void PopupClosed(Popup& popup);
  void HandleBlockingPopupDisappearing(Popup& popup);

  void OnCreated() override;
  void OnStarted() override { ResetCanvas(); }

 private:
  void PopupSetup(Popup& popup, bool addToChildren);
  void SortTopmostAlone();
  void MoveToFront(Popup& popup);
  engine::UiRect* BlockOf(BlockingType type) const;
  void SetShadeAsChild(Popup& popup);

  static inline Ref<PopupHost> instance_;
  std::vector<Ref<Popup>> visiblePopups_;  // the last one is on top
  std::map<BlockingType, std::vector<Ref<Popup>>> blockingPopups_;
  Ref<Camera> worldCamera_;
  bool followsScenes_ = true;
};

}  // namespace game
