#include "game/devtools/trackbuilder/level_recipe.h"

#include <algorithm>

#include "engine/core/resources.h"
#include "game/devtools/trackbuilder/xml_fields.h"

namespace game {
namespace {

int LineAt(const std::string& text, std::ptrdiff_t offset) {
  return 1 +
         static_cast<int>(std::count(text.begin(), text.begin() + std::max<std::ptrdiff_t>(0, offset), '\n'));
}

}  // namespace

LevelRecipe ReadRecipe(const std::filesystem::path& file, std::vector<LevelProblem>& problems) {
  LevelRecipe recipe;
  std::optional<std::string> text = ReadFile(file);
  if (!text) {
    problems.push_back({0, -1, "can't be read"});
    return recipe;
  }
  pugi::xml_document document;
  if (pugi::xml_parse_result result = document.load_buffer(text->data(), text->size()); !result) {
    problems.push_back({LineAt(*text, result.offset), -1, result.description()});
    return recipe;
  }
  pugi::xml_node root = document.child("level");
  if (!root) {
    problems.push_back({1, -1, "the outermost element must be <level>"});
    return recipe;
  }
  ReadFields(root, LineAt(*text, root.offset_debug()), recipe, problems);
  recipe.id = file.stem().string();
  for (const pugi::xml_node& element : root.children()) {
    if (element.type() != pugi::node_element) continue;
    LevelPiece piece;
    piece.kind = element.name();
    piece.line = LineAt(*text, element.offset_debug());
    ReadFields(element, piece.line, piece, problems);
    recipe.pieces.push_back(piece);
  }
  return recipe;
}

}  // namespace game
