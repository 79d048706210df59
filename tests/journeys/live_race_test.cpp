/*
 * Lets games in separate processes meet in live races on one machine, and tests their common start
 * and result, the picture of the other bike over a bad line, and what happens when a game or the
 * server vanishes. BeginSearch() and WaitForTheRace() bring a game to the start, and FinishAfter()
 * cuts the ride short. What a game finds out goes into Shared memory, where the test or the other
 * game reads it. ComeToEach() keeps two games in step that way, and RideOnAlone() checks the race
 * of the one that is left.
 */
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <random>
#include <thread>

#include "engine/core/json.h"
#include "engine/math/numbers.h"
#include "game/audio/audio_system.h"
#include "game/data/player/line_ticket.h"
#include "game/data/races/ghosts.h"
#include "game/foundation/developer_mode.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/live/live_race_popups.h"
#include "game/live/photon_manager.h"
#include "game/live/pvp_manager.h"
#include "game/live/remote_player_visualization.h"
#include "game/race/bike/physics_helpers.h"
#include "game/race/game_mode_accessor.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/ui/popups/popup_host.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using State = GameSession::State;

// Others take part, and may need long to start.
void Await(Player& player, const std::string& what, const std::function<bool()>& condition) {
  constexpr float kPatience = 300;  // seconds
  player.WaitUntil(condition, what, kPatience);
}

// Of the clock that all processes of this machine share.
double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// One player's race, as the test gets to know of it.
struct Account {
  double launched = 0;
  // Arrays and not strings, because an Account lies in memory that processes share, and a string's
  // letters could stay in one of them.
  char id[64] = "", winner[64] = "";
  float times[2] = {};
};

// The player's own row takes the id from his record, the other rows from their opponent data, so
// both games name the same winner alike.
std::string IdOf(const SessionScore::ScoreData& row) {
  return row.IsPlayer() ? Player::Record().publicId : row.opponentData->publicId;
}

// At which one of two games, or the server, vanishes.
enum class Moment { RoomFull, Loading, Waiting, Racing, Finished, None };

class LiveRace : public Journey {
 protected:
  // Shared memory starts at zero, which is RoomFull: without None the first round would count as
  // reached, left and waited for before it began.
  LiveRace() { *reached = *left = *stands = Moment::None; }

  // One of two games comes to each moment, tells so, and goes on with `then`. The other one stands still from
  // its last moment on, and whoever is to wait for it does so.
  void ComeToEach(const std::function<void(Player&, Moment)>& then, bool killed);

  // The game that stays sets the first when it has come to a moment, and the second when it is
  // back on the main page afterwards.
  Shared<std::atomic<Moment>> reached, left;
  Shared<std::atomic<Moment>> stands;  // the other one: or he would be met again at the next moment
};

void BeginSearch(Player& player) {
  player.GoHome();
  DeveloperMode::on = true;
  PhotonManager::Instance()->Initialize();
  // Stays on after the race; ComeToEach() turns it off again before the game goes home.
  player.LiveInRealTime();
  PvpManager::Instance()->Play();
}

void WaitForTheRace(Player& player) {
  Await(player, "the race", [] { return GameSession::SessionState() == State::Race; });
}

// So that nobody has to watch a whole ride.
void FinishAfter(Player& player, float seconds) {
  player.Ride(game::SimulatedRider::kPlain, seconds);
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), MixerSnapshots::SNAPSHOT_DEFAULT)
      << "his engine fades with the other one's finish";
  // Reports the goal directly, wherever the bike is by now.
  PlayerSession::Bike()->OnEnterGoal();
  player.WaitFor("Results", 40);
}

