/*
 * Declares the calendar page and the card of one of its days. The page copies the row and item
 * prototypes into its content, and hands each card its zero-based day and reward. A card keeps
 * that reward by pointer and reads it again on a click, so the reward data must outlive the card.
 */
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/data/rewards/reward_track.h"
#include "game/ui/page.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// A day of the calendar.
class LoyaltyTrackUiItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(LoyaltyTrackUiItem, dayText, tierText, backgroundImage, amountText, locked, collected,
         collectAmountText, highlight, collectButton, collectHighlight, singleRewardImage, boxRewardImage,
         unlockImage, unlockRawImage, unlockWebImage)
  ACTIONS(OnClick_Collect)
  Ref<Text> dayText, tierText, amountText, collectAmountText;  // the tier is a box's
  Ref<Image> backgroundImage, singleRewardImage, boxRewardImage, unlockImage;
  Ref<RawImage> unlockRawImage;  // of clothes
  Ref<WebImage> unlockWebImage;
  Ref<Object> locked, collected, highlight, collectButton, collectHighlight;

  void SetContent(int dayIndex, const CustomRewardTrackItemData& reward);
  void OnClick_Collect();
  void OnFrame() override;

 private:
  void SetVisuals();
  void SetTitle(const std::string& title, engine::Color color, bool canCollect);
  void ShowClothing();

  int index = 0;
  // Not owned. Null until SetContent, which is why a click checks it first; SetVisuals doesn't
  // check and needs it set.
  const CustomRewardTrackItemData* item = nullptr;  // of the tables
  // True while a clothing picture waits for streaming to end; OnFrame clears it.
  bool pollStreaming = false;
};

// "LOYALTY_TRACK": a present for each day, three to a row.
class LoyaltyTrackPopUp : public Page {
 public:
  // A wide day counts as this many and so fills a row alone.
  static constexpr int REWARD_ITEMS_PER_ROW = 3;
  FIELDS_OF(LoyaltyTrackPopUp, Page, trackNameText, daysToGo, daysToGoAmountText, daysToGoText,
            headerWebImage, scrollRect, content, rowPrototype, itemPrototype, headerImageLayoutElement)
  Ref<Text> trackNameText, daysToGoAmountText, daysToGoText;
  Ref<Object> daysToGo;  // the sign with both
  Ref<WebImage> headerWebImage;
  Ref<ScrollRect> scrollRect;
  Ref<Object> content, rowPrototype, itemPrototype;
  Ref<LayoutElement> headerImageLayoutElement;

  void OnCreated() override;
  void Populate(const CustomRewardTrackData& track, const LoyaltyTrackState& state);

 private:
  void SetDaysToGo(int length, const LoyaltyTrackState& state);
  // Replaces the old rows. trackIndex counts from zero, and the row with that day is scrolled into
  // view.
  void CreateItems(const std::vector<CustomRewardTrackItemData>& items, int trackIndex);
};

}  // namespace game
