#pragma once

#include <optional>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/events/timed/event_web_images.h"

namespace game {

struct LootboxVisualDefinition;

// Something that was won, with its amount: for the pages that hand out an event's prizes.
class EventRewardItem : public engine::Component {
 public:
  FIELDS(EventRewardItem, titleText, amountText, rewardImage)
  Ref<Text> titleText, amountText;
  Ref<Image> rewardImage;
  void SetContent(const std::string& title, int amount, const std::string& sprite,
                  std::optional<engine::Color> rewardColor = {});
};

// A box that was won.
class EventRewardLootbox : public engine::Component {
 public:
  FIELDS(EventRewardLootbox, header, lootboxImage)
  Ref<Text> header;
  Ref<Image> lootboxImage;
  void SetContent(const LootboxVisualDefinition& lootbox);
};

// A glance at what the event's vouchers can win.
class EventPrizePreviewWidget : public engine::Component, public IEventWebImageCollection {
 public:
  FIELDS(EventPrizePreviewWidget, label, image)
  Ref<Text> label;
  Ref<WebImage> image;
  void BeginDownload(const EventData& eventData) override;
  bool AllDownloaded() const override;
};

}  // namespace game
