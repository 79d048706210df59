/*
 * Opens the one SDL window, keeps its size and turns SDL events into touches, keys and text for
 * InputState. At the start of a frame OnFrameBegin empties SDL's queue through Handle and only
 * then calls BeginFrame, so what has just arrived is dealt out in the same frame. The window
 * pointer, size and safe area are shared between WindowSystem, which updates them from events, and
 * the static Screen functions, which read them. A null window means headless mode: the size then
 * comes from the options or from Screen::Resize, and input only from what is injected.
 */
#include "engine/input/screen.h"

#include <SDL.h>

#include <stdexcept>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/input/handheld.h"
#include "engine/input/input_state.h"

namespace engine {
namespace {

// Used when the options leave the width at 0; their height is then ignored too.
constexpr int kUsualWidth = 480, kUsualHeight = 854;

SDL_Window* window = nullptr;
int width = kUsualWidth, height = kUsualHeight;
Rect safeArea;

// SDL counts from the top, the game from the bottom; pixels are touched in their middle.
Vec2 FromWindow(int x, int y) {
  // With a height of 854 the top row, y = 0, becomes 853.5 and the bottom row, y = 853, becomes
  // 0.5. It uses the current height, so a resize must be handled before the positions that follow
  // it.
  return {static_cast<float>(x) + 0.5f, static_cast<float>(height - y) - 0.5f};
}

// The editing keys. C, X and V count only together with Ctrl or the GUI key; alone they give None,
// since plain letters arrive as SDL_TEXTINPUT instead.
Key KeyOf(const SDL_Keysym& key) {
  bool command = (key.mod & (KMOD_CTRL | KMOD_GUI)) != 0;
  switch (key.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_c:
      return command ? Key::Copy : Key::None;
    case SDLK_x:
      return command ? Key::Cut : Key::None;
    case SDLK_v:
      return command ? Key::Paste : Key::None;
    default:
      return Key::None;
  }
}

// Keys whose being held counts, besides what they type.
Key HeldKeyOf(SDL_Keycode key) {
  switch (key) {
    case SDLK_LSHIFT:
      return Key::LeftShift;
    case SDLK_RSHIFT:
      return Key::RightShift;
    case SDLK_LCTRL:
      return Key::LeftControl;
    case SDLK_RCTRL:
      return Key::RightControl;
    case SDLK_LALT:
      return Key::LeftAlt;
    case SDLK_RALT:
      return Key::RightAlt;
    case SDLK_a:
      return Key::A;
    case SDLK_c:
      return Key::C;
    case SDLK_d:
      return Key::D;
    case SDLK_e:
      return Key::E;
    case SDLK_q:
      return Key::Q;
    case SDLK_r:
      return Key::R;
    case SDLK_s:
      return Key::S;
    case SDLK_v:
      return Key::V;
    case SDLK_w:
      return Key::W;
    case SDLK_z:
      return Key::Z;
    default:
      return Key::None;
  }
}

// Opens the window and turns its events into touches, keys and news for the app.
class WindowSystem : public System {
 public:
  WindowSystem() {
    const EngineOptions& options = Engine::Get().options();
    // Drops whatever an earlier run left behind, such as held keys or news not yet dealt out.
    InputState::Get() = {};
    bool suits = options.width == 0;  // whatever screen there is
    width = suits ? kUsualWidth : options.width;
    height = suits ? kUsualHeight : options.height;
    // Leaves before SDL is touched, so the window stays null and the destructor has nothing to
    // undo.
    if (options.headless) return;
    // Has to be set before SDL_InitSubSystem, which picks the driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");  // the renderer draws into an X window, under Wayland too
    // SDL would otherwise make mouse events of fingers and finger events of the mouse, and one
    // press would arrive as two touches.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
      throw std::runtime_error(std::string("no window can be opened (") + SDL_GetError() +
                               "); --headless needs none");
    window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                         SDL_WINDOW_RESIZABLE | (suits && isHandheld_ ? SDL_WINDOW_MAXIMIZED : 0));
    if (!window) throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    SDL_SetWindowMinimumSize(window, 240, 320);
    // The window manager may grant another size than the one asked for, so it is read back before
    // FindSafeArea works with it.
    SDL_GetWindowSize(window, &width, &height);
    FindSafeArea();
    // On desktops SDL switches text input on together with video. Off again, so that letters come
    // as text only once it has been started on purpose.
    SDL_StopTextInput();
  }

