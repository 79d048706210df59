/*
 * Drives the redemption of codes against a scripted server and reads the outcome from the
 * service's static state. The fixture logs a user in and scripts one running campaign; a test then
 * replaces single answers, asks for a campaign and redeems. A code goes to the account first, and
 * the token it returns goes on to the game server. Asking has to come before redeeming, because
 * the campaign's key is sent along with the code.
 */
#include "engine/net/encoding.h"
#include "game/backend/logins/zar_service.h"
#include "game/services/code_redemption_service.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using Result = CodeRedemptionService::CodeRedemptionResult;

namespace {

class Codes : public Backend {
 protected:
  Codes() {
    const std::string identity = engine::ToBase64Url(R"({"silo_user_id":"u"})");
    ZARService::HandleLoginArguments(
        {{"uid", "u"}, {"access_token", "a"}, {"refresh_token", "r"}, {"id_token", identity}}, true);
    // The key in this answer is the last part of the next route, so the two have to be changed
    // together.
    server.On("/accounts/api/campaign/dust", 200, R"({"active":{"key":"dust-1","state":"RUNNING"}})");
    server.On("/accounts/api/code/redemption/dust-1", 200, R"({"canRedeemCode":true})");
  }
  // The login is static and would otherwise last into the next test.
  ~Codes() override { ZARService::ClearState(); }

  void Ask(const char* campaign) {
    Routine asking = CodeRedemptionService::Async_GetCampaign(*client, campaign);
    EXPECT_TRUE(RunUntil([&] { return asking.Done(); }));
  }
  // Holds the result of this one call, since the service keeps just its last result.
  Result Redeem(const char* code) {
    Routine redeeming = CodeRedemptionService::Async_RedeemCode(*client, "event", code);
    EXPECT_TRUE(RunUntil([&] { return redeeming.Done(); }));
    return CodeRedemptionService::LastCodeRedemptionResult();
  }
};

}  // namespace

TEST_F(Codes, CountOnlyWhileTheirCampaignRuns) {
  // No campaign has been asked for yet in this test, hence Undefined rather than a failure.
  EXPECT_EQ(Redeem("DUSTY"), Result::Undefined);
  // An ended campaign counts as queried but not as active, so the two flags have to be kept apart.
  server.On("/accounts/api/campaign/over", 200, R"({"active":{"key":"over-1","state":"ENDED"}})");
  Ask("over");
  EXPECT_FALSE(CodeRedemptionService::CampaignActive());
  EXPECT_TRUE(CodeRedemptionService::CampaignQueried());
  Ask("dust");
  EXPECT_TRUE(CodeRedemptionService::CampaignActive());
  EXPECT_TRUE(CodeRedemptionService::CanRedeemCode());
  server.TakeSeen();
}

TEST_F(Codes, AreNotAskedForWhenHisAllowanceIsUsedUp) {
  // One of three is used up at the start. The first success makes it two and leaves one; the
  // second makes it three, and the allowance is gone. The scripted answer stays at one throughout,
  // so the service has to count its own successes.
  server.On("/accounts/api/code/redemption/dust-1", 200,
            R"({"actualRedemptionCount":1,"maxRedemptionCount":3,"canRedeemCode":true})");
  server.On("/accounts/api/code/redemption", 200, R"({"status":"OK","idToken":"proof"})");
  server.On("/api/event/verifycode", 200, R"({"accepted":true})");
  Ask("dust");
  for (bool left : {true, false}) {
    EXPECT_EQ(Redeem("DUSTY"), Result::Success);
    EXPECT_EQ(CodeRedemptionService::CanRedeemCode(), left);
  }
  server.TakeSeen();
}

TEST_F(Codes, AreAcceptedByTheAccountAndThenByTheGameServer) {
  Ask("dust");
  server.On("/accounts/api/code/redemption", 404, "");
  EXPECT_EQ(Redeem("WRONG"), Result::IncorrectCode);
  server.On("/accounts/api/code/redemption", 400, "");
  EXPECT_EQ(Redeem("USED"), Result::AlreadyClaimed);
  server.On("/accounts/api/code/redemption", 200, R"({"status":"SOLD OUT"})");
  EXPECT_EQ(Redeem("LATE"), Result::Failed);

  // Here the account agrees and the game server refuses, which reads as already claimed and leaves
  // no rewards.
  server.On("/accounts/api/code/redemption", 200, R"({"status":"OK","idToken":"proof"})");
  server.On("/api/event/verifycode", 200, R"({"accepted":false})");
  EXPECT_EQ(Redeem("AGAIN"), Result::AlreadyClaimed);
  EXPECT_EQ(CodeRedemptionService::LastCodeRedemptionRewards(), nullptr);
  // Empties the list, so that the two requests counted below belong to the last code.
  server.TakeSeen();
  server.On("/api/event/verifycode", 200,
            R"({"accepted":true,"rewards":{"currencies":{"HARD_CURRENCY":5}}})");
  EXPECT_EQ(Redeem("DUSTY"), Result::Success);
  ASSERT_NE(CodeRedemptionService::LastCodeRedemptionRewards(), nullptr);
  const std::vector<ScriptedServer::Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 2u);
  // The key comes from the campaign's answer; the second body passes on the account's idToken as
  // codeToken, with the event that Redeem names.
  EXPECT_EQ(seen[0].body, R"({"canCode":"DUSTY","promotionKey":"dust-1"})");
  EXPECT_EQ(seen[0].headers.at("authorization"), "Bearer " + ZARService::IdToken_Base64());
  EXPECT_EQ(seen[1].body, R"({"codeToken":"proof","eventId":"event"})");
}
