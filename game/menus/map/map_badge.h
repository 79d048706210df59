#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

// A step on the way to a badge's goal.
class MapDot : public engine::Component {
 public:
  FIELDS(MapDot, grayDot, orangeDot)
  Ref<Object> grayDot, orangeDot;
  void Initialize(bool isCompleted);
};

// What can be touched on the world map: it stands for a race or a page. A touch selects it; MapController
// then opens what it stands for.
class MapBadgeBase : public engine::Component, public engine::ActionTarget, public engine::DragHandler {
 public:
  enum class BadgeType {
    Undefined,
    PveStory,
    Tutorial,
    DailyChallenge,
    GlobalEvent,
    PveStoryline,
    CustomEvents
  };

  FIELDS(MapBadgeBase, dotPrototype, storyDotHolder, selectedFrameImage, selectors, attentionMarker, button,
         icon, isSetDisabledColorForFrameAvailable, allowInput)
  ACTIONS(OnClick)
  Ref<MapDot> dotPrototype;
  Ref<Object> storyDotHolder;
  Ref<Graphic> selectedFrameImage;
  std::vector<Ref<Object>> selectors;  // only shown while it is selected
  Ref<Object> attentionMarker;
  Ref<Button> button;
  Ref<Image> icon;
  bool isSetDisabledColorForFrameAvailable = true;  // the frame loses its colour when the badge is left
  bool allowInput = true;

  virtual BadgeType Type() const = 0;
  virtual engine::Color IconColor() const {
    return icon->color;
  }  // and of a selected badge's frame and title
  virtual std::vector<Ref<Text>> TitleTexts() const = 0;

  // What a lock says: how much reputation opens it, or that only the reward is left to be collected.
  // A panel has room for the way to a reward that waits.
  static std::string UnlockHint(int reputation, bool onPanel = false);

  void OnClick();
  engine::Routine
  Touch();  // as if a finger had done it, in the next frame: then the map stands where it begins
  // The same for a player who comes from a race of this badge, which may be gone.
  static void FollowRedirect(std::string_view redirect, MapBadgeBase* badge);
  void Interactable(bool interactable);
  void ToggleSelectedVisuals(bool selected);
  void SetScale(float scale);  // the point on the map stays where it is

  // The map slides with the finger, so a drag that begins on a badge also ends on it. It is no tap.
  void OnBeginDrag(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent&) override {}
  void OnEndDrag(engine::PointerEvent&) override {}

 protected:
  virtual void OnClick_Impl() {}  // besides what a touch of any badge does
  virtual void CreateDots() { CreateDot(true); }
  virtual void SetAttentionMarker() { ShowMarker(false); }

  // To be called whenever a badge has been filled.
  void Initialize_Shared();
  MapDot& CreateDot(bool isCompleted);
  void ShowMarker(bool shown) { attentionMarker->SetActive(shown); }
};
ENUM_NAMES(MapBadgeBase::BadgeType, Undefined, PveStory, Tutorial, DailyChallenge, GlobalEvent, PveStoryline,
           CustomEvents)

}  // namespace game
