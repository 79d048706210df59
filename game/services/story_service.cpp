/*
 * Loads the storylines, keeps them by id and points DataContext at the acts of the one the player
 * is in. That pointer leads into storylinesData_, so Take clears it before rebuilding the data and
 * has FollowPlayer set it again at the end. FollowPlayer is also needed whenever the player's
 * current storyline changes.
 */
#include "game/services/story_service.h"

#include <stdexcept>

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/foundation/flags.h"

namespace game {

SERVICE(19, StoryService);

StoryService::~StoryService() {
  if (Instance() == this) DataContext::Current().storyline = nullptr;
}

bool StoryService::StorylinesDataReady() {
  // With the feature off it counts as ready, so nobody waits for data that isn't fetched.
  return !Flags::IsFlagEnabled(Flags::Storylines) || (Instance() && Instance()->storylinesDataReady_);
}

Routine StoryService::Async_GetStorylines(RunsOn) {
  if (!Instance()) co_return;
  Instance()->storylinesDataReady_ = false;
  auto take = [](StorylinesData& answer) { Instance()->Take(std::move(answer.storylines)); };
  co_await Succeeded(Get<StorylinesData>(Url("/api/storyline"), NetworkErrorCodes::StorylineData, take));
}

void StoryService::Take(std::vector<StorylineData> storylines) {
  DataContext::Current().storyline = nullptr;
  storylinesData_ = {};
  for (StorylineData& storyline : storylines) {
    // Throws before the data is marked as ready, so a doubled id leaves StorylinesDataReady false.
    if (storylinesData_.Contains(storyline.id))
      throw std::runtime_error("two storylines '" + storyline.id + "'");
    NumberActs(storyline.acts);
    // The key is read before the assignment empties the storyline, since std::move by itself moves
    // nothing.
    storylinesData_[storyline.id] = std::move(storyline);
  }
  storylinesDataReady_ = true;
  FollowPlayer();
}

const StorylineData* StoryService::GetStory(std::string_view storylineId) {
  return Instance() ? Instance()->storylinesData_.Find(storylineId) : nullptr;
}

const StorylineData* StoryService::CurrentStorylineData() {
  const PlayerData* player = DataContext::Current().player;
  return player ? GetStory(player->storyline.currentStoryline) : nullptr;
}

void StoryService::FollowPlayer() {
  const PlayerData* player = DataContext::Current().player;
  StorylineData* own =
      player && Instance() ? Instance()->storylinesData_.Find(player->storyline.currentStoryline) : nullptr;
  // Null without a player, or when his storyline isn't among those loaded.
  DataContext::Current().storyline = own ? &own->acts : nullptr;
}

}  // namespace game
