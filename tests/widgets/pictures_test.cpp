/*
 * Checks that a web image shows the right picture whatever order the answers come in, and that a
 * track card follows the level it is given. The first test serves small generated PNG files from a
 * scripted server and steps frames until the widget reports that its download is over. It then
 * reads the outcome from the size of the target and from which parts are active. The second test
 * patches a level's name and reads the card's text and image back.
 */
#include "engine/core/scene.h"
#include "engine/ui/scroll_rect.h"
#include "game/backend/requests/network_client.h"
#include "game/data/tables.h"
#include "game/widgets/lists/long_list.h"
#include "game/widgets/pictures/track_widgets.h"
#include "game/widgets/pictures/web_image.h"
#include "tests/backend/scripted_server.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

TEST_F(Widgets, AWebImageShowsThePictureThatWasAskedForLast) {
  ScriptedServer server;
  auto png = [](int width, int height) {
    // Each pixel has four bytes of the same value, so the pictures differ in nothing but their
    // proportions, 2:1 and 1:2.
    std::vector<uint8_t> file =
        Picture{width, height, std::vector<uint8_t>(size_t(4 * width * height), 200)}.EncodePng();
    return std::string(file.begin(), file.end());
  };
  server.On("/wide", 200, png(40, 20));
  server.On("/tall", 200, png(20, 40));
  server.On("/text", 200, "no picture");
  server.On("/gone", 404, "");
  Object::Make("Network").Add<NetworkClient>();
  WebImage& image = Make<WebImage>("ui/web-image");
  image.conformToWidth = true;
  // Margins of 90 on both sides of a 480 wide screen leave 300. Conforming to the width, the 40 x
  // 20 picture becomes 300 x 150, and the 20 x 40 one would be 600 high.
  image.target->rect().Fill({90, 0, 90, 0});
  auto ask = [&](const char* path) { image.DownloadImage(server.Address() + path); };
  auto await = [&](const WebImage& waiting) {
    // The server answers in real time, not in game time, hence the sleep of a millisecond per
    // frame. The limit ends a wait for an answer that never comes, and the expectations after it
    // then fail.
    for (int frame = 0; frame < 20000 && !waiting.DownloadCompleted(); ++frame) {
      player.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };

  ask("/wide");
  EXPECT_TRUE(TestDriver::Exists("WebImage/Spinner") && !image.target->enabled());
  await(image);
  EXPECT_EQ(image.target->rect().Size(), (Vec2{300, 150}));
  EXPECT_TRUE(!TestDriver::Exists("WebImage/Placeholder") && image.target->enabled());

  // The witness asks for the tall picture after the image did, so once it is served, the image's
  // outdated answer has had its time to arrive too. The other widget is destroyed while its
  // download is under way, so that answer finds its widget gone.
  WebImage &gone = Make<WebImage>("ui/web-image"), &witness = Make<WebImage>("ui/web-image");
  ask("/tall");
  gone.DownloadImage(server.Address() + "/tall");
  witness.DownloadImage(server.Address() + "/tall");
  gone.object().DestroyNow();
  ask("/wide");
  await(witness);
  EXPECT_EQ(image.target->rect().Size().y, 150) << "the late picture was for an earlier address";

  // One answer succeeds but holds no picture, the other is a 404. Both have to count as completed,
  // with the spinner stopped and the target off.
  for (const char* path : {"/text", "/gone"}) {
    ask(path);
    await(image);
    EXPECT_TRUE(image.DownloadCompleted() && image.processing->IsActive()) << path;
    EXPECT_FALSE(image.spinner->IsActive() || image.target->enabled()) << path;
  }
}

TEST_F(Widgets, ATrackCardShowsNameAndPicture) {
  ASSERT_TRUE(DataContext::Current().tables->Parse("levels", *Resources::ReadText("tables/levels.json")));
  const LevelData& level = *LevelData::FindLevel("TRACK_DESERT_LOW_1");
  // The line break in the name must not reach the card: the pattern below takes a space or nothing
  // in its place.
  texts.PatchLocalizations({{level.name, "Red\nRock"}});
  auto& card = Make<TrackNameAndImageWidget>("ui/track-card");
  card.SetContent(level.id);
  card.SetTrackImage("");
  player.Step();
  EXPECT_THAT(TestDriver::TextOf("TrackCard/Name"), testing::MatchesRegex("Red ?Rock"));
  EXPECT_NE(card.trackUIImageWidget->image->texture, 0u);
  // An unknown level must switch the picture off and not leave the one of the level before.
  card.SetContent("NOWHERE");
  EXPECT_EQ(TestDriver::TextOf("TrackCard/Name"), "");
  EXPECT_FALSE(card.trackUIImageWidget->image->enabled());
}

}  // namespace
}  // namespace game
