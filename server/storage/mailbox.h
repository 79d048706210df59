#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// Letters to players. There is no mail service behind it: each letter becomes a text file in the folder.
class Mailbox {
 public:
  explicit Mailbox(std::filesystem::path folder) : folder_(std::move(folder)) {}

  struct Letter {
    std::string to, subject, text;
  };
  // `owner` names whose data it holds, so that it can be taken back with them. False when it can't be
  // written.
  bool Send(std::string_view owner, const Letter& letter, int64_t now) const;
  void Withdraw(std::string_view owner) const;
  void BlackOut(std::string_view words) const;  // wherever they stand

 private:
  std::vector<std::filesystem::path> Letters() const;
  std::filesystem::path folder_;
};

}  // namespace server
