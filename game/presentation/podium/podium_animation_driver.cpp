/*
 * Drives a rider's podium animation and the can that flies to him. Initialize comes first: it
 * finds the animator and the look-around layer that the later fades work on, and sets pose and
 * clips. A victory trigger then starts an emote or the can's own animation, and both fade the
 * look-around layer out and later back in. Throws, fades and the emote's reset run as routines
 * over several frames.
 */
#include "game/presentation/podium/podium_animation_driver.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/riders/cosmetics.h"
#include "game/foundation/flags.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(KelvoraCan);
COMPONENT(PodiumAnimationDriver);

void KelvoraCan::SetVisible(bool visible) {
  if (visual) visual->SetActive(visible);
}

void KelvoraCan::Launch(bool useFemaleTarget) {
  SetVisible(true);
  // A throw still under way would go on moving the same can.
  throw_.Stop();
  throw_ = task_Throw(useFemaleTarget);
}

Routine KelvoraCan::task_Throw(bool useFemaleTarget) {
  Ref<Object> target = useFemaleTarget ? target_Female : target_Male;
  // Under the start point's own parent, the local scale copied below gives the same size.
  object().SetParent(throwStartPoint->Parent());
  object().SetPose(throwStartPoint->Position(), throwStartPoint->Rotation());
  object().SetLocalScale(throwStartPoint->LocalScale());
  for (float timer = 0; timer < throwDuration; timer += Time::delta) {
    // The hand moves while the can is on its way.
    float p = Clamp01(timer / throwDuration);
    Vec3 way = Lerp(throwStartPoint->Position(), target->Position(), p);
    // The arc's height is added to the straight way between both points. The turn lags behind:
    // halfway along, only a quarter of it is done.
    object().SetPose(way + Vec3::Up() * (throwArc.Evaluate(p) * throwHeight),
                     Slerp(throwStartPoint->Rotation(), target->Rotation(), p * p));
    co_await EndOfFrame();
  }
  // The loop ends before p is sure to reach 1, so the can is put exactly on the target here and
  // moves with it from now on. A throwDuration of 0 comes straight here.
  object().SetParent(target.Get(), false);
  object().SetLocalPose({}, {});
  object().SetLocalScale({1, 1, 1});
}

void PodiumAnimationDriver::Initialize(int poseIndex, bool female) {
  female_ = female;
  // An animator that is already set wins over the search.
  if (!animator) animator = object().FindInChildren<Animator>();
  if (!animator) return;
  if (female) animator->SetReplacementClips(femaleClips);
  layerLookAround_ = animator->FindLayer("lookAround");
  animator->SetFloat("Gender", female ? 1 : 0);
  animator->SetInt("Pose", poseIndex);
  animator->SetLayerWeight(layerLookAround_, BASE_MOTION_WEIGHT);
  animator->SetFloat("LookaroundSpeed", Random::Range(0.9f, 1.02f));
}

// Positions count from 0. Of four players 0 and 1 stand normally, 2 is disappointed and 3 is sad;
// of two, the loser is only disappointed.
int PodiumAnimationDriver::GetAnimPose(int position, int numPlayers) {
  if (numPlayers < 2) return POSE_INDEX_STANDARD;
  if (numPlayers == 2) return position == 0 ? POSE_INDEX_STANDARD : POSE_INDEX_DISAPPOINTED;
  if (position == numPlayers - 1) return POSE_INDEX_SAD;
  return position == numPlayers - 2 ? POSE_INDEX_DISAPPOINTED : POSE_INDEX_STANDARD;
}

bool PodiumAnimationDriver::GetKelvoraCoinflip() { return Random::Range(0, 6) == 5; }

void PodiumAnimationDriver::TriggerVictoryAnimation() {
  // This flag stops emotes and can alike, the next one only the can. The overload that takes a
  // chosen animation asks neither.
  if (!Flags::IsFlagEnabled(Flags::VictoryAnimations)) return;
  if (Flags::IsFlagEnabled(Flags::VictoryAnimationKelvora) && GetKelvoraCoinflip()) {
    TriggerKelvora();
  } else {
    TriggerEmote(false);
  }
}

void PodiumAnimationDriver::TriggerVictoryAnimation(const VictoryAnimationData& victoryAnimation) {
  PlayEmote(victoryAnimation.index);
  // Here the can accompanies the chosen emote, without the trigger and the analytics of
  // TriggerKelvora.
  if (victoryAnimation.IsKelvoraCan() && kelvoraCan) kelvoraCan->Launch(female_);
}

void PodiumAnimationDriver::TriggerKelvora() {
  if (animator) animator->SetTrigger("Kelvora");
  FadeBaseMotionAround();
  if (kelvoraCan) kelvoraCan->Launch(female_);
  AnalyticsHit::BrandImpression(1);
  AnalyticsHit::KelvoraCanImpression();
}

void PodiumAnimationDriver::TriggerEmote(bool) { PlayEmote(Random::Range(1, EMOTE_COUNT + 1)); }

void PodiumAnimationDriver::PlayEmote(int emote) {
  if (animator) animator->SetInt("Emote", emote);
  FadeBaseMotionAround();
  task_ForgetEmote();
}

// The number starts the emote; it must be gone before the emote ends, or it would start anew.
Routine PodiumAnimationDriver::task_ForgetEmote() {
  co_await RealSeconds(0.5f);
  if (animator) animator->SetInt("Emote", 0);
}

void PodiumAnimationDriver::FadeBaseMotionAround() {
  // Both routines start now; the second waits. The layer is gone after 0.25 s, stays away until 2
  // s and is back at 2.25 s.
  task_FadeBaseMotion(0, 0.25f, false);
  task_FadeBaseMotion(2, 0.25f, true);
}

Routine PodiumAnimationDriver::task_FadeBaseMotion(float predelay, float duration, bool fadeIn) {
  if (predelay > 0.01f) co_await RealSeconds(predelay);
  // Unscaled time, like the waits, so slow motion doesn't stretch the fade.
  for (float timer = 0; timer < duration; timer += Time::unscaledDelta) {
    float share = Clamp01(baseMotionFadeCurve.Evaluate(Clamp01(timer / duration)));
    if (animator)
      animator->SetLayerWeight(layerLookAround_, BASE_MOTION_WEIGHT * (fadeIn ? share : 1 - share));
    co_await EndOfFrame();
  }
  // The last step in the loop may fall short of the end, so the final weight is set outright.
  if (animator) animator->SetLayerWeight(layerLookAround_, fadeIn ? BASE_MOTION_WEIGHT : 0);
}

}  // namespace game
