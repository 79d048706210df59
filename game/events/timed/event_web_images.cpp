#include "game/events/timed/event_web_images.h"

#include <algorithm>

#include "game/data/goals/event_rules.h"

namespace game {

COMPONENT(EventCompetitionSplashView);

bool ShowEventImage(const Ref<WebImage>& image, const std::string& url) {
  if (!image) return false;
  image->object().SetActive(!url.empty());
  if (!url.empty()) image->DownloadImage(url);
  return !url.empty();
}

bool HiddenOrDownloaded(const Ref<WebImage>& image) {
  return !image || !image->object().activeSelf() || image->DownloadCompleted();
}

void EventCompetitionSplashView::BeginDownload(const EventData& eventData) {
  const EventUIDefinitionData::CommonUIData& look = LookOf(eventData).common;
  for (const Ref<WebImage>& logo : logos) ShowEventImage(logo, look.logoImageUrl);
  ShowEventImage(sponsor, look.footerImageUrl);
  ShowEventImage(splash, look.splashImageUrl);
  ShowEventImage(bike, look.splashImageDetailsUrl);
}

bool EventCompetitionSplashView::AllDownloaded() const {
  return std::ranges::all_of(logos, HiddenOrDownloaded) && HiddenOrDownloaded(sponsor) &&
         HiddenOrDownloaded(splash) && HiddenOrDownloaded(bike);
}

}  // namespace game
