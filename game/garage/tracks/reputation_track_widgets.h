#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

class RewardTrackScrollerBase;
class RewardTrackUIItemBase;

// At the end of a track's row: to collect, collected, or still locked.
class ReputationTrackCollectButton : public engine::Component, public engine::ActionTarget {
 public:
  enum class State { Undefined, Hidden, Locked, Collectable, Collected };
  FIELDS(ReputationTrackCollectButton, layoutCollect, layoutLocked, layoutCollected, button)
  ACTIONS(OnClick)
  Ref<Object> layoutCollect, layoutLocked, layoutCollected;
  Ref<Button> button;

  void Item(RewardTrackUIItemBase& row) { item = &row; }
  void SetContent(State state);
  virtual void OnClick();

 private:
  Ref<RewardTrackUIItemBase> item;
};

// Beside a track: filled from below up to the player's score, with buttons to both ends.
class ReputationTrackProgressBar : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ReputationTrackProgressBar, container, scrollerBase, barImage, pointsCaption, rankText, marker,
         markerMargin)
  ACTIONS(OnClick_Focus, OnClick_ScrollToTop, OnClick_ScrollToBottom)
  Ref<UiRect> container;
  Ref<RewardTrackScrollerBase> scrollerBase;
  Ref<Image> barImage;
  Ref<Text> pointsCaption, rankText;
  Ref<UiRect> marker;      // holds the player's score at the end of the fill
  float markerMargin = 0;  // keeps it off the buttons at both ends

  float Height() const;
  void Position(float value);  // canvas units from below; none is seen below 0
  void Rank(int score);
  void PointsCaption(std::string caption);
  void Interactable(bool interactable);

  void OnClick_Focus();
  void OnClick_ScrollToTop();
  void OnClick_ScrollToBottom();
  void OnCreated() override;
};

// Lights up a button that scrolls while a finger is on it.
class ReputationTrackQuickScrollHighlightListener : public engine::Component,
                                                    public engine::PointerDownHandler,
                                                    public engine::PointerUpHandler {
 public:
  FIELDS(ReputationTrackQuickScrollHighlightListener, highlightImages)
  std::vector<Ref<Image>> highlightImages;

  void OnEnabled() override { Light(false); }
  void OnPointerDown(engine::PointerEvent&) override { Light(true); }
  void OnPointerUp(engine::PointerEvent&) override { Light(false); }

 private:
  void Light(bool on);
};

}  // namespace game
