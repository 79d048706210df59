#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/garage/lootboxes/lootbox_card_data.h"

namespace game {

// One of the things that a box has brought.
class LootboxSummaryItem : public engine::Component {
 public:
  FIELDS(LootboxSummaryItem, rawImage_Default, rawImage_NarrowAspect, amountLabel, conversionLabel,
         lockObject)
  Ref<RawImage> rawImage_Default, rawImage_NarrowAspect;
  Ref<Text> amountLabel;
  Ref<Object> conversionLabel, lockObject;

  void SetContent(const LootboxCardData& card, bool locked, bool isConversion);
};

// All that a box has brought, in one row or two. What was turned into money is added up.
class LootboxSummary : public engine::Component {
 public:
  struct SummaryListEntry {
    LootboxCardData cardData;
    bool locked = false;  // tokens for a bike that the player hasn't got
    bool isConversion = false;
  };
  FIELDS(LootboxSummary, rowTransform1, rowTransform2, itemPrototype, summaryScrollRect)
  Ref<Object> rowTransform1, rowTransform2, itemPrototype;
  Ref<ScrollRect> summaryScrollRect;

  static std::vector<SummaryListEntry> CreateSummaryList(const std::vector<LootboxCardData>& cards);
  void Populate(const std::vector<LootboxCardData>& cards);
  void ScrollToBeginning();
};

}  // namespace game
