/*
 * Maps the files of one folder to names when the object is built, and from then on answers by
 * those names alone. The constructor fills files_ with path and content type; AddressOf, Complete
 * and Serve look names up there. Serve reads the bytes from disk on every successful call and
 * sends text through Complete, which asks AddressOf about each reference. Serving a document can
 * therefore also read and hash the files it names.
 */
#include "server/published/stored_files.h"

#include "engine/core/resources.h"
#include "engine/net/crypto.h"

namespace server {

namespace {

constexpr std::string_view kScheme = "storage://";
// Used twice: the constructor refuses names with other characters, and Complete takes the first
// other character as the end of a name. Both must go by the same set, or a stored name would be
// cut short in a text.
constexpr std::string_view kNameLetters =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-./";

// Empty for what isn't handed out.
std::string_view TypeOf(const std::filesystem::path& file) {
  // The views point at literals, so File::type can keep one without owning it. Suffixes are
  // compared exactly: ".PNG" isn't handed out.
  constexpr std::pair<std::string_view, std::string_view> kTypes[] = {{".png", "image/png"},
                                                                      {".jpg", "image/jpeg"},
                                                                      {".json", "application/json"},
                                                                      {".html", "text/html; charset=utf-8"}};
  for (auto [suffix, type] : kTypes)
    if (file.extension() == suffix) return type;
  return {};
}

std::string Read(const std::filesystem::path& file) {
  std::optional<std::string> bytes = engine::ReadFile(file);
  if (!bytes) throw std::runtime_error("can't read " + file.string());
  return *std::move(bytes);
}

}  // namespace

StoredFiles::StoredFiles(const std::filesystem::path& folder) {
  // With an error code, a folder that can't be opened gives no entries instead of an exception.
  std::error_code noFolder;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, noFolder)) {
    std::string_view type = TypeOf(entry.path());
    if (type.empty() || !entry.is_regular_file()) continue;
    // generic_string puts "/" between folders on every platform, as in "events/logo.png".
    std::string name = entry.path().lexically_relative(folder).generic_string();
    if (name.find_first_not_of(kNameLetters) != name.npos)
      throw std::runtime_error(entry.path().string() + ": a name may hold letters, digits and _-. only");
    files_[name] = {entry.path(), type};
  }
}

std::string StoredFiles::AddressOf(std::string_view name, const std::string& server) {
  auto found = files_.find(name);
  if (found == files_.end()) return "";
  File& file = found->second;
  // Sixteen hex digits of the hash are kept, so later calls neither read nor hash the file.
  if (file.version.empty()) file.version = engine::Sha256Hex(Read(file.path)).substr(0, 16);
  return server + std::string(kPath) + found->first + "?v=" + file.version;
}

std::string StoredFiles::Complete(std::string_view text, const std::string& server) {
  std::string complete;
  for (size_t at; (at = text.find(kScheme)) != text.npos;) {
    complete += text.substr(0, at);
    text.remove_prefix(at + kScheme.size());
    // The name ends at a quote, a space or the end of the text. One that files_ doesn't hold
    // leaves nothing in its place.
    std::string_view name = text.substr(0, text.find_first_not_of(kNameLetters));
    complete += AddressOf(name, server);
    text.remove_prefix(name.size());
  }
  return complete += text;
}

Answer StoredFiles::Serve(std::string_view name, const std::string& server) {
  auto found = files_.find(name);
  if (found == files_.end()) throw Refusal(404, "no such file");
  const File& file = found->second;
  std::string bytes = Read(file.path);
  // Pictures go out byte for byte; only text is searched for references.
  return {200, file.type.starts_with("image/") ? std::move(bytes) : Complete(bytes, server),
          std::string(file.type)};
}

}  // namespace server
