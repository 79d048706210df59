#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/type.h"

// What the consent popups show. All texts are keys, also the links.
namespace game {

struct SDKInfo {
  FIELDS(SDKInfo, name, description, url)
  std::string name, description, url;
};

// One group of outside services, or a page that only explains.
struct ContentDefinition {
  FIELDS(ContentDefinition, id, title, description, tabString, icon, hasToggle, isToggleable, isSelected,
         sdkInfos)
  std::string id;
  std::string title, description, tabString;
  std::string icon;
  bool hasToggle = false;
  bool isToggleable = false;  // the player may change it
  bool isSelected = false;
  std::vector<SDKInfo> sdkInfos;
};

struct PrivacyQueryParameters {
  FIELDS(PrivacyQueryParameters, bodyString, acceptString, denyString, cookieSettingsString)
  std::string bodyString, acceptString, denyString, cookieSettingsString;
};

struct PrivacyPreferencesParameters {
  FIELDS(PrivacyPreferencesParameters, titleString, acceptChoicesString, acceptAllString, seeSdksString)
  std::string titleString, acceptChoicesString, acceptAllString, seeSdksString;
};

struct ConsentManagementParameters {
  FIELDS(ConsentManagementParameters, privacyQueryParameters, privacyPreferencesParameters,
         contentDefinitions)
  PrivacyQueryParameters privacyQueryParameters;
  PrivacyPreferencesParameters privacyPreferencesParameters;
  std::vector<ContentDefinition> contentDefinitions;
};

using ConsentChoices = OrderedMap<std::string, bool>;  // by the group's id
using ConsentLocalizer = std::function<std::string(const std::string& key)>;

}  // namespace game
