/*
 * Gathers input as it comes and hands it out once a frame, so that all readers in a frame see the
 * same touches, keys, typed text and wheel. Pushed and injected events wait in queues until
 * BeginFrame turns them into the current state, which the static methods of Input read. Touch news
 * may be held back for further frames, so that no phase of a short touch is lost.
 */
#include "engine/input/input.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/input/input_state.h"
#include "engine/input/screen.h"

namespace engine {

InputState& InputState::Get() {
  static InputState state;
  return state;
}

void InputState::PushKey(Key key, bool down) {
  nextKeys_.push_back({key, down});
  // Keys up to Paste in the enum also count as typing. A repeated press adds another entry here,
  // while BeginFrame reports only the first as WentDown.
  if (down && key <= Key::Paste) nextTyping_.push_back({"", key});
}

void InputState::CancelTouches() {
  std::vector<News> open;
  for (const Touch& touch : touches)
    if (touch.IsDown()) open.push_back({touch.id, TouchPhase::Canceled, touch.position});
  // Touches whose beginning nobody has seen yet just vanish.
  news_.assign(open.begin(), open.end());
}

void InputState::BeginFrame(float realDelta) {
  DealTouches(realDelta);

  keyWentDown.fill(false);
  for (auto [key, down] : nextKeys_) {
    auto index = static_cast<size_t>(key);
    // A key pressed and released between two frames still shows: WentDown is true while IsDown is
    // already false.
    if (down && !keyDown[index]) keyWentDown[index] = true;
    keyDown[index] = down;
  }
  nextKeys_.clear();
  typing = std::exchange(nextTyping_, {});
  wheel = std::exchange(nextWheel, 0.0f);
  mouseMovement = std::exchange(nextMouseMovement, {});
}

void InputState::DealTouches(float realDelta) {
  // Ended and canceled touches stay for one frame so that readers can see them, and go here.
  std::erase_if(touches, [](const Touch& touch) { return !touch.IsDown(); });
  for (Touch& touch : touches) {
    // Counts the time since the last change: at 0.02 s a frame, a touch that moves again after two
    // still frames reports 0.06. The old phase is needed, so this comes before its reset.
    touch.deltaTime = touch.phase == TouchPhase::Stationary ? touch.deltaTime + realDelta : realDelta;
    touch.phase = TouchPhase::Stationary;
    touch.movement = {};
  }
  std::deque<News> later;
  for (const News& news : news_) {
    // Once one piece of news waits, later news of the same touch waits behind it, while other
    // touches go on. Of Began, Moved and Ended arriving together, Began shows in this frame; the
    // next takes the other two and shows Ended with the whole movement.
    bool waits =
        std::any_of(later.begin(), later.end(), [&](const News& other) { return other.id == news.id; });
    if (waits || !Deal(news)) later.push_back(news);
  }
  news_ = std::move(later);
}

bool InputState::Deal(const News& news) {
  auto found =
      std::find_if(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.id == news.id; });
  if (news.phase == TouchPhase::Began) {
    if (found != touches.end())
      return found->IsDown();  // a second beginning of a touch that is down says nothing
    touches.push_back({news.id, TouchPhase::Began, news.position});
    return true;
  }
  // News of an unknown touch counts as dealt with, or it would stay queued for good.
  if (found == touches.end()) return true;
  if (found->phase == TouchPhase::Began || !found->IsDown()) return false;
  found->movement += news.position - found->position;
  found->position = news.position;
  // A move to the same place leaves a still touch Stationary, so its deltaTime keeps growing.
  if (news.phase != TouchPhase::Moved || found->movement != Vec2{}) found->phase = news.phase;
  return true;
}

const std::vector<Touch>& Input::Touches() { return InputState::Get().touches; }

bool Input::WentDown(Key key) { return InputState::Get().keyWentDown[static_cast<size_t>(key)]; }
bool Input::IsDown(Key key) { return InputState::Get().keyDown[static_cast<size_t>(key)]; }
float Input::Wheel() { return InputState::Get().wheel; }
Vec2 Input::MousePosition() { return InputState::Get().mousePosition; }
Vec2 Input::MouseMovement() { return InputState::Get().mouseMovement; }

bool Input::MouseButton(int button) {
  return button >= 0 && button < 3 && InputState::Get().mouseButtons[static_cast<size_t>(button)];
}

void Input::BeginText(Rect area) {
  InputState::Get().textWanted = true;
  InputState::Get().textArea = area;
  if (!Screen::Window()) return;
  // SDL counts from the top, areas from the bottom: with a height of 1000 and a Top() of 150, y
  // becomes 850.
  SDL_Rect rect{static_cast<int>(area.x), static_cast<int>(static_cast<float>(Screen::Height()) - area.Top()),
                static_cast<int>(area.width), static_cast<int>(area.height)};
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
}

void Input::EndText() {
  InputState::Get().textWanted = false;
  if (Screen::Window()) SDL_StopTextInput();
}

const std::vector<Typed>& Input::Typing() { return InputState::Get().typing; }

std::string Input::Clipboard() {
  if (!Screen::Window()) return InputState::Get().clipboard;
  char* text = SDL_GetClipboardText();
  std::string result = text ? text : "";
  // SDL hands over the memory, so the text is copied first and then freed.
  SDL_free(text);
  return result;
}

void Input::SetClipboard(std::string_view text) {
  InputState::Get().clipboard = text;
  if (Screen::Window()) SDL_SetClipboardText(std::string(text).c_str());
}

void Input::InjectTouch(int id, TouchPhase phase, Vec2 position) {
  InputState::Get().Push(id, phase, position);
}
void Input::InjectKey(Key key, bool down) { InputState::Get().PushKey(key, down); }
void Input::InjectText(std::string_view text) { InputState::Get().PushText(std::string(text)); }
void Input::InjectWheel(float notches) { InputState::Get().nextWheel += notches; }
void Input::CancelTouches() { InputState::Get().CancelTouches(); }

}  // namespace engine
