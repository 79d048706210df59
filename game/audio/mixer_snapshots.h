/*
 * Names the mixer's snapshots and keeps the one last asked for, so that a caller can store it,
 * switch to another and return later. AudioSystem does so around a video ad.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"

namespace game {

// The mixer's snapshots, one for each situation in which a player listens.
class MixerSnapshots : public engine::Component {
 public:
  // Each name has to appear in mixSnapshots in the same spelling, or a transition to it does
  // nothing.
  static constexpr std::string_view SNAPSHOT_DEFAULT = "Normal";
  static constexpr std::string_view SNAPSHOT_DIORAMA = "Diorama";
  static constexpr std::string_view SNAPSHOT_FINISHLINE = "FinishLine";
  static constexpr std::string_view SNAPSHOT_DIALOGUE = "IngameDialogue";
  static constexpr std::string_view SNAPSHOT_JINGLE = "Jingle";
  static constexpr std::string_view SNAPSHOT_FULLSCREENPAGE = "FullscreenPage";
  static constexpr std::string_view SNAPSHOT_TUTORIAL_SLOWDOWN = "TutorialSlowdown";
  static constexpr std::string_view SNAPSHOT_LOADING = "Loading";
  static constexpr std::string_view SNAPSHOT_VIDEO_AD = "VideoAd";

  FIELDS(MixerSnapshots, mixSnapshots, defaultSnapshot)
  std::vector<std::string> mixSnapshots;
  int defaultSnapshot = 0;  // index

  // Changes as soon as a transition begins, even while the mixer is still blending.
  const std::string& CurrentSnapshot() const { return currentSnapshot_; }
  void TransitionTo(std::string_view name, float duration);  // a name that isn't listed changes nothing

  void OnCreated() override;

 private:
  std::string currentSnapshot_;
};

}  // namespace game
