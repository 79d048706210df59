/*
 * Handles the browser's side of the login service. A GET shows a form, and the POST to the same
 * path checks it: on a fault the page is shown again with a notice, otherwise the account is
 * changed or a session is opened. LoginAnswer is made from the request, and its application and
 * encryption key travel through the forms as hidden fields until Open hands it the tokens. The
 * upgrade pages stand apart: they carry a mailed link instead and end with a plain page. A POST
 * handler has to read its body into the query before anything asks for a field.
 */
#include "server/logins/login_routes.h"

#include "game/data/player/names.h"
#include "server/logins/login_answer.h"
#include "server/logins/login_page.h"
#include "server/logins/mailed_links.h"
#include "server/logins/password.h"
#include "server/logins/session_routes.h"

// The pages: sign in, create an account, arrive from a social login, and set a password by a mailed link.
namespace server {

namespace {

std::string EmailOf(const Request& request) {
  std::string email(game::Trimmed(request.Get("email")));
  for (char& letter : email)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
  return email;
}

// What each page passes on to the next, so that the last one can answer the game.
LoginPage& Begin(LoginPage& page, const std::string& path, const LoginAnswer& answer, bool post = true) {
  // The form is left open for the caller's fields, and he has to close it with End.
  return page.Form(path, post)
      .Hidden("application", answer.application())
      .Hidden("encryptionKey", answer.encryptionKey());
}

// A form of its own with a single button. It is sent with GET, so it shows the next page and takes
// the hidden fields along in the query.
LoginPage& OfferPage(LoginPage& page, const std::string& path, const LoginAnswer& answer,
                     const std::string& name, const std::string& key) {
  return Begin(page, path, answer, false).Button(name, key).End();
}

// Also shown after a failed try: the e-mail is filled in again from the request, the password
// isn't. The page holds three separate forms, one to sign in and two that lead to other pages.
Answer SignInPage(const Request& request, const LoginAnswer& answer, const std::string& notice) {
  LoginPage page(request.language);
  page.Title("LOGIN_PAGE_TITLE").Words("LOGIN_PAGE_INTRO").Words("LOGIN_PAGE_GUEST_WAITS").Notice(notice);
  Begin(page, "/accounts/validate", answer)
      .Field("email", "LOGIN_PAGE_EMAIL", EmailOf(request))
      .Secret("password", "LOGIN_PAGE_PASSWORD")
      .Button("signIn", "LOGIN_PAGE_SIGN_IN")
      .End()
      .Words("LOGIN_PAGE_NEW_HERE");
  OfferPage(page, "/accounts/create", answer, "create", "LOGIN_PAGE_CREATE_TITLE");
  return OfferPage(page, "/accounts/password", answer, "lostPhone", "LOGIN_PAGE_LOST_PHONE").Show();
}

Answer CreatePage(const Request& request, const LoginAnswer& answer, const std::string& notice) {
  LoginPage page(request.language);
  page.Title("LOGIN_PAGE_CREATE_TITLE").Words("LOGIN_PAGE_CREATE_INTRO").Notice(notice);
  Begin(page, "/accounts/create", answer)
      .Field("name", "LOGIN_PAGE_NAME", request.Get("name"))
      .Field("email", "LOGIN_PAGE_EMAIL", EmailOf(request))
      .Secret("password", "LOGIN_PAGE_NEW_PASSWORD")
      .Button("save", "LOGIN_PAGE_CREATE_TITLE")
      .End();
  return page.Policies().Show();
}

Answer PasswordPage(const Request& request, const LoginAnswer& answer, const std::string& notice) {
  LoginPage page(request.language);
  page.Title("LOGIN_PAGE_UPGRADE_TITLE").Words("LOGIN_PAGE_PASSWORD_INTRO").Notice(notice);
  return Begin(page, "/accounts/password", answer)
      .Field("email", "LOGIN_PAGE_EMAIL", EmailOf(request))
      .Secret("password", "LOGIN_PAGE_OLD_PASSWORD")
      .Secret("newPassword", "LOGIN_PAGE_NEW_PASSWORD")
      .Button("save", "LOGIN_PAGE_UPGRADE_SAVE")
      .End()
      .Show();
}

// The last step of a successful login: stores a new session and lets the answer carry its tokens.
Answer Open(const Request& request, const LoginAnswer& answer, const Login& login) {
  return answer.Of(LoginSessions(request).Open(login, answer.application()));
}

Answer ShowSignIn(Request& request) { return SignInPage(request, LoginAnswer(request), ""); }
Answer ShowCreate(Request& request) { return CreatePage(request, LoginAnswer(request), ""); }
Answer ShowPassword(Request& request) { return PasswordPage(request, LoginAnswer(request), ""); }

// By the form's e-mail and password. None: `fault` says why.
std::optional<Login> LoginOf(const Request& request, std::string& fault) {
  // The wait is checked before the password, so during it even the right password is refused and
  // no further wrong try is counted. The fault is set on success too; callers have to go by the
  // returned login. An unknown e-mail and a wrong password give the same notice.
  Logins logins(request);
  const bool mustWait = logins.MustWait(EmailOf(request));
  fault = mustWait ? "LOGIN_PAGE_MUST_WAIT" : "LOGIN_PAGE_WRONG";
  return mustWait ? std::nullopt : logins.WithPassword(EmailOf(request), request.Get("password"));
}

Answer SignIn(Request& request) {
  // The fields of a form arrive in the body. From here on Get finds them as it finds those of a
  // GET.
  request.query = Request::ReadQuery(request.body);
  LoginAnswer answer(request);
  std::string fault;
  std::optional<Login> login = LoginOf(request, fault);
  return login ? Open(request, answer, *login) : SignInPage(request, answer, fault);
}

// Counts bytes, not letters: 7 are too short, 8 to 200 pass, 201 are too long. The result is a
// localization key, or "" when the length is fine.
std::string FaultOf(const std::string& password) {
  if (password.size() < Password::kShortest) return "LOGIN_PAGE_PASSWORD_SHORT";
  return password.size() > Password::kLongest ? "LOGIN_PAGE_PASSWORD_LONG" : "";
}

// Only the device that he holds in his hands is signed in afterwards.
Answer ChangePassword(Request& request) {
  request.query = Request::ReadQuery(request.body);
  LoginAnswer answer(request);
  const std::string password = request.Get("newPassword");
  std::string fault = FaultOf(password);
  // The old password is tried only when the new one has a fitting length, so a slip in the new one
  // doesn't count as a wrong try.
  std::optional<Login> login = fault.empty() ? LoginOf(request, fault) : std::nullopt;
  if (!login) return PasswordPage(request, answer, fault);
  // SetPassword deletes the sessions of this login, so it has to come before Open. The other way
  // round the new session would be lost as well.
  Logins(request).SetPassword(*login, password);
  return Open(request, answer, *login);
}

Answer Create(Request& request) {
  request.query = Request::ReadQuery(request.body);
  LoginAnswer answer(request);
  Logins logins(request);
  const std::string email = EmailOf(request), name = request.Get("name"), password = request.Get("password");
  // All checks run, and a later one overwrites the fault of an earlier one. With a short password
  // and a wrong name the page speaks of the name.
  std::string fault = FaultOf(password);
  if (logins.IsTaken(email)) fault = "LOGIN_PAGE_EMAIL_TAKEN";
  if (!game::IsEmailAddress(email)) fault = "LOGIN_PAGE_EMAIL_WRONG";
  if (!game::IsValidName(name, Logins::kLongestName)) fault = "LOGIN_PAGE_NAME_WRONG";
  if (!fault.empty()) return CreatePage(request, answer, fault);
  return Open(request, answer, logins.Add(email, name, password));
}

// The social network has asked the player already, so there is nothing to show.
Answer SocialLogin(Request& request) {
  LoginAnswer answer(request);
  std::optional<Login> login;
  if (request.Get("provider") == "facebook")
    login = Logins(request).OfSocialUser("Facebook", request.Get("access_token"));
  // Once the account has a password, the social login alone no longer opens it; the player is sent
  // to the sign-in form.
  if (login && login->hasPassword) return SignInPage(request, answer, "LOGIN_USE_KV_NOT_FB_CONTENT");
  if (login) return Open(request, answer, *login);
  // Reached for another provider or a refused token. The button leads to the ordinary sign-in and
  // keeps the answer's hidden fields.
  LoginPage page(request.language);
  page.Title("LOGIN_PAGE_TITLE").Notice("LOGIN_PAGE_SOCIAL_REFUSED");
  return OfferPage(page, "/accounts/validate", answer, "signIn", "LOGIN_PAGE_SIGN_IN").Show();
}

// Looks the link up anew each time it is shown. For a link that no longer counts there is no form,
// and the caller's notice is dropped in favour of the one about the old link.
Answer UpgradePage(const Request& request, const std::string& link, const std::string& notice) {
  std::optional<Login> login = MailedLinks(request).LoginOf(link);
  LoginPage page(request.language);
  page.Title("LOGIN_PAGE_UPGRADE_TITLE");
  if (!login) return page.Notice("LOGIN_PAGE_LINK_OLD").Show();
  return page.Words("LOGIN_PAGE_UPGRADE_TEXT", {login->email})
      .Notice(notice)
      .Form("/accounts/upgrade")
      .Hidden("link", link)
      .Secret("password", "LOGIN_PAGE_NEW_PASSWORD")
      .Button("save", "LOGIN_PAGE_UPGRADE_SAVE")
      .End()
      .Show();
}

Answer ShowUpgrade(Request& request) { return UpgradePage(request, request.Get("link"), ""); }

Answer Upgrade(Request& request) {
  request.query = Request::ReadQuery(request.body);
  const std::string link = request.Get("link"), password = request.Get("password");
  MailedLinks links(request);
  Logins logins(request);
  std::optional<Login> login = links.LoginOf(link);
  std::string fault = FaultOf(password);
  // A social account without a password may have an e-mail that another account already signs in
  // with. A password here would make two logins answer to one e-mail. An account that has a
  // password is left out, as it would find itself.
  if (login && !login->hasPassword && logins.IsTaken(login->email)) fault = "LOGIN_PAGE_EMAIL_TAKEN";
  if (!login || !fault.empty()) return UpgradePage(request, link, fault);
  logins.SetPassword(*login, password);
  // The link is used up only after the password is stored, so a refused password leaves it good
  // for another try.
  links.Use(link);
  return LoginPage(request.language)
      .Title("LOGIN_PAGE_UPGRADE_TITLE")
      .Words("LOGIN_PAGE_UPGRADE_DONE", {login->email})
      .Show();
}

}  // namespace

std::vector<Route> LoginRoutes() {
  using enum Route::Caller;
  // The routes marked Browser are the ones that can write to the accounts: the POSTs, and the
  // social GET, which can make an account and open a session.
  std::vector<Route> routes = {{"GET", "/accounts/validate", ShowSignIn, Anybody},
                               {"POST", "/accounts/validate", SignIn, Browser},
                               {"GET", "/accounts/create", ShowCreate, Anybody},
                               {"POST", "/accounts/create", Create, Browser},
                               {"GET", "/accounts/social", SocialLogin, Browser},
                               {"GET", "/accounts/upgrade", ShowUpgrade, Anybody},
                               {"POST", "/accounts/upgrade", Upgrade, Browser},
                               {"GET", "/accounts/password", ShowPassword, Anybody},
                               {"POST", "/accounts/password", ChangePassword, Browser}};
  for (const Route& route : SessionRoutes()) routes.push_back(route);
  return routes;
}

}  // namespace server
