#pragma once

#include "engine/core/object.h"
#include "engine/render/renderer.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/feedback/control_feedback_material.h"

namespace game {

// A mark painted on the road that says what to do there: land, scrub, do a trick, or slide through a corner.
// It shows up as the bike comes near, flashes when the move has worked, and red when it has gone wrong.
class ControlFeedbackBase : public Component {
 public:
  using Type = ControlFeedbackMaterial::Type;
  static constexpr float FLICKER_TIME = 1.2f;  // seconds

  FIELDS(ControlFeedbackBase, relativePosition, look, mirrored)
  Vec2 relativePosition;  // track x of its start and end
  Ref<ControlFeedbackMaterial> look;
  bool mirrored = false;

  void OnStarted() override;
  void OnFrame() override;
  void OnLateFrame() override;

 protected:
  // What the mark wants to look like now. Calls Flash for a move that has just happened.
  virtual Color Wish(const FeedbackRecord& ride) = 0;
  virtual float OpacityAnimationSpeed() const { return 2; }

  bool BikeOverlaps(const FeedbackRecord& ride) const {
    return relativePosition.x <= ride.bike_x && ride.bike_x <= relativePosition.y;
  }
  // White at the prepare opacity from `preview` metres before the start, at the active one from `lead` metres
  // on.
  Color Approach(const FeedbackRecord& ride, float preview, float lead) const;
  void Flash(bool penalty);

  bool stretch_ = false;  // the corner line grows and moves outwards with the slide

 private:
  void LayOnRoad(MeshRenderer& renderer);
  void Blink(float& timer, const std::shared_ptr<Texture>& picture, Color color);
  void Stretch(float overflow);
  void SetColor(Color color);

  Ref<MeshRenderer> renderer_;
  std::shared_ptr<Texture> defaultTexture_, activateTexture_, penaltyTexture_;
  Vec4 defaultScaleAndOffset_;
  Color current_{1, 1, 1, 0}, target_{1, 1, 1, 0};
  float flickerTimer_ = -1, penaltyTimer_ = -1;  // below 0: not running
  bool effectEngaged_ = false, colorBoosted_ = false;
};

class ControlFeedbackLanding : public ControlFeedbackBase {
 public:
  static constexpr float PREVIEW_RANGE = 35;
  FIELDS_OF(ControlFeedbackLanding, ControlFeedbackBase)
  Color Wish(const FeedbackRecord& ride) override;
};

class ControlFeedbackScrub : public ControlFeedbackBase {
 public:
  static constexpr float PREVIEW_RANGE = 25, ACTIVE_LEAD = 12.5f;
  FIELDS_OF(ControlFeedbackScrub, ControlFeedbackBase)
  Color Wish(const FeedbackRecord& ride) override;
};

class ControlFeedbackTrick : public ControlFeedbackBase {
 public:
  static constexpr float PREVIEW_RANGE = 30, ACTIVE_LEAD = 15;
  FIELDS_OF(ControlFeedbackTrick, ControlFeedbackBase)
  Color Wish(const FeedbackRecord& ride) override;
};

class ControlFeedbackCorner : public ControlFeedbackBase {
 public:
  static constexpr float PREVIEW_RANGE = 35;
  FIELDS_OF(ControlFeedbackCorner, ControlFeedbackBase)
  Color Wish(const FeedbackRecord& ride) override;
};

}  // namespace game
