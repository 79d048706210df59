/*
 * Checks how strongly a mark shows as the bike nears it, and which colour a gradient gives for a
 * value. Probe opens up the base's Approach and BikeOverlaps, and the fixture gives it a look. No
 * race runs: a FeedbackRecord with just a bike_x stands for the ride.
 */
#include "game/race/feedback/feedback_marks.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"

namespace game {
namespace {

// Shows what a mark decides, without a race around it.
class Probe : public ControlFeedbackBase {
 public:
  FIELDS_OF(Probe, ControlFeedbackBase)
  using ControlFeedbackBase::Approach;
  using ControlFeedbackBase::BikeOverlaps;
  Color Wish(const FeedbackRecord&) override { return {}; }
};

struct Marks : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Probe& mark = Object::Make("Mark").Add<Probe>();
  ControlFeedbackMaterial& look = mark.object().Add<ControlFeedbackMaterial>();
  Marks() {
    mark.relativePosition = {100, 112};
    mark.look = look;
  }
};

TEST_F(Marks, ShowUpAsTheBikeComesNear) {
  struct Case {
    float bike_x, opacity;
  };
  // The mark spans 100 to 112. At 74 the bike is 26 short of it, beyond the 25, so nothing shows;
  // at 76 it is 24 away and shows faintly; at 88 the 12 left are within 12.5. One step past the
  // end it is faint again.
  for (Case at : {Case{74, 0}, Case{76, 0.25f}, Case{88, 1}, Case{112, 1}, Case{113, 0.25f}}) {
    FeedbackRecord ride;
    ride.bike_x = at.bike_x;
    EXPECT_EQ(mark.Approach(ride, 25, 12.5f).a, at.opacity) << at.bike_x;
  }
  FeedbackRecord atEnd;
  atEnd.bike_x = 112;
  EXPECT_TRUE(mark.BikeOverlaps(atEnd));
}

TEST_F(Marks, CornerLinesReddenWithTheSlide) {
  look.gradient = {{1, 1, 1, 1}, {1, 0.5f, 0, 1}, {1, 0, 0, 1}};
  EXPECT_EQ(look.GradientAt(0), (Color{1, 1, 1, 1}));
  // Three colours sit at 0, 0.5 and 1, so 0.75 is halfway from green 0.5 to green 0. Values above
  // 1 hold the last colour.
  EXPECT_NEAR(look.GradientAt(0.75f).g, 0.25f, 1e-5f);
  EXPECT_EQ(look.GradientAt(2), (Color{1, 0, 0, 1}));
}

}  // namespace
}  // namespace game
