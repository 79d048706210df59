/*
 * Fills a scene with made-up riders, amounts, times and pictures as soon as it starts. OnStarted
 * sets each widget once; after that the buttons change only the two amounts or the length of the
 * list. Widgets are found by the name of their object in the scene, so names there and here must
 * agree. The amounts live in the component, while riders are worked out from their index whenever
 * a row is filled.
 */
#include "game/widgets/showcase.h"

#include "engine/core/resources.h"
#include "engine/ui/theme.h"
#include "game/data/data_context.h"
#include "game/data/data_manager.h"
#include "game/data/tables.h"
#include "game/ui/back_button_bar.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/counters/currency_view.h"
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

namespace {

// The same rider gets the same icon each time, as all comes from remainders. Foregrounds use just
// the first two colors: rider 5 takes number 5 % 2 = 1. So the database needs a sprite, a
// background and two foregrounds at least. Color parts go from 0..1 to 0..255, so 0.2 becomes 51.
PlayerIcon IconOf(size_t rider) {
  const ProfileDatabase& choices = DataManager::PlayerProfileDatabase();
  auto pick = [rider](const std::vector<ProfileDatabase::ColorData>& colors, size_t among) {
    Color color = colors[rider % among].color;
    return ColorData{RoundToInt(color.r * 255), RoundToInt(color.g * 255), RoundToInt(color.b * 255)};
  };
  return {choices.sprites[rider % choices.sprites.size()].id, pick(choices.foregroundColors, 2),
          pick(choices.backgroundColors, choices.backgroundColors.size())};
}

// Sets every part for either case, medal or not, own or not, so nothing remains from another index
// the row may have shown before.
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
  // Names repeat after seven riders: index 7 is "Dusty Pat" again.
  text("Name").text = kNames[size_t(index) % std::size(kNames)];
  text("Detail").text = League::Name(index < 5 ? "CHAMPION_2" : "GOLD_4");
  // Falls by 3 with each place and stays positive for the longest list used here: index 9999 gets
  // 30000 - 29997 = 3.
  text("Score").text = std::to_string(30000 - 3 * index);
  row.Descendant("Own")->SetActive(index == 4);
  PlayerIcon icon = IconOf(size_t(index));
  row.FindInChildren<PlayerIconWidget>(true)->SetContent(&icon, index % 6 == 1 ? "REP_GOLD" : "");
}

}  // namespace

// Neither the object nor the widget is checked for null, so a name that is missing in the scene is
// an error here. The template can stay in this source file because it is private and used nowhere
// else.
template <class T>
T& Showcase::Get(std::string_view name) const {
  return *object().Descendant(name)->FindInChildren<T>(true);
}

void Showcase::OnStarted() {
  Get<Text>("Fuel").text = "7";
  Get<Text>("Capacity").text = "/10";
  object().Descendant("Tokens")->SetActive(true);
  Get<CurrencyView>("Tokens").UpdateValue(45);
  // Adds nothing, but puts the starting amounts on display.
  Change(0, 0);
  OnClick_Everybody();
  ShowPlayer();
  ShowTimesAndPictures();
  Get<PriceView>("StorePrice").SetContent("", "4,99 €", Theme::ColorOf("TEXT"), false);
  // Set before the markers are refreshed, so that the refresh already finds it.
  Flags::SetFlag(Flags::NewBikesAvailable, 1, true);
  AttentionMarker::RefreshMarkers();
  BackButtonBar::Enable();
}

// The new sum is stored and shown in one step. The first OnClick_Earn makes 48250 + 1850 = 50100
// cash and 310 + 25 = 335 gold.
void Showcase::Change(int cash, int gold) {
  Get<CurrencyView>("Cash").UpdateValue(cash_ += cash);
  Get<CurrencyView>("Gold").UpdateValue(gold_ += gold);
}

void Showcase::ShowRiders(int count) { Get<LongList>("Riders").Show(count, &FillRow); }

void Showcase::ShowPlayer() {
  PlayerIcon icon = IconOf(0);
  Get<PlayerIconWidget>("Profile").SetContent(&icon, "");
  Get<PlayerIconWidget>("Me").SetContent(&icon, "REP_GOLD");
  Get<PlayerLeagueWidget>("League").ShowLeague("CHAMPION_2");
  Get<PlayerBadgesWidget>("PlayerBadges")
      .SetContent({{.badgeId = "A", .claimed = true}, {.badgeId = "A", .claimed = true}, {.badgeId = "B"}},
                  true);
}

void Showcase::ShowTimesAndPictures() {
  DataContext& context = DataContext::Current();
  // Times are points in seconds from the context's clock: 190800 seconds ahead here, 270 in the
  // next line.
  Get<TimerView>("Days").SetTime(context.Now() + 2 * 86400 + 5 * 3600);
  Get<TimerView>("Minutes").SetTime(context.Now() + 4 * 60 + 30);
  // Parsed only if nothing has loaded the levels yet. A file that can't be read counts as empty
  // text.
  if (!context.tables->levels.Loaded())
    context.tables->Parse("levels", Resources::ReadText("tables/levels.json").value_or(""));
  Get<TrackNameAndImageWidget>("TrackCard").SetContent("TRACK_DESERT_HIGH_3");
  Get<WebImage>("Missing").DownloadImage("");
}

}  // namespace game
