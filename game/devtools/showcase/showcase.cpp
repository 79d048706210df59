/*
 * Fills a demonstration scene with made-up data, so that widgets, popups and covers can be seen
 * and tried. OnCreated puts a local player record into the shared DataContext and marks everything
 * as loaded; OnStarted then fills the widgets, and OnDestroyed puts the former values back. The
 * buttons change the record, resize the list of riders or open something above the scene. Objects
 * are looked up by name, so the scene and the names in this code must agree.
 */
#include "game/devtools/showcase/showcase.h"

#include "engine/core/resources.h"
#include "engine/ui/theme.h"
#include "game/backend/web/url_cache.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/back_button_bar.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/how_to_play_popup.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/counters/price_view.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/lists/long_list.h"
#include "game/widgets/markers/attention_marker.h"
#include "game/widgets/pictures/track_widgets.h"
#include "game/widgets/pictures/web_image.h"
#include "game/widgets/players/player_badges_widget.h"
#include "game/widgets/players/player_icon_widget.h"
#include "game/widgets/players/player_league_widget.h"

namespace game {

COMPONENT(Showcase);
COMPONENT(ShowcaseShelf);

namespace {

constexpr float kGlance = 2;  // seconds

std::string Say(const char* key) { return LocalizationHelper::Find(key); }

// Picks by remainder, so riders beyond the end of a list start over. The foreground comes from the
// first two colours alone: rider 5 gets foregroundColors[1]. The sprites and background colours
// mustn't be empty, and there must be two foreground colours.
PlayerIcon IconOf(size_t rider) {
  const ProfileDatabase& choices = DataManager::PlayerProfileDatabase();
  auto pick = [rider](const std::vector<ProfileDatabase::ColorData>& colors, size_t among) {
    Color color = colors[rider % among].color;
    // From fractions to the range 0 to 255: 0.2 becomes 51.
    return ColorData{RoundToInt(color.r * 255), RoundToInt(color.g * 255), RoundToInt(color.b * 255)};
  };
  return {choices.sprites[rider % choices.sprites.size()].id, pick(choices.foregroundColors, 2),
          pick(choices.backgroundColors, choices.backgroundColors.size())};
}

// Derives a row from its index alone and sets each part on every call, even to nothing, so a row
// filled before for another rider keeps none of his content.
void FillRow(Object& row, int index) {
  static const char* const kNames[] = {
      "Dusty Pat",     "Мира Ковач", "さくら", "Ana-Sofía de la Montaña del Sol",
      "<b>Mikkel</b>", "흙먼지",     "Zoe"};
  static const char* const kMedals[] = {"REP_GOLD", "REP_SILVER", "REP_BRONZE"};
  auto text = [&row](const char* name) -> Text& { return *row.Descendant(name)->Find<Text>(); };
  bool medal = index < int(std::size(kMedals));
  text("Place").text = std::to_string(index + 1);
  text("Place").color = Theme::ColorOf(medal ? "DARK" : "TEXT");
  row.Descendant("Medal")->Find<Image>()->color = UIBank::FindColor(medal ? kMedals[index] : "");
  text("Name").text = kNames[size_t(index) % std::size(kNames)];
  text("Detail").text = League::Name(index < 5 ? "CHAMPION_2" : "GOLD_4");
  // Stays above zero for the longest list here: the last of 10000 riders has index 9999 and gets
  // 30000 - 29997 = 3.
  text("Score").text = std::to_string(30000 - 3 * index);
  row.Descendant("Own")->SetActive(index == 4);
  PlayerIcon icon = IconOf(size_t(index));
  // The comparison is the vector's length: one badge for indices 1, 7, 13 and so on, otherwise
  // none.
  std::vector<SeasonBadgeData> badges(index % 6 == 1, {.badgeId = "SEASON_BADGE_SILVER"});
  row.FindInChildren<PlayerIconWidget>(true)->SetContent(&icon, badges);
}

}  // namespace

// The name picks an object, and T is looked for on it or beneath it. Both must exist, as the
// results are dereferenced directly.
template <class T>
T& Showcase::Get(std::string_view name) const {
  return *object().Descendant(name)->FindInChildren<T>(true);
}

void Showcase::OnCreated() {
  DataContext& context = DataContext::Current();
  // A copy, from which OnDestroyed takes back the two fields replaced below.
  contextBefore_ = context;
  context.player = &record_;
  context.now = nullptr;
  loadedBefore_ = std::exchange(BootState::allLoaded, true);
  // Has to come before IconOf, which takes remainders by the sizes of the shipped lists.
  ReadShippedTables();
  record_.playerName = "Dusty Pat";
  record_.icon = IconOf(0);
  record_.reputationTrack.playerReputation = 340;
  // The epoch lies 6800 seconds back: seven spans of 900 and 500 seconds of the eighth. That is
  // less than the capacity of 10, with 400 seconds to go until the next.
  record_.fuel = {.capacity = 10, .epoch = context.Now() - 7 * 900 - 500, .timeOne = 900};
  record_.SetCurrency("TOKEN_STORE_CURRENCY", 45);
  Change(48250, 310);
}

// The context outlives this component and points at its member record_, so the pointer must be
// replaced before the record goes. Other fields of the context keep what they hold by now.
void Showcase::OnDestroyed() {
  DataContext::Current().player = contextBefore_.player;
  DataContext::Current().now = contextBefore_.now;
  BootState::allLoaded = loadedBefore_;
}

void Showcase::OnStarted() {
  object().Descendant("Tokens")->SetActive(true);
  OnClick_Everybody();
  ShowPlayer();
  ShowTimesAndPictures();
  LetTheCastTalk();
  Get<PriceView>("StorePrice").SetContent("", "4,99 €", Theme::ColorOf("TEXT"), false);
  // Set before the refresh that follows, so that the markers are refreshed with the flag in place.
  Flags::SetFlag(Flags::NewBikesAvailable, 1, true);
  AttentionMarker::RefreshMarkers();
  BackButtonBar::Enable();
}

// Adds to both balances and stops at zero: spending 600 of 500 leaves 0. The refresh comes after
// both are stored, so observers don't meet one new balance beside an old one.
void Showcase::Change(int cash, int gold) {
  for (auto [currency, change] : {std::pair{"SOFT_CURRENCY", cash}, {"HARD_CURRENCY", gold}})
    record_.SetCurrency(currency, std::max(0, record_.GetCurrency(currency) + change));
  UIObservables::Refresh();
}

void Showcase::OnClick_Ask() {
  auto& box = *PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  box.SetContent(
      Say("PAUSE_TITLE"), Say("HOW_TO_PLAY_HOLD"), Say("BUTTON_YES"), Say("BUTTON_NO"),
      MessageBoxPopup::Buttons::OkCancel, {}, {}, [] {}, Say("SETTINGS_CONTROL_BUTTON"));
  box.Show();
}

void Showcase::OnClick_Links() {
  auto& box = *PagesStack::Find<MessageBoxLinksPopup>("POPUP_LINKS");
  box.SetContent(Say("HOW_TO_PLAY_TITLE"), Say("HOW_TO_PLAY_AIR"), {"example.org"}, {"https://example.org"},
                 Say("BUTTON_OK"), "", MessageBoxPopup::Buttons::Ok);
  box.Show();
}

void Showcase::OnClick_Popup() { PopupHost::Show<HowToPlayPopup>(); }

Routine Showcase::task_Busy() {
  // Lives in the routine's frame, so it lasts across the wait and ends when the routine does.
  BusyScope busy;
  co_await RealSeconds(kGlance);
}

Routine Showcase::task_Loading() {
  LoadingScreen::Instance()->Show(LoadingSource::Debug, true);
  co_await RealSeconds(kGlance);
  LoadingScreen::Instance()->Hide();
}

void Showcase::OnClick_Fade() { FullScreenFader::CrossfadeBlack(); }

void Showcase::OnClick_Error() {
  NetworkErrorPopup::SetContent(Say("NETWORK_ERROR_HEADER"), Say("NETWORK_ERROR_NO_INTERNET"), false);
  NetworkErrorPopup::Show();
}

// Each says a line when his portraits are touched, and points at a tab.
void Showcase::LetTheCastTalk() {
  auto side = TooltipSide::Left;
  for (const DataEntry* entry : DataManager::NPCCharacterDatabase().Data()) {
    NPCCharacter character = NPCCharacter::FindCharacter(entry->id);
    Object* portraits = object().Descendant(character.characterKey);
    // Characters without portraits in this scene are passed over and don't use up a side.
    if (!portraits) continue;
    // Character and side are captured by value: both are locals of this method, and side changes
    // for the next character, while the click comes later.
    portraits->Find<Button>()->clicked.Add(*this, [character, side] {
      TutorialRoot::Instance()->ExecuteSequence(
          {TutorialStep::CreateCharacterDialog(side, character, Say("BIKE_REPUTATION_DESCRIPTION")),
           TutorialStep::CreateButtonHighlight(
               "SHOP", TutorialStep::ButtonTip::Create(Say("HOW_TO_PLAY_AIR")), side)});
    });
    // Those who have portraits alternate: left, right, left.
    side = side == TooltipSide::Left ? TooltipSide::Right : TooltipSide::Left;
  }
}

// The list gets only a number and a function that fills a row, so changing the count needs no list
// of riders.
void Showcase::ShowRiders(int count) { Get<LongList>("Riders").Show(count, &FillRow); }

void Showcase::ShowPlayer() {
  Get<PlayerIconWidget>("Me").SetContent(&record_.icon, {{.badgeId = "SEASON_BADGE_GOLD"}});
  Get<PlayerLeagueWidget>("League").ShowLeague("CHAMPION_2");
  Get<PlayerBadgesWidget>("PlayerBadges")
      .SetContent({{.badgeId = "SEASON_BADGE_GOLD", .claimed = true},
                   {.badgeId = "SEASON_BADGE_BRONZE", .claimed = true},
                   {.badgeId = "SEASON_BADGE_GOLD", .claimed = true},
                   {.badgeId = "SEASON_BADGE_SILVER"}},
                  true);
}

void Showcase::ShowTimesAndPictures() {
  DataContext& context = DataContext::Current();
  // Timers take the moment at which they end, not a duration: this one is 190800 seconds ahead,
  // the next 270.
  Get<TimerView>("Days").SetTime(context.Now() + 2 * 86400 + 5 * 3600);
  Get<TimerView>("Minutes").SetTime(context.Now() + 4 * 60 + 30);
  Get<TrackNameAndImageWidget>("TrackCard").SetContent("TRACK_DESERT_HIGH_3");
  // As if it had been downloaded before.
  const std::string address = "https://example.org/banner";
  // Must come before DownloadImage and under the same address, or the picture wouldn't be in the
  // cache when it is asked for.
  URLCache::Add(address, Resources::ReadText("pictures/levels/TRACK_CITY_HIGH_1.png").value_or(""));
  Get<WebImage>("Loaded").DownloadImage(address);
  Get<WebImage>("Missing").DownloadImage("");
}

// Each direct child of the scroll content counts as a card and needs a Button of its own.
void ShowcaseShelf::OnStarted() {
  for (Object* card : scrollRect->content->object().Children())
    card->Find<Button>()->clicked.Add(*this, [this, card] { Choose(*card); });
}

// A locked card is ignored, and the earlier choice stays. Otherwise the mark is set on all
// siblings, on or off, so exactly one card carries it.
void ShowcaseShelf::Choose(Object& card) {
  if (card.Child("Stage/Locked")->activeSelf()) return;
  for (Object* other : card.Parent()->Children()) other->Child("Selected")->SetActive(other == &card);
  EnforceSelectedItemToView(false, &UiRect::Of(card));
}

}  // namespace game
