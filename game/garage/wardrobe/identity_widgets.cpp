/*
 * Implements the widgets for gender, skin tone, victory animation and trail effect. The first two
 * show a row of items, mark the one in the player's record and pass a new choice on, gender to the
 * gear page and skin tone to the page or to a callback. The other two open a selector instead and
 * hide their button while there is nothing to choose. Each sets its initialized state itself, and
 * the page calls Initialize again as long as that is false.
 */
#include "game/garage/wardrobe/identity_widgets.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/add_row.h"
#include "game/garage/wardrobe/gear_page.h"
#include "game/garage/wardrobe/trail_effect_popup.h"
#include "game/garage/wardrobe/victory_animation_popup.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/popup_host.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(GenderWidget);
COMPONENT(SkinToneWidget);
COMPONENT(VictoryAnimationWidget);
COMPONENT(TrailEffectWidget);

using Gender = ClothingData::Gender;

void GenderWidget::Initialize(GearPage& page) {
  for (size_t i = 0; i < genderItems.size(); ++i) {
    // The index is the position in genderItems, so the order of that list has to agree with
    // INDEX_MALE and INDEX_FEMALE.
    genderItems[i]->index = static_cast<int>(i);
    genderItems[i]->Initialize(*this);
  }
  widgets_ = genderItems;
  gearPage_ = page;
  Refresh();
  initialized_ = true;
}

void GenderWidget::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (widgets_.empty() || !player) return;
  ShowIcon(player->SelectedGender());
  size_t chosen = player->SelectedGender() == Gender::Female ? INDEX_FEMALE : INDEX_MALE;
  // If the list is too short for the index, the first item is marked.
  UpdateItems(widgets_[chosen < widgets_.size() ? chosen : 0].Get());
}

void GenderWidget::ShowIcon(Gender gender) {
  if (!mainImage) return;
  auto icon = std::ranges::find(icons, gender, &GenderIcon::gender);
  // A gender without an icon gives an empty sprite, and the image is then switched off.
  mainImage->sprite = icon == icons.end() ? "" : icon->sprite;
  mainImage->SetEnabled(!mainImage->sprite.empty());
}

void GenderWidget::OnItemSelected(IdentityWidgetItem& item) {
  if (item.index != INDEX_MALE && item.index != INDEX_FEMALE) return;
  Gender gender = item.index == INDEX_MALE ? Gender::Male : Gender::Female;
  ShowIcon(gender);
  if (gearPage_) gearPage_->ChangeGender(gender);
  UISounds::Play(AudioEnum::MenuClick2);
}

void SkinToneWidget::Initialize(GearPage& page) {
  gearPage_ = page;
  Build();
}

// For use without a gear page; OnItemSelected turns to the callback only if no page is set.
void SkinToneWidget::Initialize(std::function<void(int)> changeSkinTone) {
  changeSkinTone_ = std::move(changeSkinTone);
  Build();
}

void SkinToneWidget::Build() {
  // Returning here leaves the widget uninitialized. A finished Build must not be repeated, as it
  // would append a second row of tones.
  if (!itemPrototype || !container) return;
  itemPrototype->object().SetActive(false);
  for (int tone = 0; tone < SKIN_TONE_COUNT; ++tone) {
    // Names count from one and indices from zero: tone 0 is called "Tone1" but keeps index 0.
    IdentityWidgetItem& item = AddRow(itemPrototype, *container, "Tone" + std::to_string(tone + 1));
    if (item.mainImage) item.mainImage->color = UIBank::FindColor(SKIN_TONE_COLORS[tone]);
    item.index = tone;
    item.Initialize(*this);
    item.SetHighlighted(false);
    widgets_.emplace_back(item);
  }
  Refresh();
  initialized_ = true;
}

void SkinToneWidget::Refresh() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  int tone = player->SkinTone();
  // A tone outside the row leaves the highlights alone, and ShowTone then paints the main image
  // magenta.
  if (tone >= 0 && static_cast<size_t>(tone) < widgets_.size()) UpdateItems(widgets_[tone].Get());
  ShowTone(tone);
}

void SkinToneWidget::ShowTone(int tone) {
  if (!mainImage) return;
  bool known = tone >= 0 && tone < SKIN_TONE_COUNT;
  mainImage->color = known ? UIBank::FindColor(SKIN_TONE_COLORS[tone]) : Color{1, 0, 1, 1};
}

void SkinToneWidget::OnItemSelected(IdentityWidgetItem& item) {
  ShowTone(item.index);
  if (gearPage_) {
    gearPage_->ChangeSkinTone(item.index);
  } else if (changeSkinTone_) {
    changeSkinTone_(item.index);
  }
  UISounds::Play(AudioEnum::MenuClick2);
}

void SelectorWidget::Initialize(GearPage& page, bool anythingToChoose, Flags::Flag flag) {
  gearPage_ = page;
  // With nothing to choose this stays false, so the page asks again at its next focus and the
  // button can appear after a first unlock.
  initialized_ = anythingToChoose;
  object().SetActive(initialized_ && Flags::IsFlagEnabled(flag));
}

void VictoryAnimationWidget::Initialize(GearPage& page) {
  const PlayerData* player = PlayerDataService::PlayerData();
  SelectorWidget::Initialize(page,
                             player && !player->victoryAnimationTrack.unlockedAnimations.empty() &&
                                 DataContext::Current().tables->victoryAnimations.Loaded(),
                             Flags::CustomVictoryAnimations);
}

// Replaces the unfolding: the base's open state and back key listener are not touched. The content
// is set before the popup is shown.
void VictoryAnimationWidget::OnClick_Open() {
  auto* selector = PagesStack::Find<VictoryAnimationPopup>("VICTORY_ANIMATION_SELECTOR");
  if (!selector) return;
  selector->SetContent();
  selector->Show();
}

void TrailEffectWidget::Initialize(GearPage& page) {
  const PlayerData* player = PlayerDataService::PlayerData();
  SelectorWidget::Initialize(page,
                             player && !player->trailEffectTrack.unlockedEffects.empty() &&
                                 DataContext::Current().tables->trailEffects.Loaded(),
                             Flags::CustomTrailEffects);
}

void TrailEffectWidget::OnClick_Open() {
  // Here the popup comes from the host's Show, so it can be filled only afterwards.
  if (auto* selector = PopupHost::Show<TrailEffectPopup>()) selector->SetContent();
}

}  // namespace game
