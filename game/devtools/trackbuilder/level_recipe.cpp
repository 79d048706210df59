/*
 * Reads a level's XML into a LevelRecipe and collects mistakes with their lines instead of
 * stopping at the first. Only an unreadable file, broken XML or a wrong outermost element ends the
 * reading early. The root's attributes come first, because the weather check needs the landscape
 * they name. After that each child element becomes either properties or a piece, in the order of
 * the file.
 */
#include "game/devtools/trackbuilder/level_recipe.h"

#include <algorithm>

#include "engine/core/resources.h"
#include "game/devtools/trackbuilder/track_properties.h"
#include "game/devtools/trackbuilder/xml_fields.h"

namespace game {
namespace {

int LineAt(const std::string& text, std::ptrdiff_t offset) {
  return 1 +
         static_cast<int>(std::count(text.begin(), text.begin() + std::max<std::ptrdiff_t>(0, offset), '\n'));
}

// They are set when the track is made; here they only have to fit.
template <class Record>
void ReadProperties(const pugi::xml_node& element, const std::string& text, LevelRecipe& recipe,
                    std::vector<LevelProblem>& problems) {
  // Serves only to try the values out and is then dropped. The recipe keeps the attributes as
  // text, even those that don't fit.
  Record fits;
  ReadFields(element, LineAt(text, element.offset_debug()), fits, problems);
  for (const pugi::xml_attribute& attribute : element.attributes())
    recipe.properties.push_back(
        {attribute.name(), attribute.value(), std::is_same_v<Record, TrackProperties::Erosion>});
}

void CheckWeather(const LevelRecipe& recipe, int line, std::vector<LevelProblem>& problems) {
  if (recipe.weather.empty()) return;
  pugi::xml_document light;
  light.load_string(Resources::ReadText("race/light-" + recipe.landscape + ".xml").value_or("").c_str());
  std::string known;
  for (const pugi::xpath_node& settings : light.select_nodes("//weatherVariants/settings")) {
    const std::string name = settings.node().attribute("name").value();
    if (name == recipe.weather) return;
    // Collected for the message alone, as in "sun, rain".
    known += (known.empty() ? "" : ", ") + name;
  }
  problems.push_back({line, -1, "there is no weather \"" + recipe.weather + "\"; there is " + known});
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
  CheckWeather(recipe, LineAt(*text, root.offset_debug()), problems);
  // Set after the fields are read, from the file's name: dunes.xml gives "dunes". After an early
  // return it stays empty.
  recipe.id = file.stem().string();
  for (const pugi::xml_node& element : root.children()) {
    // Comments and loose text between the elements are children too.
    if (element.type() != pugi::node_element) continue;
    if (std::string_view(element.name()) == "properties") {
      ReadProperties<TrackProperties>(element, *text, recipe, problems);
      for (const pugi::xml_node& erosion : element.children("erosion"))
        ReadProperties<TrackProperties::Erosion>(erosion, *text, recipe, problems);
      continue;
    }
    LevelPiece piece;
    // Any other element name is accepted here as a kind of piece.
    piece.kind = element.name();
    piece.line = LineAt(*text, element.offset_debug());
    ReadFields(element, piece.line, piece, problems);
    recipe.pieces.push_back(piece);
  }
  return recipe;
}

}  // namespace game
