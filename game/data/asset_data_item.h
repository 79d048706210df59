#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// One configuration table that the server offers: an entry of the list that a game fetches first.
struct AssetDataItem {
  FIELDS(AssetDataItem, type, jsonUrl, name, category, version)
  std::string type;     // "levels"; that of a text patch ends with its language
  std::string jsonUrl;  // where its JSON text lies
  std::string name;     // its file
  std::string category;
  std::string version;  // SHA-256 of the text
};

}  // namespace game
