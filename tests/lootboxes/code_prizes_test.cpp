/*
 * Follows a typed code from the input page to the prize in the player's record. A scripted server
 * answers the requests for the campaign, the code and the prize, while the real pages and network
 * client run against it. The fixture signs a player in and loads both pages; the test then sets up
 * an event, fetches its campaign and types. Since answers arrive in real time, WaitUntil steps
 * frames until a condition holds.
 */
#include "engine/net/encoding.h"
#include "engine/ui/input_field.h"
#include "game/backend/game_answers.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/services/code_redemption_service.h"
#include "game/services/event_service.h"
#include "tests/backend/scripted_server.h"
#include "tests/pages/pages.h"

namespace game {
namespace {

// An event whose code is worth the next prize of its track.
class CodePrizes : public Pages {
 protected:
  void SetUp() override {
    Pages::SetUp();
    DataContext::Current().player = &record;
    NetworkClient::SERVER_ADDRESS = server.Address();
    Object& network = Object::Make("Network");
    network.Add<NetworkManager>();
    client = &network.Add<NetworkClient>();
    AuthenticationService::InitConnectivity();
    const std::string identity = ToBase64Url(R"({"silo_user_id":"u"})");
    // Hands over the arguments of a finished login, which spares the test a login page. The
    // identity is bare JSON in Base64.
    ZARService::HandleLoginArguments(
        {{"uid", "u"}, {"access_token", "a"}, {"refresh_token", "r"}, {"id_token", identity}}, true);
    // The first answer names the campaign's key, dust-1, and the next address contains it, so the
    // two have to agree.
    server.On("/accounts/api/campaign/dust", 200, R"({"active":{"key":"dust-1","state":"RUNNING"}})");
    server.On("/accounts/api/code/redemption/dust-1", 200, R"({"canRedeemCode":true})");
    server.On("/accounts/api/code/redemption", 200, R"({"status":"OK","idToken":"proof"})");
    Object::Instantiate("pages/code-input");
    Object::Instantiate("pages/unlock");
    player.Step();
  }
  // These are statics and outlive the test, and the context points to the record, which goes away
  // with the fixture.
  void TearDown() override {
    ZARService::ClearState();
    EventService::CurrentEvents.clear();
    DataContext::Current() = {};
  }
  void WaitUntil(const std::function<bool()>& holds) {
    // Up to 3000 frames with 300 microseconds between them, so a missing answer fails the test
    // after about a second or more.
    for (int frame = 0; frame < 3000 && !holds(); ++frame) {
      player.Step();
      std::this_thread::sleep_for(std::chrono::microseconds(300));  // the answer takes time of the real kind
    }
    ASSERT_TRUE(holds());
  }

  ScriptedServer server;
  GameAnswers answers;
  PlayerData record;
  NetworkClient* client = nullptr;
};

TEST_F(CodePrizes, ATrailIsGivenAndShown) {
  DataContext::Current().now = [] { return 100; };
  // At time 100 the event, which ends at 200, is still running. Its redeemable score 10 is also
  // the score of the trail on its track, and this links the code to the prize.
  ASSERT_TRUE(FromJson(R"([{"id":"CUP","type":"primary","endTime":200,
                            "parameters":{"redeemableTrackRewards":[10]},
                            "rewardTrack":[{"score":10,"type":"TRAIL_EFFECT"}]}])",
                       EventService::CurrentEvents));
  server.On("/api/event/verifycode", 200, R"({"accepted":true,"rewards":{"trailEffects":["RAY_YELLOW"]}})");
  CodeRedemptionService::Async_GetCampaign(*client, "dust");
  WaitUntil(CodeRedemptionService::CanRedeemCode);

  PagesStack::Find("CODE_INPUT")->Show();
  player.Type("CodeInput/Field", "DUSTY");
  player.Press("CodeInput/Enter");
  WaitUntil([] { return PageManager::IsTopmostPageOfId("REPTRACK_UNLOCK"); });
  EXPECT_THAT(record.trailEffectTrack.unlockedEffects, testing::Contains("RAY_YELLOW"));
  player.Step(30);
  player.Press("TrailEffect/Collect");
  player.Step(30);
  EXPECT_EQ(PagesStack::Depth(), 0) << "nothing is left to be typed";
}

}  // namespace
}  // namespace game
