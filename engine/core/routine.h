#pragma once

#include <coroutine>
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/component.h"

// Long work as a C++20 coroutine that belongs to a component:
//
//   Routine Door::Open() {
//     co_await Seconds(0.5f);
//     while (angle < 90) { angle += 90 * Time::delta; co_await NextFrame(); }
//   }
//   door.Open();                      // runs at once up to its first wait, then by itself
//   Routine opening = door.Open();    // keep the handle to ask Done() or to Stop() it
//   co_await door.Open();             // inside another routine: until it has ended
//
// The routine dies with its component, and when the component's object is deactivated. Classes that are no
// components name the one that runs their routines by a method `Component& RoutineHost()`. Static functions
// take the component as their first parameter.
//
// g++ 12 needs some care: never co_await inside the condition of if, while or switch; name lambdas with
// captures, aggregates and braced lists on the line before; pass arguments by value.
namespace engine {

// Thrown in a routine, or by the predicate that it waits for, when its work can't be done and whoever must
// know has been told. It ends the routine without a line in the log, and is thrown anew in each routine that
// awaits it: nobody goes on as if the work were done, and every scope is left in order. Who can go on catches
// it.
struct Abandoned {};

// What a routine waits for.
struct Wait {
  enum class Kind { Frame, EndOfFrame, PhysicsStep, Seconds, RealSeconds, Until, Ended };
  Kind kind = Kind::Frame;
  float seconds = 0;
  std::function<bool()> predicate;
  struct RoutineState* routine = nullptr;
};

inline Wait NextFrame() { return {Wait::Kind::Frame}; }
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame}; }
inline Wait PhysicsStep() { return {Wait::Kind::PhysicsStep}; }
inline Wait Seconds(float scaled) { return {Wait::Kind::Seconds, scaled}; }
inline Wait RealSeconds(float real) { return {Wait::Kind::RealSeconds, real}; }
// Until the predicate holds, asked at once and then each frame, or `limit` real seconds have passed, not
// counting those in which the device slept. co_await gives true when it holds.
inline Wait Until(std::function<bool()> predicate, float limit = 1e30f) {
  return {Wait::Kind::Until, limit, std::move(predicate)};
}

// Shared between the coroutine, its handles and the scheduler.
struct RoutineState {
  std::coroutine_handle<> handle;
  Component* owner = nullptr;
  Wait wait;
  double until = 0;       // scaled or real time at which the wait ends
  int64_t waitFrame = 0;  // the frame in which the wait began
  std::vector<RoutineState*> waiters;
  int references = 1;  // the coroutine itself counts
  bool running = true;
  bool done = false;
  bool stopping = false;
  bool result = true;          // of the last wait
  bool abandoned = false;      // it has ended so
  bool waitAbandoned = false;  // what it waited for has

  void Begin(Component& component);
  void Suspend(Wait&& next);
  bool Ready(const Wait& next);  // there is nothing to wait for
  void Resume();
  bool Holds(const std::function<bool()>& predicate);  // also when it gives up
  bool EndWait();
  void Stop();
  void Finish();  // lets go of the owner and wakes the waiting routines
  void Retain() { ++references; }
  void Release();
  void Failed();  // called inside a catch block
};

namespace detail {
template <class Self>
Component& HostOf(Self& self) {
  if constexpr (std::is_base_of_v<Component, Self>) {
    return self;
  } else {
    return self.RoutineHost();
  }
}
}  // namespace detail

class Routine {
 public:
  struct promise_type {
    RoutineState* state = new RoutineState;

    template <class Self, class... Arguments>
    explicit promise_type(Self& self, Arguments&...) {
      state->Begin(detail::HostOf(self));
    }
    template <class Closure, class... Arguments>
    requires(std::is_class_v<Closure>&& std::is_empty_v<Closure>)
        promise_type(Closure&, Component& host, Arguments&...) {
      state->Begin(host);
    }
    ~promise_type() { state->Release(); }

    Routine get_return_object() {
      state->handle = std::coroutine_handle<promise_type>::from_promise(*this);
      return Routine(state);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
      state->Finish();
      return std::suspend_never{};
    }
    void return_void() {}
    void unhandled_exception() { state->Failed(); }

    struct Awaiter {
      RoutineState* state;
      Wait wait;
      bool await_ready() { return state->Ready(wait); }
      void await_suspend(std::coroutine_handle<>) { state->Suspend(std::move(wait)); }
      bool await_resume() { return state->EndWait(); }
    };
    Awaiter await_transform(Wait wait) { return {state, std::move(wait)}; }
    Awaiter await_transform(const Routine& routine) {
      return {state, Wait{Wait::Kind::Ended, 0, {}, routine.state_}};
    }
  };

  Routine() = default;
  Routine(const Routine& other) : Routine(other.state_) {}
  Routine(Routine&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
  Routine& operator=(Routine other) noexcept {
    std::swap(state_, other.state_);
    return *this;
  }
  ~Routine() {
    if (state_) state_->Release();
  }

  bool Running() const { return state_ && !state_->done; }
  bool Done() const { return !Running(); }
  bool WasAbandoned() const { return state_ && state_->abandoned; }
  void Stop() {
    if (state_) state_->Stop();
  }

 private:
  explicit Routine(RoutineState* state) : state_(state) {
    if (state_) state_->Retain();
  }
  RoutineState* state_ = nullptr;
};

}  // namespace engine
