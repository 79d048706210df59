/*
 * Follows a player's data out of the server and then off its disk. A copy is asked for by mail and
 * read from the folder where the letters land; a deletion is checked by searching the server's
 * files for names and ids. Ride leaves a recording behind, and Meet lets another player find it,
 * which shows before the deletion that the recording is in use and afterwards that it is gone.
 */
#include <boost/json.hpp>

#include "engine/core/resources.h"
#include "tests/server/made_up_ride.h"
#include "tests/server/running_server.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kLevel = "TRACK_DESERT_MED_2";

class Privacy : public RunningServer {
 protected:
  // The text is still empty when the first letter is read, so a second file fails the check. No
  // letter at all gives an empty text.
  std::string OnlyLetter() {
    std::string text;
    for (const auto& entry : fs::directory_iterator(options.data / "mail")) {
      EXPECT_EQ(text, "") << "two letters";
      text = engine::ReadFile(entry.path()).value_or("");
    }
    return text;
  }
  static std::string StatusOf(const PlayerClient::Answer& answer) {
    return PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(answer)["status"];
  }
  static void Ride(PlayerClient& rider, int milliseconds) {
    const std::string race = PlayerClient::NewRace("PVP", kLevel);
    rider.Announce(race);
    const std::string recording = MadeUpRide(CourseLength(kLevel), milliseconds);
    EXPECT_EQ(rider.Finish(race, milliseconds, 1, recording).status, 200);
  }
  // Races until the other one's recording is among the opponents; returns its id.
  static std::string Meet(PlayerClient& rider, const std::string& name) {
    // Opponents vary from race to race, so one announcement proves little. An empty result after
    // 20 of them means that the rider was not met, which one test forbids and later demands.
    for (int race = 0; race < 20; ++race)
      for (const game::OpponentData& opponent :
           rider.Announce(PlayerClient::NewRace("PVP", kLevel)).opponents)
        if (opponent.playerName == name) return opponent.ghostId;
    return "";
  }
  static constexpr const char* kDelete = "/api/gdpr/deleteData";
  static constexpr const char* kCertainly = R"({"email":"","force":true})";
};

TEST_F(Privacy, TheCopyHoldsEverythingButWhatOpensTheLogin) {
  PlayerClient player = NewPlayer();
  player.Post("/api/game/player", R"({"name":"Ada Dust"})");
  Ride(player, 40000);
  const char* target = "/api/gdpr/requestData";
  EXPECT_EQ(player.Post(target, R"({"email":"nowhere"})").status, 400);
  // The JSON escape becomes a real line break in the address. The letter starts with a "To:" line,
  // so such an address would add a line of its own to the head.
  EXPECT_EQ(player.Post(target, R"({"email":"ada@dust.example\nCc: all@dust.example"})").status, 400);
  EXPECT_EQ(StatusOf(player.Post(target, R"({"email":"ada@dust.example"})")), "OK");
  // The second request finds the first one waiting and must not write another letter, which
  // OnlyLetter checks below.
  EXPECT_EQ(StatusOf(player.Post(target, R"({"email":"ada@dust.example"})")), "PENDING_REQUEST");

  std::string letter = OnlyLetter();
  EXPECT_TRUE(letter.starts_with("To: ada@dust.example\n"));
  // The record begins at the first brace that opens a line; what stands before it is the letter's
  // head.
  boost::json::object data = boost::json::parse(letter.substr(letter.find("\n{"))).as_object();
  EXPECT_EQ(data.at("account").at("player").at("playerName"), "Ada Dust");
  EXPECT_EQ(data.at("races").as_array().size(), 1u);
  EXPECT_GT(data.at("ghosts").at(0).at("recording").as_string().size(), 1000u);
  // Looks for the token's hash, not for the token itself: the copy must not hold even that.
  EXPECT_EQ(letter.find(engine::Sha256Hex(player.token)), letter.npos);
}

TEST_F(Privacy, AfterADeletionNeitherNameNorIdsAreInAnyFile) {
  PlayerClient player = NewPlayer(), rival = NewPlayer();
  player.Post("/api/game/player", R"({"name":"Ada Dust"})");
  Ride(player, 47000);
  Ride(rival, 46500);
  const std::string publicId = player.Player().publicId, card = "/api/game/card?publicId=" + publicId;
  const std::string ghostId = Meet(rival, "Ada Dust");
  ASSERT_FALSE(ghostId.empty());
  player.Post("/api/gdpr/requestData", R"({"email":"ada@dust.example"})");
  rival.Post("/api/gdpr/requestData", R"({"email":"rival@dust.example"})");
  const fs::path copy = options.data / "players.sqlite.damaged", olderCopy = copy.string() + "2";
  for (const fs::path& kept : {copy, olderCopy}) engine::WriteFileSafely(kept, "of many riders");
  // An hour ago this player did not exist, so the older copy can't hold her data and may stay. The
  // newer one may hold it and has to go.
  fs::last_write_time(olderCopy, fs::file_time_type::clock::now() - std::chrono::hours(1));
  // Shows that the search does find the id while it is there; otherwise the empty results below
  // would prove nothing.
  EXPECT_NE(FilesWith(publicId), "");

  // Without force the deletion only waits: the rival still sees the card.
  EXPECT_EQ(StatusOf(player.Post(kDelete, R"({"email":"","force":false})")), "PENDING_REQUEST");
  EXPECT_EQ(rival.Get(card).status, 200);
  EXPECT_EQ(StatusOf(player.Post(kDelete, kCertainly)), "OK");
  EXPECT_FALSE(fs::exists(copy));
  EXPECT_TRUE(fs::exists(olderCopy)) << "she can't be in it";
  // The search has to come after this wait, not right after the answer.
  AwaitAQuietMoment();
  for (const std::string& trace :
       {std::string("Ada Dust"), publicId, ghostId, std::string("ada@dust.example")})
    EXPECT_EQ(FilesWith(trace), "") << trace;

  EXPECT_EQ(player.Post(kDelete).status, 410) << "his game hears that he is gone";
  EXPECT_EQ(rival.Get(card).status, 404);
  // The refresh token must be dead too, or the old game could open a new session.
  player.token = player.refreshToken;
  EXPECT_EQ(player.Post("/access/refresh?clientVersion=8.0.0", "{}").status, 401);
  PlayerClient newcomer = NewPlayer();
  EXPECT_NE(newcomer.Player().playerName, "Ada Dust");
  EXPECT_EQ(Meet(rival, "Ada Dust"), "");
}

}  // namespace
