#pragma once

#include <array>
#include <deque>

#include "engine/input/input.h"

namespace engine {

// What stands behind Input: raw news from the window or from tests, dealt out frame by frame.
class InputState {
 public:
  static InputState& Get();

  void Push(int id, TouchPhase phase, Vec2 position) { news_.push_back({id, phase, position}); }
  void PushKey(Key key, bool down);
  void PushText(std::string text) { nextTyping_.push_back({std::move(text)}); }
  void CancelTouches();
  void BeginFrame(float realDelta);

  std::vector<Touch> touches;
  std::vector<Typed> typing;
  std::array<bool, static_cast<size_t>(Key::Count)> keyDown{}, keyWentDown{};
  std::array<bool, 3> mouseButtons{};
  float wheel = 0, nextWheel = 0;
  Vec2 mousePosition, mouseMovement, nextMouseMovement;
  bool textWanted = false;
  Rect textArea;
  std::string clipboard;  // when there is no window

 private:
  struct News {
    int id;
    TouchPhase phase;
    Vec2 position;
  };
  void DealTouches(float realDelta);
  // False when the touch has changed already in this frame and must wait for the next.
  bool Deal(const News& news);

  std::deque<News> news_;
  std::vector<Typed> nextTyping_;
  std::vector<std::pair<Key, bool>> nextKeys_;
};

}  // namespace engine
