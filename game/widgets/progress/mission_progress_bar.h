#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// Part of the lines after a race that fill up: a normal share, one that a perk has added behind it, "3/5" and
// a check mark.
struct MissionProgressBar {
  enum class FillBarType { Normal, Perk };
  FIELDS(MissionProgressBar, progressText, progressFill, progressFillPerk, checkMark, bumpAnimator)
  Ref<Text> progressText;
  Ref<Image> progressFill, progressFillPerk;
  Ref<Object> checkMark;
  Ref<Animator> bumpAnimator;  // optional; "Bump" at each whole step

  void SetFill(FillBarType barType, float share, int target);  // without a target the bar isn't seen
  void SetCheck(bool shown);

 private:
  int previous_ = 0;
};

}  // namespace game
