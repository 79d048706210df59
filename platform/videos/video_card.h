#pragma once

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace platform {

// The screen that stands in for a rewarded video: a little ride, a line of encouragement and a countdown.
class VideoCard : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(VideoCard, seconds, ring, countdown, slogans)
  ACTIONS(OnClick_Close)
  float seconds = 5;
  engine::Ref<engine::Image> ring;  // empties
  engine::Ref<engine::Text> countdown;
  engine::Ref<engine::Object> slogans;  // its children take turns

  bool Watched() const { return played_ >= seconds; }
  bool Dismissed() const { return dismissed_; }
  void OnClick_Close() { dismissed_ = true; }

  void OnCreated() override { Show(); }
  void OnFrame() override;

 private:
  void Show();
  float played_ = 0;
  bool dismissed_ = false;
};

}  // namespace platform
