/*
 * Looks up the ids and keys that the client wrappers need in the build settings. Each getter ties
 * one C++ name to one setting name, so callers never spell the setting names themselves.
 */
#pragma once

#include "engine/core/build_settings.h"

namespace game {

// What the outside services know the game by; content/settings.json holds it.
struct AnalyticsAppKeys {
  static const std::string& LeanplumAppId() { return Get("engagementAppId"); }
  static const std::string& LeanplumAppKey() { return Get("engagementKey"); }
  static const std::string& LeanplumAppVersion() { return Get("version"); }
  static const std::string& AppsflyerDevKey() { return Get("firstAttributionKey"); }
  static const std::string& AppsflyerPackageName() { return Get("applicationId"); }
  static const std::string& AdjustAppToken() { return Get("secondAttributionToken"); }
  static const std::string& TrakkenLocalPropertyId() { return Get("localPropertyId"); }
  static const std::string& TrakkenGlobalPropertyId() { return Get("globalPropertyId"); }
  static const std::string& VideoAppKey() { return Get("videoAppKey"); }

 private:
  // The one way into the settings for the getters above. A setting that is renamed there has to be
  // renamed in its getter too, since the compiler can't notice a mismatch between the texts.
  static const std::string& Get(std::string_view name) { return engine::BuildSettings::Get(name); }
};

}  // namespace game
