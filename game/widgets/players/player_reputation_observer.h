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
  Ref<Text> amountText;
  Ref<Slider> slider;
  Ref<Object> rewardBadge;  // the frame around the reward's picture
  Ref<Image> rewardImage, clothesImage, cashImage, goldImage, tokenCurrencyImage;
  Ref<Object> noRewardAvailable, progressBar;
  Ref<Text> nextRewardLabel;
  std::vector<Ref<Object>> activeElements;  // shown while a reward waits to be collected
  Ref<CurrencyView> repView;

  engine::Routine task_Refresh() override;

 private:
  void UpdateReward(int reputation);
};

}  // namespace game
