#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/selectable.h"

namespace engine {
class Canvas;
}

namespace game {

class PopupHost;

// What lies behind a popup and keeps fingers from what it covers.
enum class BlockingType { NotBlocking, Shade, Opaque1, Opaque2, Opaque3 };
ENUM_NAMES(BlockingType, NotBlocking, Shade, Opaque1, Opaque2, Opaque3)

// A popup that is made when it is needed, by PopupHost::Show, and gone when it is closed.
class Popup : public engine::Component, public engine::ActionTarget {
 public:
  enum class State { Appearing, Idle, Disappearing };
  FIELDS(Popup, PopupBlockingType, CloseWithBackButton, OverrideAppearAnimName, OverrideDisappearAnimName)
  ACTIONS(Close)

  BlockingType PopupBlockingType = BlockingType::Shade;
  bool CloseWithBackButton = true;
  std::string OverrideAppearAnimName, OverrideDisappearAnimName;
  std::vector<std::function<void()>> OnClose;  // after it has gone

  PopupHost* host() const { return host_.Get(); }
  State PopupState() const { return state_; }  // only tests call it
  bool IsAppearing() const { return state_ == State::Appearing; }
  BlockingType GetPopupBlockingType() const { return PopupBlockingType; }  // nothing calls it
  engine::Canvas* Canvas() const;
  std::string AppearAnimName() const;
  std::string DisappearAnimName() const;

  // `content` is what the caller of Show gave along, for popups that know its type.
  virtual void Init(PopupHost& host, const std::any& content = {});
  virtual engine::Routine CoAppear();
  virtual void OnAppeared();
  virtual void OnDisappearing();
  virtual bool OnBackButtonPressed();  // false: the key is for the popup below
  virtual engine::Routine CoDisappear();
  virtual void OnDisappeared();
  virtual void Close();
  void OnDestroyed() override;

 private:
  friend class PopupHost;
  void EnableButtons(bool enabled);
  // The length in seconds; 0 when there is nothing to play.
  float PlayAnimatorAnimation(const std::string& name);

  Ref<PopupHost> host_;
  State state_ = State::Appearing;
  bool closed_ = false;
};

}  // namespace game
