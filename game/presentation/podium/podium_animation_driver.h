#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"

namespace game {

struct VictoryAnimationData;

// A can that flies into a rider's hand.
class KelvoraCan : public Component {
 public:
  FIELDS(KelvoraCan, visual, throwStartPoint, target_Male, target_Female, throwArc, throwHeight,
         throwDuration)
  Ref<Object> visual, throwStartPoint, target_Male, target_Female;
  Curve throwArc = Curve::Linear({{0, 0}, {0.25f, 0.75f}, {0.5f, 1}, {0.75f, 0.75f}, {1, 0}});
  float throwHeight = 0.5f;  // metres above the straight line
  float throwDuration = 1;   // seconds

  void Launch(bool useFemaleTarget);
  void SetVisible(bool visible);
  void OnStarted() override { SetVisible(false); }

 private:
  Routine task_Throw(bool useFemaleTarget);
  Routine throw_;
};

// Poses an assembled rider on a podium or a stage by the result of the race, and lets winners celebrate.
class PodiumAnimationDriver : public Component {
 public:
  FIELDS(PodiumAnimationDriver, animator, femaleClips, baseMotionFadeCurve, kelvoraCan)
  static constexpr int POSE_INDEX_STANDARD = 1, POSE_INDEX_DISAPPOINTED = 2, POSE_INDEX_SAD = 3,
                       EMOTE_COUNT = 7;
  static constexpr float BASE_MOTION_WEIGHT = 0.32f;
  Ref<Animator> animator;   // none: that of the active rider below
  std::string femaleClips;  // movements of the same names for women
  Curve baseMotionFadeCurve = Curve::Linear({{0, 0}, {1, 1}});
  Ref<KelvoraCan> kelvoraCan;

  // Once the rider's parts are there.
  void Initialize(int poseIndex, bool female);
  // `position` is 0 for the winner.
  static int GetAnimPose(int position, int numPlayers);
  static int PoseIndex_CharacterSelectView() { return POSE_INDEX_STANDARD; }

  void TriggerVictoryAnimation();
  void TriggerVictoryAnimation(const VictoryAnimationData& victoryAnimation);
  void TriggerKelvora();
  void TriggerEmote(bool isKelvoraEnabled);
  static bool GetKelvoraCoinflip();
  Routine task_FadeBaseMotion(float predelay, float duration, bool fadeIn);

 private:
  void PlayEmote(int emote);
  Routine task_ForgetEmote();
  void FadeBaseMotionAround();

  bool female_ = false;
  int layerLookAround_ = -1;
};

}  // namespace game
