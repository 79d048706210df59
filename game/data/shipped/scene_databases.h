#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/only.h"

// Small tables that stand in the scene which uses them. The first of its kind answers; without one, and for
// an unknown id, the answer is "".
namespace game {

// Which card shows which offer of the shop.
class ShopTemplateDatabase : public Only<ShopTemplateDatabase> {
 public:
  struct TemplateMap {
    FIELDS(TemplateMap, id, shopItem)
    std::string id;
    std::string shopItem;  // the card's template
  };
  FIELDS(ShopTemplateDatabase, templates)
  std::vector<TemplateMap> templates;

  static std::string FindTemplate(std::string_view prefabId);
};

class SeasonMissionIconDatabase : public Only<SeasonMissionIconDatabase> {
 public:
  struct Icon {
    FIELDS(Icon, id, sprite)
    std::string id, sprite;
  };
  FIELDS(SeasonMissionIconDatabase, icons)
  std::vector<Icon> icons;

  static std::string FindIcon(std::string_view iconId);
};

}  // namespace game
