#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/render/meshes/mesh.h"
#include "game/data/language.h"

namespace game {

// Letters as meshes: part 0 is the face, part 1 the outline. Read from content/models/Letters/NAME.json.
struct FontAsset3D {
  struct CharItem {
    std::shared_ptr<engine::Mesh> mesh;  // none for the space
    engine::Quat rotation;
    engine::Vec3 scale{1, 1, 1};
    float kerning = 0;  // more room after it
    // With parts 2 and 3, the soft edges of the others. Made for the first text that has the letter.
    const engine::Mesh& WithSoftEdges() const;
    mutable std::shared_ptr<engine::Mesh> soft;
  };
  FIELDS(FontAsset3D, glyphs, sourceModels, fontHeight, fontDepth, fontOverrideKerning, kerning)
  std::string glyphs;                     // the first one is the space
  std::vector<std::string> sourceModels;  // with an object for each letter, named by it
  float fontHeight = 0.65f, fontDepth = 0.15f;
  float fontOverrideKerning = 0;  // more room after every letter
  engine::OrderedMap<std::string, float> kerning;

  // Looks the glyphs up in the models.
  void UpdateFont();
  const std::map<char32_t, CharItem>& GetCharacters() const { return characters; }
  std::string GetCurrentCharacters() const;  // those that were found; nothing calls it
  std::map<char32_t, CharItem> characters;
};

// Which letters each language is written in: content/models/Letters/languages.json.
struct FontAsset3DManager {
  struct FontAsset3DItem {
    FIELDS(FontAsset3DItem, lang, fontAsset)
    std::string lang;  // its code
    std::string fontAsset;
  };
  FIELDS(FontAsset3DManager, fontAssets)
  std::vector<FontAsset3DItem> fontAssets;

  static SystemLanguage CurrentLanguage();  // of the texts that are loaded
  static std::shared_ptr<const FontAsset3D> GetFontAsset(SystemLanguage lang);  // null when it has none
};

}  // namespace game
