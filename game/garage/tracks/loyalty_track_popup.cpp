/*
 * Builds the loyalty calendar and draws its days. Filling the page sets the header and the days to
 * go, checks for streamable clothing pictures, then rebuilds the rows of cards. Each card picks a
 * picture source and one of three states, collectable, claimed or locked, from its reward. A
 * clothing picture that is still streaming is awaited frame by frame, and a click on a collectable
 * day goes to the controller.
 */
#include "game/garage/tracks/loyalty_track_popup.h"

#include "engine/ui/layout.h"
#include "engine/ui/theme.h"
#include "engine/ui/ui.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/clothing_icons_streamer.h"
#include "game/garage/tracks/loyalty_track_controller.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(LoyaltyTrackUiItem);
COMPONENT(LoyaltyTrackPopUp);

using Goal = RewardTrackItemBase::GoalType;

// ---------------------------------------------------------------- a day

void LoyaltyTrackUiItem::SetContent(int dayIndex, const CustomRewardTrackItemData& reward) {
  index = dayIndex;
  item = &reward;
  if (dayText) dayText->text = LocalizationHelper::Format("DAY_WITH_NUMBER", {std::to_string(index + 1)});
  SetVisuals();
}

void LoyaltyTrackUiItem::OnClick_Collect() {
  if (item && item->CanCollect()) LoyaltyTrackController::ClaimReward(index, *item);
}

void LoyaltyTrackUiItem::SetVisuals() {
  auto show = [](const auto& part, bool shown) {
    if (part) part->object().SetActive(shown);
  };
  auto picture = [&show](const Ref<Image>& image, const std::string& sprite) {
    show(image, true);
    if (image) image->sprite = sprite;
  };
  // All five start hidden, because the branches below switch a picture on but don't hide the
  // others.
  show(singleRewardImage, false);
  show(boxRewardImage, false);
  show(unlockImage, false);
  show(unlockRawImage, false);
  show(unlockWebImage, false);

  const bool isBox = item->IsLootbox();
  show(tierText, isBox);
  if (tierText)
    tierText->text = LocalizationHelper::Format("LOOTBOX_TIER", {std::to_string(item->lootboxTier)});

  std::string title = item->LocalizedTitle();
  Color color = item->Color();
  const LootboxVisualDefinition* look = DataManager::LootboxVisualDefinitionDatabase().Find(item->type);
  // The order matters: a custom box that needs a download is caught before the plain box branch,
  // and so gets its web picture and own colour. A plain box without a look gets an empty sprite
  // and an all-zero colour.
  if (item->IsCurrency()) {
    picture(singleRewardImage, item->Sprite());
    title = item->parameter;
  } else if (item->NeedsDownloadedResource()) {
    show(unlockWebImage, true);
    if (unlockWebImage) unlockWebImage->DownloadImage(item->CustomImageUrl());
    if (item->Goal() == Goal::LootboxCustom) color = item->CustomColor();
  } else if (isBox) {
    picture(boxRewardImage, look ? look->sprite : "");
    color = look ? look->color : Color{0, 0, 0, 0};
  } else if (item->NeedsStreamedResource()) {
    // If streaming is still going on, OnFrame shows the clothes later; otherwise they can be
    // looked up now.
    pollStreaming = ClothingIconsStreamer::IsStreaming();
    if (!pollStreaming) ShowClothing();
  } else {
    picture(unlockImage, item->Sprite());
  }
  if (backgroundImage) backgroundImage->color = color;

  const bool canCollect = item->CanCollect(), claimed = item->AlreadyClaimed();
  // Comes after the picture branches so that it replaces whichever title they chose.
  if (claimed) title = LocalizationHelper::Find("SHOP_COLLECTED");
  for (const Ref<Object>& part : {collectButton, collectHighlight, highlight})
    if (part) part->SetActive(canCollect);
  if (collected) collected->SetActive(claimed);
  if (locked) locked->SetActive(!canCollect && !claimed);
  SetTitle(title, claimed ? Theme::ColorOf("GOOD") : color, canCollect);
}