TEST_F(LiveRace, TwoPlayersMeetStartTogetherAndAgreeOnTheWinner) {
  Phone phones[] = {{server, Phone::Owner::Beginner}, {server, Phone::Owner::Beginner}};
  Shared<Account> accounts[2];
  // `pause` is how long the game stands still after the start, `length` how long he rides then.
  // The first player takes 4 + 2 = 6 seconds and the second 3, so the second has to win. If the
  // pause didn't count, the first would win with 2 against 3.
  auto race = [](Account& own, float pause, float length) {
    return [&own, pause, length](Player& player) {
      BeginSearch(player);
      WaitForTheRace(player);
      // Taken before the pause, so that it compares the starts and not the rides.
      own.launched = Now();
      Time::scale = 0;
      player.Wait(pause);
      Time::scale = 1;
      FinishAfter(player, length);
      const auto& scores = SessionScore::Scores();
      ASSERT_EQ(scores.size(), 2u);
      // copy() adds no zero at the end; the last byte of the zeroed array, which is never written,
      // ends the text.
      Player::Record().publicId.copy(own.id, sizeof own.id - 1);
      IdOf(scores[0]).copy(own.winner, sizeof own.winner - 1);
      for (int i : {0, 1}) own.times[i] = scores[static_cast<size_t>(i)].score;
    };
  };
  // The first game has to run beside the second, since each is the other's opponent. Only after
  // both have ended are the accounts complete.
  Phone::Running slower = phones[0].PlayBeside(race(*accounts[0], 4, 2));
  phones[1].Play(race(*accounts[1], 0, 3));
  slower.Wait();
  std::printf("started %.0f ms apart\n", 1000 * std::abs(accounts[0]->launched - accounts[1]->launched));
  EXPECT_LT(std::abs(accounts[0]->launched - accounts[1]->launched), 0.3);
  // Both games must show the same winner and the same two times in the same order, each having
  // worked them out on its own screen.
  for (const Shared<Account>& each : accounts) {
    EXPECT_STREQ(each->winner, accounts[1]->id);
    EXPECT_EQ(each->times[0], accounts[0]->times[0]);
    EXPECT_EQ(each->times[1], accounts[0]->times[1]);
  }
}

// Passes a game's packets on to the server and back: late, unevenly, and not all of them.
class BadConnection {
 public:
  // The second end is connected, so it hears nobody but the server and needs no address to send.
  // The first can't be: the game's address is known only from its packets. The thread starts last,
  // when the sockets are ready.
  explicit BadConnection(int serverPort) : ends_{Open(), Open()} {
    sockaddr_in server = Loopback(serverPort);
    connect(ends_[1], reinterpret_cast<sockaddr*>(&server), sizeof server);
    thread_ = std::jthread([this](const std::stop_token& stop) {
      while (!stop.stop_requested()) Pass();
    });
  }
  ~BadConnection() {
    // Assigning an empty thread asks the old one to stop and joins it, so nothing uses the sockets
    // when they are closed. It takes little time, as poll() waits 1 ms at most.
    thread_ = {};
    for (int end : ends_) close(end);
  }
  int Port() const {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(ends_[0], reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
  }

 private:
  static sockaddr_in Loopback(int port) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
  }
  static int Open() {
    // Port 0 lets the system choose a free one, which Port() reads back.
    const int end = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    sockaddr_in address = Loopback(0);
    bind(end, reinterpret_cast<sockaddr*>(&address), sizeof address);
    return end;
  }
  // One beat: takes at most one packet from each side, gives it a time of arrival, and sends on
  // whatever is due.
  void Pass() {
    constexpr int kBeat = 1;                                      // ms
    constexpr double kLate = 0.15, kJitter = 0.05, kLost = 0.05;  // seconds; share
    pollfd polled[] = {{ends_[0], POLLIN, 0}, {ends_[1], POLLIN, 0}};
    poll(polled, 2, kBeat);
    for (int i : {0, 1}) {
      char bytes[2000];
      socklen_t size = sizeof game_;
      auto* sender = reinterpret_cast<sockaddr*>(&game_);
      // Packets from the game also leave its address in game_, which is where the server's answers
      // go.
      const ssize_t length =
          recvfrom(ends_[i], bytes, sizeof bytes, MSG_DONTWAIT, i ? nullptr : sender, i ? nullptr : &size);
      if (length <= 0 || chance_(dice_) < kLost) continue;
      // From -0.05 to 0.05, so a packet is 0.10 to 0.20 seconds under way and may overtake one
      // that was sent before it.
      const double jitter = kJitter * (2 * chance_(dice_) - 1);
      // Queued for the opposite end: what came in at 0 goes out at 1, and the other way round.
      underway_.emplace(Now() + kLate + jitter, std::pair(1 - i, std::string(bytes, size_t(length))));
    }
    // Erasing is left to the loop's step, because `packet` refers into the entry until the body is
    // done.
    for (; !underway_.empty() && underway_.begin()->first <= Now(); underway_.erase(underway_.begin())) {
      const auto& [end, packet] = underway_.begin()->second;
      sendto(ends_[end], packet.data(), packet.size(), 0, end ? nullptr : reinterpret_cast<sockaddr*>(&game_),
             end ? 0 : sizeof game_);
    }
  }

