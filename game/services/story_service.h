#pragma once

#include <string>
#include <string_view>

#include "game/backend/requests/service_base.h"
#include "game/data/goals/story.h"

namespace game {

// The storylines: side stories with acts of their own, which the server hands out.
class StoryService : public Service<StoryService> {
 public:
  explicit StoryService(NetworkClient& client) : Service(client) {}
  ~StoryService() override;

  static Routine Async_GetStorylines(RunsOn);
  // Fetched, or switched off for this player.
  static bool StorylinesDataReady();
  static const StorylineData* GetStory(std::string_view storylineId);
  static const StorylineData* CurrentStorylineData();  // the player's own

  // Lets the player's record find the missions of the storyline that he is in; after it has changed.
  static void FollowPlayer();

 private:
  void Take(std::vector<StorylineData> storylines);

  engine::OrderedMap<std::string, StorylineData> storylinesData_;
  bool storylinesDataReady_ = false;
};

}  // namespace game
