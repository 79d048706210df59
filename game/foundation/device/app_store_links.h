#pragma once

#include <string>

#include "engine/core/build_settings.h"
#include "platform/browser.h"

namespace game {

// The game's page in the store.
struct AppStoreLinks {
  static const std::string& AppStoreURL() { return engine::BuildSettings::Get("storeAddress"); }
  // Its address is the build's own, so it may have the store's scheme, which no link in a text may.
  static void OpenAppStore() {
    if (!AppStoreURL().empty()) platform::Browser::launch(AppStoreURL());
  }
};

}  // namespace game
