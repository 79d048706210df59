// The game as a program: its data folder, its own server, its command line.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <future>

#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"
#include "engine/ui/test_driver.h"
#include "game/backend/requests/network_client.h"
#include "game/boot/local_server.h"
#include "game/boot/main_options.h"
#include "game/foundation/scenes/scene_loader.h"
#include "platform/single_instance.h"
#include "tests/past_the_tutorial.h"

namespace game {
namespace {

using platform::SingleInstance;
using testing::HasSubstr;
using Outcome = SingleInstance::Outcome;

TEST(OneGameAFolder, LaterStartsHandOverTheirLinksAndGo) {
  TemporaryFolder temporary;
  std::filesystem::path folder = temporary / std::string(150, 'x');  // longer than a socket's address
  // Held in an optional so that the test can end this first game at a moment of its choosing, with
  // reset.
  std::optional<SingleInstance> first(std::in_place, folder, "its own");
  EXPECT_EQ(first->outcome(), Outcome::First);
  EXPECT_EQ(SingleInstance(temporary / "another", "elsewhere").outcome(), Outcome::First);
  // A start without a link is handed over as well. The first game receives it as an empty text,
  // which differs from the nullopt that says nothing has come.
  for (const char* link : {"vantoravale://open?route=GEAR", ""})
    EXPECT_EQ(SingleInstance(folder, link).outcome(), Outcome::HandedOver);
  EXPECT_EQ(first->Receive(), "vantoravale://open?route=GEAR");
  EXPECT_EQ(first->Receive(), "");
  EXPECT_EQ(first->Receive(), std::nullopt);

  // A game that is closing takes no more links but still holds its folder. A later start can
  // neither hand over nor become the first, and gives up after the short wait it was given.
  first->StopReceiving();
  EXPECT_THROW(SingleInstance(folder, "link", 0.05f), std::runtime_error) << "it still writes its files";
  // Started while the folder is still held and with the usual patience. Whether it runs at once in
  // its own thread or only at get(), it becomes the first after the reset.
  auto next = std::async([&] { return SingleInstance(folder, "link").outcome(); });
  first.reset();
  EXPECT_EQ(next.get(), Outcome::First);
}

TEST(OneGameAFolder, AKilledGameLeavesNothingInTheWay) {
  TemporaryFolder folder;
  // The block runs in a child process, so the signal kills that one and not the test, and no
  // destructor gets to tidy up.
  EXPECT_EXIT(
      {
        SingleInstance killed(folder / "data", "");
        raise(SIGKILL);
      },
      testing::KilledBySignal(SIGKILL), "");
  SingleInstance next(folder / "data", "");
  // That this start hands over shows that next did become the first in spite of what the killed
  // game left.
  EXPECT_EQ(SingleInstance(folder / "data", "link").outcome(), Outcome::HandedOver);
  EXPECT_EQ(next.Receive(), "link");
}

TEST(OwnServer, ThatCannotStartIsToldWithItsCauseAndTheButtonTriesAgain) {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  TestDriver player{engine};
  std::filesystem::path data = engine.options().data / "in-the-way";
  WriteFileSafely(data, "a file where its folder belongs");
  LocalServer server(LocalServer::ProgramBesideGame(), data, CONTENT_DIR);
  BootPastTheTutorial();
  // The first press finds the file still in the way, so the same popup returns. Before the second
  // press the file is removed, and the boot goes through.
  for (int attempt = 0; attempt < 2; ++attempt) {
    player.WaitFor("NetworkError/Reload", 60);
    EXPECT_EQ(player.TextOf("NetworkError/Title"), "Engine won't start");
    EXPECT_THAT(player.TextOf("NetworkError/Details"), HasSubstr("in-the-way"));
    if (attempt == 1) std::filesystem::remove(data);
    player.Press("NetworkError/Reload");
  }
  EXPECT_TRUE(player.StepUntil(SceneLoader::IsMainMenuLoaded, 60));
  EXPECT_FALSE(player.Exists("NetworkError/Reload"));
}

TEST(OwnServer, EachWayOfFailingHasItsWords) {
  TemporaryFolder folder;
  // The case without a script comes first, while no program has been written yet; each later one
  // overwrites the script before it. The last case shows that what the server printed goes before
  // its exit code.
  std::pair<const char*, const char*> cases[] = {{nullptr, "server is missing or can't be run"},
                                                 {"exit 3", "server ended with code 3"},
                                                 {"kill -KILL $$", "server: Killed"},
                                                 {"echo cannot start: disk full; exit 1", "disk full"}};
  for (auto [script, cause] : cases) {
    if (script) {
      WriteFileSafely(folder / "server", std::string("#!/bin/sh\n") + script);
      // The file has just been written as plain text and must be made executable, or each case
      // would fail like the first.
      std::filesystem::permissions(folder / "server", std::filesystem::perms::owner_all);
    }
    LocalServer server(folder / "server", folder / "data", CONTENT_DIR);
    EXPECT_EQ(server.Address(), "");
    EXPECT_EQ(server.Failure(), cause);
  }
}

TEST(OwnServer, GetsItsOptionsAndHoldsUpNoFrame) {
  TemporaryFolder folder;
  // The script waits until the file named by its second argument exists, drops four arguments and
  // reports the rest in place of a port. The sleep at the end keeps the process alive, so it
  // doesn't count as a server that ended.
  WriteFileSafely(folder / "server",
                  "#!/bin/sh\nuntil [ -e \"$2\" ]; do sleep 0.01; done; shift 4; echo \"listening on $*\"; "
                  "exec sleep 60");
  std::filesystem::permissions(folder / "server", std::filesystem::perms::owner_all);
  LocalServer server(folder / "server", folder / "go", CONTENT_DIR, {.developer = true, .listen = "0.0.0.0"});
  server.Revive();
  // The file "go" isn't there yet, so the script is sure to be waiting, and Poll has to return
  // without waiting for it.
  EXPECT_EQ(server.Poll(), LocalServer::State::Starting);
  WriteFileSafely(folder / "go", "");
  // What follows "listening on" ends up where the port belongs, which makes the passed options
  // visible. The address stays the local one even when the server listens on all interfaces.
  EXPECT_EQ(server.Address(), "http://127.0.0.1:--developer --listen 0.0.0.0");
}

TEST(Options, NameServersAndAskForHelp) {
  std::string error;
  // The slash at the end is dropped, so that paths beginning with one can be appended.
  EXPECT_EQ(ReadOptions({"--server", "http://host:8080/"}, error)->server, "http://host:8080");
  EXPECT_TRUE(ReadOptions({"--help"}, error)->help);
  EXPECT_TRUE(ReadOptions({"--developer"}, error)->localServer.developer);
  EXPECT_TRUE(ReadOptions({"--developer", "--server", "http://host"}, error))
      << "two developers race each other";
}

}  // namespace
}  // namespace game
