#pragma once

#include "engine/render/effects/decal.h"
#include "engine/render/effects/lens_flare.h"
#include "game/presentation/avatar/part_components.h"

namespace game {

// Lights up the road before the bike and dazzles who looks into it: by night, and where the machine can
// afford it.
class Headlight : public CombineFinalizer {
 public:
  FIELDS(Headlight, projector, lensFlare, falloff)
  Ref<Decal> projector;
  Ref<LensFlare> lensFlare;
  float falloff = 10;  // metres

  void InitializeIngame(bool reducedVisuals);

  void OnBecameVisible() override { ShowFlare(true); }
  void OnBecameInvisible() override { ShowFlare(false); }
  void OnCombineFinished() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  void ShowFlare(bool shown);

  float lensFlareMaxBrightness_ = 0;
};

}  // namespace game