  int ends_[2];  // towards the game, and towards the server
  sockaddr_in game_{};
  // A multimap, since two packets may be due at the same time and neither may push out the other.
  std::multimap<double, std::pair<int, std::string>> underway_;  // by arrival
  std::mt19937 dice_{1};
  std::uniform_real_distribution<double> chance_;
  std::jthread thread_;
};

// Where a bike was, frame by frame.
struct Track {
  // Arrays of a fixed size keep the whole track in shared memory. 15 seconds fill them only above
  // 1,300 frames a second, and frames beyond that are dropped.
  static constexpr int kMost = 20'000;
  int count = 0;
  float deepest = 0;  // metres below the ground
  double times[kMost];
  float places[kMost];

  void Note(const BikeSnapshot& bike, double time) {
    if (count == kMost || bike.idle) return;
    // Looks from 5 m above down to the bike, so it hits only ground that is higher than the bike.
    // With the bike at 9.7 and the ground at 10, the depth is 0.3.
    Vec3 ground, normal, above = bike.physicsPosition + Vec3{0, 5, 0};
    if (PhysicsHelpers::Hit(above, {0, -1, 0}, 5, ground, normal))
      deepest = std::max(deepest, ground.y - bike.physicsPosition.y);
    times[count] = time;
    places[count++] = bike.physicsPosition.x;
  }
  // The place between the two notes around that time, which needs two notes at least, in rising
  // order. With 20 m at 1.0 s and 22 m at 1.1 s, a time of 1.05 gives a share of 0.5 and 21 m. The
  // clamp keeps both neighbours inside the track.
  float At(double time) const {
    const auto next = std::clamp(std::upper_bound(times, times + count, time) - times, 1L, count - 1L);
    const double share = (time - times[next - 1]) / (times[next] - times[next - 1]);
    return engine::Lerp(places[next - 1], places[next], static_cast<float>(share));
  }
};

// Writes down what each frame shows, and when the frame began: how long it takes depends on the machine.
class Observer : public engine::Component {
 public:
  FIELDS(Observer)
  void OnFrame() override { began_ = Now(); }
  void OnLateFrame() override { note(began_); }
  // To be set before the first late frame, for calling an empty function throws.
  std::function<void(double)> note;

 private:
  double began_ = 0;
};
COMPONENT(Observer);

