/*
 * Opens the season page and fills it. Show starts a coroutine that first fetches the season if its
 * missions have expired, and opens the page only if there is season data afterwards. PreparePage
 * leads to RefreshContent, which fills the header, activates the current tab again and, at the
 * right point of the player's progress, starts the tutorial a frame later.
 */
#include "game/events/season/season_page.h"

#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/find.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/season_service.h"

namespace game {

COMPONENT(SeasonViewHeader);
COMPONENT(SeasonPage);

void SeasonViewHeader::SetContent(const SeasonData& season) {
  seasonNumber->text = LocalizationHelper::Format("SEASON_NUMBER", {std::to_string(season.number)});
  seasonTitle->text = season.LocalizedName();
  seasonStory->text = LocalizationHelper::Find(season.seasonName + "_STORY");
  expiryView->SetTime(season.endsAt);
  if (!season.mainImageURL.empty()) headerImage->DownloadImage(season.mainImageURL);
}

void SeasonPage::Show() {
  // While an earlier Show still waits for its fetch, another call does nothing, so requests and
  // openings don't pile up.
  if (showing_.Done()) showing_ = task_Show();
}

// The missions of a day that is over are replaced before the page is seen.
Routine SeasonPage::task_Show() {
  if (SeasonService::MissionsExpired()) {
    BusyScope busy;
    co_await SeasonService::Async_GetSeason(*this);
  }
  // Asked after the fetch, since that may have left no season data; the page then stays closed.
  if (SeasonService::HasSeasonData()) Page::Show();
}

void SeasonPage::RefreshContent() {
  PlayerData* player = DataContext::Current().player;
  if (!player || !SeasonService::HasSeasonData()) return;
  if (const Alert* news = FindById(player->alerts, ALERT_TYPE_NEW_SEASON_MISSIONS))
    PlayerDataService::SendClearAlert(Alert(*news));
  header->SetContent(*SeasonService::SeasonData());
  seasonTabs->ActivateTab(seasonTabs->CurrentTab());
  if (player->FtueProgress() == FTUEProgress::PersonalSeasonIntro) task_Tutorial();
}

Routine SeasonPage::task_Tutorial() {
  co_await NextFrame();
  Upstairs<TutorialCalls>().LaunchPersonalSeasonPopupTutorial();
}

}  // namespace game
