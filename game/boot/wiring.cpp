/*
 * Creates the objects that answer the calls between the game's rooms and hooks the text system up
 * to the shipped translations. The constructor builds all of Rooms before its body sets the hooks;
 * the destructor clears the hooks first, and the answers go afterwards, together with rooms_.
 * Rooms is complete only here, so the header needs none of the answer classes. The destructor has
 * to stay in this file too, because unique_ptr must see the whole type to delete it.
 */
#include "game/boot/wiring.h"

#include "engine/ui/text.h"
#include "game/audio/audio_answers.h"
#include "game/backend/backend_answers.h"
#include "game/backend/game_answers.h"
#include "game/boot/boot_loader.h"
#include "game/data/shipped/data_manager.h"
#include "game/events/event_answers.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/garage_answers.h"
#include "game/garage/shop/purchase_handler.h"
#include "game/live/live_race_answers.h"
#include "game/menus/map/events/map_event_view_controller.h"
#include "game/menus/menu_answers.h"
#include "game/race/race_answers.h"
#include "game/race/race_facts_answers.h"
#include "game/services/service_answers.h"
#include "game/services/service_facts_answers.h"
#include "game/social/social_answers.h"
#include "game/social/teams/team_answers.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/telemetry_answers.h"
#include "game/tutorial/lesson_answers.h"
#include "game/tutorial/tutorial_answers.h"
#include "game/tutorial/tutorial_screen_answers.h"
#include "game/ui/popups/web_view_controller.h"
#include "game/ui/ui_answers.h"
#include "game/widgets/markers/attention_markers_helper.h"

namespace game {

namespace {

// Passes boot calls on to the loader. While there is no loader, a reload request is dropped and
// Reloading is false; WakeServer is static and needs no instance.
struct BootAnswers : BootCalls {
  void ReloadGame(bool reloadData) override {
    if (BootLoader* loader = BootLoader::Instance()) loader->ReloadGame(reloadData);
  }
  bool Reloading() override { return BootLoader::Instance() && BootLoader::Instance()->Reloading(); }
  Routine WakeServer(Component& host, bool quietly) override { return BootLoader::WakeServer(host, quietly); }
};

}  // namespace

// Lowest room first.
struct Wiring::Rooms {
  // Members are built from top to bottom and destroyed from bottom to top, so an answer may lean
  // on those above it even while it is torn down. Moving a line changes that order.
  GameAnswers data;
  Connected<TelemetryCalls, TelemetryAnswers> telemetry;
  Connected<BackendCalls, BackendAnswers> backend;
  Connected<ServiceCalls, ServiceAnswers> services;
  Connected<ServiceFacts, ServiceFactsAnswers> serviceFacts;
  Connected<AudioCalls, AudioAnswers> audio;
  Connected<UiCalls, UiAnswers> ui;
  Connected<WebViewCalls, WebViewAnswers> webView;
  Connected<WidgetCalls, WidgetAnswers> widgets;
  Connected<RaceCalls, RaceAnswers> race;
  Connected<RaceFacts, RaceFactsAnswers> raceFacts;
  Connected<RewardCalls, RewardAnswers> rewards;
  Connected<IPurchaseHandler, PurchaseHandler> purchases;
  Connected<GarageCalls, GarageAnswers> garage;
  Connected<SocialCalls, SocialAnswers> social;
  Connected<TeamCalls, TeamAnswers> teams;
  Connected<EventCalls, EventAnswers> events;
  Connected<MenuCalls, MenuAnswers> menus;
  Connected<MapEventCalls, MapEventAnswers> mapEvents;
  Connected<RaceMenuCalls, RaceMenuAnswers> raceMenus;
  Connected<LiveRaceCalls, LiveRaceAnswers> liveRaces;
  Connected<TutorialCalls, TutorialAnswers> tutorial;
  Connected<LessonCalls, LessonAnswers> lessons;
  Connected<TutorialScreenCalls, TutorialScreenAnswers> tutorialScreens;
  Connected<BootCalls, BootAnswers> boot;
};

Wiring::Wiring(Component& owner) : rooms_(std::make_unique<Rooms>()) {
  Settings::changed.Add(owner, &AnalyticsHit::SettingChanged);
  // Set before Text::localize, which looks texts up through this helper.
  LocalizationHelper::database = &DataManager::LocalizationDatabase();
  Text::localize = [](const std::string& key) { return LocalizationHelper::Find(key); };
}

Wiring::~Wiring() {
  // Undone in reverse: texts stop asking the helper before it loses its database.
  Text::localize = nullptr;
  LocalizationHelper::database = nullptr;
}

}  // namespace game
