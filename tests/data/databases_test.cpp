/*
 * Feeds small tables to the databases of shipped content and checks what a lookup returns, above
 * all when rows, files or ids are missing. Image tables read their rows at once and leave the
 * search for pictures to queued tasks, so a lookup gives an empty name until ExecuteTasks has run.
 * DataManager does the same over its first frames. The last tests cover colours, the log of trail
 * effects and the check of clothing items.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"
#include "game/data/riders/clothing_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"

using namespace game;

TEST(Database, ReadsRowsAtOnceAndPicturesLater) {
  engine::Resources::SetRoot(CONTENT_DIR);
  ImageDatabase database("none", "Resources/pictures");
  database.Load(
      "id,texture,sprite\nA,,hx125_ember\nDEFAULTS,bikes,star\nA,icons,flag\nB,icons,\n , \nC,gone,\n"
      "D,,volt_pine\nE,,unknown\nF,bikes/volt_pine,volt_pine\nG,bikes/volt_pine,other\n");
  // Ten rows were given. The DEFAULTS row and the blank one don't count, while the second row for
  // A does.
  ASSERT_EQ(database.Data().size(), 8u);
  EXPECT_EQ(database.FindSprite("A"), "");
  ASSERT_TRUE(database.TasksInQueue());
  database.ExecuteTasks();
  // The first of two rows for A wins. B has no sprite and takes "star" from the defaults. C and E
  // name pictures that don't exist. F names the picture itself as its texture, which works if the
  // sprite has the same name, and G fails because it differs. An id in the wrong case or an empty
  // one finds nothing.
  for (auto [id, sprite] : {std::pair("A", "pictures/bikes/hx125_ember"),
                            {"B", "star"},
                            {"C", ""},
                            {"D", "pictures/bikes/volt_pine"},
                            {"E", ""},
                            {"F", "pictures/bikes/volt_pine"},
                            {"G", ""},
                            {"a", ""},
                            {"", ""}})
    EXPECT_EQ(database.FindSprite(id), sprite) << id;

  Database::AddDeepSearchEntry(database.Data()[0]);
  Database::AddDeepSearchEntry(database.Data()[1]);
  // Both entries have the id A, and the one added first stays. B has a row but was never added to
  // the search.
  EXPECT_EQ(Database::DeepSearch("A"), database.Data()[0]);
  EXPECT_EQ(Database::DeepSearch("B"), nullptr);

  DatabaseOf<NPCCharacterEntry> characters("none");
  // The row for K ends before the portrait column, so that value comes from the defaults.
  characters.Load("id,name,portrait\nDEFAULTS,,NOBODY\nK,NAME_K");
  EXPECT_EQ(characters.Find("K")->spriteId, "NOBODY");
  characters.Load("id,name,portrait\ndefaults,,\nK,NAME_K");
  // Without a default portrait the row for K isn't kept, and the rows of the load before are gone
  // too.
  EXPECT_TRUE(characters.Data().empty());
}

TEST(Database, FindsAPortraitForEachFraming) {
  engine::TemporaryFolder content;
  std::filesystem::path folder = content.path() / NPCImageEntry::ASSETS_FOLDER / "kay";
  std::filesystem::create_directories(folder);
  // The pictures are empty, as the lookup needs just their names.
  for (const char* file : {"left.png", "face.png"}) engine::WriteFileSafely(folder / file, "");
  engine::Resources::SetRoot(content.path());
  NPCImageDatabase portraits("none");
  // K has two rows that fill in only the last column, the small portrait. The first row wins, so
  // it is "face", and the large ones come from the defaults.
  portraits.Load("id,,,,,,,,,,\nDEFAULTS,kay,left,kay,right,kay,small,,,,\nK,,,,,,face\nK,,,,,,left");
  const std::string prefix = std::string(NPCImageEntry::ASSETS_FOLDER) + "kay/";
  EXPECT_EQ(portraits.FindSprite("K", PortraitType::LargeLeft), prefix + "left");
  EXPECT_EQ(portraits.FindSprite("K", PortraitType::Small), prefix + "face");
  // The defaults name "right", but the folder has no such picture.
  EXPECT_EQ(portraits.FindSprite("K", PortraitType::LargeRight), "");
  EXPECT_EQ(portraits.FindSprite("K", static_cast<PortraitType>(5)), "");
  EXPECT_EQ(portraits.FindSprite("L", PortraitType::Small), "");
}

TEST(Database, DoesDeferredWorkByPriorityAndOnce) {
  ImageDatabase database("none", "");
  std::string order;
  // Lower numbers run first, and c stays before d because equal priorities keep the order of
  // scheduling.
  for (auto [letter, priority] : {std::pair('c', 3), {'a', 0}, {'d', 3}, {'b', 1}})
    database.ScheduleTask([&order, letter = letter] { order += letter; }, priority);
  database.ExecuteTasks();
  database.ExecuteTasks();
  // The second run found an empty queue; otherwise the letters would stand here twice.
  EXPECT_EQ(order, "abcd");
  EXPECT_FALSE(database.TasksInQueue());
}

TEST(DataManager, FindsPicturesAFrameAfterTheStart) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  EXPECT_FALSE(DataManager::Initialized());
  engine::Object::Make("Data").Add<DataManager>();
  EXPECT_TRUE(DataManager::Initialized());
  ASSERT_NE(DataManager::PerkIconDatabase().Find("PERK_CASH"), nullptr);
  EXPECT_EQ(DataManager::PerkIconDatabase().FindSprite("PERK_CASH"), "");
  // A second manager that goes away must not take the first one's data with it.
  engine::Object::Make("Second").Add<DataManager>().object().Destroy();
  engine.Frame(0.02f);
  engine.Frame(0.02f);
  EXPECT_TRUE(DataManager::Initialized());
  EXPECT_NE(DataManager::PerkIconDatabase().FindSprite("PERK_CASH"), "");
  EXPECT_EQ(engine::Log::ErrorCount(), 0) << "a table is missing or can't be read";
}

TEST(ProfileDatabase, HasAnAnswerForEveryId) {
  ProfileDatabase profile;
  EXPECT_EQ(profile.FindSprite("X"), "");
  ASSERT_TRUE(engine::FromJson(R"({"sprites":[{"id":"A","sprite":"a"}],"fallbackSprite":"f",
      "foregroundColors":[{"id":"BOTH","color":"#ff0000"}],
      "backgroundColors":[{"id":"BOTH","color":"#00ff00"},{"id":"BACK","color":"#0000ff"}]})",
                               profile));
  EXPECT_EQ(profile.FindSprite("A"), "a");
  EXPECT_EQ(profile.FindSprite("X"), "f");
  using engine::Color;
  // BOTH stands in the two lists and takes the foreground's red. An unknown id gives a fully
  // transparent colour, an empty one magenta.
  for (auto [id, color] : {std::pair("BOTH", Color{1, 0, 0, 1}),
                           {"BACK", Color{0, 0, 1, 1}},
                           {"X", Color{0, 0, 0, 0}},
                           {"", Color{1, 0, 1, 1}}})
    EXPECT_EQ(profile.FindColor(id), color) << id;
}

TEST(TrailEffects, WriteTheServersTableIntoTheLog) {
  std::vector<std::string> texts;
  engine::Log::SetListener(
      [&](engine::LogLevel, std::string_view, std::string_view text) { texts.emplace_back(text); });
  TrailEffectVisualDatabase database;
  database.definitions = {{.id = "BEAM_RED"}};
  database.ParseData();
  // The listener writes into a local list, so it has to go before that list does.
  engine::Log::SetListener({});
  ASSERT_EQ(texts.size(), 3u);
  EXPECT_EQ(texts[0], R"({"trailEffects":[{"index":0,"id":"BEAM_RED","title":"TRAIL_EFFECT_BEAM_TITLE",)"
                      R"("minimumVersion":"7.5","alwaysUnlocked":false}]})");
}

TEST(Clothing, ACheckFindsWhatAnItemLacks) {
  const GenderAssembly form{"icon", {"A", {{"RIDER_HELMET", {"part"}}}}};
  // Starts from an item that passes, spoils one thing through the given change, and reports
  // whether the check still passes. Icons and parts are judged by the two functions handed in, so
  // no content is needed.
  auto passes = [&](const std::function<void(ClothingData&)>& change) {
    ClothingData item{.id = "X", .group = "Helmet", .male = form, .female = form};
    change(item);
    return item.Test_Assemblies(
        [](const std::string& icon) { return icon == "icon"; },
        [](auto, const AssemblyPoint& point) { return point.prefabsList[0] == "part"; });
  };
  EXPECT_TRUE(passes([](ClothingData&) {}));
  // A deprecated item is excused from the check, even without an icon.
  EXPECT_TRUE(passes([](ClothingData& item) { item.group = "deprecated", item.male->icon = ""; }));
  // Groups differ by case, so the small letter makes this one unknown.
  EXPECT_FALSE(passes([](ClothingData& item) { item.group = "helmet"; }));
  EXPECT_FALSE(passes([](ClothingData& item) { item.female.reset(); }));
  EXPECT_FALSE(passes([](ClothingData& item) { item.male->icon = "other"; }));
  EXPECT_FALSE(passes([](ClothingData& item) { item.male->assembly.assemblyPoints.clear(); }));
  EXPECT_FALSE(
      passes([](ClothingData& item) { item.female->assembly.assemblyPoints[0].prefabsList = {"x"}; }));
}
