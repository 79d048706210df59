/*
 * Checks that a player's save survives backups, a missing server folder and a change between
 * several server folders. Play earns something and returns the record, Look only reads it, and
 * both stop game and server at the end. StartAndBeRefused leaves them running, so Quit must follow
 * before Swap moves a folder.
 */
#include "game/backend/cookie.h"
#include "tests/online/online_game.h"

using namespace game;
namespace fs = std::filesystem;

namespace {

class Saves : public OnlineGame {
 protected:
  // Both start, and the player earns something. Returns his record.
  std::string Play() {
    StartServer();
    StartGame("phone");
    // The post goes past the game's own record, so only the Reload below brings the gain into it.
    // Each Play therefore ends with a different record.
    manager->SendPost(NetworkClient::SERVER_ADDRESS + "/api/dev/shop/reputation?change=70");
    Settle();
    Reload();
    std::string record = Record();
    Quit();
    return record;
  }

  // Starts both again without earning anything and tells whose record is found.
  std::string Look() {
    StartServer();
    StartGame("phone");
    std::string record = AuthenticationService::Authenticated ? Record() : "nobody";
    Quit();
    return record;
  }

  void StartAndBeRefused() {
    StartServer();
    SwitchOn("phone");
    AuthenticationService::InitConnectivity();
    AuthenticationService::Async_Authenticate(*client, false);
    // Stops at the noted error. StartGame would not do here, as it goes on to the player's data.
    ASSERT_FALSE(RunUntil([] { return AuthenticationService::Authenticated; }));
    // Takes the error out of the list, which would otherwise end every later RunUntil at once.
    ASSERT_EQ(std::exchange(errors, {}), std::vector<std::string>{"login refused"});
  }

  void Quit() {
    StopGame();
    server.reset();
  }

  // Puts another folder in the server's place, and keeps that one under `shelf`.
  void Swap(const std::string& shelf, const std::string& other) {
    // With `other` empty no server folder remains, and the next server starts without players.
    fs::rename(folder / "server", folder / shelf);
    if (!other.empty()) fs::rename(folder / other, folder / "server");
  }
};

}  // namespace

TEST_F(Saves, ABackupBringsThePlayerBackAsHeWas) {
  const std::string then = Play();
  fs::copy(folder / "server/players.sqlite", folder / "backup.sqlite");
  fs::copy(folder / "phone", folder / "backup", fs::copy_options::recursive);
  // Proves that the player has moved on since the backup, so that Look can tell old from new.
  ASSERT_NE(Play(), then);

  fs::copy(folder / "backup.sqlite", folder / "server/players.sqlite", fs::copy_options::overwrite_existing);
  fs::copy(folder / "backup", folder / "phone",
           fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  EXPECT_EQ(Look(), then);
}

TEST_F(Saves, AStartWithoutTheServersFolderCostsNothing) {
  const std::string record = Play();
  Swap("away", "");
  StartAndBeRefused();
  Quit();
  // The refusing server's folder goes to the shelf and the real one returns. The phone must still
  // have its login.
  Swap("empty", "away");
  EXPECT_EQ(Look(), record);
}

TEST_F(Saves, WhoeverStartedAnewFindsEachPlayerAgainWithHisSave) {
  const std::string first = Play();
  Swap("first", "");
  StartAndBeRefused();
  // Only after this does the next Play register a new player in place of the refused one.
  giveUpLogin();
  Quit();
  const std::string second = Play();
  ASSERT_NE(second, first);

  Swap("second", "first");
  EXPECT_EQ(Look(), first);
  Swap("first", "second");
  EXPECT_EQ(Look(), second);
  Swap("second", "");
  StartAndBeRefused();
  // Two players were made on this phone, and one login is set aside. The last refusal adds none.
  EXPECT_EQ(Cookie::LoadSetAside().size(), 1u);
}
