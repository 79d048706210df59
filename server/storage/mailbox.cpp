/*
 * Keeps letters as text files whose names begin with a hash of their owner. Send writes that
 * prefix and Withdraw looks for it, so both go through PrefixOf and no other record of ownership
 * is kept. Withdraw and BlackOut work on the finished list from Letters, so the folder doesn't
 * change while it is still being gone through.
 */
#include "server/storage/mailbox.h"

#include <algorithm>

#include "engine/core/resources.h"
#include "engine/net/crypto.h"

namespace server {

namespace fs = std::filesystem;

namespace {

// Without line breaks, with which a text could add headers to the mail.
std::string OneLine(std::string text) {
  // Taken as unsigned, since the bytes of UTF-8 from 128 up would be negative in a signed char and
  // turn into spaces.
  std::ranges::replace_if(
      text, [](unsigned char letter) { return letter < ' '; }, ' ');
  return text;
}

// The hash turns whatever an owner is called into 16 characters that suit a file name. A change
// here would leave letters already written out of Withdraw's reach.
std::string PrefixOf(std::string_view owner) { return engine::Sha256Hex(owner).substr(0, 16) + "-"; }

}  // namespace

bool Mailbox::Send(std::string_view owner, const Letter& letter, int64_t now) const {
  std::error_code ignored;
  fs::create_directories(folder_, ignored);
  // The random part keeps two letters apart that one owner gets at the same `now`.
  std::string name = PrefixOf(owner) + std::to_string(now) + "-" + engine::NewGuid().substr(0, 8) + ".txt";
  return engine::WriteFileSafely(
      folder_ / name,
      "To: " + OneLine(letter.to) + "\nSubject: " + OneLine(letter.subject) + "\n\n" + letter.text + "\n",
      true);
}

void Mailbox::Withdraw(std::string_view owner) const {
  std::error_code ignored;
  for (const fs::path& letter : Letters())
    if (letter.filename().string().starts_with(PrefixOf(owner))) fs::remove(letter, ignored);
}

// Goes through the letters of all owners, and through their To and Subject lines as well as the
// text.
void Mailbox::BlackOut(std::string_view words) const {
  for (const fs::path& letter : Letters()) {
    std::string text = engine::ReadFile(letter).value_or("");
    size_t at = text.find(words);
    // Only letters in which the words stand are written again.
    if (at == text.npos) continue;
    for (; at != text.npos; at = text.find(words, at)) text.replace(at, words.size(), "-");
    engine::WriteFileSafely(letter, text, true);
  }
}

std::vector<fs::path> Mailbox::Letters() const {
  std::error_code ignored;
  std::vector<fs::path> letters;
  // With an error code, a folder that doesn't exist yet gives an empty list instead of an
  // exception.
  for (const auto& entry : fs::directory_iterator(folder_, ignored)) letters.push_back(entry.path());
  return letters;
}

}  // namespace server
