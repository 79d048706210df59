/*
 * Makes a uniquely named folder under the system's temporary directory and removes it again on
 * destruction.
 */
#include "engine/core/temporary_folder.h"

#include <cerrno>
#include <cstdlib>
#include <string>
#include <system_error>

namespace engine {

TemporaryFolder::TemporaryFolder() {
  std::string pattern = (std::filesystem::temp_directory_path() / "zelt-XXXXXX").string();
  if (!mkdtemp(pattern.data()))
    throw std::system_error(errno, std::generic_category(), "The folder " + pattern + " can't be made");
  path_ = pattern;
}

TemporaryFolder::~TemporaryFolder() {
  // With this argument remove_all doesn't throw a filesystem error out of the destructor.
  std::error_code error;
  std::filesystem::remove_all(path_, error);
}

}  // namespace engine