  ~WindowSystem() override {
    if (!window) return;
    SDL_DestroyWindow(window);
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  void OnFrameBegin() override {
    if (window) {
      SDL_Event event;
      while (SDL_PollEvent(&event)) Handle(event);
    }
    // Runs without a window too, or injected input would never be dealt out in headless mode.
    InputState::Get().BeginFrame(Time::unscaledDelta);
  }

 private:
  void Handle(const SDL_Event& event) {
    InputState& input = InputState::Get();
    switch (event.type) {
      case SDL_QUIT:
        Engine::Get().Quit();
        break;
      case SDL_WINDOWEVENT:
        HandleWindow(event.window);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        HandleButton(event.button);
        break;
      case SDL_MOUSEMOTION:
        input.mousePosition = FromWindow(event.motion.x, event.motion.y);
        // Added up, since several motions can arrive between two frames: xrel 3 and then 5 make 8.
        // SDL's y grows downwards, hence the minus.
        input.nextMouseMovement +=
            Vec2{static_cast<float>(event.motion.xrel), -static_cast<float>(event.motion.yrel)};
        // Moving the mouse is a touch only while the left button is held; otherwise only the
        // position and movement change.
        if (event.motion.state & SDL_BUTTON_LMASK)
          input.Push(Touch::kMouse, TouchPhase::Moved, input.mousePosition);
        break;
      case SDL_MOUSEWHEEL:
        input.nextWheel += event.wheel.preciseY;
        break;
      case SDL_FINGERDOWN:
        HandleFinger(event.tfinger, TouchPhase::Began);
        break;
      case SDL_FINGERMOTION:
        HandleFinger(event.tfinger, TouchPhase::Moved);
        break;
      case SDL_FINGERUP:
        HandleFinger(event.tfinger, TouchPhase::Ended);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        HandleKey(event.key);
        break;
      case SDL_TEXTINPUT:
        input.PushText(event.text.text);
        break;
      default:
        break;
    }
  }

  // Where there is a phone shell, the focus decides about pausing: losing it pauses, gaining it
  // resumes, and being restored does not. Elsewhere losing the focus lets the game run on, and
  // only minimizing pauses it until the window is restored or maximized.
  void HandleWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
      case SDL_WINDOWEVENT_SIZE_CHANGED:
        // Comes after a resize by a person as well as after SDL_SetWindowSize, so this is where
        // Screen::Resize takes effect. It falls through because the safe area depends on both size
        // and place.
        width = event.data1;
        height = event.data2;
        [[fallthrough]];
      case SDL_WINDOWEVENT_MOVED:
        FindSafeArea();
        break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        // The releases may go to another window now, so touches and buttons are let go here;
        // otherwise they would stay down.
        InputState::Get().CancelTouches();
        InputState::Get().mouseButtons.fill(false);
        Engine::Get().SetFocus(false);
        if (phoneShell_) Engine::Get().SetPaused(true);
        break;
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        if (phoneShell_) Engine::Get().SetPaused(false);
        Engine::Get().SetFocus(true);
        break;
      case SDL_WINDOWEVENT_MINIMIZED:
        Engine::Get().SetPaused(true);
        break;
      case SDL_WINDOWEVENT_RESTORED:
      case SDL_WINDOWEVENT_MAXIMIZED:
        if (!phoneShell_) Engine::Get().SetPaused(false);
        break;
      default:
        break;
    }
  }

