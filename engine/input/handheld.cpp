/*
 * Tells from environment variables and two Linux system files whether the game runs on a phone or
 * tablet; the files are read only when the variables name no phone shell.
 */
#include "engine/input/handheld.h"

#include <cstdlib>
#include <fstream>
#include <set>
#include <string>
#include <string_view>

namespace engine {
namespace {

bool Names(const char* variable, std::string_view shell) {
  const char* value = std::getenv(variable);
  return value && std::string_view(value).find(shell) != std::string_view::npos;
}

// The first word of a file of the system.
std::string Told(const char* file) {
  std::string word;
  std::ifstream(file) >> word;
  // Device tree strings end in a zero byte, which >> keeps in the word. A missing file gives an
  // empty word, which matches no chassis.
  return word.substr(0, word.find('\0'));
}

}  // namespace

bool Handheld::HasPhoneShell() {
  return Names("XDG_CURRENT_DESKTOP", "Phosh") || Names("XDG_CURRENT_DESKTOP", "Lomiri") ||
         Names("PLASMA_PLATFORM", "phone");
}

bool Handheld::IsOne() {
  static const std::set<std::string> chassis = {"handset", "tablet", "11",
                                                "30"};  // ARM has words, PCs numbers
  return HasPhoneShell() || chassis.contains(Told("/proc/device-tree/chassis-type")) ||
         chassis.contains(Told("/sys/class/dmi/id/chassis_type"));
}

}  // namespace engine
