/*
 * Fetches pictures from a scripted server through the image service and checks what is kept on the
 * device and what is asked for again. Server, cache and the list of results are shared by all
 * steps, so a later step relies on what an earlier one has stored. Answers arrive through
 * callbacks, mostly while RunUntil runs, so results are counted before they are compared.
 */
#include "engine/render/pictures/texture.h"
#include "game/backend/web/url_cache.h"
#include "game/backend/web/web_image_service.h"
#include "tests/backend/backend_fixture.h"

using namespace game;

TEST_F(Backend, WebImagesAreDownloadedOnce) {
  // Four bytes a pixel: 3 x 2 x 4 makes the 24.
  engine::Picture image{3, 2, std::vector<uint8_t>(24, 200)};
  std::vector<uint8_t> png = image.EncodePng();
  server.On("/logo.png", 200, std::string(png.begin(), png.end()));
  server.On("/text", 200, "no picture");
  server.On("/gone", 404, "");
  server.On("/empty", 200, "");
  std::vector<std::string> results;
  auto ask = [&](const std::string& path) {
    WebImageService::DownloadImage(
        path.empty() ? "" : server.Address() + path,
        [&](WebImageService::Picture picture) {
          results.push_back(
              picture ? std::to_string(picture->Width()) + "x" + std::to_string(picture->Height()) : "none");
        },
        [&](std::string error) { results.push_back(error.substr(0, 9)); });
  };
  manager->AccessToken = "secret";
  ask("/logo.png");
  // Asked again before the first answer is in. One request must serve both, as the count of seen
  // requests shows.
  ask("/logo.png");
  ASSERT_TRUE(RunUntil([&] { return results.size() == 2; }));
  // Nothing runs between this call and the comparison, so a kept picture has to be handed over
  // before the call returns.
  ask("/logo.png");
  EXPECT_EQ(results, (std::vector<std::string>{"3x2", "3x2", "3x2"}));
  std::vector<ScriptedServer::Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0].headers.count("authorization"), 0u);
  EXPECT_TRUE(URLCache::Contains(server.Address() + "/logo.png"));

  // Errors are cut to nine characters above, so "404 Not F" matches whatever follows. A body that
  // is no picture still ends in the success callback, with a null picture, hence "none".
  for (auto [path, result] : {std::pair("/text", "none"), std::pair("/gone", "404 Not F"),
                              std::pair("/empty", "Failed to"), std::pair("", "Null URL")}) {
    results.clear();
    ask(path);
    ASSERT_TRUE(RunUntil([&] { return results.size() == 1; }));
    EXPECT_EQ(results[0], result);
  }
  EXPECT_FALSE(URLCache::Contains(server.Address() + "/text"));

  // What is damaged on the device is downloaded again.
  server.On("/offer.png", 200, std::string(png.begin(), png.end()));
  URLCache::Add(server.Address() + "/offer.png", "damaged");
  engine::Routine download = WebImageService::Async_TestService(server.Address() + "/offer.png");
  ASSERT_TRUE(RunUntil([&] { return download.Done(); }));
  EXPECT_TRUE(WebImageService::TestOutputTexture);
  EXPECT_EQ(URLCache::Fetch(server.Address() + "/offer.png"), std::string(png.begin(), png.end()));

  // What is sound on the device needs no server.
  server.TakeSeen();
  // The record of requests was emptied just before, so even one request for this picture would
  // show in the count below.
  URLCache::Add(server.Address() + "/stored.png", std::string(png.begin(), png.end()));
  results.clear();
  ask("/stored.png");
  ASSERT_TRUE(RunUntil([&] { return results.size() == 1; }));
  EXPECT_EQ(results[0], "3x2");
  EXPECT_EQ(server.CountSeen(), 0u);
}
