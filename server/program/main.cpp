#include <signal.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/core/resources.h"
#include "server/http/game_server.h"

// zelt-server --port 0 --data DIR --content DIR [--address URL] [--brand-key FILE] [--developer]
int main(int count, char** arguments) {
  server::ServerOptions options{.data = "data", .content = "content"};
  for (int i = 1; i < count; ++i) {
    std::string name = arguments[i];
    const char* value = i + 1 < count ? arguments[i + 1] : nullptr;
    if (name == "--developer") {
      options.developer = true;
    } else if (value && (name == "--port" || name == "--data" || name == "--content" || name == "--address" ||
                         name == "--brand-key")) {
      if (name == "--port") options.port = std::atoi(value);
      if (name == "--data") options.data = value;
      if (name == "--content") options.content = value;
      if (name == "--address") options.address = value;
      if (name == "--brand-key") {
        options.brandKey = engine::ReadFile(value).value_or("");
        if (options.brandKey.empty()) {
          std::fprintf(stderr, "zelt-server: there is no key in %s\n", value);
          return 1;
        }
      }
      ++i;
    } else {
      std::fprintf(stderr, "zelt-server: what is '%s'?\n", arguments[i]);
      return 2;
    }
  }

  // Signals are waited for here; all other threads inherit the mask.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGTERM);
  sigaddset(&ends, SIGINT);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  signal(SIGPIPE, SIG_IGN);
  try {
    server::GameServer server(options);
    std::printf("listening on %d\n", server.port());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
    // All that was acknowledged is on the disk. An orderly end would wait for connections that nobody uses
    // any more.
    _exit(0);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "zelt-server: %s\n", error.what());
    return 1;
  }
}
