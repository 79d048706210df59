/*
 * Serves files from a folder that is filled during the test: pictures, documents that point to
 * them, variables and features. Publish writes a file and Fetch gets it without signing. Start
 * runs the server anew, which matters where files are looked at only then; the variables are
 * picked up while it runs.
 */
#include <gmock/gmock.h>
#include <httplib.h>

#include "tests/server/running_server.h"

using testing::HasSubstr;

namespace {

class Published : public RunningServer {
 protected:
  Published() { options.published = folder / "published"; }

  void Publish(const std::string& name, const std::string& bytes) {
    std::filesystem::create_directories((options.published / name).parent_path());
    engine::WriteFileSafely(options.published / name, bytes);
  }
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(server->port()); }
  // Without a signature, as picture loaders do.
  httplib::Response Fetch(const std::string& target) { return *httplib::Client(Address()).Get(target); }
};

}  // namespace

TEST_F(Published, ADocumentNamesItsPicturesByTodaysAddress) {
  const std::string picture("\x89PNG\0storage://x", 16);
  Publish("storage/season/main.png", picture);
  Publish("storage/season/one.json", R"({"main":"storage://season/main.png","none":"storage://gone.png"})");
  // Restarts the server and returns the picture's path without host and port, so that two runs can
  // be compared. A picture that doesn't exist gets an empty address.
  auto addresses = [this] {
    Start();
    engine::OrderedMap<std::string, std::string> document;
    EXPECT_TRUE(engine::FromJson(Fetch("/storage/files/season/one.json").body, document));
    EXPECT_EQ(document["none"], "");
    EXPECT_TRUE(document["main"].starts_with(Address())) << document["main"];
    return document["main"].substr(Address().size());
  };
  const std::string first = addresses();
  EXPECT_EQ(Fetch(first).body, picture);
  EXPECT_EQ(Fetch(first).get_header_value("Content-Type"), "image/png");
  EXPECT_EQ(addresses(), first) << "the game's copy stays good";

  Publish("storage/season/main.png", "repainted");
  // A new address for new bytes: a game that keeps pictures by address would otherwise go on
  // showing the old one.
  const std::string second = addresses();
  EXPECT_NE(second, first);
  EXPECT_EQ(Fetch(second).body, "repainted");
}

TEST_F(Published, NoOtherFileCanBeFetched) {
  Publish("storage/a.png", "a");
  Publish("storage/notes.txt", "secret");
  Publish("secret.json", "{}");
  Start();
  // Ways out of the folder, plain and encoded, a file of another kind, no name, a missing one and
  // an absolute path, which would replace the folder if it were simply appended to it.
  for (std::string name : std::vector<std::string>{"../secret.json", "%2e%2e/secret.json", "notes.txt", "",
                                                   "b.png", options.published / "secret.json"})
    EXPECT_EQ(Fetch("/storage/files/" + name).status, 404) << name;
}

TEST_F(Published, VariablesChangeWithoutARestart) {
  Start();
  EXPECT_EQ(Fetch("/variables").body, "{}");
  Publish("variables.json", R"({"GAME_FLAGS":{"Shop":1}})");
  EXPECT_EQ(Fetch("/variables?anything=1").body, R"({"GAME_FLAGS":{"Shop":1}})");
  // Cut off in the middle: the answer is an error, not the last good variables.
  Publish("variables.json", R"({"GAME_FLAGS":)");
  EXPECT_EQ(Fetch("/variables").status, 500);
}

TEST_F(Published, AFileThatCantBeReadIsNamedAtTheStart) {
  for (std::string name : {"texts/de.json", "features.json", "storage/with blank.png"}) {
    Publish(name, "{");
    EXPECT_THAT([this] { Start(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(name)));
    // Otherwise the next round would start with two bad files and might name this one.
    std::filesystem::remove(options.published / name);
  }
}

TEST_F(Published, AnOldPlayerGetsANewFeatureOnce) {
  Publish("features.json", R"(["Cornering"])");
  Start();
  PlayerClient beginner(server->port());
  beginner.Register();
  const std::string token = beginner.refreshToken;
  EXPECT_THAT(Returning(token).Player().gameFlags, testing::ElementsAre("Cornering"));

  // The list no longer has "Cornering", but what a player has been given stays with him.
  Publish("features.json", R"(["NewMentor"])");
  Start();
  PlayerClient client = Returning(token);
  EXPECT_THAT(client.Player().gameFlags, testing::ElementsAre("Cornering", "NewMentor"))
      << "what a GET has changed is stored too";
  // Looking at the feature takes its flag away, and the restart shows that it isn't handed out a
  // second time.
  client.Post("/api/gameFlags?condition=NEW_MENTOR_VIEWED");
  Start();
  EXPECT_THAT(Returning(token).Player().gameFlags, testing::ElementsAre("Cornering"));
}
