/*
 * Starts the downloads of an event's pictures and tells when none of them is still awaited.
 */
#include "game/events/timed/event_web_images.h"

#include <algorithm>

#include "game/data/goals/event_rules.h"

namespace game {

COMPONENT(EventCompetitionSplashView);

// A picture that is missing or switched off counts as done, as otherwise the wait for it would not
// end.
bool HiddenOrDownloaded(const Ref<WebImage>& image) {
  return !image || !image->object().activeSelf() || image->DownloadCompleted();
}

void EventCompetitionSplashView::BeginDownload(const EventData& eventData) {
  const EventUIDefinitionData::CommonUIData& look = LookOf(eventData).common;
  for (const Ref<WebImage>& logo : logos) ShowWebImage(logo, look.logoImageUrl);
  ShowWebImage(sponsor, look.footerImageUrl);
  ShowWebImage(splash, look.splashImageUrl);
  ShowWebImage(bike, look.splashImageDetailsUrl);
}

bool EventCompetitionSplashView::AllDownloaded() const {
  // An empty list of logos passes, as all_of is true for no elements.
  return std::ranges::all_of(logos, HiddenOrDownloaded) && HiddenOrDownloaded(sponsor) &&
         HiddenOrDownloaded(splash) && HiddenOrDownloaded(bike);
}

}  // namespace game
