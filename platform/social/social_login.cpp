/*
 * Puts up a card on which the player picks how a login ends, and passes the result to the callback
 * given to LogIn. Each button, and the back key, ends in Answer. Accepting builds the user from a
 * secret kept in the data folder and sets a flag in the preferences. LogOut clears the flag but
 * leaves the secret, so the next login brings the same user.
 */
#include "platform/social/social_login.h"

#include "engine/core/engine.h"
#include "engine/core/json.h"
#include "engine/core/preferences.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "engine/ui/text.h"
#include "platform/analytics/event_log.h"

namespace platform {

COMPONENT(SocialLoginCard);

using namespace engine;

namespace {

constexpr const char* kClient = "social";  // in the event log
constexpr std::string_view kLoggedIn = "SocialLoggedIn";

struct User {
  FIELDS(User, secret, name, email)
  std::string secret, name, email;
};

User ThisUser() {
  const std::filesystem::path file = Engine::Get().options().data / "social-user";
  User user{ReadFile(file).value_or("")};
  if (user.secret.empty()) {
    user.secret = ToBase64Url(RandomBytes(32));
    WriteFileSafely(file, user.secret, true);  // for its owner alone: whoever has it can log in
  }
  std::string number = Sha256Hex(user.secret).substr(0, 4);
  user.name = "Rider " + number;
  user.email = "rider-" + number + "@social.example";
  return user;
}

}  // namespace

void SocialLogin::Initialize() { EventLog::Write({.client = kClient, .call = "login ready"}); }

bool SocialLogin::HasUser() { return Preferences::GetInt(kLoggedIn) != 0; }

void SocialLogin::LogIn(const std::vector<std::string>& /*permissions*/,
                        std::function<void(const Result&)> answered) {
  Object& screen = Object::Instantiate("social/card");
  Scenes::Keep(screen);
  screen.Find<SocialLoginCard>()->answered = std::move(answered);
}

void SocialLogin::LogOut() { Preferences::SetInt(kLoggedIn, 0); }

void SocialLoginCard::OnFrame() {
  if (Input::BackWentDown()) OnClick_Cancel();
}

void SocialLoginCard::OnClick_Accept() {
  User user = ThisUser();
  Preferences::SetInt(kLoggedIn, 1);
  // The token is the user's JSON, secret included; the id is the first 16 hex digits of the
  // secret's hash.
  Answer({.accessToken = ToBase64Url(ToJson(user)), .userId = Sha256Hex(user.secret).substr(0, 16)});
}

void SocialLoginCard::OnClick_Fail() {
  // Without a localize function the key itself becomes the error text.
  Answer({.error = Text::localize ? Text::localize(errorText) : errorText});
}

void SocialLoginCard::Answer(const SocialLogin::Result& result) {
  object().Destroy();
  // Emptied before the call, so that the callback runs once at most, even when a second answer
  // comes in the same frame.
  if (auto answer = std::exchange(answered, nullptr)) answer(result);
}

}  // namespace platform
