#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/garage/bikes/bike_performance_bar.h"  // names the statistics
#include "game/ui/page.h"

namespace game {

// "OVERLAY_MENTOR_SUMMARY": what all mentors together give to every bike, of what they could.
class MentorSummaryPage : public Page {
 public:
  struct StatBlock {
    FIELDS(StatBlock, statId, slider, amount, total)
    BikeStats::Stat statId = BikeStats::Stat::Undefined;
    Ref<Slider> slider;
    Ref<Text> amount, total;
  };
  FIELDS_OF(MentorSummaryPage, Page, statsBlocks, slider, powerAmountText, totalPowerText)
  std::vector<StatBlock> statsBlocks;
  Ref<Slider> slider;
  Ref<Text> powerAmountText, totalPowerText;

  // "120" and "/800", with the bar between them; also for the mentors' tab.
  static void ShowShare(int reached, int possible, engine::Slider& slider, engine::Text& amount,
                        engine::Text& total);

  void Show() override;
};

}  // namespace game
