#pragma once

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "game/ui/page.h"

namespace game {

struct RewardTrackItemBase;
class RepTrackPage;

// One reward of the track: waiting to be collected, collected, or still ahead.
class RepTrackItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(RepTrackItem, scoreLimit, description, icon, collectButton, checkmark, activeBackground)
  ACTIONS(OnClick_Collect)
  engine::Ref<engine::Text> scoreLimit, description;
  engine::Ref<engine::Image> icon, activeBackground;
  engine::Ref<engine::Object> collectButton, checkmark;

  void SetContent(const RewardTrackItemBase& item, RepTrackPage& page);
  void Refresh();
  void OnClick_Collect();

 private:
  const RewardTrackItemBase* item_ = nullptr;  // of the tables, which stay while the menu stands
  engine::Ref<RepTrackPage> page_;
};

// All rewards that the player's reputation brings, from the first race on.
class RepTrackPage : public Page {
 public:
  FIELDS_OF(RepTrackPage, Page, scroller, itemPrototype, amountText)
  engine::Ref<engine::ScrollRect> scroller;
  engine::Ref<engine::Object> itemPrototype;
  engine::Ref<engine::Text> amountText;

  void OnStart() override;
  void Show() override;
  void Claim(const RewardTrackItemBase& item);

 private:
  void Populate();
  void Refresh();
  void ShowReward(const RewardTrackItemBase& item);
  std::vector<engine::Ref<RepTrackItem>> rows_;
};

}  // namespace game
