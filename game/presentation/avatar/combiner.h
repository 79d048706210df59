#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/read_ahead.h"
#include "game/presentation/avatar/combine_info.h"
#include "game/presentation/avatar/memory_care.h"
#include "game/presentation/avatar/part_template.h"

namespace game {

// Loads the parts of riders and bikes over several frames and puts them on their skeletons. There is one.
class Combiner : public Only<Combiner> {
 public:
  FIELDS(Combiner)
  static constexpr const char* ROOT_BONE_TAG =
      "RootBone";  // marks the bones' root among a skeleton's children
  static constexpr int STREAM_FAILED = -1;

  using Bone = CombineInfo::Bone;
  struct StreamEntry {
    std::string resourcePath;  // without suffix
    Bone bone;
    CombineTargetType type = CombineTargetType::Undefined;
    static StreamEntry Create(std::string resourcePath, Bone bone, CombineTargetType type) {
      return {std::move(resourcePath), std::move(bone), type};
    }
  };

  // Number of the new request, or STREAM_FAILED when there is nothing to do or nobody to do it.
  static int Stream(CombineInfo* target, std::vector<StreamEntry> streamData);
  static bool StreamRequestActive(int streamId);
  static bool StreamingActive();              // nothing asks for it
  static void CancelStreaming(int streamId);  // a cancelled request puts nothing on
  static int NextStreamId() { return s_currentStreamId++; }
  static bool Test_AssetExists(std::string_view path);

  // Makes the one that all scenes share, unless somebody has.
  static void Ensure();

  void OnLateFrame() override;

 private:
  struct StreamRequest {
    int id = 0;
    Ref<CombineInfo> target;
    std::vector<StreamEntry> entries;
    std::vector<Reading> files;        // of each entry
    size_t models = 0;                 // so many of the first entries' models have been made
    std::vector<PartTemplate> loaded;  // the first entries, in their order
    bool canceled = false;
    bool StreamingDone() const { return loaded.size() == entries.size(); }
  };
  void LoadSome(double until);
  static void FinalizeStreaming(StreamRequest& request);
  static void BindPart(const PartTemplate& part, const StreamEntry& entry, CombineInfo& target);

  std::vector<StreamRequest> activeStreamRequests_;
  MemoryCare care_;
  static inline int s_currentStreamId = 0;
};

}  // namespace game
