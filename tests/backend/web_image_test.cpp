#include "engine/render/texture.h"
#include "game/backend/url_cache.h"
#include "game/backend/web_image_service.h"
#include "tests/backend/backend_fixture.h"

using namespace game;

TEST_F(Backend, WebImagesAreDownloadedOnce) {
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
  ask("/logo.png");
  ASSERT_TRUE(RunUntil([&] { return results.size() == 2; }));
  ask("/logo.png");
  EXPECT_EQ(results, (std::vector<std::string>{"3x2", "3x2", "3x2"}));
  std::vector<ScriptedServer::Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0].headers.count("authorization"), 0u);
  EXPECT_TRUE(URLCache::Contains(server.Address() + "/logo.png"));

  for (auto [path, result] : {std::pair("/text", "none"), std::pair("/gone", "404 Not F"),
                              std::pair("/empty", "Failed to"), std::pair("", "Null URL")}) {
    results.clear();
    ask(path);
    ASSERT_TRUE(RunUntil([&] { return results.size() == 1; }));
    EXPECT_EQ(results[0], result);
  }
  EXPECT_FALSE(URLCache::Contains(server.Address() + "/text"));

  // Damage on the device costs one view of the picture, not all.
  server.On("/offer.png", 200, std::string(png.begin(), png.end()));
  URLCache::Add(server.Address() + "/offer.png", "damaged");
  for (const char* result : {"none", "3x2"}) {
    results.clear();
    ask("/offer.png");
    ASSERT_TRUE(RunUntil([&] { return results.size() == 1; }));
    EXPECT_EQ(results[0], result);
  }
}
