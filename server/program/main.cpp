/*
 * Starts the server from its command line and keeps it running until a signal ends it. Options are
 * read completely before anything is started, so a wrong one costs nothing. The port that was
 * really taken is printed as one line, for whoever started the program. Errors travel as
 * exceptions up to main, which prints them and turns them into the exit code.
 */
#include <malloc.h>
#include <signal.h>
#include <unistd.h>

#include <charconv>
#include <cstdio>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/resources.h"
#include "server/http/game_server.h"

namespace {

constexpr const char* kUsage = R"(zelt-server [OPTION]...
  --data DIR         where the players are kept (data)
  --content DIR      the game's content (content)
  --listen ADDRESS   lets other machines in: an address of this one, or 0.0.0.0 for all (127.0.0.1)
  --port NUMBER      0 takes any free one (0; with --listen 7420)
  --address URL      what the games call this server, behind a proxy
  --brand-key FILE   public key of the login service for brand accounts
  --developer        grants money and moves the clock for games on this machine, unless behind a proxy
)";

// A game keeps its login under the server's address, so friends need the same port every time.
constexpr int kPortForFriends = 7420;

// The 16 bits set the range: 65536 is reported as out of range. "-1" and an empty text have no
// digits to begin with, and "80x" stops before its end, so all of them are refused.
int ReadPort(const std::string& text) {
  uint16_t port = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument("--port takes a number from 0 to 65535, not '" + text + "'");
  return port;
}

std::string ReadKey(const std::string& file) {
  // A missing file and an empty one are treated alike.
  std::string key = engine::ReadFile(file).value_or("");
  if (key.empty()) throw std::invalid_argument("there is no key in " + file);
  return key;
}

server::ServerOptions ReadOptions(const std::vector<std::string>& arguments) {
  server::ServerOptions options{.data = "data", .content = "content"};
  // Kept apart from options.port so that the order doesn't matter: "--port 0" ahead of "--listen"
  // still gives 0, not 7420.
  std::optional<int> port;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    // Moves i on to the value, so the loop goes on behind it. name still refers to the option
    // itself, which the message needs. The next argument is taken whatever it looks like, even
    // with dashes in front.
    auto value = [&] {
      if (++i == arguments.size() || arguments[i].empty())
        throw std::invalid_argument(name + " needs a value");
      return arguments[i];
    };
    if (name == "--developer") {
      options.developer = true;
    } else if (name == "--data") {
      options.data = value();
    } else if (name == "--content") {
      options.content = value();
    } else if (name == "--listen") {
      options.listen = value();
      options.port = kPortForFriends;
    } else if (name == "--port") {
      port = ReadPort(value());
    } else if (name == "--address") {
      options.address = value();
      while (options.address.ends_with('/')) options.address.pop_back();
    } else if (name == "--brand-key") {
      options.brandKey = ReadKey(value());
    } else {
      throw std::invalid_argument("there is no option '" + name + "'; try --help");
    }
  }
  options.port = port.value_or(options.port);
  return options;
}

void ServeUntilToldToEnd(const server::ServerOptions& options) {
  // Signals are waited for here; all other threads inherit the mask.
  sigset_t ends;
  sigemptyset(&ends);
  for (int end : {SIGTERM, SIGINT, SIGHUP}) sigaddset(&ends, end);
  // Must be done before GameServer starts its threads. One without the mask could receive the
  // signal and end the process at once, without any destructor.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  // Writing to a connection that the other side has closed then fails with an error instead of
  // killing the process.
  signal(SIGPIPE, SIG_IGN);
  signal(SIGXFSZ, SIG_IGN);  // a file that may not grow any more is told like a full disk

  // Freed memory is kept for the next answer. Giving it back makes all threads wait for each other.
  constexpr int kKept = 16 << 20;  // bytes
  // 16 << 20 is 16777216, or 16 MiB. The second setting takes blocks below that size from the
  // heap, since a block with a mapping of its own goes back to the system as soon as it is freed.
  mallopt(M_TRIM_THRESHOLD, kKept);
  mallopt(M_MMAP_THRESHOLD, kKept);

  server::GameServer server(options);
  // Asks the server, because the port in the options may be 0.
  std::printf("listening on %d\n", server.port());
  // Into a pipe the line would otherwise stay in the buffer while the program waits below.
  std::fflush(stdout);
  int end = 0;
  // Returning from here destroys the server and so ends it.
  sigwait(&ends, &end);
}

}  // namespace

int main(int count, char** arguments) try {
  // Counts only as the sole argument. The exit code is 1 when the text can't be written, otherwise
  // 0.
  if (count == 2 && std::string(arguments[1]) == "--help") return std::fputs(kUsage, stdout) < 0;
  ServeUntilToldToEnd(ReadOptions({arguments + 1, arguments + count}));
} catch (const std::exception& error) {
  std::fprintf(stderr, "zelt-server: %s\n", error.what());
  if (!isatty(STDOUT_FILENO))
    std::printf("cannot start: %s\n", error.what());  // for the game that started it
  // 2 for a std::invalid_argument, as the options throw it, and 1 for any other failure.
  return dynamic_cast<const std::invalid_argument*>(&error) ? 2 : 1;
}
