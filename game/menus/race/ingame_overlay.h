#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

namespace game {

// A panel over the race, shown by its id. At most one is seen at a time.
class IngameOverlay : public engine::Component {
 public:
  FIELDS(IngameOverlay, id)
  std::string id;

  static void ActivateOverlay(std::string_view id);
  static void CloseAll();
  void HideCanvas() { SetVisible(false); }
  void ShowCanvas() { SetVisible(true); }  // nothing calls it
  virtual void OnBecomeHidden() {}
  virtual void OnBecomeVisible() {}

  void OnCreated() override;
  ~IngameOverlay() override;

 private:
  void SetVisible(bool visible);
  static inline std::vector<IngameOverlay*> overlays_;
};

}  // namespace game
