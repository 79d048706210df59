/*
 * Runs the game in a forked child, so that no run inherits what an earlier one left in memory. The
 * child carries out the player's deeds in RunGame and reports through its exit code, which the
 * parent collects in Running::Wait. What lasts between runs is the phone's folder and the server,
 * and the constructor builds on that: it prepares an owner by playing a run of its own first.
 */
#include "tests/journeys/kit/phone.h"

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>
#include <utility>

#include "engine/core/log.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/net/http.h"
#include "game/backend/requests/network_client.h"
#include "game/foundation/developer_mode.h"
#include "game/foundation/settings.h"
#include "game/menus/main/main_menu_manager.h"
#include "platform/browser.h"
#include "tests/skip_tutorial.h"

namespace journeys {

using namespace game;

namespace {

void SkipTutorial(Player& player) {
  player.Press("Terms/Accept");
  for (const char* request : kSkipTutorial) player.Post(request);
}

void StopInTutorial(Player& player, int step) {
  player.Press("Terms/Accept");
  player.Settle();  // the game itself takes the next steps
  // The bike is claimed only for steps after the choice; at the choice itself it is left for the
  // journey to claim.
  if (step > FTUEProgress::SelectBike) player.Post(kClaimFirstBike);
  player.Post("/api/tutorial/ftue?stepCompleted=" + std::to_string(step));
}

// He has denied everything, so that no outside client takes part unless a journey allows it.
void Season(Player& player) {
  for (const char* button : {"Terms/Advanced", "Query/Deny"}) player.Press(button);
  SkipTutorial(player);
  for (const char* grant : {"currencies", "techpoints", "bikes", "reputation?change=700"})
    player.Post(std::string("/api/dev/shop/") + grant);
  for (const char* order : {"unlock clothes", "unlock trail effects"}) player.Bot(order);
}

}  // namespace

Phone::Phone(Server& server, Owner owner, Options options) : server_(server), options_(std::move(options)) {
  // A new owner gets no preparing run, so tutorialStep means nothing for him; for the others it
  // outranks the kind of owner.
  if (owner == Owner::New) return;
  bool window = std::exchange(options_.window, false);
  if (options_.tutorialStep > 0) {
    Play([this](Player& player) { StopInTutorial(player, options_.tutorialStep); });
  } else {
    Play(owner == Owner::Seasoned ? Season : SkipTutorial);
  }
  options_.window = window;
}

Phone::Running Phone::PlayBeside(const Doing& doing) {
  server_.Start();
  // What is still buffered would be copied into the child and printed twice.
  std::fflush(nullptr);
  pid_t process = fork();
  if (process < 0) throw std::runtime_error("no process for the game");
  if (process > 0) return Running(process);

  prctl(PR_SET_PDEATHSIG, SIGKILL);
  bool failed = false;
  try {
    RunGame(doing);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "FAILED: %s\n", error.what());
    failed = true;
  }
  // _exit flushes nothing and runs no destructors or exit handlers, hence the flush here.
  std::fflush(nullptr);
  _exit(failed || checksFailed());  // folders and server belong to the test
}

void Phone::RunGame(const Doing& doing) {
  // The child inherits the test's count, so only the difference belongs to this run.
  int errorsBefore = Log::ErrorCount();
  int expected = 0;
  {
    Engine engine(
        {.headless = !options_.window, .width = options_.width, .height = options_.height, .data = Folder()});
    HttpCall::framesWait = true;
    platform::Browser::launch = [](const std::string&) {};
    NetworkClient::SERVER_ADDRESS = options_.server.empty() ? server_.Address() : options_.server;
    if (Settings::Language() == SystemLanguage::Unknown)
      Settings::SetLanguage(Language::Deserialize(options_.language));
    DeveloperMode::on = options_.developer;
    MainMenuManager::mainMenuOfferShown = true;  // it would lie over the first page of most journeys
    Scenes::Load(0);

    Player player(engine, server_);
    // Has to be set before the first Settle, which presses Reload on a lost line only when it
    // knows of a bad one.
    player.hasABadLine = !options_.server.empty();
    player.Settle();
    if (!options_.promotions && Player::Exists("Promo/Sheet/Dismiss")) {
      player.Press("Promo/Sheet/Dismiss");
      player.Settle();
    }
    doing(player);
    expected = player.expectedErrors;
  }
  // Checked after the engine is gone, so errors while closing down count too. An expected error
  // that doesn't come also fails the run, as 0 instead of 1.
  if (int errors = Log::ErrorCount() - errorsBefore; errors != expected)
    throw std::runtime_error("the log has " + std::to_string(errors) + " errors instead of " +
                             std::to_string(expected));
}

Phone::Running::~Running() {
  // After Wait this is 0, and kill with 0 would hit the test's own process group.
  if (process_ <= 0) return;
  kill(process_, SIGKILL);
  waitpid(process_, nullptr, 0);
}

bool Phone::Running::Runs() const {
  siginfo_t ended{};
  // WNOWAIT leaves an ended child to be collected, so Wait still gets its exit code. si_pid stays
  // 0 as long as the game hasn't ended.
  return process_ > 0 &&
         waitid(P_PID, static_cast<id_t>(process_), &ended, WEXITED | WNOHANG | WNOWAIT) == 0 &&
         ended.si_pid == 0;
}

void Phone::Running::Wait() {
  if (process_ <= 0) return;
  int status = 0;
  // Set to 0 here, so that neither a second Wait nor the destructor touches a process number that
  // the system may have given away.
  waitpid(std::exchange(process_, 0), &status, 0);
  if (WIFSIGNALED(status))
    throw std::runtime_error("the game died of signal " + std::to_string(WTERMSIG(status)));
  if (WEXITSTATUS(status) != 0) throw std::runtime_error("the game has failed, as told above");
}

}  // namespace journeys
