#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "server/requests/request.h"

namespace server {

// Pictures and documents that the game fetches by address: of offers, events and seasons. Tables and
// documents name one as "storage://events/logo.png", since only a request knows the server's address.
class StoredFiles {
 public:
  static constexpr std::string_view kPath = "/storage/files/";

  explicit StoredFiles(const std::filesystem::path& folder);

  // Changes with the file's content, so the game may keep what it has fetched. Empty for an unknown name.
  std::string AddressOf(std::string_view name, const std::string& server);
  // The text with the address in place of each "storage://NAME".
  std::string Complete(std::string_view text, const std::string& server);
  Answer Serve(std::string_view name, const std::string& server);  // refuses an unknown name

 private:
  struct File {
    std::filesystem::path path;
    std::string_view type;
    std::string version;  // worked out when it is first needed
  };
  std::map<std::string, File, std::less<>> files_;  // no other file is ever opened
};

}  // namespace server
