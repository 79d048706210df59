/*
 * Loads the icons of a set of clothes in the background and keeps them as textures by item id.
 * StreamContent begins one read for each item, OnLateFrame collects the finished ones and makes
 * textures of them, and FindStreamedResource hands them out once the whole set is done. A new set
 * replaces the requests of the old one, whose reads task_Discard clears away.
 */
#include "game/garage/lootboxes/clothing_icons_streamer.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"

namespace game {

COMPONENT(ClothingIconsStreamer);

namespace {

// On any thread.
std::shared_ptr<Picture> ReadIcon(const std::string& path) {
  // Gives a picture and not a texture, which OnLateFrame makes later. A file that can't be loaded
  // gives null.
  std::optional<Picture> picture = Picture::Load(path);
  return picture ? std::make_shared<Picture>(std::move(*picture)) : nullptr;
}

}  // namespace

bool ClothingIconsStreamer::IsStreamed(const ClothingData* item) {
  return instance_ && item && instance_->streamedAssets_.contains(item->id);
}

std::shared_ptr<Texture> ClothingIconsStreamer::FindStreamedResource(const ClothingData* item) {
  // While the set is loading this is null for each item, even for one whose texture is ready.
  return !IsStreaming() && IsStreamed(item) ? instance_->streamedAssets_.at(item->id) : nullptr;
}

void ClothingIconsStreamer::StreamContent(const std::vector<const ClothingData*>& clothes,
                                          ClothingData::Gender gender) {
  if (!instance_) return;
  std::vector<StreamRequest> superseded = std::exchange(instance_->streamRequests_, {});
  for (const ClothingData* item : clothes) {
    // Clothes without a look for this gender have no icon to read.
    if (!item || !item->HasSetForGender(gender)) continue;
    std::string path = IconPath(item->ForGender(gender)->icon);
    Reading reading = ReadAhead::Begin(ReadIcon, path);
    instance_->streamRequests_.push_back({item, std::move(path), std::move(reading)});
  }
  // Set even when no item qualified; the next OnLateFrame finds no requests and clears it.
  instance_->isStreaming_ = true;
  // Comes after the new requests are in place, because task_Discard asks Awaits which paths are
  // still wanted.
  if (!superseded.empty()) instance_->task_Discard(std::move(superseded));
}

bool ClothingIconsStreamer::Awaits(std::string_view path) const {
  return std::ranges::any_of(streamRequests_, [&](const StreamRequest& each) { return each.path == path; });
}

// What has been read stays in memory until somebody takes it.
Routine ClothingIconsStreamer::task_Discard(std::vector<StreamRequest> requests) {
  while (!requests.empty()) {
    std::erase_if(requests, [this](const StreamRequest& request) {
      if (!request.resourceRequest.Done()) return false;
      // If the old set was A and B and the new one is B and C, A is taken and dropped, while B is
      // left for OnLateFrame.
      if (!Awaits(request.path)) ReadAhead::Take(ReadIcon, request.path);
      return true;
    });
    co_await NextFrame();
  }
}

void ClothingIconsStreamer::OnLateFrame() {
  if (!isStreaming_) return;
  std::erase_if(streamRequests_, [this](const StreamRequest& request) {
    if (!request.resourceRequest.Done()) return false;
    std::shared_ptr<Picture> picture = ReadAhead::Take(ReadIcon, request.path);
    // A failed read leaves no texture, but its request is still removed, so one bad file can't
    // keep the set streaming for ever.
    if (picture && !IsStreamed(request.clothingData))
      streamedAssets_[request.clothingData->id] = Texture::Make(*picture);
    return true;
  });
  isStreaming_ = !streamRequests_.empty();
}

void ClothingIconsStreamer::UnloadStreamedAssets() {
  if (instance_) instance_->streamedAssets_.clear();
}

void ClothingIconsStreamer::StreamRewards(const std::vector<const RewardTrackItemBase*>& rewards) {
  std::vector<const ClothingData*> clothes;
  auto add = [&clothes](const RewardTrackItemBase& reward) {
    const ClothingData* item =
        reward.NeedsStreamedResource() ? ClothingData::Find(reward.parameter) : nullptr;
    // A piece of clothing that several rewards bring is requested once.
    if (item && std::ranges::find(clothes, item) == clothes.end()) clothes.push_back(item);
  };
  for (const RewardTrackItemBase* reward : rewards) {
    add(*reward);
    if (reward->HasSubItem()) add(*reward->subItem);
  }
  const PlayerData* player = DataContext::Current().player;
  // Leaves before the unloading, so rewards without clothes don't clear the icons already in
  // memory.
  if (clothes.empty() || !player) return;
  UnloadStreamedAssets();
  StreamContent(clothes, player->SelectedGender());
}

bool ClothingIconsStreamer::Test_ClothingIconAssetExists(std::string_view iconId) {
  if (Resources::Find(IconPath(iconId))) return true;
  Log::Warning("ClothingIconsStreamer", "there is no picture \"" + std::string(iconId) + "\"");
  return false;
}

}  // namespace game
