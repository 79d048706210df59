/*
 * Writes small content files into a temporary folder and checks what the engine makes of them. The
 * scene tests go from XML text through Scenes or CheckSceneFile to live objects or a list of
 * problems. The JSON test reads and writes plain structs, and the last test covers stored
 * preferences and the bounds of resource paths. Player and Record carry many sorts of fields, so
 * that one test can try them together.
 */
#include "engine/core/scene_reader.h"
#include "engine/core/temporary_folder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <unistd.h>

#include <fstream>

#include "engine/core/engine.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/preferences.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"

namespace engine {

// The gap before 5 tells a value from a position: JSON below gives the number 5, while scenes give
// the name.
enum class Mood { Calm, Wild = 5 };
ENUM_NAMES(Mood, Calm, Wild)

struct Step {
  FIELDS(Step, title, seconds)
  std::string title;
  float seconds = 1;
};

class Player : public Component {
 public:
  FIELDS(Player, speed, mood, target, friends, steps, colour, names, curve)
  float speed = 0;
  Mood mood = Mood::Calm;
  Ref<Player> target;
  std::vector<Ref<Object>> friends;
  std::vector<Step> steps;
  Color colour;
  std::vector<std::string> names;
  Curve curve;
};
COMPONENT(Player);

// The defaults matter: a key that is absent from the JSON must leave them as they are.
struct Record {
  FIELDS(Record, id, amounts, maybe, steps, mood, big)
  std::string id;
  OrderedMap<std::string, int> amounts;
  std::optional<std::vector<int>> maybe;
  std::vector<Step> steps;
  Mood mood = Mood::Calm;
  int64_t big = -1;
};
// Names its base in the macro, and the JSON test expects the fields of both in one flat object.
struct Longer : Record {
  FIELDS_OF(Longer, Record, extra)
  int extra = 3;
};

namespace {

class SceneFiles : public testing::Test {
 protected:
  SceneFiles() { std::filesystem::create_directories(folder / "scenes"); }
  void Write(const char* path, const char* text) { std::ofstream(folder / path) << text; }

