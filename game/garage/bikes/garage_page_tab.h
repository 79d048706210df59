#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

struct BikeData;
class GaragePage;

// What a tab of the garage shows. The garage's main tabs tell it when it comes and goes.
class GaragePageTabView : public engine::Component {
 public:
  FIELDS(GaragePageTabView, canvasGroup)
  engine::Ref<engine::CanvasGroup> canvasGroup;

  engine::Ref<GaragePage> garagePage;

  virtual void OnPageFocusGained() {}
  virtual void OnViewActivated(std::string /*bikeId*/) {}
  virtual void OnViewClosed() {}
  // Puts that bike on the garage's stage, unless it stands there.
  void StreamBike(const BikeData* bike);
};

// One of the tabs along the top of the garage, with its view.
class GaragePageTab : public engine::Component {
 public:
  FIELDS(GaragePageTab, textColorActive, textColorInactive, activeIndicator, button, tabText, attentionMarker,
         view, icons)
  engine::Color textColorActive, textColorInactive;
  engine::Ref<engine::Object> activeIndicator, attentionMarker;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Text> tabText;
  engine::Ref<GaragePageTabView> view;
  std::vector<engine::Ref<engine::Image>> icons;

  GaragePageTabView* View() const { return view.Get(); }
  bool Active() const { return active_; }
  void SetActive(bool active);
  void ShowAttentionMarker(bool shown) {
    if (attentionMarker) attentionMarker->SetActive(shown);
  }

 private:
  bool active_ = false;
};

}  // namespace game
