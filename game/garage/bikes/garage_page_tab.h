#pragma once

#include <string>

#include "engine/ui/canvas.h"
#include "game/widgets/controls/tab_head.h"

namespace game {

struct BikeData;
class GaragePage;

// What a tab of the garage shows. The garage's main tabs tell it when it comes and goes.
class GaragePageTabView : public engine::Component {
 public:
  FIELDS(GaragePageTabView, canvasGroup)
  Ref<CanvasGroup> canvasGroup;

  Ref<GaragePage> garagePage;

  virtual void OnPageFocusGained() {}
  virtual void OnViewActivated(std::string /*bikeId*/) {}
  virtual void OnViewClosed() {}
  // Puts that bike on the garage's stage, unless it stands there.
  void StreamBike(const BikeData* bike);
};

// One of the tabs along the top of the garage, with its view.
class GaragePageTab : public TabHead {
 public:
  FIELDS_OF(GaragePageTab, TabHead, attentionMarker, view)
  Ref<Object> attentionMarker;
  Ref<GaragePageTabView> view;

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
