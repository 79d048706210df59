#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/test_driver.h"
#include "game/backend/requests/network_client.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/popups/web_view_controller.h"
#include "game/ui/ui_answers.h"
#include "tests/backend/scripted_server.h"

namespace game {

// Overlays, texts and a scripted server, without the boot.
class Screens : public testing::Test {
 protected:
  Screens() {
    texts.SetLanguange(SystemLanguage::English);
    LocalizationHelper::database = &texts;
    Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
    NetworkClient::SERVER_ADDRESS = server.Address();
    Object::Instantiate("ui/overlays");
    services.Add<AndroidBackListener>();
    services.Add<NetworkManager>();
    services.Add<NetworkClient>();
    player.Step();
  }
  ~Screens() override { LocalizationHelper::database = nullptr; }

  static bool Busy() { return FullscreenBusyIndicator::Enabled(); }

  ScriptedServer server;
  LocalizationDatabase texts;
  Connected<UiCalls, UiAnswers> ui;
  Connected<WebViewCalls, WebViewAnswers> webView;
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  TestDriver player{engine};
  Object& services = Object::Make("Network");
};

}  // namespace game
