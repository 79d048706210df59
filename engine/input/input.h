#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// A finger on the screen, the left mouse button, or the space bar.
struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position;        // window pixels, y up
  Vec2 movement;        // since the last frame
  float deltaTime = 0;  // real seconds since the touch last changed

  static constexpr int kMouse = -1;
  static constexpr int kSpaceBar = -2;  // touches the middle of the lower half

  bool IsDown() const { return phase != TouchPhase::Ended && phase != TouchPhase::Canceled; }
};

enum class Key {
  None,
  Back,
  Enter,
  Backspace,
  Delete,
  Tab,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Copy,
  Cut,
  Paste,
  // Only held, never typed: for developers' cameras.
  LeftShift,
  RightShift,
  LeftControl,
  RightControl,
  LeftAlt,
  RightAlt,
  A,
  C,
  D,
  E,
  Q,
  R,
  S,
  V,
  W,
  Z,
  Count
};

// What was typed, in order: a piece of text or an editing key.
struct Typed {
  std::string text;
  Key key = Key::None;
};

// What people did with their fingers, mouse and keys since the last frame. The same during the whole frame.
class Input {
 public:
  // Every touch that is down, and once more in the frame in which it ends. A tap shorter than a frame is
  // spread over two, so that nobody misses it.
  static const std::vector<Touch>& Touches();

  // The back key of phones, Escape elsewhere.
  static bool BackWentDown() { return WentDown(Key::Back); }
  static bool WentDown(Key key);
  static bool IsDown(Key key);

  // Of a desktop's mouse, for developer cameras and zooming: notches of the wheel (up is positive), movement
  // in pixels (y up), buttons 0 left, 1 right, 2 middle.
  static float Wheel();
  static Vec2 MousePosition();
  static Vec2 MouseMovement();
  static bool MouseButton(int button);

  // While an input field is being edited, letters arrive as text and the space bar is no touch. The area, in
  // window pixels, tells a phone what its keyboard must not cover.
  static void BeginText(Rect area);
  static void EndText();
  static const std::vector<Typed>& Typing();
  static std::string Clipboard();
  static void SetClipboard(std::string_view text);

  // For tests and demonstrations: arrive in the next frame as if a person had done it.
  static void InjectTouch(int id, TouchPhase phase, Vec2 position);
  static void InjectKey(Key key, bool down = true);
  static void InjectText(std::string_view text);
  static void InjectWheel(float notches);
  // Lets go of every touch as "canceled", as when the window loses the focus.
  static void CancelTouches();
};

}  // namespace engine