TEST_F(LiveRace, ShowsTheOtherBikeWhereItIsOverABadConnection) {
  constexpr float kLength = 15;  // seconds
  Phone phones[] = {{server, Phone::Owner::Beginner}, {server, Phone::Owner::Beginner}};
  Shared<Track> real, shown;
  Phone::Running rider = phones[0].PlayBeside([&](Player& player) {
    player.GoHome();
    const auto ticket = player.Fetch<LineTicket>("/api/lines/ticket?for=rooms");
    // Only the rider's packets take this way; the one who watches has an ordinary connection.
    BadConnection connection(ticket.port);
    // Done before the search begins, with a link that leads to the relay's port instead of the
    // server's.
    PhotonManager::Instance()->Client().Connect([&](const platform::LinkRequest::Opened& opened) {
      opened(std::make_unique<engine::PacketLink>("127.0.0.1", connection.Port(), ticket.ticket));
    });
    BeginSearch(player);
    WaitForTheRace(player);
    PlayerSession::Instance()->object().Add<Observer>().note = [&](double time) {
      real->Note(PlayerSession::Visual()->LastUpdateData(), time);
    };
    player.Ride(game::SimulatedRider::kGood, kLength);
    player.Wait(1);
    // The relay ends with this function, so the client has to let go of it first.
    PhotonManager::Instance()->Client().Disconnect();
  });
  phones[1].Play([&](Player& player) {
    BeginSearch(player);
    WaitForTheRace(player);
    const auto* visual = Player::Get("RemoteVisual").Find<RemotePlayerVisualization>();
    ASSERT_TRUE(visual);
    PlayerSession::Instance()->object().Add<Observer>().note = [&](double time) {
      shown->Note(visual->LastUpdateData(), time);
    };
    player.StepUntil([] { return false; }, kLength);  // and notes each frame
  });
  rider.Wait();

  std::vector<float> errors;
  // Both tracks use the clock that the processes share, so their times can be compared. Frames
  // before the first or after the last real note have nothing to be measured against and are left
  // out.
  for (int i = 0; i < shown->count; ++i)
    if (shown->times[i] > real->times[0] && shown->times[i] < real->times[real->count - 1])
      errors.push_back(std::abs(shown->places[i] - real->At(shown->times[i])));
  // Too few common frames would say nothing about the middle, and none would leave no element to
  // read below.
  ASSERT_GT(errors.size(), 20u);
  std::ranges::sort(errors);
  std::printf("%zu frames, off by %.2f m in the middle, %.2f m in 95 %%, %.2f m at most\n", errors.size(),
              errors[errors.size() / 2], errors[errors.size() * 95 / 100], errors.back());
  // 0.5 m mostly, 1.1 m on a busy machine, and 5 m if he stood still between packets.
  EXPECT_LT(errors[errors.size() / 2], 2);
  EXPECT_LT(shown->deepest, 0.5f) << "the real one " << real->deepest;
}

bool Reached(Moment moment) {
  switch (moment) {
    case Moment::RoomFull:
      return PhotonManager::Instance()->IsRoomFull();
    case Moment::Loading:
      // Stays true in the race as well, so a game that loads quickly can't slip past it between
      // two checks.
      return !SceneLoader::IsMainMenuLoaded();
    case Moment::Waiting:
      return PopupHost::IsOpen<WaitingForPlayersView>();
    case Moment::Racing:
      return GameSession::SessionState() == State::Race;
    // Finished can't be seen here. Whoever waits for it asks for Racing instead and brings the
    // bike to the goal himself.
    default:
      return false;
  }
}

// Whoever vanishes before both are ready leaves a recording to race against. Later he counts as not finished.
void RideOnAlone(Player& player, Moment moment) {
  // Relies on the order of the enum: Racing and Finished come after the moments in which the two
  // haven't raced yet.
  const bool met = moment >= Moment::Racing;
  if (!met) {
    WaitForTheRace(player);
    EXPECT_TRUE(GameModeAccessor::PvpGameMode()->IsGhostEnabled());
    for (const GhostPlayer* ghost : GhostsManager::GhostPlayers()) EXPECT_TRUE(ghost->Running());
  }
  // At Finished he has crossed the line already, and only the results are left to come.
  if (moment <= Moment::Racing) FinishAfter(player, 1);
  player.WaitFor("Results", 40);
  const auto& scores = SessionScore::Scores();
  // Before the race the rows are his own and one for each recording, and the last one has finished
  // too. Afterwards they are the two players, and the vanished one is last, as not finished.
  ASSERT_EQ(scores.size(), met ? 2 : 1 + GhostsManager::GhostPlayers().size());
  EXPECT_EQ(scores.back().didNotFinish, met);
}

// Loading is missing because it serves only as the other game's last moment in the round for
// Waiting.
constexpr Moment kMoments[] = {Moment::RoomFull, Moment::Waiting, Moment::Racing, Moment::Finished};

