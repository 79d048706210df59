/*
 * Plays the story modes on a running server and checks that their content is complete. A simulated
 * rider goes through both modes, another player walks a side story up to its final box, and the
 * last test follows the tables into bikes, skins, levels, dialogue and the texts of each language.
 * The fixture adds an engine without a window to the server of its base class, and the rider's
 * test goes through RichPlayer(), which has to change the server options in a fixed order.
 */
#include <filesystem>

#include "engine/core/engine.h"
#include "game/data/bikes/bike_skins.h"
#include "game/data/races/level_data.h"
#include "tests/server/running_server.h"
#include "tests/story/story_run.h"

namespace {

using game::GameMode;

class Story : public RunningServer {
 protected:
  // With all bikes and much money, on a server that believes no more than an ordinary one.
  PlayerClient RichPlayer() {
    // The option is on while the rider is equipped and off again before Start(). The client handed
    // out is a new one, which comes back by the first one's refresh token.
    options.developer = true;
    PlayerClient rich = NewPlayer();
    StoryRun::Equip(rich);
    options.developer = false;
    Start();
    return Returning(rich.refreshToken);
  }

  engine::Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(Story, AGoodRiderGetsToTheEndOfAllStories) {
  PlayerClient client = RichPlayer();
  StoryRun run(client, game::SimulatedRider::kGood, 1);
  for (GameMode mode : {GameMode::PveStory, GameMode::PveStoryline}) {
    int tries = 0, inSight = 0;
    const std::vector<StoryRun::Duel> duels = run.Ride(mode);
    for (const StoryRun::Duel& duel : duels) {
      constexpr float kFar = 4;  // seconds
      tries += duel.tries;
      inSight += duel.lead < kFar;
    }
    // Strictly more than 80% must be close: of 10 duels 9 have to be, as 8 > 8.0 fails.
    EXPECT_GT(inSight, 0.8 * static_cast<double>(duels.size())) << "the others are lost behind him";
    EXPECT_TRUE(run.Finished(mode)) << duels.back().mission << " is too hard";
    EXPECT_LE(tries, 2 * static_cast<int>(duels.size()));
  }
}

TEST_F(Story, TheNextSideStoryBeginsWithTheLastBoxOfTheOneBefore) {
  options.developer = true;
  PlayerClient client = NewPlayer();
  // An order that the server turns down ends the test, so the loop can't spin on a mission that
  // stays the same.
  while (client.Player().storyline.currentMission != "TOUR_3_REWARD")
    ASSERT_EQ(client.Order("advance storyline").status, 200);
  const std::string claim = "/api/storyline/claim?storylineId=kelune_tour&missionId=TOUR_3_REWARD";
  EXPECT_EQ(PlayerClient::Read<game::MapLootboxRewardData>(client.Post(claim)).story->currentMission,
            "POST_1_1");
  EXPECT_TRUE(client.Player().HasAlert("NewStoryline"));
  EXPECT_EQ(client.Post(claim).status, 409);
}

// Every duel has a rival on a bike of its act, and four things to say in every language.
TEST_F(Story, IsWholeInEveryLanguage) {
  PlayerClient client = NewPlayer();
  ReadTables();
  // A copy, so the acts of the side stories can be added without touching the loaded tables.
  std::vector<game::PvERaceAct> acts = game::DataContext::Current().tables->pveRaces->acts;
  std::vector<std::string> keys;
  for (game::StorylineData& side :
       PlayerClient::Read<game::StorylinesData>(client.Get("/api/storyline")).storylines) {
    keys.push_back(side.name);
    acts.insert(acts.end(), side.acts.begin(), side.acts.end());
  }
  EXPECT_GE(acts.size(), 9u);
  for (const game::PvERaceAct& act : acts) {
    keys.push_back(act.title);
    EXPECT_TRUE(act.missions.back().rewardOnly) << act.id;
    for (const game::PvERaceMission& mission : act.missions) {
      SCOPED_TRACE(mission.id);
      if (mission.rewardOnly) {
        EXPECT_TRUE(mission.rewards.lootbox && mission.rewards.lootbox->VisualDefinition());
        continue;
      }
      const game::PvEBike& bike = mission.opponent.bike;
      // Both lookups are dereferenced below, so a missing bike or skin has to stop the test here.
      ASSERT_TRUE(game::BikeData::Find(bike.id) && game::BikeSkinData::Find(bike.skinId));
      EXPECT_EQ(game::BikeData::Find(bike.id)->tier, act.minBikeTier);
      EXPECT_EQ(game::BikeSkinData::Find(bike.skinId)->bikeId, bike.id);
      EXPECT_TRUE(game::LevelData::FindLevel(mission.constraints.sceneName));
      for (const auto* lines :
           {&mission.story.intro, &mission.story.win, &mission.story.lose, &mission.story.retry}) {
        ASSERT_TRUE(*lines && !(*lines)->dialogue.empty());
        for (const game::Dialogue& line : (*lines)->dialogue) {
          keys.push_back(line.message);
          EXPECT_EQ(game::NPCCharacter::FindCharacter(line.narrator).characterKey, line.narrator);
        }
      }
    }
  }
  int languages = 0;
  for (const auto& folder : std::filesystem::directory_iterator(CONTENT_DIR "/Data/Localization")) {
    if (!folder.is_directory()) continue;
    ++languages;
    const std::string texts = *engine::ReadFile(folder.path() / "story.csv");
    // The line break before and the comma after make the key match a whole first column: POST_1
    // isn't satisfied by a row for POST_1_1.
    for (const std::string& key : keys)
      EXPECT_NE(texts.find("\n" + key + ","), texts.npos) << folder.path().filename() << " lacks " << key;
  }
  EXPECT_EQ(languages, 11);
}

}  // namespace
