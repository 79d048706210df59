#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/ordered_map.h"

namespace platform {

// Links that open the game: one given on the command line, and any that arrive while it runs.
class DeepLinks {
 public:
  struct Link {
    std::string address;
    engine::OrderedMap<std::string, std::string> query;  // decoded; keys exactly as written
  };
  static Link Parse(std::string_view address);
  // Kept until someone listens.
  static void Activate(std::string_view address);
  static void Listen(std::function<void(const Link&)> activated);
  // For those who only watch: each link, at the moment it arrives.
  static inline engine::Event<const Link&> linkActivated;
};

}  // namespace platform
