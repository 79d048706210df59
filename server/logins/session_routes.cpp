/*
 * Answers the login calls that a game makes without showing a page, with the caller known only by
 * a token. The three session calls take that token from the body, the upgrade letter takes it from
 * request.bearer, and LoginSessions turns it into a login id or new tokens. Logins then gives the
 * account behind the id. The consent form needs no login and is put together from the query and
 * the localized texts alone.
 */
#include "server/logins/session_routes.h"

#include "game/data/goals/event_data.h"
#include "server/logins/login_page.h"
#include "server/logins/logins.h"
#include "server/logins/mailed_links.h"
#include "server/logins/promotions.h"
#include "server/storage/mailbox.h"

namespace server {

namespace {

using Tokens = game::LoginTokens;  // the game sends only the one that it asks about

// A token without a login is no error here: LoginOf gives an empty id and the answer is an
// ordinary one with "EXPIRED".
Answer Validate(Request& request) {
  bool valid = !LoginSessions(request).LoginOf(request.Body<Tokens>().access_token).empty();
  return Json(game::ValidateTokenResponse{valid, valid ? "VALID" : "EXPIRED"});
}

Answer Refresh(Request& request) {
  auto tokens = LoginSessions(request).Refresh(request.Body<Tokens>().refresh_token);
  if (!tokens) throw Refusal(401, "the login has run out");
  return Json(*tokens);
}

// The answer is the same whether or not the token still belonged to a session, so ending one twice
// does no harm to the game.
Answer Invalidate(Request& request) {
  LoginSessions(request).End(request.Body<Tokens>().access_token);
  return Json(game::ValidateTokenResponse{false, "ENDED"});
}

// The letter proves that the mailbox is his, before a password opens the account to whoever knows the
// address.
Answer SendUpgradeLink(Request& request) {
  // The id may be empty when the bearer has no session. That isn't checked here; the 401 below
  // depends on Find coming back without a login.
  std::string id = LoginSessions(request).LoginOf(request.bearer);
  std::optional<Login> login = Logins(request).Find(id);
  if (!login) throw Refusal(401, "nobody is logged in");
  if (login->email.empty()) throw Refusal(409, "the account has no e-mail address");
  std::string link = request.address + "/accounts/upgrade?link=" + MailedLinks(request).Make(*login);
  LoginPage texts(request.language);
  // Has to stand before Send, as both work on the letters of the same id: in the other order the
  // new letter would be withdrawn too.
  request.mailbox->Withdraw(id);
  if (!request.mailbox->Send(id,
                             {login->email, texts.Text("MAIL_UPGRADE_SUBJECT"),
                              texts.Text("MAIL_UPGRADE_TEXT", {login->name}) + "\n\n" + link},
                             request.now))
    throw std::runtime_error("the letter can't be written");
  return {};
}

// The rules to accept on joining an event: those of the account, and the event's own when it has any.
Answer ConsentForm(Request& request) {
  constexpr std::string_view kParticipation = "participation:";
  LoginPage texts(request.Get("language"));
  std::vector<game::ZarPolicyResponse> rules;
  // A url with a slash in front gets the server's address before it in the link of the text, while
  // the policies keep it as it came.
  auto add = [&](const std::string& type, const std::string& title, const std::string& url, bool custom) {
    game::ZarPolicyResponse rule{.checkBox = true, .mandatory = true, .policyTypes = {type}};
    const std::string full = (url.starts_with('/') ? request.address : "") + url;
    rule.policies.push_back({type, custom, title, type, url});
    rule.text = texts.Text("LOGIN_PAGE_ACCEPT", {"<a href=\"" + full + "\">" + title + "</a>"});
    rules.push_back(std::move(rule));
  };
  add("terms", texts.Text("TERMS_OF_SERVICE"), texts.Text("LINK_TERMS"), false);
  // "participation:/rules" adds a second rule with the url "/rules". A value without the prefix,
  // or with a double quote, which would end the href early, is passed over without an error, and
  // the form shows the terms alone.
  if (std::string custom = request.Get("customPolicy");
      custom.starts_with(kParticipation) && custom.find('"') == custom.npos)
    add("participation", texts.Text("LOGIN_PAGE_PARTICIPATION"), custom.substr(kParticipation.size()), true);
  return Json(rules);
}

}  // namespace

std::vector<Route> SessionRoutes() {
  using enum Route::Caller;
  return {{"POST", "/accounts/api/v1/zar-session/validate", Validate, Browser},
          {"POST", "/accounts/api/v1/zar-session/refresh", Refresh, Browser},
          {"POST", "/accounts/api/v1/zar-session/invalidate", Invalidate, Browser},
          {"POST", "/accounts/zar/api/user/upgrade-native-request/", SendUpgradeLink, Browser},
          {"GET", "/accounts/zar/api/consent/form/*", ConsentForm, Anybody},
          {"GET", "/accounts/api/campaign/*", Promotions::Campaign, Anybody},
          {"GET", "/accounts/api/code/redemption/*", Promotions::Allowance, Anybody},
          {"POST", "/accounts/api/code/redemption", Promotions::Redeem, Browser}};
}

}  // namespace server
