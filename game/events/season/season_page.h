#pragma once

#include "engine/core/routine.h"
#include "engine/ui/text.h"
#include "game/events/season/season_tabs.h"
#include "game/ui/page.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

struct SeasonData;

// The season's picture, name and story, and the time that it has left.
class SeasonViewHeader : public engine::Component {
 public:
  FIELDS(SeasonViewHeader, seasonNumber, seasonTitle, seasonStory, expiryView, headerImage)
  Ref<Text> seasonNumber, seasonTitle, seasonStory;
  Ref<TimerView> expiryView;
  Ref<WebImage> headerImage;

  void SetContent(const SeasonData& season);
};

// "SEASON": missions for the day, and the rewards that their points bring.
class SeasonPage : public Page {
 public:
  FIELDS_OF(SeasonPage, Page, header, seasonTabs)
  Ref<SeasonViewHeader> header;
  Ref<SeasonTabs> seasonTabs;

  void Show() override;
  void PreparePage() override { RefreshContent(); }
  void RefreshContent();

 private:
  engine::Routine task_Show();
  engine::Routine task_Tutorial();
  engine::Routine showing_;
};

}  // namespace game
