/*
 * Tests which price the tech points counter shows for a player's set of bikes, using the shipped
 * tables and a single counter that is refreshed for each case. An empty expectation stands for a
 * hidden price.
 */
#include "game/data/shipped/shipped_tables.h"
#include "game/garage/bikes/getting/tech_points_widget.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

TEST_F(Widgets, TechPointsPromiseABikeThatIsWorthHavingNext) {
  ASSERT_TRUE(ReadShippedTables());
  auto& counter = Make<TechPointsView>("garage/tech-points-counter");
  struct Case {
    const char* what;
    std::vector<const char*> bikes;
    ResourceType points;
    const char* price;
  };
  for (const Case& each : {
           Case{"the second one", {"TIER_1_KTM_125XC"}, ResourceType::TechPointsKTM, "/60"},
           Case{"another of his tier",
                {"TIER_1_KTM_125XC", "TIER_2_HALBREK_150"},
                ResourceType::TechPointsKTM,
                "/250"},
           Case{"another of the highest",
                {"TIER_4_HALBREK_350", "TIER_5_HALBREK_450"},
                ResourceType::TechPointsKTM,
                "/11000"},
           Case{"the other maker's", {"TIER_2_HALBREK_150"}, ResourceType::TechPointsVVL, "/250"},
           Case{"he is past the other maker's", {"TIER_3_HALBREK_250"}, ResourceType::TechPointsVVL, ""},
       }) {
    // Starts each case without bikes, or those of the case before would still count.
    record.bikes = {};
    for (const char* bike : each.bikes) record.bikes["BIKE_" + std::string(bike)];
    counter.currencyView->type = each.points;
    counter.Refresh();
    // A hidden label may still hold the text of the case before, so only a visible one is read.
    const std::string price = counter.nextPrice->object().IsActive() ? counter.nextPrice->text : "";
    EXPECT_EQ(price, each.price) << each.what;
  }
}

}  // namespace
}  // namespace game
