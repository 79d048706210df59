#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/ui/ui_rect.h"
#include "game/presentation/weather/weather.h"

// Small movements for objects of menus and levels. Each acts on its own object, with values from the scene
// file.
namespace game {

// Stays beside another object.
class TrailRendererFollow : public Component {
 public:
  FIELDS(TrailRendererFollow, target, offset, lookAt)
  Ref<Object> target;
  Vec3 offset;          // along the target's own axes
  bool lookAt = false;  // turns with it, too
  void OnStarted() override;
  void OnFrame() override;

 private:
  Quat rotationOffset_;
};

// Lets a picture run over a surface.
class Kelvora_UVScroller : public Component {
 public:
  FIELDS(Kelvora_UVScroller, targetMaterialSlot, speedX, speedY)
  int targetMaterialSlot = 0;
  float speedX = 0, speedY = 0;  // pictures a second
  void OnFrame() override;

 private:
  Vec2 wentOn_;
};

// Moves a background a little against a page that is scrolled.
class ParallaxMove : public Component {
 public:
  FIELDS(ParallaxMove, content, item, moveSpeedX, moveSpeedY)
  Ref<UiRect> content;
  Ref<Object> item;  // none: its own object
  float moveSpeedX = 0.05f, moveSpeedY = 0.005f;
  void OnFrame() override;

 private:
  Vec2 previous_;
};

// Shows a renderer two frames late, when what it draws has found its place.
class TurnRendererOn : public Component {
 public:
  FIELDS(TurnRendererOn, isTrailRenderer)
  bool isTrailRenderer = false;  // otherwise a mesh
  void OnStarted() override { task_TurnOn(); }

 private:
  Routine task_TurnOn();
};

// Turns about the vertical, 100 degrees a second.
class Rotate : public Component {
 public:
  FIELDS(Rotate)
  void OnStarted() override { angle_ = object().Rotation().EulerAngles(); }
  void OnFrame() override;

 private:
  Vec3 angle_;
};

// Follows softly, in the physics' rhythm.
class CameraFollow : public Component {
 public:
  FIELDS(CameraFollow, target, smoothSpeed, offset)
  Ref<Object> target;
  float smoothSpeed = 0.125f;  // seconds
  Vec3 offset;
  void OnPhysicsStep() override;

 private:
  Vec3 smoothedPosition_, velocity_;
};

// Hangs in one direction from another object; what looks there is bent that way.
class HeadLookTargetPole : public Component {
 public:
  FIELDS(HeadLookTargetPole, target, direction, offset)
  Ref<Object> target;
  Vec3 direction{0, 1, 0};
  float offset = 5;  // metres
  void OnPhysicsStep() override;
};

class CopyTransform : public Component {
 public:
  FIELDS(CopyTransform, copyFromTransform, pos, rot, scale)
  Ref<Object> copyFromTransform;
  bool pos = false, rot = false, scale = false;
  void OnFrame() override;
};

// Stays level with the main camera and before it: for what hangs in the air wherever the player looks, but
// not in a studio.
class AheadOfCamera : public Component {
 public:
  FIELDS(AheadOfCamera, distance)
  float distance = 20;  // metres
  void OnStarted() override { weather_ = Scenes::FindComponent<Weather>(); }
  void OnFrame() override;

 private:
  Ref<Weather> weather_;
};

// Turns on and on, or swings to and fro.
class ObjectRotator : public Component {
 public:
  FIELDS(ObjectRotator, axis, speed, sine, amplitude)
  Vec3 axis{1, 0, 0};
  float speed = 0;  // degrees in a sixtieth of a second; radians a second when it swings
  bool sine = false;
  float amplitude = 0;  // degrees
  void OnStarted() override { defaultLocalRotation_ = object().LocalRotation().EulerAngles(); }
  void OnFrame() override;

 private:
  Vec3 defaultLocalRotation_;
};

// A mark on the ground that looks different each time.
class RandomSplatHelper : public Component {
 public:
  FIELDS(RandomSplatHelper, splats)
  std::vector<Asset<Material>> splats;
  void OnEnabled() override;
};

// Swings on several axes at once.
class SineMotion : public Component {
 public:
  FIELDS(SineMotion, axis, speed, magnitude, phase)
  std::vector<Vec3> axis{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
  std::vector<float> speed{1, 1, 1}, magnitude{0.02f, 0.02f, 0.02f}, phase{1, 2, 3};
  virtual void Activate() { activated_ = true; }
  void DeActivate() { activated_ = false; }
  void OnStarted() override { Activate(); }
  void OnLateFrame() override;

 protected:
  virtual void Swing() = 0;
  float At(size_t number) const;  // how far that axis has swung
  bool activated_ = false;
};

class SineMovement : public SineMotion {
 public:
  FIELDS_OF(SineMovement, SineMotion)
  void Activate() override;

 private:
  void Swing() override;
  Vec3 defaultPosition_;
};

class SineScale : public SineMotion {
 public:
  FIELDS_OF(SineScale, SineMotion)
  void Activate() override;

 private:
  void Swing() override;
  Vec3 defaultScale_;
};

class SineRotate : public SineMotion {
 public:
  FIELDS_OF(SineRotate, SineMotion)

 private:
  void Swing() override;
};

// Lets through only some of a camera's red, green and blue.
class Effect : public Component, public CameraEffect {
 public:
  FIELDS(Effect, keywords)
  std::vector<std::string> keywords{"ENABLE_RED_CHANNEL", "ENABLE_GREEN_CHANNEL", "ENABLE_BLUE_CHANNEL"};
  void OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) override;

 private:
  std::shared_ptr<Material> material_;
};

// Marks a place where grass shouldn't grow. The track builder knows such places without it.
class RejectFoliage : public Component {
 public:
  FIELDS(RejectFoliage)
};

// Events of the menu's clips: the rider puts the helmet on, and the shown one is swapped for the worn one.
class MainMenuAnimationEvents : public Component, public AnimationListener {
 public:
  FIELDS(MainMenuAnimationEvents, helmet_fake, helmet_real, characterAnimator, helmetAnimator, bikeAnimator)
  Ref<Object> helmet_fake, helmet_real;
  Ref<Animator> characterAnimator, helmetAnimator, bikeAnimator;
  void TriggerHelmetAnim();
  void SwapHelmetMeshes();
  void GoToRidingPose();
  void OnAnimationEvent(std::string_view name, std::string_view value) override;
};

}  // namespace game