  // Must stand before the engine, which takes its path as content folder; members are built in
  // this order and destroyed in reverse.
  TemporaryFolder folder;
  Engine engine{{.headless = true, .content = folder.path()}};
};

TEST_F(SceneFiles, TemplatesTakeParametersSlotsAndChanges) {
  // The speed on the template is a default that a use may replace. Paths such as "Body" start from
  // the object that holds the component, and "." is that object itself. The slot marks where the
  // children of a use go.
  Write("card.xml", R"(<template name="card" speed="3">
      <object name="Card" position="1 2 3">
        <Player speed="{speed}" target="Body" friends="Body, ." mood="Wild" names="a, b">
          <steps title="one"/><steps title="two" seconds="2"/>
        </Player>
        <object name="Body"><Player colour="#ff0000"/><slot/></object>
      </object></template>)");
  // The first use gives a parameter, fills the slot and switches off an inner object through its
  // path. The second keeps the speed of 3 and changes a field of the component that the template
  // already has.
  Write("scenes/Main.xml", R"(<scene name="Main">
      <use template="card" name="First" speed="4"><object name="Inside"/><at path="Body" active="false"/></use>
      <use template="card"><Player friends="Body, Body, ., Body"/></use>
      <object name="Outer"><Player target="First" curve="0 0, 1 2"/></object>
    </scene>)");
  int errors = Log::ErrorCount();
  Scenes::Load("Main");
  engine.Frame(0.01f);
  EXPECT_EQ(Log::ErrorCount(), errors);
  ASSERT_EQ(Scenes::Active().Roots().size(), 3u);
  Player& first = *Scenes::Active().Roots()[0]->Find<Player>();
  EXPECT_EQ(first.speed, 4);
  EXPECT_EQ(first.mood, Mood::Wild);
  EXPECT_EQ(first.steps.at(1).seconds, 2);
  EXPECT_EQ(first.names, (std::vector<std::string>{"a", "b"}));
  EXPECT_EQ(&first.target->object(), first.object().Child("Body"));
  EXPECT_EQ(first.friends.at(1), &first.object());
  // The child given by the use landed in the slot, which lies inside Body.
  EXPECT_NE(first.object().Child("Body/Inside"), nullptr);
  EXPECT_FALSE(first.object().Child("Body")->IsActive());
  Player& second = *Scenes::Active().Roots()[1]->Find<Player>();
  EXPECT_EQ(second.speed, 3);
  // The changed list replaces the template's two entries, so the third now is the object itself.
  EXPECT_EQ(second.friends.at(2), &second.object());
  Player& outer = *Scenes::FindObject("Outer")->Find<Player>();
  EXPECT_EQ(outer.target, &first);
  // The curve runs straight from (0, 0) to (1, 2), so a quarter of the way gives 0.5.
  EXPECT_FLOAT_EQ(outer.curve.Evaluate(0.25f), 0.5f);
}

TEST_F(SceneFiles, MistakesAreReportedWithFileAndLine) {
  Write("scenes/Bad.xml", R"(<scene name="Bad">
<object name="A"><Plyer/></object>
<object name="B"><Player sped="3"/></object>
<object name="C"><Player target="Nobody"/></object>
<object name="D"><Player mood="Angry"/></object>
<use template="nothing"/>
<object nam="E"/>
</scene>)");
  std::vector<SceneProblem> problems = CheckSceneFile("scenes/Bad.xml");
  std::vector<int> lines;
  for (const SceneProblem& problem : problems) lines.push_back(problem.line);
  // Sorted first, because the test makes no demand on the order in which problems are found.
  std::sort(lines.begin(), lines.end());
  EXPECT_EQ(lines, (std::vector<int>{2, 3, 4, 5, 6, 7}));
  EXPECT_EQ(problems.front().file, "scenes/Bad.xml");
  Write("piece.xml",
        "<template mood=\"Calm\"><object><Player mood=\"{mood}\" target=\"Nobody\"/></object></template>");
  Write("scenes/User.xml", "<scene>\n<use template=\"piece\" mood=\"Angry\"/></scene>");
  std::vector<SceneProblem> given = CheckSceneFile("scenes/User.xml");
  ASSERT_EQ(given.size(), 2u);
  for (const SceneProblem& problem : given)
    EXPECT_THAT(problem.text, testing::EndsWith("(used in scenes/User.xml:2)"));
  Write("scenes/Broken.xml", "<scene>\n<object>\n</scene>");
  ASSERT_EQ(CheckSceneFile("scenes/Broken.xml").size(), 1u);
  EXPECT_EQ(CheckSceneFile("scenes/Broken.xml")[0].line, 3);
}

TEST_F(SceneFiles, ReplacedScenesEndBeforeTheNewOneWakesAndKeptObjectsStay) {
  Write("scenes/One.xml", "<scene><object name='Old'/></scene>");
  Write("scenes/Two.xml", "<scene><object name='New'/></scene>");
  Write("scenes.xml", "<scenes><scene name='One'/><scene name='Two'/></scenes>");
  // The engine was already built when these files were written, so anything the reader holds from
  // before is dropped.
  SceneReader::ForgetFiles();
  Scenes::Load(0);
  engine.Frame(0.01f);
  Ref<Object> old = Scenes::FindObject("Old");
  Object& kept = Scenes::Persistent("Kept");
  bool oldWasGone = false;
  // Runs when a scene is loaded. The handle must already read as none by then, which proves that
  // the old scene ended first.
  Scenes::loaded.Add([&](Scene& scene, LoadMode) { oldWasGone = !old && scene.name() == "Two"; });
  auto load = Scenes::LoadAsync("Two");
  // LoadAsync only asks for the change; the next frame carries it out.
  EXPECT_FALSE(load->done);
  engine.Frame(0.01f);
  EXPECT_TRUE(load->done && oldWasGone);
  EXPECT_EQ(Scenes::FindObject("Kept"), &kept);
  EXPECT_EQ(Scenes::Active().name(), "Two");
  Scenes::Load("Nowhere");
  engine.Frame(0.01f);
  // A scene that doesn't exist leaves the present one in place.
  EXPECT_EQ(Scenes::Active().name(), "Two");
}

TEST(Json, KeepsOrderDefaultsAndTheDifferenceOfAbsentAndEmpty) {
  Longer record;
  std::string error;
  ASSERT_TRUE(FromJson(
      R"({"id":"x","amounts":{"z":1,"a":2},"unknown":[1],"steps":[{"title":"t"}],"mood":5,"big":9007199254740993,
                       "extra":4})",
      record, &error))
      << error;
  // The map keeps the order of the text, so "z" stays before "a".
  EXPECT_EQ(record.amounts.begin()->first, "z");
  EXPECT_FALSE(record.maybe.has_value());
  EXPECT_EQ(record.steps[0].seconds, 1);
  EXPECT_EQ(record.mood, Mood::Wild);
  // This is 2^53 + 1, which a double can't hold, so the number must not pass through one on its
  // way.
  EXPECT_EQ(record.big, 9007199254740993);
  EXPECT_EQ(record.extra, 4);
  // An empty list that is present must be written and read back as present, unlike the absent one
  // above.
  record.maybe.emplace();
  Longer again;
  ASSERT_TRUE(FromJson(ToJson(record), again));
  EXPECT_TRUE(again.maybe.has_value());
  EXPECT_EQ(ToJson(again), ToJson(record));

  EXPECT_FALSE(FromJson(R"({"steps":[{"seconds":[]}]})", record, &error));
  // The error gives the path to the wrong value, with the position in the list as a step.
  EXPECT_EQ(error, "steps.0.seconds: expected number, found array");
  EXPECT_FALSE(FromJson("{", record, &error));
}

TEST_F(SceneFiles, PreferencesSurviveAndPathsStayInside) {
  Preferences::SetInt("Volume", 3);
  Preferences::SetString("Name", "Äther");
  // Pausing is what writes the preferences to disk, so the file can be read right after it.
  engine.SetPaused(true);
  std::optional<std::string> saved = ReadFile(engine.options().data / "preferences.json");
  ASSERT_TRUE(saved);
  EXPECT_NE(saved->find("Volume"), std::string::npos);
  EXPECT_EQ(Preferences::GetInt("Volume"), 3);
  // Keys differ by case, so this one is absent and the given default comes back.
  EXPECT_EQ(Preferences::GetInt("volume", 8), 8);
  EXPECT_FALSE(Resources::Find("../etc/passwd"));
  EXPECT_FALSE(Resources::Find("/etc/passwd"));
}

}  // namespace
}  // namespace engine
