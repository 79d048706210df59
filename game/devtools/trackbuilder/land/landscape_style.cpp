/*
 * Reads a landscape's look from its XML file and then checks that the materials, models and
 * grasses it names exist. Mistakes are collected in the caller's list and reading goes on, so one
 * run shows many of them; only a file that can't be loaded ends it early, with a style of
 * defaults.
 */
#include "game/devtools/trackbuilder/land/landscape_style.h"

#include <algorithm>
#include <set>

#include "engine/core/resources.h"
#include "engine/render/material.h"
#include "game/devtools/trackbuilder/shapes/scenery_shapes.h"
#include "game/devtools/trackbuilder/xml_fields.h"

namespace game {

LandscapeStyle ReadLandscape(const std::string& name, std::vector<LevelProblem>& problems) {
  LandscapeStyle style;
  std::optional<std::string> text = Resources::ReadText("levels/landscapes/" + name + ".xml");
  pugi::xml_document document;
  if (!text || !document.load_buffer(text->data(), text->size())) {
    problems.push_back({0, -1, "there is no landscape \"" + name + "\""});
    return style;
  }
  for (const std::string& material : {name + "Road", name + "Ground"})
    if (!Material::HasLook(material))
      problems.push_back({0, -1, "there is no material \"" + material + "\""});
  pugi::xml_node root = document.child("landscape");
  ReadFields(root, 0, style, problems);
  // Each element gets a new rule with the defaults of its struct, filled in where it stands in the
  // list.
  for (const pugi::xml_node& element : root.children("scenery"))
    ReadFields(element, 0, style.scenery.emplace_back(), problems);
  for (const pugi::xml_node& element : root.children("grass"))
    ReadFields(element, 0, style.grass.variants.emplace_back(), problems);
  for (const pugi::xml_node& element : root.children("fence"))
    ReadFields(element, 0, style.fences.emplace_back(), problems);
  for (const pugi::xml_node& element : root.children("skyline"))
    ReadFields(element, 0, style.skyline.emplace_back(), problems);

  // A set, so that a model named by several rules is looked up and reported once.
  std::set<std::string> models(style.spans.begin(), style.spans.end());
  // A rule with life alone has no model to look up. One with neither still goes in.
  for (const SceneryRule& rule : style.scenery)
    if (rule.life.empty() || !rule.model.empty()) models.insert(rule.model);
  for (const FenceRule& rule : style.fences) models.insert(rule.model);
  for (const std::string& model : models)
    if (MakeSceneryShapes(model).empty())
      problems.push_back({0, -1, name + ": nothing is called \"" + model + "\""});
  // Made once, ahead of the loop, as every grass is compared with the same list.
  auto loose = MakeLooseShapes();
  for (const GrassPatchSettings::GrassUnitConfig& kind : style.grass.variants)
    if (std::ranges::none_of(loose, [&](const auto& shape) { return shape.first == kind.unit; }))
      problems.push_back({0, -1, name + ": no grass is called \"" + kind.unit + "\""});
  return style;
}

}  // namespace game
