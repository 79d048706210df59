#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/core/log.h"

namespace engine {

// Listeners that have an interface, each in the list once. They may come, go and be destroyed while they are
// being called, and one that throws doesn't stop the others. For functions there is an Event.
template <class Listener>
class Listeners {
 public:
  void Add(Listener* listener) {
    if (listener && !Has(listener)) listeners_.push_back(listener);
  }
  void Remove(const Listener* listener) { std::erase(listeners_, listener); }
  bool Has(const Listener* listener) const {
    return std::ranges::find(listeners_, listener) != listeners_.end();
  }

  void Tell(auto call) const {
    for (Listener* listener : std::vector(listeners_)) {
      if (!Has(listener)) continue;
      try {
        call(*listener);
      } catch (const std::exception& error) {
        Log::Error("Listeners", "one has failed: " + std::string(error.what()));
      }
    }
  }

 private:
  std::vector<Listener*> listeners_;
};

}  // namespace engine