  // Only the left button also makes a touch; the right and middle ones just set their state.
  void HandleButton(const SDL_MouseButtonEvent& event) {
    InputState& input = InputState::Get();
    bool down = event.type == SDL_MOUSEBUTTONDOWN;
    input.mousePosition = FromWindow(event.x, event.y);
    if (event.button == SDL_BUTTON_LEFT) {
      // The mouse stays ours while the button is down, so that letting go outside the window is noticed.
      SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);
      input.mouseButtons[0] = down;
      input.Push(Touch::kMouse, down ? TouchPhase::Began : TouchPhase::Ended, input.mousePosition);
    }
    if (event.button == SDL_BUTTON_RIGHT) input.mouseButtons[1] = down;
    if (event.button == SDL_BUTTON_MIDDLE) input.mouseButtons[2] = down;
  }

  void HandleFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    // SDL gives fingers as fractions of the window from its top left corner. In 480 x 854, (0.5,
    // 0.25) becomes (240, 640.5).
    Vec2 position{event.x * static_cast<float>(width), (1 - event.y) * static_cast<float>(height)};
    // Keeping 31 bits makes the id zero or positive, so that a finger can't be taken for kMouse
    // (-1) or kSpaceBar (-2).
    InputState::Get().Push(static_cast<int>(event.fingerId & 0x7fffffff), phase, position);
  }

  void HandleKey(const SDL_KeyboardEvent& event) {
    InputState& input = InputState::Get();
    bool down = event.type == SDL_KEYDOWN;
    if (event.keysym.sym == SDLK_SPACE) {
      // Repeats would begin the touch again and again. While text is wanted only the press is
      // dropped: the release still passes, so that a touch begun before the editing can end.
      if (event.repeat || (down && input.textWanted)) return;
      // In 480 x 854 this is (240, 213.5).
      Vec2 place{static_cast<float>(width) * 0.5f, static_cast<float>(height) * 0.25f};
      input.Push(Touch::kSpaceBar, down ? TouchPhase::Began : TouchPhase::Ended, place);
      return;
    }
    // One stroke can count twice: Ctrl+C pushes Key::C as held and then Key::Copy for editing.
    // Unlike those of the space bar, repeats are passed on.
    if (Key held = HeldKeyOf(event.keysym.sym); held != Key::None) input.PushKey(held, down);
    Key key = KeyOf(event.keysym);
    if (key != Key::None) input.PushKey(key, down);
  }

  // A window over the whole of a phone's screen also lies below its bars and its camera.
  void FindSafeArea() {
    // The whole area stands if this is no handheld, if SDL can't tell the usable bounds or if the
    // window lies entirely outside them.
    safeArea = {0, 0, static_cast<float>(width), static_cast<float>(height)};
    SDL_Rect place{0, 0, width, height}, usable, seen;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    if (!isHandheld_ || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &usable) != 0 ||
        !SDL_IntersectRect(&place, &usable, &seen))
      return;
    // From the screen to the window, with y turned round. A 480 x 854 window at (0, 0) on a screen
    // usable from y = 40 for 794 pixels gives {0, 20, 480, 794}: 20 pixels are left free below and
    // 40 above.
    safeArea = {static_cast<float>(seen.x - place.x), static_cast<float>(place.y + place.h - seen.y - seen.h),
                static_cast<float>(seen.w), static_cast<float>(seen.h)};
  }

  // Asked once, before the constructor's body runs, which needs isHandheld_ for the window's flags
  // and for FindSafeArea.
  const bool isHandheld_ = Handheld::IsOne(), phoneShell_ = Handheld::HasPhoneShell();
};
SYSTEM(0, WindowSystem);

}  // namespace

int Screen::Width() { return width; }
int Screen::Height() { return height; }
Rect Screen::SafeArea() {
  return window ? safeArea : Rect{0, 0, static_cast<float>(width), static_cast<float>(height)};
}
void Screen::Raise() {
  if (!window) return;
  // Raising only changes the order of windows, so a minimized one has to be restored first.
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  SDL_RaiseWindow(window);
}

SDL_Window* Screen::Window() { return window; }

// With a window this is only a request: width and height follow when SDL reports the new size to
// HandleWindow. Without one no such event comes, so they are set at once.
void Screen::Resize(int newWidth, int newHeight) {
  if (window) {
    SDL_SetWindowSize(window, newWidth, newHeight);
  } else {
    width = newWidth;
    height = newHeight;
  }
}

}  // namespace engine
