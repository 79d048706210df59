/*
 * Gives screen tests a headless engine with overlays, English texts and a scripted server that
 * NetworkClient is pointed at before it is created.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/test_driver.h"
#include "game/backend/requests/network_client.h"
#include "game/foundation/device/back_key.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/popups/web_view_controller.h"
#include "game/ui/ui_answers.h"
#include "tests/backend/scripted_server.h"
#include "tests/english_texts.h"

namespace game {

// Overlays, texts and a scripted server, without the boot.
class Screens : public testing::Test {
 protected:
  Screens() {
    NetworkClient::SERVER_ADDRESS = server.Address();
    Object::Instantiate("ui/overlays");
    services.Add<AndroidBackListener>();
    services.Add<NetworkManager>();
    services.Add<NetworkClient>();
    player.Step();
  }

  static bool Busy() { return FullscreenBusyIndicator::Enabled(); }

  // The order matters, because members are built downwards and destroyed upwards. The server, the
  // texts and the connections are there before the engine starts and outlive it, while the player
  // and the services need a running engine.
  ScriptedServer server;
  EnglishTexts texts;
  Connected<UiCalls, UiAnswers> ui;
  Connected<WebViewCalls, WebViewAnswers> webView;
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  TestDriver player{engine};
  Object& services = Object::Make("Network");
};

}  // namespace game
