#pragma once

#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/events/hosted/selection_set.h"
#include "game/garage/bikes/bike_selection_item.h"
#include "game/widgets/controls/show_tooltip_widget.h"
#include "game/widgets/pictures/track_widgets.h"

// What the options of the form for hosting an event look like.
namespace game {

// A biome or a rule for bikes: a picture, and the text "PREFIX_VALUE".
class NamedOptionInitializer : public engine::Component, public IInitializable {
 public:
  struct Look {
    FIELDS(Look, value, sprite)
    std::string value, sprite;
  };
  FIELDS(NamedOptionInitializer, image, text, prefix, looks)
  Ref<Image> image;
  Ref<Text> text;
  std::string prefix;
  std::vector<Look> looks;
  void Initialize(const SelectionValue& value) override;
};

// Explains a rule for bikes, by the tooltip that stands beside it.
class TooltipTextInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(TooltipTextInitializer, tooltip)
  Ref<ShowTooltipWidget> tooltip;
  void Initialize(const SelectionValue& value) override;
};

class LevelButtonInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(LevelButtonInitializer, levelDetails)
  Ref<TrackNameAndImageWidget> levelDetails;
  void Initialize(const SelectionValue& value) override;
};

class PrizeValueInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(PrizeValueInitializer, image, text, lowValueSprite, mediumValueSprite, highValueSprite)
  Ref<Image> image;
  Ref<Text> text;
  std::string lowValueSprite, mediumValueSprite, highValueSprite;  // up to 100, below 1000, and from there on
  void Initialize(const SelectionValue& value) override;
};

class DurationInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(DurationInitializer, text)
  Ref<Text> text;
  void Initialize(const SelectionValue& value) override;
};

// A tier as a Roman number in its colour. Also stands alone, where an event asks for that tier.
class BikeTierInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(BikeTierInitializer, badge, tierText, nameText)
  Ref<Graphic> badge;
  Ref<Text> tierText, nameText;
  void Initialize(const SelectionValue& value) override;
};

// A bike of the player's. With `lent` it shows the levels that everybody will ride it with.
class BikeSelectionItemInitializer : public engine::Component, public IInitializable {
 public:
  FIELDS(BikeSelectionItemInitializer, bikeSelectionItem, lent)
  Ref<BikeSelectionItem> bikeSelectionItem;
  bool lent = false;
  void Initialize(const SelectionValue& value) override;
};

}  // namespace game
