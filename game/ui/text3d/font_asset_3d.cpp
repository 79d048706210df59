/*
 * Finds the letter font of a language and turns its list of glyphs into a map from character to
 * mesh. A font is shared as long as somebody holds it, and is read and matched with its models
 * again after the last holder has let go. Soft edges are left out of the loading and are added
 * letter by letter on demand.
 */
#include "game/ui/text3d/font_asset_3d.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/read_json.h"
#include "engine/render/meshes/model.h"
#include "engine/text/unicode.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/text3d/letter_edges.h"

namespace game {

namespace {

template <class Record>
Record Read(const std::string& name) {
  return ReadJson<Record>("models/Letters/" + name + ".json");
}

const FontAsset3DManager::FontAsset3DItem* FindLanguage(SystemLanguage lang) {
  // Read once and kept for the whole run, so the pointer returned below stays valid.
  static const auto manager = Read<FontAsset3DManager>("languages");
  auto found = std::ranges::find(manager.fontAssets, Language::Serialize(lang),
                                 &FontAsset3DManager::FontAsset3DItem::lang);
  return found == manager.fontAssets.end() ? nullptr : &*found;
}

}  // namespace

const Mesh& FontAsset3D::CharItem::WithSoftEdges() const {
  // Kept in the shared font, so all texts that use this font build the edges of a letter only
  // once.
  if (!soft) soft = game::WithSoftEdges(*mesh);
  return *soft;
}

void FontAsset3D::UpdateFont() {
  std::map<std::string, CharItem> modelled;
  // When two models have a node of the same name, the later one in sourceModels wins. Only the
  // first mesh of a node is used.
  for (const std::string& path : sourceModels)
    if (std::shared_ptr<const Model> model = Model::Load(path))
      for (const Model::Node& node : model->nodes)
        if (!node.meshes.empty())
          modelled[node.name] = {node.meshes[0], node.rotation, node.scale, kerning.Get(node.name)};

  // The assignment drops what an earlier call found. The space is put in with no mesh, so it is
  // there even if the glyphs do not list it.
  characters = {{U' ', {}}};
  for (std::string_view rest = glyphs; !rest.empty();) {
    char32_t code = NextCharacter(rest);
    std::string letter;
    AppendUtf8(letter, code);
    if (modelled.contains(letter)) {
      characters[code] = modelled[letter];
    } else if (code != U' ') {
      Log::Warning("FontAsset3D", "Char '" + letter + "' not found");
    }
  }
}

std::string FontAsset3D::GetCurrentCharacters() const {
  std::string letters;
  for (const auto& [code, item] : characters) AppendUtf8(letters, code);
  return letters;
}

SystemLanguage FontAsset3DManager::CurrentLanguage() {
  const LocalizationDatabase* texts = LocalizationHelper::database;
  return texts && Language::IsSupported(texts->language()) ? texts->language() : Language::DefaultLanguage;
}

std::shared_ptr<const FontAsset3D> FontAsset3DManager::GetFontAsset(SystemLanguage lang) {
  const FontAsset3DItem* item = FindLanguage(lang);
  if (!item) return nullptr;
  // Weak pointers let a font go with its last text; the local shared pointer keeps a new one alive
  // until it is returned.
  static std::map<std::string, std::weak_ptr<FontAsset3D>> inUse;
  std::shared_ptr<FontAsset3D> font = inUse[item->fontAsset].lock();
  if (font) return font;
  inUse[item->fontAsset] = font = std::make_shared<FontAsset3D>(Read<FontAsset3D>(item->fontAsset));
  font->UpdateFont();
  return font;
}

}  // namespace game
