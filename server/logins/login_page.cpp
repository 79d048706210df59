/*
 * Builds a page of text piece by piece and turns it into an answer. The constructor picks the
 * language, the calls after it append to body_ in the order they are made, and Show wraps the
 * result in the document's head and body. The building calls return the page itself, so they can
 * be chained. Text gives localized words raw; they are escaped when they are put into the markup.
 */
#include "server/logins/login_page.h"

#include "game/data/markup.h"

namespace server {

namespace {

// Writes into a new string, so the ampersands of its own replacements aren't escaped again. Double
// quotes are covered because the attributes on these pages stand in them.
std::string Escape(std::string_view text) {
  std::string escaped;
  for (char letter : text) {
    switch (letter) {
      case '<':
        escaped += "&lt;";
        break;
      case '>':
        escaped += "&gt;";
        break;
      case '&':
        escaped += "&amp;";
        break;
      case '"':
        escaped += "&quot;";
        break;
      default:
        escaped += letter;
    }
  }
  return escaped;
}

}  // namespace

// A browser names several: "de-DE,de;q=0.9".
LoginPage::LoginPage(std::string_view languages) {
  // Only the first choice counts: "de-DE,de;q=0.9" is cut at the comma to "de-DE". Without a comma
  // or semicolon the whole text is taken.
  const auto first = game::Language::OfLocale(languages.substr(0, languages.find_first_of(",;")));
  texts_.SetLanguange(game::Language::IsSupported(first) ? first : game::Language::DefaultLanguage);
}

std::string LoginPage::Text(const std::string& key, const std::vector<std::string>& arguments) const {
  return game::FormatText(texts_.FindLocalizedString(key), arguments);
}

LoginPage& LoginPage::Add(std::string html) {
  body_ += "  " + std::move(html) + "\n";
  return *this;
}

LoginPage& LoginPage::Title(const std::string& key) {
  // Kept in escaped form, since Show puts it into the head as it is.
  title_ = Escape(Text(key));
  return Add("<h1>" + title_ + "</h1>");
}

LoginPage& LoginPage::Words(const std::string& key, const std::vector<std::string>& arguments) {
  return Add("<p>" + Escape(Text(key, arguments)) + "</p>");
}

LoginPage& LoginPage::Notice(const std::string& key) {
  return key.empty() ? *this : Add("<p><b>" + Escape(Text(key)) + "</b></p>");
}

LoginPage& LoginPage::Link(const std::string& key, const std::string& address) {
  return Add("<p><a href=\"" + Escape(address) + "\">" + Escape(Text(key)) + "</a></p>");
}

LoginPage& LoginPage::Policies() {
  return Words("LOGIN_PAGE_POLICIES")
      .Link("TERMS_OF_SERVICE", Text("LINK_TERMS"))
      .Link("AGEGATE_KELVORA_PRIVACY_POLICY", Text("LINK_PRIVACY"));
}

LoginPage& LoginPage::Form(const std::string& action, bool post) {
  return Add(std::string("<form method=\"") + (post ? "post" : "get") + "\" action=\"" + Escape(action) +
             "\">");
}

LoginPage& LoginPage::Input(std::string_view type, const std::string& name, const std::string& placeholder,
                            const std::string& value) {
  // The type goes in unescaped, so callers have to pass a fixed word.
  return Add("<p><input type=\"" + std::string(type) + "\" name=\"" + Escape(name) + "\" placeholder=\"" +
             Escape(placeholder) + "\" value=\"" + Escape(value) + "\"/></p>");
}

LoginPage& LoginPage::Hidden(const std::string& name, const std::string& value) {
  return Input("hidden", name, "", value);
}

LoginPage& LoginPage::Field(const std::string& name, const std::string& key, const std::string& value) {
  return Input("text", name, Text(key), value);
}

LoginPage& LoginPage::Secret(const std::string& name, const std::string& key) {
  // The value stays empty, so a form that is shown again doesn't send the typed password back.
  return Input("password", name, Text(key), "");
}

LoginPage& LoginPage::Button(const std::string& name, const std::string& key) {
  return Add("<p><button name=\"" + Escape(name) + "\" value=\"1\">" + Escape(Text(key)) + "</button></p>");
}

LoginPage& LoginPage::End() { return Add("</form>"); }

Answer LoginPage::Show() const {
  return {200,
          "<!DOCTYPE html>\n<html xmlns=\"http://www.w3.org/1999/xhtml\">\n"
          "<head><meta charset=\"utf-8\"/><meta name=\"viewport\" content=\"width=device-width\"/><title>" +
              title_ + "</title></head>\n<body>\n" + body_ + "</body>\n</html>\n",
          "text/html; charset=utf-8"};
}

}  // namespace server
