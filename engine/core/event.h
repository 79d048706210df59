#pragma once

#include <functional>
#include <vector>

#include "engine/core/component.h"

namespace engine {

// A list of listeners. A listener belongs to a component and is forgotten with it; listeners may add and
// remove listeners while they are being called.
template <class... Arguments>
class Event {
 public:
  using Function = std::function<void(Arguments...)>;

  void Add(Component& owner, Function function) { Put({Ref<Component>(owner), true, std::move(function)}); }
  // For listeners that live as long as the program.
  void Add(Function function) { Put({{}, false, std::move(function)}); }
  void Remove(Component& owner) {
    for (Listener& listener : listeners_)
      if (listener.owned && listener.owner == &owner) listener.function = nullptr;
    ForgetTheDead();
  }
  void Clear() {
    for (Listener& listener : listeners_) listener.function = nullptr;
    ForgetTheDead();
  }

  void operator()(Arguments... arguments) {
    size_t count = listeners_.size();
    Calling calling(*this);
    for (size_t i = 0; i < count; ++i) {
      if (!Alive(listeners_[i])) continue;
      Function function = listeners_[i].function;  // the list may grow meanwhile
      function(arguments...);
    }
  }

 private:
  struct Listener {
    Ref<Component> owner;
    bool owned;
    Function function;
  };
  // Who left during a call is forgotten after it, also when a listener threw.
  struct Calling {
    explicit Calling(Event& called) : event(called) { ++event.depth_; }
    ~Calling() {
      --event.depth_;
      event.ForgetTheDead();
    }
    Event& event;
  };
  static bool Alive(const Listener& listener) {
    return listener.function && (!listener.owned || listener.owner);
  }
  void Put(Listener listener) {
    // An event that nobody raises stays short too.
    if (listeners_.size() == listeners_.capacity()) ForgetTheDead();
    listeners_.push_back(std::move(listener));
  }
  void ForgetTheDead() {
    if (depth_ == 0) std::erase_if(listeners_, [](const Listener& listener) { return !Alive(listener); });
  }

  std::vector<Listener> listeners_;
  int depth_ = 0;
};

}  // namespace engine
