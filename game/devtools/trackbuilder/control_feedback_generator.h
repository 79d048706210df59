#pragma once

#include <string>
#include <vector>

#include "game/race/track/track_root_spline.h"

namespace game {

// A stretch of road with a mark that says what to do there. The level's scene gets the template in its place.
class FeedbackArea : public Component {
 public:
  FIELDS(FeedbackArea, mark, range, mirrored)
  std::string mark;
  Vec2 range;             // track x
  bool mirrored = false;  // in left-hand corners
};

// Finds where marks go on the road: landing zones, and the stretches where scrubs, tricks and slides begin.
class ControlFeedbackGenerator : public Component {
 public:
  enum class MarkType { Landing, Scrub, Corner, Trick };
  struct Mark {
    FIELDS(Mark, type, look)
    MarkType type = MarkType::Landing;
    std::string look;  // a template
  };
  // How far the marks of landing zones keep away from a kind of trigger.
  struct LandingGapConfig {
    enum class Type { Corner, Scrub, Trick };
    FIELDS(LandingGapConfig, type, minGap)
    Type type = Type::Corner;
    float minGap = 0;
  };

  FIELDS(ControlFeedbackGenerator, defaultMinLandingAreaGap, landingAreaMinGaps, materials)
  float defaultMinLandingAreaGap = 5;  // metres
  std::vector<LandingGapConfig> landingAreaMinGaps;
  std::vector<Mark> materials;

  const Mark& FindMaterial(MarkType type) const;  // throws when there is none
  // Makes "ControlFeedback" below a level that has its triggers, and takes what BlockLandingAreas cover out
  // of the generated features.
  void GenerateFeedbackAreas(Object& outputRoot, TrackRootSpline& trackSpline) const;
};
ENUM_NAMES(ControlFeedbackGenerator::MarkType, Landing, Scrub, Corner, Trick)
ENUM_NAMES(ControlFeedbackGenerator::LandingGapConfig::Type, Corner, Scrub, Trick)

}  // namespace game
