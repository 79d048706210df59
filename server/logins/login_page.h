#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/data/shipped/localization_database.h"
#include "server/requests/request.h"

namespace server {

// A page of the login service in the reader's language: XHTML that a browser shows and the game's own web
// view draws. All words are keys of the localization or are escaped.
class LoginPage {
 public:
  // `language` as browsers send it: "de-DE,de;q=0.9".
  explicit LoginPage(std::string_view language);

  LoginPage& Title(const std::string& key);
  LoginPage& Words(const std::string& key, const std::vector<std::string>& arguments = {});
  LoginPage& Notice(const std::string& key);  // nothing for ""
  LoginPage& Link(const std::string& key, const std::string& address);
  LoginPage& Policies();  // what an account accepts

  LoginPage& Form(const std::string& action, bool post = true);  // until End
  LoginPage& Hidden(const std::string& name, const std::string& value);
  LoginPage& Field(const std::string& name, const std::string& key, const std::string& value = "");
  LoginPage& Secret(const std::string& name, const std::string& key);
  LoginPage& Button(const std::string& name, const std::string& key);
  LoginPage& End();

  std::string Text(const std::string& key, const std::vector<std::string>& arguments = {}) const;
  Answer Show() const;

 private:
  LoginPage& Add(std::string html);
  LoginPage& Input(std::string_view type, const std::string& name, const std::string& placeholder,
                   const std::string& value);
  game::LocalizationDatabase texts_;
  std::string title_, body_;
};

}  // namespace server
