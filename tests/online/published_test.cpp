/*
 * Checks that the server hands out texts and pictures from a folder of published files, and that
 * the game uses them. Publish fills that folder before StartServer, and the game then fetches the
 * files through Reload or WebImageService.
 */
#include "engine/core/resources.h"
#include "engine/render/pictures/texture.h"
#include "game/backend/web/web_image_service.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "server/published/stored_files.h"
#include "tests/online/online_game.h"

using namespace game;

namespace {

class Published : public OnlineGame {
 protected:
  // StartServer passes this path on, so it has to be set before the server is made.
  Published() { published = folder / "published"; }
  // The pointer leads to a local variable of the test, which is gone by now. It is cleared before
  // the base class stops the game.
  ~Published() override { LocalizationHelper::database = nullptr; }

  void Publish(const std::string& name, const std::string& bytes) {
    std::filesystem::create_directories((published / name).parent_path());
    engine::WriteFileSafely(published / name, bytes);
  }
};

}  // namespace

// Nothing is published for English, so there the shipped text has to stand.
TEST_F(Published, TheServerCorrectsTheTextsOfThePlayersLanguage) {
  Publish("texts/de.json", R"([{"id":"NETWORK_ERROR_HEADER","text":"Funkloch"}])");
  Publish("texts/zh-hant.json", R"([{"id":"NETWORK_ERROR_HEADER","text":"沒有訊號"}])");
  StartServer();
  SwitchOn("phone");
  for (auto [code, text] :
       {std::pair("de", "Funkloch"), {"en", "Lost the signal"}, {"zh-hant", "沒有訊號"}}) {
    // A fresh database for each language, so that no correction from the turn before can remain.
    // It must be in place before Reload fetches the texts.
    LocalizationDatabase texts;
    LocalizationHelper::database = &texts;
    Settings::SetLanguage(Language::Deserialize(code));
    texts.SetLanguange(Settings::Language());
    Reload();
    EXPECT_EQ(LocalizationHelper::Find("NETWORK_ERROR_HEADER"), text);
  }
}

TEST_F(Published, APictureIsFetchedOnceWhateverPortTheServerHas) {
  // 3 by 2 pixels of four bytes each make the 24 bytes.
  std::vector<uint8_t> png = engine::Picture{3, 2, std::vector<uint8_t>(24, 200)}.EncodePng();
  Publish("storage/events/logo.png", {png.begin(), png.end()});
  server::StoredFiles files(published / "storage");
  StartServer();
  // At the second start nobody listens at the address.
  for (std::string address :
       {"http://127.0.0.1:" + std::to_string(port), std::string("http://127.0.0.1:1")}) {
    // Both turns use the same device folder, so the second can find what the first has stored
    // there, although the address differs.
    SwitchOn("phone", address);
    engine::Routine download =
        WebImageService::Async_TestService(files.AddressOf("events/logo.png", address));
    ASSERT_TRUE(RunUntil([&] { return download.Done(); }));
    ASSERT_TRUE(WebImageService::TestOutputTexture) << address;
    EXPECT_EQ(WebImageService::TestOutputTexture->Width(), 3);
  }
}
