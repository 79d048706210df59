/*
 * Plays the game frame by frame as a person would: it finds what can be touched, taps it and waits
 * until the game has come to rest. Hindrance names what still keeps him waiting, Settle steps
 * until that has been quiet for a while, and longer ways such as GoHome, GoToTheStart and Race are
 * built on these. Post, Fetch and what uses them go to the server directly instead, to give him
 * things or to read an answer. Disagreement and Reload compare his record with the server's, or
 * with itself after a fresh load.
 */
#include "tests/journeys/kit/player.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <utility>

#include "engine/core/json.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/net/crypto.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/ui/input_field.h"
#include "engine/ui/reach.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/selectable.h"
#include "engine/ui/ui.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/data/data_context.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/zeltbot_request.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/device/back_key.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/services/ad_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/ui/popups/popup_host.h"
#include "tests/journeys/kit/differences.h"
#include "tests/journeys/kit/server.h"
#include "tests/riding_finger.h"

namespace journeys {

using namespace game;

namespace {

using State = GameSession::State;

// The little of a player's record that must never differ from the server's.
constexpr std::string_view kBooked[] = {
    "currencies", "bikes", "bikeUpgrades", "bikeRankTokens",  "techTrees",    "mentors",
    "unlocks",    "story", "storyline",    "reputationTrack", "ftueProgress", "characterCustomization"};

// Reload compares these before and after. What he wears or has selected counts here as well, while
// the story, the reputation and the tutorial's progress are left out.
constexpr std::string_view kBoughtAndWorn[] = {
    "currencies",      "bikes",   "bikeUpgrades",           "bikeRankTokens", "techTrees",
    "mentors",         "unlocks", "characterCustomization", "selectedTrick",  "victoryAnimationTrack",
    "trailEffectTrack"};

std::optional<Vec2> PlaceToTouch(Object& object) {
  if (auto* selectable = object.Find<Selectable>(); selectable && !selectable->IsInteractable()) return {};
  std::optional<Vec2> pixel = Reach::PlaceOf(object);
  if (!pixel) return {};
  // What lies on top at that pixel must belong to the object, so a button under a popup has no
  // place to touch, even though it is active.
  const Object* hit = Reach::Under(*pixel);
  return hit && hit->IsBelow(object) ? pixel : std::nullopt;
}

void CollectTargets(Object& object, std::vector<Player::Target>& targets) {
  // An inactive object ends the search for its whole branch. Parents come before their children in
  // the list, and those who choose among equal ways take the first.
  if (!object.IsActive() || object.IsDestroyed()) return;
  if (object.Find<PointerClickHandler>())
    if (std::optional<Vec2> pixel = PlaceToTouch(object)) targets.push_back({object.Path(), *pixel});
  for (Object* child : object.Children()) CollectTargets(*child, targets);
}

bool IsAcceptOfTheTerms(const Player::Target& target) {
  return target.path.starts_with("Terms/") && target.path.ends_with("/Accept");
}

// Differs when something has come or gone.
std::string Sight() {
  std::string sight = Player::Place();
  for (const Player::Target& target : Player::Targets()) sight += " " + target.path;
  return sight;
}

// Of the menu. A question is none: it may be the other answer that leads on.
int OpenPages() {
  if (!SceneLoader::IsMainMenuLoaded()) return 0;
  // A question on top is subtracted as 1: two pages with a question over them count as 2, not 3.
  return static_cast<int>(PagesStack::Depth()) - PageManager::IsTopmostPageOfId("POPUP_GENERIC");
}

// The goods of a crate that he hasn't seen to its end are booked when it has come again.
PlayerData WithWhatWaits(PlayerData record) {
  PlayerData*& current = DataContext::Current().player;
  // The copy stands in as the current player while the rewards are given, so that they are booked
  // on it and the real record stays as it was. The old pointer has to go back before the copy is
  // returned, as it would otherwise point to a local that is gone.
  PlayerData* his = std::exchange(current, &record);
  for (const UnfinishedPurchase& purchase : std::exchange(record.unfinishedPurchases, {}))
    LootboxRewardsHandler::GiveLootboxRewards(purchase.reward, ItemSource::UnfinishedPurchase);
  current = his;
  return record;
}

// Past whatever lies between the game and its server.
std::string AnswerTo(Player& player, const Request& request) {
  player.WaitUntil([&] { return request->Ended(); }, "the answer to " + request->url);
  if (!request->Succeeded())
    throw std::runtime_error(request->url + " was answered with " + std::to_string(request->status));
  return request->answer;
}

}  // namespace

// Gives the first reason why he should wait, or an empty text when there is none. The null checks
// come first because later lines use both instances. The loading screen and the back key's lock
// count only when nothing can be touched, since a button in reach means that the game is waiting
// for him.
std::string Player::Hindrance() {
  if (!LoadingScreen::Instance() || !NetworkManager::Instance()) return "the first scene";
  if (!NetworkManager::Instance()->Idle()) return "a request";
  // The sheet of the store lies over it, and waits for an answer.
  if (FullscreenBusyIndicator::Enabled() && !Exists("StoreSheet")) return "the busy overlay";
  if (SceneLoader::SceneLoading()) return "the load of a scene";
  // The boot asks its questions, and tells its errors, over the loading screen.
  if (LoadingScreen::Instance()->state() != LoadingScreen::State::Hidden && Targets().empty())
    return "the loading screen";
  if (FullScreenFader::FadeInProgress()) return "the fader";
  if (!Ui::receivesTouches) return "the lock on touches";
  if (BackKeyLock::AnyHeld() && Targets().empty()) return "the lock on the back key";
  return "";
}

// What else the popup may tell of is a fault on any line.
bool Player::LineIsLost() const {
  return hasABadLine && NetworkErrorPopup::Visible() &&
         TextOf("NetworkError/Details").starts_with(LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"));
}

void Player::Settle() {
  constexpr int kQuietFrames = 4;  // one thing often sets off the next a frame later
  constexpr float kPatience = 30;  // seconds
  int quiet = 0;
  std::string last;
  // Needs five looks in a row without a hindrance, as quiet must exceed 4; a single hindrance
  // starts the count again and is kept for the error message. A lost line ends the wait at once,
  // because the popup would stay until somebody presses Reload.
  auto settled = [&] {
    if (LineIsLost()) return true;
    std::string hindrance = Hindrance();
    quiet = hindrance.empty() ? quiet + 1 : 0;
    if (quiet == 0) last = hindrance;
    return quiet > kQuietFrames || HasLeft();
  };
  if (!StepUntil(settled, kPatience)) throw std::runtime_error(last + " stays for good, in " + Place());
  if (!LineIsLost()) return;
  Press("NetworkError/Reload");
  Settle();
}

void Player::Wait(float seconds) {
  // Thirty frames a second do when nobody sees them. His taps, and what he waits for, come at full pace.
  const float longest = engine_.headless() ? 2 * kFrame : kFrame;
  // Frame returns the time that it took off the wait. With frames of a thirtieth of a second, 0.4
  // seconds take twelve, and the limit of 0.001 keeps a rounding remainder from adding a
  // thirteenth.
  for (float left = seconds; left > 0.001f;) left -= Frame(std::min(left, longest));
}

void Player::WaitUntil(const std::function<bool()>& condition, const std::string& what, float seconds) {
  if (!StepUntil(condition, seconds))
    throw std::runtime_error("waited in vain for " + what + ", in " + Place());
}

std::vector<Player::Target> Player::Targets() {
  std::vector<Target> targets;
  for (Object* root : Scenes::AllRoots()) CollectTargets(*root, targets);
  return targets;
}

void Player::Erase(std::string_view field) {
  Press(field);
  while (!Get<InputField>(field).text.empty())
    for (bool down : {true, false}) {
      // Down and up get a frame each, so that every round is one complete keystroke.
      Input::InjectKey(Key::Backspace, down);
      Step();
    }
}

void Player::ScrollAndPress(std::string_view name) {
  Object& button = Get(name);
  // Walks the list in tenths until the button can be touched. One axis runs from 1 to 0 while the
  // other runs from 0 to 1, so the same loop serves lists that scroll either way. The bound lies a
  // little below 0 so that rounding can't cost the last position.
  if (auto* list = button.FindInParents<ScrollRect>())
    for (float position = 1; position > -0.01f && !PlaceToTouch(button); position -= 0.1f) {
      list->SetNormalizedPosition({1 - position, position});
      Step(2);
    }
  Press(name);
}

bool Player::AtHome() {
  const Page* tab = MainTabs::CurrentUIPage();
  return SceneLoader::IsMainMenuLoaded() && PagesStack::Depth() == 0 && PopupHost::Empty() && tab &&
         tab->PageId() == MainTabs::DEFAULT_PAGE && Hindrance().empty() && !Exists("BikeReveal/Content");
}

// The topmost thing names the place: a popup before a page, a page before the tab under it, and
// the scene only when there is none of these.
std::string Player::Place() {
  if (Popup* popup = PopupHost::TopmostPopup()) return std::string(popup->type().name);
  if (Page* page = PagesStack::TopmostPage()) return page->PageId();
  if (Page* tab = MainTabs::CurrentUIPage()) return tab->PageId();
  return SceneChangeListener::GetCurrentSceneName();
}

// Knows no route: at each sight it takes the way tried least often from there, so dead ends are
// worked through one button after another. The counts live only in this call, and after 120 rounds
// it gives up.
void Player::GoHome() {
  constexpr const char* kBackKey = "the back key";
  constexpr int kMostTries = 120;
  constexpr float kLook = 0.6f;      // seconds, for what slides in and out
  std::map<std::string, int> tries;  // by sight and what was done there
  for (int i = 0; i < kMostTries; ++i) {
    Settle();
    if (AtHome() || HasLeft()) return;
    RefuseErrorPopup();
    // Kept from before the tap, since the sight may be another afterwards and the try belongs to
    // this one.
    std::string sight = Sight();
    std::vector<Target> ways = Targets();
    // The first of equal counts wins, so the back key is the first choice unless the list is
    // turned round below.
    ways.insert(ways.begin(), Target{kBackKey});
    // Away from the menu a question is mostly "Really leave?", and the back key says no.
    bool asked = !SceneLoader::IsMainMenuLoaded() && Place() == "POPUP_GENERIC";
    if (asked) std::ranges::reverse(ways);
    auto way = std::ranges::find_if(ways, IsAcceptOfTheTerms);
    if (way == ways.end())
      way = std::ranges::min_element(ways, {}, [&](const Target& way) { return tries[sight + way.path]; });
    // Going from 3 open pages to 2 leaves the count alone, so the same way is taken again; 3 to 3
    // counts as a try. Away from the menu it is 0 both times, so each try counts.
    int pages = OpenPages();
    way->path == kBackKey ? Back() : Tap(way->pixel);
    if (HasLeft()) throw std::runtime_error("the way home has led out of the game, from " + sight);
    Wait(kLook);
    // What closes a page is done again there, or the settings would lead out of any dead end, by a reload.
    if (asked || OpenPages() >= pages) ++tries[sight + way->path];
  }
  throw std::runtime_error("neither the back key nor a button leads home from " + Sight());
}

void Player::RefuseErrorPopup() const {
  if (NetworkErrorPopup::Visible() && !LineIsLost())
    throw std::runtime_error("the error popup is up in " + Place() + "; the log says why");
}

void Player::GoToTheMap() {
  GoHome();
  Press("Challenges");
  WaitUntil([] { return SceneLoader::IsMapSceneLoaded() && !SceneLoader::SceneLoading(); }, "the map");
  Settle();
}

bool Player::AtTheStart() {
  return !SceneLoader::IsMainMenuLoaded() && Hindrance().empty() && PlayerSession::Bike() &&
         PopupHost::Empty() && GameSession::SessionState() == State::WaitToStart;
}

// Makes at most one move a round and looks again, since each may bring up something else. Where
// nothing fits he only waits, which gives the game time to get there by itself.
void Player::GoToTheStart() {
  constexpr int kMostTaps = 30;
  for (int i = 0; i < kMostTaps; ++i) {
    Settle();
    if (AtTheStart()) return;
    RefuseErrorPopup();
    if (Place() == "FUEL_PROMPT") {
      Back();
    } else if (MentorDialog::Visible()) {
      Press(Exists("MentorDialog/RaceRow") ? "MentorDialog/RaceRow" : "ContinueRow/Continue");
    } else if (Exists("Ways/Start")) {
      Press("Ways/Start");
    } else if (Exists("Event/Start")) {
      Press("Event/Start");
    }
    Wait(0.3f);
  }
  throw std::runtime_error("nothing leads to the start from " + Sight());
}

bool Player::Riding() {
  // Time that stands still means that he isn't riding, unless slow motion is what holds it.
  return !SceneLoader::IsMainMenuLoaded() && PlayerSession::Bike() && !PlayerSession::Bike()->IsDead() &&
         PopupHost::Empty() && GameSession::ShouldPause() && (Time::scale > 0 || SlowMotionUtil::IsSlowed());
}

// Returns true only when the race is finished with the bike alive; a crash, a bike that is gone
// and the end of the time all give false. Each frame lasts 0.04 seconds and holds two thoughts of
// the rider, the second of which decides whether the finger is down. While the bike isn't running
// yet, the finger is simply held.
bool Player::Ride(const Habits& habits, float seconds) {
  constexpr int kSteps = 2;       // of the physics in a frame; the rider thinks once for each
  constexpr float kStep = 0.02f;  // seconds, also while the game's time stands still
  Ref<Bike> bike = PlayerSession::Bike();
  if (!bike) throw std::runtime_error("there is no bike to ride in " + Place());
  SimulatedRider rider(*bike, habits);
  auto finished = [] { return GameSession::SessionState() == State::RaceFinished; };
  RidingFinger finger;
  const bool before = std::exchange(Screenshot::hurrying, true);
  for (float passed = 0; passed < seconds && bike && !bike->IsDead() && !finished();) {
    bool held = true;
    if (bike->BikeState() == Bike::State::Running)
      for (int step = 0; step < kSteps; ++step) held = rider.Think();
    finger.Hold(held);
    passed += Frame(kSteps * kStep);
  }
  Screenshot::hurrying = before;
  // Asked before the finger is lifted, because the frame that follows may move the game on.
  bool arrived = bike && !bike->IsDead() && finished();
  finger.Hold(false);
  Step();
  return arrived;
}

void Player::Race(const Habits& habits) {
  Press("Race");
  GoToTheStart();
  if (!Ride(habits)) throw std::runtime_error("the rider didn't arrive");
  WaitFor("Results", 40);
  Settle();
}

void Player::LoseAndUpgrade() {
  // This ride may end by a crash or after eight seconds, and its result is dropped; only the
  // second one has to arrive.
  Ride(game::SimulatedRider::kPlain, 8);
  Wait(60);  // to admire the view
  if (!Ride()) throw std::runtime_error("the rider didn't arrive");
  WaitFor("MentorDialog/Continue", 20);  // the winner has something to say
  Wait(5);
  Press("MentorDialog/Continue");
  Press("ToRewards", 10);
  Wait(6);
  Press("MentorDialog/Yes");
  Press("PartPanel/Upgrade", 10);
  Press("Workshop/Close", 10);
}

void Player::PutAwayRewards() {
  for (int taps = 0; taps < 80; ++taps) {
    const std::string place = Place();
    // Asked before the place, as the reveal of a bike has its own button whatever page or popup
    // gives the place its name.
    if (BikeUnlockView::Visible()) {
      Press("BikeReveal/Content/Front/Safe/Collect");
    } else if (place == "OVERLAY_LOOT_BOX") {
      Press(Exists("Summary/Collect") ? "Summary/Collect" : "Tap");
    } else if (place == "REPTRACK_UNLOCK") {
      Press("Panel/Collect");
    } else {
      return;
    }
    Wait(0.7f);
  }
  throw std::runtime_error(Place() + " never ends");
}

void Player::AllowVideos() {
  for (const char* button :
       {"Bar/Settings", "Scroll/Privacy", "PrivacyPanel/Panel/Choices", "Preferences/AllowAll"})
    Press(button);
  Wait(1);
  WaitUntil(AtHome, "the menu");
  WaitUntil([] { return AdService::IsVideoAvailable(AdService::DAILY_BOX_VIDEO_PLACEMENT); }, "a video");
}

void Player::PressWithoutServer(std::string_view button) {
  constexpr float kPatience = 120;  // seconds, since the game tries again and again
  server_.Stop();
  Press(button);
  WaitFor("NetworkError/Reload", kPatience);
  // The server must be back before Reload is pressed, or the game would meet the same error again.
  server_.Start();
  Press("NetworkError/Reload");
}

void Player::LetPass(int64_t seconds) {
  Settle();  // a game that is about to load anew would drop the request
  // The server's clock moves first, so that whatever the game asks on its return meets the new
  // time. The game then spends the seconds as one frame without focus and paused, and comes back
  // in the opposite order, as after a stay in the background.
  LetPassOnServer(seconds);
  engine_.SetFocus(false);
  engine_.SetPaused(true);
  engine_.Frame(static_cast<float>(seconds));
  engine_.SetPaused(false);
  engine_.SetFocus(true);
  Settle();
}

std::string Player::Post(const std::string& target, const std::string& body) {
  NetworkManager& network = *NetworkManager::Instance();
  // Uses the game's own connection and token, so the first scene must be loaded. The answer is
  // only handed back: nothing here books it in the game's record.
  return AnswerTo(*this, network.SendPost(server_.Address() + target, body, {}, {}, {}, network.AccessToken));
}

std::string Player::Fetch(const std::string& target) {
  NetworkManager& network = *NetworkManager::Instance();
  return AnswerTo(*this, network.SendGet(server_.Address() + target, {}, {}, {}, network.AccessToken));
}

void Player::Earn(std::string_view reward) {
  // The reward must be on the track, as the item found is used unchecked. Its score serves twice:
  // for one at 700 the reputation is raised by 700, and then the claim is made at 700.
  const std::string score =
      std::to_string(DataContext::Current().tables->reputationTrack->FindItemOfType(reward)->score);
  Post("/api/dev/shop/reputation?change=" + score);
  Post("/api/reputationTrack/claim?playerReputation=" + score);
}

void Player::WinWithoutRiding(const std::string& mode, const std::string& scene, const std::string& deeds) {
  // Both requests carry the same raceUuid, which ties the opponents to the recorded win. deeds is
  // appended as it stands, so it has to begin with "&" or be empty.
  const std::string race = "gameMode=" + mode + "&sceneName=" + scene +
                           "&bikeId=BIKE_TIER_1_KTM_125XC&raceUuid=" + engine::NewGuid();
  Post("/api/dev/opponents?" + race);
  Post("/api/dev/record?" + race + "&raceTimeMillis=62000&racePosition=1" + deeds);
}

void Player::Bot(const std::string& command) {
  Post("/api/dev/bot/run", ToJson(ZeltbotRequest(Record().id, command)));
}

PlayerData& Player::Record() {
  if (!PlayerDataService::PlayerData()) throw std::runtime_error("the player's record is not loaded");
  return *PlayerDataService::PlayerData();
}

int Player::FuelLeft() {
  const int left = Fuel::GetCurrentFuelValue().fuelLeft;
  // The cans depend on the moment, so the server's record is worked out for the server's time
  // before the two counts are compared.
  const int known = RecordOnServer().fuel.Compute(NetworkClient::ServerTimeStamp()).fuelLeft;
  if (known != left)
    throw std::runtime_error(std::to_string(left) + " cans here, and " + std::to_string(known) +
                             " on the server");
  return left;
}

std::string Player::Disagreement() {
  // A request still under way would leave one side ahead of the other.
  Settle();
  PlayerData theirs = RecordOnServer();
  return Differences(TypeOf<PlayerData>(), kBooked, &Record(), &theirs);
}

std::string Player::Reload() {
  Settle();
  // Both copies count waiting crates as booked, so the goods come out the same whether a purchase
  // was still open or the reload has finished it.
  PlayerData before = WithWhatWaits(Record());
  Upstairs<BootCalls>().ReloadGame(true);
  // Settle alone could find the old game still quiet and return before the reload has begun.
  WaitUntil([] { return !BootState::allLoaded; }, "the reload");
  Settle();
  PlayerData after = WithWhatWaits(Record());
  return Differences(TypeOf<PlayerData>(), kBoughtAndWorn, &before, &after);
}

}  // namespace journeys
