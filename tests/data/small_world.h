/*
 * Sets up a small game world in the shared data context and takes it down again. The constructor
 * connects player, clock and callbacks, then parses the tables; code under test reads through the
 * context and reports back through the overridden calls. Tests steer it by changing the members
 * and read the reports from `told` in the order they came.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/markup.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"

// A player, two bikes and a mentor, and a game that notes what the rules tell it. Texts are their keys unless
// `texts` has one; a sprite is "sprite:" and its id; each colour id has a colour of its own.
class SmallWorld : public testing::Test, protected game::GameCalls {
 protected:
  SmallWorld() {
    engine::Resources::SetRoot(CONTENT_DIR);
    data.player = &player;
    data.calls = this;
    data.now = [this] { return now; };
    Load("bikes_2_3_2", R"({"bikes":[{"id":"A","nickname":"NICK_A","manufacturer":"MAKER"},{"id":"B"}]})");
    // The nodes form a chain from a over b to c, with d branching off a.
    Load("tech_tree", R"({"techTrees":[{"id":"T","color":"TREE","rootNodes":["a"],"nodeData":[
      {"id":"a","unlockBikeId":"A"},{"id":"b","unlockBikeId":"B","unlockPrice":5,"connectedNodes":["a"]},
      {"id":"c","connectedNodes":["b"]},{"id":"d","comingSoon":true,"connectedNodes":["a"]}]}]})");
    Load("bike_skins", R"({"skins":[{"id":"A1","name":"PAINT","bikeId":"A"},{"id":"B1","bikeId":"B"}]})");
    Load("game_flag_conditions", R"([{"condition":"E","unlockGameFlags":"On !Off"}])");
  }
  // The context outlives the fixture, so its pointers to the player and the callbacks, and the
  // clock that captures this, have to go.
  ~SmallWorld() override { data = {}; }

  void Load(const char* type, const char* json) {
    std::string error;
    // A bad table fails the test with the parser's message, but the test runs on.
    EXPECT_TRUE(data.tables->Parse(type, json, &error)) << error;
  }
  template <class Record>
  static Record Read(std::string_view json) {
    Record record;
    std::string error;
    EXPECT_TRUE(engine::FromJson(json, record, &error)) << error;
    return record;
  }

  std::string FindText(std::string_view key) override {
    auto text = texts.find(std::string(key));
    return text == texts.end() ? std::string(key) : text->second;
  }
  std::string LocalLanguage() override { return language; }
  std::string FindSprite(std::string_view id) override {
    return id.empty() ? "" : "sprite:" + std::string(id);
  }
  engine::Color FindColor(std::string_view id) override {
    // Takes three bytes of the hash as red, green and blue. Hash values depend on the standard
    // library, so expectations should come from Painted, not from fixed colours.
    size_t bits = std::hash<std::string_view>()(id);
    return {bits % 256 / 255.0f, bits / 256 % 256 / 255.0f, bits / 65536 % 256 / 255.0f, 1};
  }
  std::string Painted(std::string_view text, std::string_view colorId) {
    return game::Colorized(text, FindColor(colorId));
  }
  void InventoryModified(const game::InventoryChange& change) override {
    // A change of 5 to key "T" is noted as "T 5".
    told.push_back(std::string(change.key) + " " + std::to_string(change.amount));
    lastSource = change.source;
  }
  void GameEvent(std::string_view name) override { told.emplace_back(name); }
  void RewardsComing() override { told.emplace_back("coming"); }
  void RefreshViews() override { told.emplace_back("refresh"); }

  // The context's clock reads this on each call, so assigning to it moves time.
  int64_t now = 1000;
  game::PlayerData player;
  game::DataContext& data = game::DataContext::Current();
  std::map<std::string, std::string> texts;
  std::string language = "en";
  std::vector<std::string> told;
  game::ItemSource lastSource = game::ItemSource::Undefined;
};