void LoyaltyTrackUiItem::SetTitle(const std::string& title, Color color, bool canCollect) {
  for (const Ref<Text>& label : {amountText, collectAmountText}) {
    if (!label) continue;
    // Shows one of the two labels. On a collectable day collectAmountText compares true with true
    // and appears, while amountText compares false with true and is hidden; on other days it is
    // the other way round.
    label->object().SetActive((label == collectAmountText) == canCollect);
    label->text = title;
    label->color = color;
  }
}

void LoyaltyTrackUiItem::OnFrame() {
  if (!pollStreaming || ClothingIconsStreamer::IsStreaming()) return;
  // Cleared before the lookup, so a picture that can't be found isn't sought again on the next
  // frame.
  pollStreaming = false;
  ShowClothing();
}

void LoyaltyTrackUiItem::ShowClothing() {
  std::shared_ptr<Texture> icon =
      ClothingIconsStreamer::FindStreamedResource(ClothingData::Find(item->parameter));
  if (!icon || !unlockRawImage) return;
  unlockRawImage->object().SetActive(true);
  unlockRawImage->Show(icon);
}

// ---------------------------------------------------------------- the page

void LoyaltyTrackPopUp::OnCreated() {
  if (rowPrototype) rowPrototype->SetActive(false);
  if (itemPrototype) itemPrototype->SetActive(false);
}

void LoyaltyTrackPopUp::Populate(const CustomRewardTrackData& track, const LoyaltyTrackState& state) {
  if (trackNameText) trackNameText->text = LocalizationHelper::Find(track.id);
  if (headerImageLayoutElement) headerImageLayoutElement->preferredHeight = float(track.imageHeight);
  if (headerWebImage && !track.imageUrl.empty()) headerWebImage->DownloadImage(track.imageUrl);
  SetDaysToGo(static_cast<int>(track.rewardTrack.size()), state);
  // Must come before the cards, because a clothing card asks for the streaming state as it is
  // built.
  ClothingIconsStreamer::CheckStreamableContent(track.rewardTrack);
  CreateItems(track.rewardTrack, state.trackIndex);
}

void LoyaltyTrackPopUp::SetDaysToGo(int length, const LoyaltyTrackState& state) {
  // Today isn't counted: with seven days and trackIndex 4, 7 - 4 - 1 leaves 2. On the last day the
  // result is 0, and the whole line is hidden.
  int days = length - state.trackIndex - 1;
  if (daysToGo) daysToGo->SetActive(days != 0);
  if (daysToGoText) {
    daysToGoText->text = LocalizationHelper::Find(days == 1 ? "DAY_TO_GO" : "DAYS_TO_GO_PLURAL");
    daysToGoText->object().SetActive(days != 0);
  }
  if (!daysToGoAmountText) return;
  daysToGoAmountText->text = std::to_string(days);
  daysToGoAmountText->object().SetActive(days != 0);
}

void LoyaltyTrackPopUp::CreateItems(const std::vector<CustomRewardTrackItemData>& items, int trackIndex) {
  if (!content || !rowPrototype || !itemPrototype) return;
  content->DestroyChildren();
  Object *row = nullptr, *today = nullptr;
  int inRow = 0;
  for (size_t day = 0; day < items.size(); ++day) {
    const bool wide = items[day].WideItem();
    // A wide day breaks the row even when there is room, and sets the count to 3, so the next day
    // starts a new row too. Two plain days, a wide one and a plain one give rows of two, one and
    // one.
    if (inRow % REWARD_ITEMS_PER_ROW == 0 || wide) {
      row = &AddCopy(*rowPrototype, *content);
      inRow = 0;
    }
    if (auto* layout = row->Find<HorizontalLayout>(); layout && wide) {
      layout->expand = true;
      layout->padding.left = layout->padding.right = 40;
    }
    inRow = wide ? REWARD_ITEMS_PER_ROW : inRow + 1;
    Object& card = AddCopy(*itemPrototype, *row, "Day" + std::to_string(day + 1));
    if (auto* view = card.Find<LoyaltyTrackUiItem>()) view->SetContent(static_cast<int>(day), items[day]);
    if (static_cast<int>(day) == trackIndex) today = row;
  }
  // Without a day at trackIndex there is no row to scroll to.
  if (today && scrollRect) ScrollRectExtension::FocusToNewChild(*scrollRect, today);
}

}  // namespace game
