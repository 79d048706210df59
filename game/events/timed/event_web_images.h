#pragma once

#include <vector>

#include "game/data/goals/event_data.h"
#include "game/services/event_service.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// A view whose pictures come from the event's data. The page waits for them before it shows itself.
class IEventWebImageCollection {
 public:
  virtual void BeginDownload(const EventData& eventData) = 0;
  virtual bool AllDownloaded() const = 0;  // those that failed count too

 protected:
  virtual ~IEventWebImageCollection() = default;
};

bool HiddenOrDownloaded(const Ref<WebImage>& image);

// The pictures behind the race that is on: the track or the prize, the bike, and who pays for it.
class EventCompetitionSplashView : public engine::Component, public IEventWebImageCollection {
 public:
  FIELDS(EventCompetitionSplashView, eventContext, logos, splash, bike, sponsor)
  EventService::EventContext eventContext = EventService::EventContext::Primary;  // nothing reads it
  std::vector<Ref<WebImage>> logos;
  Ref<WebImage> splash, bike, sponsor;

  void BeginDownload(const EventData& eventData) override;
  bool AllDownloaded() const override;
};

}  // namespace game
