#pragma once

// The services around events, shop and teams have nothing to fetch yet: they are ready at once, and empty.
namespace game {

struct EventService {
  static inline bool EventDataReady = true;
};
struct CustomEventsService {
  static inline bool CustomEventDataReady = true;
};
struct ChallengeService {
  static inline bool DataReady = true;
};
struct SeasonService {
  static inline bool SeasonDataReady = true;
};
struct StoryService {
  static inline bool StorylinesDataReady = true;
};
struct TeamsService {
  static inline bool FullTeamsQueried = true;
};
struct PurchasesService {
  static inline bool Initialized = true;
};

}  // namespace game
