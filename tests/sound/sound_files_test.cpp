/*
 * Holds the audio files on disk against what the game's objects and tables name. One test gathers
 * clip names by walking the fields of every component in the scene and compares them with the
 * folder in both directions. Another looks for ids, surfaces and bikes without a sound, and the
 * last decodes each loop and measures its joint. A sound file that is added, renamed or removed
 * without its entry therefore fails here.
 */
#include <set>

#include "engine/audio/vorbis_file.h"
#include "engine/core/resources.h"
#include "game/audio/ui_sounds.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/presentation/sound/bike_audio.h"
#include "tests/sound/sound_fixture.h"

namespace game {
namespace {

using SoundFiles = SoundFixture;

// Every text that begins with "audio/" in a record's fields, at any depth.
void CollectClips(const Type& type, void* value, std::set<std::string>& clips) {
  if (type.kind == Type::Kind::String) {
    if (auto& text = *static_cast<std::string*>(value); text.starts_with("audio/")) clips.insert(text);
  } else if (type.kind == Type::Kind::Record) {
    // A field lies at its offset from the start of its record, which holds at every depth since
    // each call gets the address of its own value.
    for (const Field& field : type.fields())
      CollectClips(field.type(), static_cast<char*>(value) + field.offset, clips);
  } else if (type.kind == Type::Kind::List || type.kind == Type::Kind::Optional) {
    // Lists and optionals are walked alike through count and at. Values of other kinds are passed
    // over.
    for (size_t i = 0; i < type.count(value); ++i) CollectClips(type.element(), type.at(value, i), clips);
  }
}

TEST_F(SoundFiles, EveryNamedSoundHasItsOwnFileAndEveryFileIsNamed) {
  for (const char* name : {"ui/sounds", "audio/bike", "audio/jingles/new-bike", "audio/places/paddock"})
    Object::Instantiate(name);
  // The file names of the landscapes decide which places are loaded, so a new landscape needs no
  // change here.
  for (const auto& landscape : std::filesystem::directory_iterator(Resources::Root() / "levels/landscapes"))
    Object::Instantiate("audio/places/" + landscape.path().stem().string());
  // Only objects in the scene are searched, so whatever names a clip must be instantiated before
  // this point.
  std::set<std::string> named, files;
  for (Object* top : Scenes::AllRoots())
    for (Component* component : top->FindAllInChildren<Component>(true))
      CollectClips(component->type().fields(), component->type().self(component), named);

  std::set<std::vector<uint8_t>> contents;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Resources::Root() / "audio")) {
    if (entry.path().extension() != ".ogg") continue;
    // The path takes the form that fields use: "audio/ui/reach_goal.ogg" under the root becomes
    // "audio/ui/reach_goal".
    std::string clip = entry.path().lexically_relative(Resources::Root()).replace_extension();
    files.insert(clip);
    EXPECT_TRUE(named.contains(clip)) << "nothing plays " << clip;
    // The set keeps whole contents, so the insert fails for a file with the same bytes as an
    // earlier one, whatever its name.
    EXPECT_TRUE(contents.insert(*Resources::ReadBytes(clip + ".ogg")).second) << clip << " is a copy";
  }
  for (const std::string& clip : named) EXPECT_TRUE(files.contains(clip)) << "there is no " << clip;
}

TEST_F(SoundFiles, TheTablesHaveAnEntryForEveryIdSurfaceAndBike) {
  const auto& sounds = Object::Instantiate("ui/sounds").Find<UISounds>()->sounds;
  std::set<std::string> clips;
  for (const EnumName& id : TypeOf<AudioEnum>().enumNames()) {
    auto entry = std::ranges::find(sounds, static_cast<AudioEnum>(id.value), &UISounds::Sound::enumIndex);
    ASSERT_NE(entry, sounds.end()) << id.name;
    // Each clip may serve one id only, and the insert fails at the second that uses it.
    EXPECT_TRUE(clips.insert(entry->clip).second) << id.name << " borrows " << entry->clip;
  }

  BikeAudio& bike = *Object::Instantiate("audio/bike").Find<BikeAudio>();
  std::set<SurfaceMaterialType> grounds;
  for (const Ref<SurfaceSound>& surface : bike.surfaceSounds->surfaces) grounds.insert(surface->surfaceType);
  // The set counts a surface listed twice once. One value of the enum may go without a sound.
  EXPECT_EQ(grounds.size(), TypeOf<SurfaceMaterialType>().enumNames().size() - 1);

  // Without its sound a bike's engine doesn't even rev at the start gate.
  Tables& tables = *DataContext::Current().tables;
  ASSERT_TRUE(tables.Parse("bikes_2_3_2", Resources::ReadText("tables/bikes_2_3_2.json").value()));
  for (const BikeData& data : tables.bikes->bikes) EXPECT_TRUE(bike.GetEngineSound(data)) << data.id;
}

// A click is a moment with far more treble than any other near it.
TEST_F(SoundFiles, NoLoopClicksWhereItCloses) {
  // Loops are known by file name or folder alone, so one that follows neither pattern goes
  // unmeasured until it is added here.
  auto isLoop = [](const std::filesystem::path& file) {
    const std::string name = file.stem(), folder = file.parent_path().filename();
    return name == "idle" || name == "roll" || name == "scrub" || name == "new_bike_loop" ||
           folder == "beds" || folder == "loops" || name.starts_with("on_") || name.starts_with("off_");
  };
  int loops = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Resources::Root() / "audio")) {
    if (entry.path().extension() != ".ogg" || !isLoop(entry.path())) continue;
    ++loops;
    VorbisFile file(entry.path());
    constexpr size_t kReach = 4096, kMoment = 64;
    size_t step = static_cast<size_t>(file.Channels()), half = kReach * step;
    // Holds the last 4096 frames of the file followed by its first 4096, as they sound when the
    // loop closes. The buffer for the end takes a full second although only half a second is left
    // to read, so one read reaches the end.
    std::vector<int16_t> joint(2 * half), end(file.Rate() * step);
    file.Read(std::span(joint).last(half));
    file.Seek(file.Length() - 0.5f);
    std::copy_n(end.begin() + static_cast<ptrdiff_t>(file.Read(end) - half), half, joint.begin());

    double atSeam = 0, elsewhere = 0;
    // Starting half a window in puts the joint at the middle of one: the window from 4064 to 4128
    // has its centre at 4096. The upper bound leaves a frame for the right-hand neighbour.
    for (size_t moment = kMoment / 2; moment + kMoment < 2 * kReach; moment += kMoment) {
      double treble = 0;
      // The second difference of each sample with its neighbours in the same channel: 100, 200,
      // 300 gives 0, while a jump such as 0, 0, 1000 gives 1000, squared.
      for (size_t i = moment * step; i < (moment + kMoment) * step; ++i)
        treble += std::pow(joint[i - step] - 2.0 * joint[i] + joint[i + step], 2);
      double& largest = moment + kMoment / 2 == kReach ? atSeam : elsewhere;
      largest = std::max(largest, treble);
    }
    EXPECT_LT(atSeam, 1.5 * elsewhere) << entry.path();
  }
  // Without this the test would pass if the pattern or the folder matched nothing.
  EXPECT_GT(loops, 80);
}

}  // namespace
}  // namespace game