void LiveRace::ComeToEach(const std::function<void(Player&, Moment)>& then, bool killed) {
  // The one that stays plays all rounds in a single game, so leftovers of one round would show in
  // the next. The other starts a new game each time.
  Phone stays(server, Phone::Owner::Beginner), vanishes(server, Phone::Owner::Beginner);
  Phone::Running game = stays.PlayBeside([&](Player& player) {
    for (Moment moment : kMoments) {
      BeginSearch(player);
      // For Finished he waits for Racing, and finishes by himself below.
      Await(player, "that moment", [moment] { return Reached(std::min(moment, Moment::Racing)); });
      // Without this he might go on while the other one is still short of the moment at which it
      // is to vanish.
      Await(player, "the other one", [&] { return *stands == moment; });
      if (moment == Moment::Finished) {
        player.Ride(game::SimulatedRider::kPlain, 1);
        PlayerSession::Bike()->OnEnterGoal();
      }
      *reached = moment;
      then(player, moment);
      player.LiveInRealTime(false);
      player.GoHome();
      // Neither the mode nor the room may outlast the race, or the next search would begin with
      // them.
      EXPECT_EQ(GameModeAccessor::GameMode(), nullptr);
      EXPECT_FALSE(PhotonManager::Instance()->IsPlayerInRoom());
      *left = moment;
    }
    player.Race();  // an ordinary one, by its own rules
  });
  for (Moment moment : kMoments) {
    // Otherwise a new game would search for an opponent who is gone.
    if (!game.Runs()) break;  // it has failed
    // The stop for each round: RoomFull stays as it is, Waiting becomes Loading, and Racing and
    // Finished become Racing. One game shows that it waits only while the other isn't ready, so
    // that one has to stop while it loads.
    const Moment last = moment == Moment::Waiting ? Moment::Loading : std::min(moment, Moment::Racing);
    Phone::Running other = vanishes.PlayBeside([&](Player& player) {
      BeginSearch(player);
      Await(player, "his last moment", [last] { return Reached(last); });
      *stands = moment;
      // Sleeps without leaving the room or closing anything, as a game does that hangs.
      pause();
    });
    // To be killed, the other game must go as soon as the moment is reached, while `then` runs.
    // Else it stands there until the first one is home. `other` goes out of scope after this wait.
    const Shared<std::atomic<Moment>>& end = killed ? reached : left;
    while (*end != moment && game.Runs()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  game.Wait();
}

TEST_F(LiveRace, GoesOnWhenTheOtherGameIsKilled) {
  ComeToEach(
      [](Player& player, Moment moment) {
        RideOnAlone(player, moment);
        // The recording is there in each round, even when both have met and the two rows of the
        // results belong to the players.
        EXPECT_EQ(GhostsManager::GhostPlayers().size(), 1u);
      },
      true);
}

TEST_F(LiveRace, SearchesOnWhenTheServerHasVanished) {
  Phone(server, Phone::Owner::Beginner).Play([](Player& player) {
    auto waitsInARoom = [] { return PhotonManager::Instance()->IsPlayerInRoom(); };
    BeginSearch(player);
    // BeginSearch() isn't called again, so each further room shows that the search went on by
    // itself.
    for (int i = 0; i < 3; ++i) {
      Await(player, "a room", waitsInARoom);
      player.server().Stop();
      Await(player, "the loss", [] { return !PhotonManager::Instance()->IsConnected(); });
      EXPECT_TRUE(PopupHost::IsOpen<MatchmakingPopup>());
      player.server().Start();
    }
    Await(player, "a room", waitsInARoom);
    player.Wait(1);  // a new search takes no touch in its first moment
    player.Press("Matchmaking/Cancel");
    Await(player, "the menu", Player::AtHome);
    // Time for a search that wasn't really cancelled to find a room again.
    player.Wait(1);
    EXPECT_FALSE(waitsInARoom());
  });
}

TEST_F(LiveRace, HasAWayOnWhenTheServerVanishes) {
  ComeToEach(
      [](Player& player, Moment moment) {
        // Here the server's end is the event, so the other game stays as it is until this one has
        // left.
        player.server().Stop();
        if (moment == Moment::Racing) {
          Await(player, "the message", [] { return Time::scale == 0; });
          // Back before he presses, so that the way to the menu finds a server.
          player.server().Start();
          player.Press("Ok");
          Await(player, "the menu", SceneLoader::IsMainMenuLoaded);
          // The message has stopped the time, and the menu would stand still if that remained.
          EXPECT_EQ(Time::scale, 1);
        } else {
          // The server is still away at this point, so the race has to begin without it. It
          // returns before the ride and its results.
          if (moment < Moment::Racing) WaitForTheRace(player);
          player.server().Start();
          RideOnAlone(player, moment);
        }
      },
      false);
}

}  // namespace
}  // namespace journeys
