/*
 * Runs the form for hosting an event. The selection sets report their picks to callbacks that
 * store them in selections_ and then update the price and the create button. Picking a biome or a
 * bike rule also clears the answers that hung on the old one and refills the set that depends on
 * it. A click on create leads to the first open question, tells of missing coins, or sends
 * selections_ to the service. The answer comes back in OnCreated, which resets the form and shows
 * the new event.
 */
#include "game/events/hosted/custom_event_create_view.h"

#include <algorithm>

#include "game/backend/data_asset_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/events/hosted/custom_event_created_popup.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/custom_events_service.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_extensions.h"
#include "game/widgets/controls/show_tooltip_widget.h"

namespace game {

COMPONENT(CustomEventCreateViewMap);

namespace {

constexpr const char* kRandomBiome = "Random";

const PlayerData& Player() { return *DataContext::Current().player; }

std::vector<std::string> OwnBikes() {
  std::vector<std::string> ids;
  for (const BikeData* bike : Player().AvailableBikes()) ids.push_back(bike->id);
  return ids;
}

void ShowGenericErrorPopup() {
  MessageBoxPopup::Tell(LocalizationHelper::Find("API_TITLE_ERROR"),
                        LocalizationHelper::Find("CUSTOM_EVENTS_ERROR_CREATE"));
}

}  // namespace

// The member pointer picks the field and its type. The callback holds a bare `this`, so it must
// not be called once this component is gone.
template <class T>
std::function<void(const T&)> CustomEventCreateViewMap::Into(T CustomEventSelectionParams::*field) {
  return [this, field](const T& value) {
    selections_.*field = value;
    ToggleCreateButton();
  };
}

void CustomEventCreateViewMap::Initialize(std::function<void()> onCreated) {
  onCreated_ = std::move(onCreated);
  const CustomEventConfigurationData& choices = DataAssetService::CustomEventConfigData();
  // std::ranges::min in ResetToDefaults needs at least one value, so without prizes the form is
  // left unfilled.
  if (choices.prizeValues.empty()) return;
  auto selectBiome = [this](const std::string& biome) { SelectBiome(biome); };
  auto selectBike = [this](const std::string& kind) { SelectBike(kind); };
  biomes->UpdateSelection<std::string>(choices.biomes, selectBiome);
  prizes->UpdateSelection(choices.prizeValues, Into(&CustomEventSelectionParams::prizeValue));
  duration->UpdateSelection(choices.hourDurations, Into(&CustomEventSelectionParams::hourDuration));
  bikes->UpdateSelection<std::string>(choices.bikeSelection, selectBike);
  ResetToDefaults();
}

void CustomEventCreateViewMap::ResetToDefaults() {
  const CustomEventConfigurationData& choices = DataAssetService::CustomEventConfigData();
  // Cleared before the sets get their defaults, so that a pick they may report meanwhile isn't
  // wiped again.
  selections_ = {};
  biomes->SetDefault(std::string(kRandomBiome));
  prizes->SetDefault(std::ranges::min(choices.prizeValues));
  duration->SetDefault(std::ranges::min(choices.hourDurations));
  bikes->ResetSelection();
  // An empty kind matches none of the three, so all the dependent bike sets are hidden.
  SetBikeTypeSelection("");
  ToggleCreateButton();
}

void CustomEventCreateViewMap::SelectBiome(const std::string& biome) {
  selections_.biome = biome;
  // A level belongs to its biome, so the old one can't stay. With "Random" the id remains empty,
  // and OpenQuestion doesn't ask for it.
  selections_.levelId.clear();
  levels->SetVisible(biome != kRandomBiome);
  std::vector<std::string> ids;
  for (const LevelData* level : LevelData::GetLevelsByBiome(biome)) ids.push_back(level->id);
  levels->UpdateSelection(ids, Into(&CustomEventSelectionParams::levelId));
  ToggleCreateButton();
}

void CustomEventCreateViewMap::SelectBike(const std::string& kind) {
  selections_.bikeSelection = kind;
  // Both answers go, whichever rule was chosen before. If tier 3 were kept on a change to
  // "FixedBike", OpenQuestion would take the bike as chosen while bikeId is still empty.
  selections_.bikeId.clear();
  selections_.bikeTier = 0;
  SetBikeTypeSelection(kind);
  ToggleCreateButton();
}

void CustomEventCreateViewMap::SetBikeTypeSelection(const std::string& kind) {
  const auto takeBike = Into(&CustomEventSelectionParams::bikeId);
  if (kind == "FixedBike") bikeSelectionFixedBike->UpdateSelection(OwnBikes(), takeBike);
  if (kind == "OwnedBike") bikeSelection->UpdateSelection(OwnBikes(), takeBike);
  if (kind == "BikeTier")
    bikeTier->UpdateSelection(Player().AvailableTiers(), Into(&CustomEventSelectionParams::bikeTier));
  bikeSelectionFixedBike->SetVisible(kind == "FixedBike");
  bikeSelection->SetVisible(kind == "OwnedBike");
  bikeTier->SetVisible(kind == "BikeTier");
}

// An empty string, tier 0 and -1 count as no answer. With "BikeTier" and tier 0 this returns
// whichever of the three bike sets is active; once the tier is 2, it goes on to the biome.
const SelectionSet* CustomEventCreateViewMap::OpenQuestion() const {
  const CustomEventSelectionParams& chosen = selections_;
  if (chosen.bikeSelection.empty()) return bikes.Get();
  if (chosen.bikeId.empty() && chosen.bikeTier == 0)
    for (const auto& set : {bikeTier, bikeSelection, bikeSelectionFixedBike})
      if (set->object().activeSelf()) return set.Get();
  if (chosen.biome.empty()) return biomes.Get();
  if (chosen.biome != kRandomBiome && chosen.levelId.empty()) return levels.Get();
  if (chosen.prizeValue == -1) return prizes.Get();
  return chosen.hourDuration == -1 ? duration.Get() : nullptr;
}

// An unchosen prize of -1 passes with a balance of 0, so the result only counts together with
// OpenQuestion, which both callers ask first.
bool CustomEventCreateViewMap::HasEnoughCoinsForCreation() const {
  return Player().GetCurrency(KEY_CURRENCY_HARD) >= selections_.prizeValue;
}

void CustomEventCreateViewMap::ToggleCreateButton() {
  priceText->text = std::to_string(std::max(selections_.prizeValue, 0));
  createButton->alpha = !OpenQuestion() && HasEnoughCoinsForCreation() ? 1 : 0.45f;
}

void CustomEventCreateViewMap::OnClick_Create() {
  if (const SelectionSet* question = OpenQuestion()) {
    ScrollRectExtension::Ext_FocusToChild(*scrollView, UiRect::Of(question->object()));
    return ShowTooltipWidget::Explain("", "CUSTOM_EVENTS_ALL_CHOICES_NOT_MADE");
  }
  if (!HasEnoughCoinsForCreation()) return ShowTooltipWidget::Explain("", "CUSTOM_EVENTS_NO_ENOUGH_COINS");
  task_Create();
}

Routine CustomEventCreateViewMap::task_Create() {
  BusyScope busy;
  // The choices are copied into the callback, since OnCreated resets selections_ before it
  // compares the event with what was asked for.
  auto created = [this, wanted = selections_](const CustomEventData* event) { OnCreated(event, wanted); };
  co_await CustomEventsService::Async_CreateCustomEvent(*this, selections_, created);
}

void CustomEventCreateViewMap::OnCreated(const CustomEventData* event,
                                         const CustomEventSelectionParams& wanted) {
  if (!event) return ShowGenericErrorPopup();
  CustomEventDataWrapper hosted(*event);
  hosted.SetCustomHostName(LocalizationHelper::Find("TEAM_COOP_YOU"));
  UIObservables::Refresh();
  ResetToDefaults();
  if (onCreated_) onCreated_();
  if (auto* popup = PagesStack::Find<CustomEventCreatedPopup>("CUSTOM_EVENT_CREATED")) popup->Show(hosted);
  // The event is on even if its bike terms differ from the choices, so the error comes in addition
  // to the created popup. Asking for tier 2 and getting 0 brings it up; an event without a fixed
  // bike compares as an empty id.
  const std::string bike = event->phase.fixedBike ? event->phase.fixedBike->id : "";
  if (bike != wanted.bikeId || event->phase.bikeTier != wanted.bikeTier) ShowGenericErrorPopup();
}

Routine CustomEventCreateViewMap::task_ScrollToTop() {
  co_await EndOfFrame();
  scrollView->SetVerticalPosition(1);
}

}  // namespace game
