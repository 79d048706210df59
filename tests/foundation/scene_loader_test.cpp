/*
 * Tests that scene loads pass through LoadingScene, that listeners hear the changes, and what
 * becomes of a load that is repeated, replaced or cancelled. The fixture collects scene names in
 * heard and the marks of finished loads in called, while Run gives the routines the frames they
 * need.
 */
#include "game/foundation/scenes/scene_loader.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"

namespace game {
namespace {

class SceneLoading : public testing::Test {
 protected:
  SceneLoading() {
    // The loader has to survive the scene changes that it brings about.
    Scenes::Keep(loader.object());
    SceneChangeListener::Initialize();
    SceneChangeListener::AddSceneChangedListener(loader, note);
  }
  void Run(int frames = 50) {
    for (int i = 0; i < frames; ++i) engine.Frame(0.02f);
  }
  Routine Load(const char* scene, const char* mark) {
    return SceneLoader::task_LoadSceneAsync(loader, scene, 0, [this, mark] { called += mark; });
  }

  // Members are built in this order, and the loader's object needs a running engine.
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  SceneLoader& loader = Object::Make("Loader").Add<SceneLoader>();
  std::string heard, called;
  SceneChangeListener::Callback note = [this](const std::string& name) { heard += name + " "; };
};

TEST_F(SceneLoading, AnOwnerMayListenWithSeveralCallbacksEachOnce) {
  int changes = 0;
  // The fixture has already registered note; adding it again must not double the names in heard.
  SceneChangeListener::AddSceneChangedListener(loader, note);
  SceneChangeListener::AddSceneChangedListener(loader, [&](const std::string&) { ++changes; });
  SceneLoader::LoadGameplay("");
  EXPECT_FALSE(SceneLoader::SceneLoading());
  SceneLoader::LoadGameplay("Demo");
  Run();
  EXPECT_FALSE(SceneLoader::SceneLoading());
  SceneChangeListener::RemoveSceneChangedListener(loader, note);
  SceneManagementWrapper::ChangeScene("LoadingScene");
  Run();
  EXPECT_EQ(heard, "LoadingScene Demo ");
  // LoadingScene, Demo and LoadingScene again; note was removed before the third.
  EXPECT_EQ(changes, 3);
}

TEST_F(SceneLoading, ASecondWishForTheSameSceneJoinsTheFirst) {
  Load("Demo", "a");
  Load("Demo", "b");
  Run();
  EXPECT_EQ(heard, "LoadingScene Demo ");
  EXPECT_EQ(called, "ab");
}

TEST_F(SceneLoading, AWishForAnotherSceneTakesItsPlace) {
  // Kept so that the replaced routine can be asked for its fate.
  Routine first = Load("Showcase", "a");
  Load("Demo", "b");
  Run();
  EXPECT_EQ(heard.find("Showcase"), heard.npos);
  EXPECT_EQ(Scenes::Active().name(), "Demo");
  EXPECT_EQ(called, "b");
  EXPECT_TRUE(first.WasAbandoned());
}

// In the frame in which the loader asks the engine for the scene, and before the engine's turn.
Routine CancelAtTheLastMoment(Component&) {
  co_await NextFrame();
  co_await EndOfFrame();
  SceneLoader::Cancel();
}

TEST_F(SceneLoading, ACancelledSceneIsNeverBuiltThoughItsFilesAreBeingRead) {
  Load("Demo", "a");
  CancelAtTheLastMoment(loader);
  Run();
  EXPECT_EQ(heard, "LoadingScene ");
  EXPECT_EQ(called, "");
  EXPECT_FALSE(SceneLoader::SceneLoading());
}

}  // namespace
}  // namespace game
