#pragma once

#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

// The player's reputation, how far the next reward of its track is, and what it will be.
class PlayerReputationObserver : public ObserverBase {
 public:
  FIELDS(PlayerReputationObserver, amountText, slider, rewardBadge, rewardImage, clothesImage, cashImage,
         goldImage, tokenCurrencyImage, noRewardAvailable, progressBar, nextRewardLabel, activeElements,
         repView)
  engine::Ref<engine::Text> amountText;
  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::Object> rewardBadge;  // the frame around the reward's picture
  engine::Ref<engine::Image> rewardImage, clothesImage, cashImage, goldImage, tokenCurrencyImage;
  engine::Ref<engine::Object> noRewardAvailable, progressBar;
  engine::Ref<engine::Text> nextRewardLabel;
  std::vector<engine::Ref<engine::Object>> activeElements;  // shown while a reward waits to be collected
  engine::Ref<CurrencyView> repView;

  engine::Routine task_Refresh() override;

 private:
  void UpdateReward(int reputation);
};

}  // namespace game
