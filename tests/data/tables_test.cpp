/*
 * Checks the content tables that ship with the game against each other and against the texts,
 * pictures, models and levels they name, then checks the parser with small tables of its own. The
 * fixture parses the shipped files into the shared data context before each of its tests, because
 * records look up their relations there. Most checks use expectations that let a loop run on, so
 * one run lists many faulty records with their ids.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/game_mode.h"
#include "game/data/races/ghosts.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/data/tables.h"

using namespace game;

namespace {

// Reads the file unchanged, white space included. A file that can't be opened gives an empty
// string.
std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path);
  return {std::istreambuf_iterator<char>(file), {}};
}

// The tables that ship with the game.
class ShippedTables : public testing::Test {
 protected:
  void SetUp() override {
    for (std::string_view type : Tables::AssetTypes()) {
      std::filesystem::path path =
          std::filesystem::path(CONTENT_DIR) / "tables" / (std::string(type) + ".json");
      if (!std::filesystem::exists(path)) {
        // An absent file is noted here instead of failing at once, so that AreAllThere can report
        // the absent tables together.
        missing.insert(std::string(type));
        continue;
      }
      std::string error;
      EXPECT_TRUE(tables.Parse(type, ReadFile(path), &error)) << type << ": " << error;
    }
  }

  // The key is what stands before the first comma; a line without a comma counts as a whole. The
  // files are read again on each call, so keep the result when checking many keys.
  std::set<std::string> texts() const {
    std::set<std::string> keys;
    const std::filesystem::path folder = std::filesystem::path(CONTENT_DIR) / "Data/Localization/en";
    for (const char* name : {"tables.csv", "mentors.csv", "race.csv", "characters.csv"}) {
      std::ifstream file(folder / name);
      for (std::string line; std::getline(file, line);) keys.insert(line.substr(0, line.find(',')));
    }
    return keys;
  }

  // This refers to the tables of the shared context, not a copy, so what SetUp parses is also what
  // the static Find functions see.
  Tables& tables = *DataContext::Current().tables;
  std::set<std::string> missing;
};

}  // namespace

TEST_F(ShippedTables, AreAllThere) { EXPECT_EQ(missing, std::set<std::string>{}); }

TEST_F(ShippedTables, NameOnlyWhatExists) {
  std::set<std::string> known = texts();
  auto named = [&known](const std::string& key, const std::string& where) {
    EXPECT_TRUE(known.contains(key)) << where << " has no text '" << key << "'";
  };
  for (const LevelData& level : *tables.levels) {
    named(level.name, level.id);
    EXPECT_NE(level.LevelDifficulty(), LevelData::Difficulty::Undefined) << level.id;
  }
  for (const BikeData& bike : tables.bikes->bikes) {
    named(bike.name, bike.id);
    named(bike.nickname, bike.id);
    named(bike.manufacturer, bike.id);
    EXPECT_NE(bike.UpgradeData(), nullptr) << bike.id;
    EXPECT_NE(bike.Engine(), BikeData::EngineClass::Undefined) << bike.id;
    EXPECT_NE(BikeSkinData::FindDefaultSkinForBike(&bike), nullptr) << bike.id;
    // A bike that players can see needs a tech tree, while a hidden one may do without.
    EXPECT_TRUE(bike.hidden || bike.TechTree()) << bike.id << " can't be won";
  }
  for (const BikeSkinData& skin : *tables.bikeSkins) {
    named(skin.name, skin.id);
    EXPECT_NE(BikeData::Find(skin.bikeId), nullptr) << skin.id;
    // Equal lengths show that no perk id of the skin was dropped on the way to its record.
    EXPECT_EQ(skin.Perks().size(), skin.perks.size()) << skin.id;
    EXPECT_FALSE(skin.avatarAssembly.assemblyPoints.empty()) << skin.id;
  }
  for (const BikeSkinPerkData& perk : *tables.perks) {
    named(perk.title, perk.id);
    named(perk.description, perk.id);
  }
  for (const TechTreeData& tree : *tables.techTrees) {
    named(tree.name, tree.id);
    for (const std::string& root : tree.rootNodes) EXPECT_NE(tree.FindNode(root), nullptr) << root;
    for (const TechTreeNode& node : tree.nodeData) {
      // The two sides have to differ: a node either unlocks a bike that exists or is marked as
      // coming soon. Both at once fails, and so does neither.
      EXPECT_NE(BikeData::Find(node.unlockBikeId) != nullptr, node.comingSoon) << node.id;
      // A node that can be bought has exactly one price, and one that is coming soon has none.
      EXPECT_EQ(node.purchasePrice.size(), node.comingSoon ? 0u : 1u)
          << node.id << ": only the first price counts";
      for (const std::string& next : node.connectedNodes) EXPECT_NE(tree.FindNode(next), nullptr) << next;
    }
  }
  for (const ClothingData& item : tables.clothing->clothing) {
    named(item.name, item.id);
    EXPECT_NE(item.Group(), ClothingData::ClothingGroup::Undefined) << item.id;
    EXPECT_TRUE(item.male && item.female) << item.id;
  }
  // The default outfit has to be one of the sets that FindFTUESet knows, not just a list of
  // clothes.
  EXPECT_NE(ClothingData::FindFTUESet(tables.clothing->defaultOutfit), nullptr);
  for (const ClothingSet& set : tables.ftueOutfits->outfits)
    for (const std::string& id : set.clothing)
      EXPECT_NE(ClothingData::Find(id), nullptr) << set.id << ": " << id;
  for (const RewardTrackItemBase& item : *tables.reputationTrack) {
    EXPECT_NE(item.Goal(), RewardTrackItemBase::GoalType::Undefined) << item.score;
    bool clothing = item.type == "UNLOCK_CLOTHING";
    // The parameter is checked as a clothing id for UNLOCK_CLOTHING alone; for other types it is
    // not looked at here.
    EXPECT_TRUE(!clothing || ClothingData::Find(item.parameter)) << item.parameter;
  }
}

// A part without its model leaves a hole in a bike.
// Bikes are checked with the code that loads their parts, which also knows about paint jobs.
TEST_F(ShippedTables, NameOnlyClothesThatExist) {
  const std::string folder = std::string(CONTENT_DIR) + "/models/Streamable/Rider/";
  auto icon = [&](const std::string& name) {
    return std::filesystem::exists(folder + "Icons/" + name + ".png");
  };
  // A part counts as present as a model or as an XML file, and the gender makes no difference to
  // the check. An assembly point with an empty list passes, since there is nothing to miss.
  auto parts = [&](ClothingData::Gender, const AssemblyPoint& point) {
    return std::ranges::all_of(point.prefabsList, [&](const std::string& part) {
      return std::filesystem::exists(folder + part + ".glb") ||
             std::filesystem::exists(folder + part + ".xml");
    });
  };
  for (const ClothingData& item : tables.clothing->clothing)
    EXPECT_TRUE(item.Test_Assemblies(icon, parts)) << item.id;
}

TEST_F(ShippedTables, NameOnlyLevelsIconsAndColoursThatExist) {
  // The root has to be set before the reads below, which use paths relative to it.
  engine::Resources::SetRoot(CONTENT_DIR);
  const std::string icons = *engine::Resources::ReadText("ui/icons.xml"),
                    bank = *engine::Resources::ReadText("ui/bank.xml");
  // An icon may come from the icon list or from a picture file of its own. The list is searched as
  // plain text, so the name must be the element's first attribute. The closing quote keeps a
  // longer name with the same beginning from matching.
  auto icon = [&](const std::string& name, const std::string& where) {
    EXPECT_TRUE(icons.find("<icon name=\"" + name + "\"") != icons.npos ||
                engine::Resources::Find(name + ".png"))
        << where << " has no icon '" << name << "'";
  };
  for (const LevelData& level : *tables.levels)
    EXPECT_TRUE(engine::Resources::Find("levels/" + level.scene + ".xml")) << level.id;
  for (const BikeSkinPerkData& perk : *tables.perks) {
    icon(perk.Icon(), perk.id);
    EXPECT_NE(bank.find("<colors id=\"" + perk.color + "\""), bank.npos) << perk.id;
  }
  for (const BikeData& bike : tables.bikes->bikes)
    EXPECT_TRUE(bike.manufacturer.empty() ||
                bank.find("<colors id=\"" + bike.manufacturer + "\"") != bank.npos)
        << "a mission would name " << bike.manufacturer << " in no colour";
  for (const VictoryAnimationData& animation : tables.victoryAnimations->victoryAnimations) {
    const VictoryAnimationDefinition* look = DataManager::VictoryAnimationDatabase().Find(animation.id);
    // A missing definition is turned into an empty icon name, so it is reported under the
    // animation's id instead of being dereferenced.
    icon(look ? look->selectorIcon : "", animation.id);
    EXPECT_TRUE(texts().contains(animation.title)) << animation.id;
  }
  const TrickDatabase& tricks = DataManager::TrickDatabase();
  EXPECT_NE(tricks.Find(tricks.defaultTrick), nullptr);
  std::set<std::string> figures;
  for (const TrickDefinition& trick : tricks.definitions) {
    icon(trick.icon, trick.id);
    // The insertion fails for a picture that is already in the set, so no two tricks may share
    // one.
    EXPECT_TRUE(figures.insert(trick.icon).second) << trick.id << " looks like another one";
  }
  for (const ProfileDatabase* profile :
       {&DataManager::PlayerProfileDatabase(), &DataManager::TeamProfileDatabase()}) {
    icon(profile->fallbackSprite, "a profile");
    for (const ProfileDatabase::SpriteData& symbol : profile->sprites) icon(symbol.sprite, symbol.id);
  }
  // LOCALE_ZZ stands for a country without a flag, so this checks the picture used in its place.
  icon(DataManager::LocaleIconDatabase().FindSprite("LOCALE_ZZ"), "the unknown country");
  const StoryBadgeVisualDefinition* badge = StoryBadgeData{"", "REGULATION_RACE"}.VisualDefinition();
  icon(badge ? badge->iconSprite : "", "the story's badge");
}

TEST_F(ShippedTables, HavePicturesAndTextsForTheMenus) {
  engine::Resources::SetRoot(CONTENT_DIR);
  for (const BikeData& bike : tables.bikes->bikes) {
    EXPECT_NE(DataManager::BikeImageDatabase().FindSprite(bike.id), "") << bike.id;
    EXPECT_NE(DataManager::BikeImageDatabase().FindRewardSprite(bike.id), "") << bike.id;
    EXPECT_NE(DataManager::BikeImageDatabase().FindSpecialSprite(bike.id), "") << bike.id;
    for (UpgradeType type : {UpgradeType::Engine, UpgradeType::Tires, UpgradeType::Suspension,
                             UpgradeType::Gearbox, UpgradeType::Rank})
      for (const BikeUpgrade& step : *bike.UpgradeData()->GetUpgradeData(type)) {
        const UpgradePartDefinition* part =
            DataManager::UpgradePartDefinitionDatabase().Find(step.definitionId);
        // This one has to stop the test, because the lines below dereference the part.
        ASSERT_NE(part, nullptr) << step.definitionId;
        EXPECT_TRUE(texts().contains(part->headerTextId)) << step.definitionId;
        EXPECT_NE(part->OutlineSprite(), "") << step.definitionId;
      }
  }
  for (const BikeSkinData& skin : *tables.bikeSkins) EXPECT_NE(skin.Image(), "") << skin.id;
  // Levels outside the random pool may lack a picture.
  for (const LevelData& level : *tables.levels)
    EXPECT_TRUE(!level.inRandomPool || DataManager::TrackImageDatabase().FindSprite(level.id) != "")
        << level.id;
  // An unknown id has to give an empty string, otherwise the comparison above could not reveal a
  // missing picture.
  EXPECT_EQ(DataManager::TrackImageDatabase().FindSprite("nowhere"), "");
}

TEST_F(ShippedTables, GiveEveryCharacterANameALookAndPortraits) {
  engine::Resources::SetRoot(CONTENT_DIR);
  const std::string names = *engine::Resources::ReadText("Data/Localization/en/characters.csv");
  // With no characters the loop would pass without having checked anything.
  ASSERT_FALSE(DataManager::NPCCharacterDatabase().Data().empty());
  for (const DataEntry* entry : DataManager::NPCCharacterDatabase().Data()) {
    SCOPED_TRACE(entry->id);
    NPCCharacter character = NPCCharacter::FindCharacter(entry->id);
    // The comma ends the key, so a longer key that merely begins with this name does not match.
    EXPECT_NE(names.find(character.characterName + ","), names.npos);
    EXPECT_NE(DataManager::NPCImageDatabase().Find(character.characterSpriteId), nullptr);
    auto look = DataManager::NpcVisualsDatabase().GetOverrideData(entry->id, "", "");
    // The condition stops at the first missing piece, and the lines below rely on all three being
    // there.
    ASSERT_TRUE(look && look->bikeData && BikeSkinData::Find(look->bikeSkinId));
    // A character's paint job must belong to the bike that the same character rides.
    EXPECT_EQ(BikeSkinData::Find(look->bikeSkinId)->bikeId, look->bikeData->id);
    EXPECT_GE(look->clothing.size(), 3u);
    // Each piece of clothing has to yield an assembly for the character's gender; a lower count
    // means that a piece was lost.
    EXPECT_EQ(CharacterCustomizationData::CreateClothingAssemblies(look->clothing, look->gender).size(),
              look->clothing.size());
  }
}

// Every trick but the one that all riders can do belongs to one mentor.
TEST_F(ShippedTables, LetEachMentorTeachATrickAndSaySomethingAtEachLevel) {
  // Starting with the default trick makes a mentor who teaches it fail below, just like two
  // mentors who teach the same one.
  std::set<std::string> taught{DataManager::TrickDatabase().defaultTrick};
  for (const MentorData& mentor : tables.mentors->mentors) {
    SCOPED_TRACE(mentor.id);
    EXPECT_EQ(NPCCharacter::FindCharacter(mentor.id).characterKey, mentor.id);
    EXPECT_TRUE(taught.insert(MentorData::GetTrickForMentor(mentor.id)).second);
    for (const MentorData::MentorLevel& level : mentor.levels) {
      EXPECT_TRUE(texts().contains(level.descriptionId)) << level.descriptionId;
      EXPECT_TRUE(level.titleId.empty() || texts().contains(level.titleId)) << level.titleId;
      // Effects need a title to be shown under, but a level without effects may go untitled.
      EXPECT_TRUE(level.effects.empty() || !level.titleId.empty()) << "nobody would see what it brings";
    }
  }
  // One default trick and one per mentor must add up to the whole list: with 5 mentors there would
  // have to be 6 tricks.
  EXPECT_EQ(taught.size(), DataManager::TrickDatabase().definitions.size());
}

TEST_F(ShippedTables, DressTheOpponentOfAMission) {
  engine::Resources::SetRoot(CONTENT_DIR);
  const NPCVisualsDatabase::OverrideData& dalen =
      *DataManager::NpcVisualsDatabase().FindOpponent("OPPONENT_DALEN");
  PvERaceMission mission;
  // The mission uses the bike from the opponent's own entry, so the paint and clothes of that
  // entry fit and are expected unchanged.
  mission.opponent = {"", "OPPONENT_DALEN", {dalen.bikeId}};
  RaceEvent::CreateNewRaceEvent(mission, false);
  // The record holds just a player name, yet answers with the mission's opponent. The name thus
  // comes from the current race event, which has to be created first.
  EXPECT_EQ(OpponentData{.playerName = "Who rode it"}.Name(), "OPPONENT_DALEN_NAME");
  EXPECT_EQ(RaceEvent::Current()->OpponentOverrideData->bikeSkinId, dalen.bikeSkinId);
  EXPECT_EQ(RaceEvent::Current()->OpponentOverrideData->clothing, dalen.avatarConstructInfo.clothing);

  mission.opponent = {"", "STRANGER", {"BIKE_TIER_1_KTM_85SX"}};
  RaceEvent::CreateNewRaceEvent(mission, false);
  // Fetched only after the second event was created, since Current() now means that one.
  const RaceEvent::OpponentOverride& look = *RaceEvent::Current()->OpponentOverrideData;
  EXPECT_EQ(RaceEvent::Current()->Opponent->characterId, "MENTOR_KELUNE");
  EXPECT_EQ(look.bikeData->id, "BIKE_TIER_1_KTM_85SX");
  EXPECT_EQ(BikeSkinData::Find(look.bikeSkinId)->bikeId, look.bikeData->id)
      << "her own paint is for another bike";
}

TEST_F(ShippedTables, HaveNoIdTwice) {
  // Generic because some tables are lists themselves and others keep their list in a field; the
  // entries just need an id.
  auto unique = [](const auto& list) {
    std::set<std::string> ids;
    for (const auto& entry : list) EXPECT_TRUE(ids.insert(entry.id).second) << entry.id;
  };
  unique(*tables.levels);
  unique(tables.bikes->bikes);
  unique(*tables.bikeUpgrades);
  unique(*tables.bikeSkins);
  unique(tables.clothing->clothing);
  unique(*tables.perks);
}

// Whoever buys an upgrade wants to see it in the number on the screen and feel it on the track.
TEST_F(ShippedTables, EachUpgradeCounts) {
  for (const BikeData& bike : tables.bikes->bikes) {
    for (UpgradeType type :
         {UpgradeType::Engine, UpgradeType::Tires, UpgradeType::Suspension, UpgradeType::Gearbox}) {
      const BikeUpgradeScheme::Line& line = *bike.UpgradeData()->GetUpgradeData(type);
      // Bikes on show need five steps in each of these lines, while hidden ones may have another
      // number.
      EXPECT_TRUE(bike.hidden || line.size() == 5) << bike.id;
      // The price starts at 0 for each line, so the first step must cost something and each later
      // one more than the one before: 100, 200 passes, 100, 100 does not.
      int price = 0;
      for (const BikeUpgrade& step : line) {
        int gain = 0;
        for (auto [stat, amount] : step.StatChanges())
          gain += stat == BikeStats::Stat::Undefined ? 0 : amount;
        EXPECT_GE(BikeData::GetVisualBikeStat(gain), 15) << bike.id;
        EXPECT_GT(step.UpgradePrice().second, price) << bike.id;
        price = step.UpgradePrice().second;
      }
    }
  }
}

TEST(Tables, KeepTheOldTableWhenATextDoesNotFit) {
  // A separate set of tables keeps the broken texts below out of the shared context.
  Tables tables;
  // The unknown field is ignored, so a table may carry more than the code reads.
  ASSERT_TRUE(tables.Parse("levels", R"([{"id":"A","scene":"S","unknown":1}])"));
  const LevelData* held = &tables.levels->front();
  std::string error;
  // A number where text is expected refuses the whole table, and the message names the field.
  EXPECT_FALSE(tables.Parse("levels", R"([{"id":5}])", &error));
  EXPECT_NE(error.find("id"), std::string::npos) << error;
  EXPECT_FALSE(tables.Parse("levels", "[{"));
  // Null is valid JSON but not a table. After three refusals the first table is still in place.
  EXPECT_FALSE(tables.Parse("levels", " null"));
  EXPECT_EQ(tables.levels->front().id, "A");
  // An empty list is a valid table and replaces the old one, unlike the texts above.
  ASSERT_TRUE(tables.Parse("levels", "[]"));
  EXPECT_EQ(held->id, "A") << "records live on for those who still point at them";
  // Type names are matched by case. For an unknown type the text isn't even parsed, and the call
  // still reports success.
  EXPECT_TRUE(tables.Parse("Levels", "no JSON")) << "unknown types are nobody's business";
}

TEST(Tables, FixWhatTheTextsLeaveOpen) {
  // These tables are shared and stay changed after the test; the shipped-table tests parse theirs
  // again in SetUp.
  Tables& tables = *DataContext::Current().tables;
  // Act c gives no index and gets its position in the list, 2.
  ASSERT_TRUE(tables.Parse("pve_races", R"({"acts":[{"id":"a","actIndex":7},{"id":"b"},{"id":"c"}]})"));
  EXPECT_EQ(tables.pveRaces->acts[2].actIndex, 2);
  // The exclamation mark turns a flag off, and the double space must not produce a flag with an
  // empty name.
  ASSERT_TRUE(tables.Parse("game_flag_conditions", R"([{"condition":"X","unlockGameFlags":"A !B  C"}])"));
  const auto& unlocks = tables.gameFlags->Find("X")->unlocks;
  EXPECT_EQ(unlocks, (engine::OrderedMap<std::string, bool>{{"A", true}, {"B", false}, {"C", true}}));
  // The item that asks for version 99.0 is left out, while the one without a minimum version
  // stays.
  ASSERT_TRUE(
      tables.Parse("clothing_1_1_0", R"({"clothing":[{"id":"new","minimumVersion":"99.0"},{"id":"old"}]})"));
  EXPECT_EQ(tables.clothing->clothing.size(), 1u);
  // Two rewards at the same score become one item with the second as its subItem, so three entries
  // give two items.
  ASSERT_TRUE(tables.Parse("reputation_track_rewards_1_1_0",
                           R"([{"score":5,"type":"RANK"},{"score":5,"type":"LOOTBOX_CASH"},{"score":9}])"));
  EXPECT_EQ(tables.reputationTrack->rewardTrackItems.size(), 2u);
  EXPECT_EQ(tables.reputationTrack->begin()[0].subItem->type, "LOOTBOX_CASH");
  // The tier arrives as text and is also kept as a number: "3" gives 3, and text that is no number
  // gives -1.
  ASSERT_TRUE(tables.Parse("team_coop",
                           R"({"tiers":[{"boards":[{"missions":[{"bikeTier":"3"},{"bikeTier":"x"}]}]}]})"));
  EXPECT_EQ(tables.teamCoop->tiers[0].boards[0].missions[0].bikeTier_intValue, 3);
  EXPECT_EQ(tables.teamCoop->tiers[0].boards[0].missions[1].bikeTier_intValue, -1);
}
