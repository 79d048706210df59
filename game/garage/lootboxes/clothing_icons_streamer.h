#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/read_ahead.h"
#include "engine/core/routine.h"
#include "engine/render/pictures/texture.h"
#include "game/data/rewards/reward_track.h"
#include "game/data/riders/clothing_data.h"

namespace game {

// The pictures of clothes. They are in memory only while a screen shows them: ask for a set, wait until
// IsStreaming() is false, and take them one by one. One stands in each scene that shows clothes.
class ClothingIconsStreamer : public Only<ClothingIconsStreamer> {
 public:
  FIELDS(ClothingIconsStreamer)
  static std::string IconPath(std::string_view iconId) {
    return "models/Streamable/Rider/Icons/" + std::string(iconId);
  }

  static bool IsStreaming() { return instance_ && instance_->isStreaming_; }
  static bool IsStreamed(const ClothingData* item);
  static std::shared_ptr<engine::Texture> FindStreamedResource(const ClothingData* item);
  static void StreamContent(const std::vector<const ClothingData*>& clothes, ClothingData::Gender gender);
  static void UnloadStreamedAssets();
  // Those that a reward track is going to show.
  template <class Items>
  static void CheckStreamableContent(const Items& items) {
    std::vector<const RewardTrackItemBase*> rewards;
    for (const RewardTrackItemBase& item : items) rewards.push_back(&item);
    StreamRewards(rewards);
  }
  // For tests of newly drawn clothes. Nothing calls it.
  static bool Test_ClothingIconAssetExists(std::string_view iconId);

  void OnLateFrame() override;

 private:
  struct StreamRequest {
    const ClothingData* clothingData = nullptr;
    std::string path;
    engine::Reading resourceRequest;
  };
  static void StreamRewards(const std::vector<const RewardTrackItemBase*>& rewards);
  engine::Routine task_Discard(std::vector<StreamRequest> requests);
  bool Awaits(std::string_view path) const;

  std::vector<StreamRequest> streamRequests_;
  std::map<std::string, std::shared_ptr<engine::Texture>> streamedAssets_;  // by the item's id
  bool isStreaming_ = false;
};

}  // namespace game
