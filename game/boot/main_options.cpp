/*
 * Turns the command line into MainOptions in one pass from left to right. ReadOptions sets the
 * defaults first and lets the arguments overwrite them, so the last of a repeated option counts.
 * Switches stand alone, other options take the next argument as their value, and a link may only
 * come last. The first mistake ends the pass with a text in `error` and an empty result.
 */
#include "game/boot/main_options.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace game {

// ReadOptions compares the names on its own, so a new option needs a line here and a branch there.
const char* const kUsage = R"(Usage: ./play [OPTION]... [LINK]
Starts the game together with a game server of its own.

  --size WxH            the window, in pixels (480x854; on a phone or tablet the whole screen)
  --data DIR            where login, settings and the server's players are kept (~/.local/share/zelt)
  --server URL          play on that server instead, like http://localhost:8080
  --listen ADDRESS      let friends reach the game's own server at this address of the machine
  --developer           show the developers' page; the game's own server grants what it asks for
  --notification ID     start as if that reminder of DIR/notifications.json had been tapped
  --headless            without window and sound
  --exit-after SECONDS  end by itself
  --screenshot FILE     save the last picture as a PNG
  --help                this text

LINK is where the game opens, like "vantoravale://open?route=GARAGE". One game runs for each data folder: a
second start hands its link to that one and ends.
)";

namespace {

// $XDG_DATA_HOME/zelt, else ~/.local/share/zelt.
std::filesystem::path DefaultDataFolder() {
  // A variable that is set but empty counts as unset.
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
    return std::filesystem::path(data) / "zelt";
  if (const char* home = std::getenv("HOME"); home && *home)
    return std::filesystem::path(home) / ".local/share/zelt";
  // With neither variable, the folder lies in the working directory.
  return "zelt-data";
}

// A package puts the game into lib/zelt and its content into share/zelt.
std::filesystem::path ContentFolder() {
  std::error_code error;
  std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
  // For /usr/lib/zelt/play this gives /usr/share/zelt. When that is no folder, "content" in the
  // working directory is taken.
  std::filesystem::path installed = (program.parent_path() / "../../share/zelt").lexically_normal();
  return std::filesystem::is_directory(installed, error) ? installed : "content";
}

bool ReadSize(const std::string& text, int& width, int& height) {
  char rest;
  // `rest` catches anything behind the height: "540x960" fills two fields and passes, "540x960px"
  // fills three and is refused.
  return std::sscanf(text.c_str(), "%dx%d%c", &width, &height, &rest) == 2 && width >= 100 && height >= 100 &&
         width <= 10000 && height <= 10000;
}

bool ReadId(const std::string& text, int& id) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  // The whole text must be the number, so "7x" fails. Negative ids are refused, as -1 stands for
  // no reminder at all.
  return error == std::errc() && end == text.data() + text.size() && id >= 0;
}

bool ReadSeconds(const std::string& text, float& seconds) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
  // Zero is refused because an exitAfter of 0 means never.
  return error == std::errc() && end == text.data() + text.size() && seconds > 0;
}

}  // namespace

std::optional<MainOptions> ReadOptions(const std::vector<std::string>& arguments, std::string& error) {
  MainOptions options;
  options.engine.data = DefaultDataFolder();
  options.engine.content = ContentFolder();
  options.engine.width = options.engine.height = 0;  // as the screen suggests
  auto fail = [&](std::string text) {
    // The nullopt returned below becomes the empty result of ReadOptions, so a mistake needs just
    // one return statement.
    error = std::move(text);
    return std::nullopt;
  };
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    bool* toggle = name == "--headless"               ? &options.engine.headless
                   : name == "--developer"            ? &options.localServer.developer
                   : name == "--help" || name == "-h" ? &options.help
                                                      : nullptr;
    if (toggle) {
      *toggle = true;
      // Even --help doesn't end the pass: a wrong argument after it still gives an error.
      continue;
    }
    // Words with a single dash, apart from "-h", also land here and are refused unless they
    // contain "://".
    if (!name.starts_with("--")) {
      if (i + 1 != arguments.size())
        return fail("'" + name + "' must be the last argument: it is taken as a link");
      if (name.find("://") == std::string::npos)
        return fail("'" + name + "' is neither an option nor a link");
      options.deepLink = name;
      continue;
    }
    // An option with a value must be named here as well as in its own branch below, or it is
    // refused as unknown.
    bool known = name == "--size" || name == "--data" || name == "--server" || name == "--exit-after" ||
                 name == "--screenshot" || name == "--listen" || name == "--notification";
    if (!known) return fail("there is no option '" + name + "'; --help lists them");
    // An empty value is refused because empty text in the options means "not given".
    if (i + 1 == arguments.size() || arguments[i + 1].empty()) return fail("'" + name + "' needs a value");
    // Steps over the value, whatever it looks like: "--data --headless" names a folder
    // "--headless".
    const std::string& value = arguments[++i];
    if (name == "--size" && !ReadSize(value, options.engine.width, options.engine.height))
      return fail("'--size' takes WIDTHxHEIGHT in pixels, like 540x960, not '" + value + "'");
    if (name == "--data") options.engine.data = value;
    if (name == "--server") {
      if (!value.starts_with("http://") && !value.starts_with("https://"))
        return fail("'--server' takes an address like http://localhost:8080, not '" + value + "'");
      options.server = value.substr(0, value.find_last_not_of('/') + 1);
    }
    if (name == "--listen") options.localServer.listen = value;
    if (name == "--exit-after" && !ReadSeconds(value, options.exitAfter))
      return fail("'--exit-after' takes a number of seconds, not '" + value + "'");
    if (name == "--notification" && !ReadId(value, options.notification))
      return fail("'--notification' takes the number of a reminder, not '" + value + "'");
    if (name == "--screenshot") options.screenshot = value;
  }
  // Checked after the pass, so that the order of the two options doesn't matter.
  if (!options.server.empty() && !options.localServer.listen.empty())
    return fail("'--listen' is for the game's own server, and '--server' starts none");
  return options;
}

}  // namespace game
