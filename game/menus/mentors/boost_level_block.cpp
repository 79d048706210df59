/*
 * Shows one level of a mentor and lets the player buy it when it is the next one. Init copies the
 * level's data, fills in texts and icon, and derives the state from the player's level; afterwards
 * SetStateFromLevel alone is enough to bring the block up to date. OnClick_LevelUp checks tokens
 * and cash, has the player data raise the level, and only then tells the page through the
 * callback. If the level teaches a trick, the click may also unlock tricks as a feature.
 */
#include "game/menus/mentors/boost_level_block.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"
#include "platform/analytics/analytics_parameters.h"

namespace game {

COMPONENT(BoostAmountBlock);
COMPONENT(BoostLevelBlock);

using Effect = MentorData::Effect;

void BoostLevelBlock::Init(int index, const MentorData::MentorLevel& level, int currentLevel,
                           std::function<void()> levelUpCallback, const std::string& mentorId) {
  level_ = level;
  index_ = index;
  levelUpCallback_ = std::move(levelUpCallback);
  mentorId_ = mentorId;
  // ShowAmount may set an icon for the statistic, and ShowIcon may replace it, so a level's own
  // icon wins only in this order.
  ShowAmount();
  descriptionText->text = LocalizationHelper::Find(level.descriptionId);
  levelNumberText->text = std::to_string(index);
  ShowIcon();
  // The state comes last because SetLevelUp reads the level and the mentor id stored above.
  SetStateFromLevel(currentLevel);
}

// A level makes one statistic better, or brings something that has a title.
void BoostLevelBlock::ShowAmount() {
  const BikeStats& stats = level_.statModifiers;
  const struct {
    int amount;
    const char *icon, *title;
  } kinds[] = {{stats.topSpeed, "MENTOR_BOOST_IMAGE_ENGINE", "BIKE_STAT_TOPSPEED"},
               {stats.acceleration, "MENTOR_BOOST_IMAGE_GEARS", "BIKE_STAT_ACCELERATION"},
               {stats.traction, "MENTOR_BOOST_IMAGE_WHEEL", "BIKE_STAT_TRACTION"},
               {stats.suspension, "MENTOR_BOOST_IMAGE_SUSPENSION", "BIKE_STAT_SUSPENSION"}};
  // The level's own title is only the starting value; a statistic that is raised replaces it.
  std::string amount, title = level_.titleId;
  for (const auto& kind : kinds) {
    // The first positive statistic in the order of the table is the one shown. With acceleration
    // 40 and traction 10, only acceleration appears, and the traction is not mentioned.
    if (kind.amount <= 0) continue;
    amount = "+" + std::to_string(BikeData::GetVisualBikeStat(kind.amount));
    title = kind.title;
    icon->sprite = UIBank::FindSprite(kind.icon);
    break;
  }
  // With neither a raised statistic nor a title the whole block is hidden; with a title alone only
  // the number is.
  amountBlock->object().SetActive(!title.empty());
  amountBlock->amountLabel->object().SetActive(!amount.empty());
  amountBlock->amountLabel->text = amount;
  amountBlock->titleLabel->text = title.empty() ? "" : LocalizationHelper::Find(title);
}

void BoostLevelBlock::ShowIcon() {
  // Gives the value of the first effect of a type, or an empty string if the level has none;
  // further effects of that type have no say in the icon.
  auto value = [this](Effect::EffectType type) {
    std::vector<const Effect*> effects = level_.GetEffectsOfType(type);
    return effects.empty() ? std::string() : effects.front()->value;
  };
  const std::string trick = value(Effect::EffectType::Trick), boost = value(Effect::EffectType::Modifier);
  // The sources are tried in order of precedence: the level's own icon, the trick it teaches, the
  // modifier, then a general picture for an unlock. If none applies, the icon chosen by ShowAmount
  // stays.
  if (!level_.iconId.empty()) {
    icon->sprite = UIBank::FindSprite(level_.iconId);
    icon->SetEnabled(!icon->sprite.empty());
  } else if (const TrickDefinition* taught = DataManager::TrickDatabase().Find(trick)) {
    icon->sprite = taught->mentorLevelIcon;
  } else if (!boost.empty()) {
    icon->sprite = UIBank::FindSprite("MENTOR_BOOST_" + boost);
  } else if (!level_.GetEffectsOfType(Effect::EffectType::Unlock).empty()) {
    icon->sprite = UIBank::FindSprite("MENTOR_EVO_PART");
  }
}

// ---------------------------------------------------------------- states

void BoostLevelBlock::SetStateFromLevel(int currentLevel) {
  // At level 3, blocks 1 to 3 are unlocked, block 4 can be bought, and block 5 matches no branch
  // and keeps its state, which starts as Locked. At level 0 even block 1 is locked.
  if (currentLevel <= 0)
    state_ = LevelBlockState::Locked;
  else if (index_ == currentLevel + 1)
    state_ = LevelBlockState::LevelUp;
  else if (index_ <= currentLevel)
    state_ = LevelBlockState::Unlocked;
  SetState(state_);
}

void BoostLevelBlock::SetState(LevelBlockState state) {
  // The states set only what is special to them, so each has to start from the same ground.
  Reset();
  switch (state) {
    case LevelBlockState::Unlocked:
      return SetUnlocked();
    case LevelBlockState::LevelUp:
      return SetLevelUp();
    case LevelBlockState::Locked:
      return SetLocked();
  }
}

void BoostLevelBlock::Reset() {
  // A tint still waiting from the LevelUp state would otherwise paint over the state that follows,
  // for example when the level is bought within waitLevelUpTime.
  waiting_.Stop();
  lockImage->SetEnabled(false);
  upgradeButton->SetActive(false);
  for (Text* text : object().FindAllInChildren<Text>()) text->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
  // Has to follow the loop, which colours the description yellow if it is among the children.
  descriptionText->color = UIBank::FindColor("TEXT_WHITE");
}

void BoostLevelBlock::Tint(std::string_view colorId) {
  background->color = levelBackground->color = UIBank::FindColor(colorId);
}

void BoostLevelBlock::SetUnlocked() {
  icon->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
  Tint("MENTOR_LEVEL_UNLOCKED");
}

void BoostLevelBlock::SetLocked() {
  Tint("MENTOR_LEVEL_LOCKED");
  Color pale = UIBank::FindColor("MENTOR_LEVEL_LOCKED_TEXT");
  icon->color = pale;
  // This covers the texts that Reset has just coloured, the description included if it is a child.
  for (Text* text : object().FindAllInChildren<Text>()) text->color = pale;
  lockImage->SetEnabled(true);
}

void BoostLevelBlock::SetLevelUp() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  icon->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
  upgradeCostText->text = std::to_string(Price());
  // The button is shown even when tokens or cash are short; the click then tells the player what
  // is missing.
  upgradeButton->SetActive(true);
  bool enoughTokens = player->GetMentorTokenCount(mentorId_) >= level_.tokenLimit;
  priceCanvasGroup->alpha = enoughTokens ? 1 : 0.5f;
  levelUpBG->color = enoughTokens ? Color{1, 1, 1, 1} : UIBank::FindColor("MENTOR_LEVEL_LOCKED_TEXT");
  // The light around the button, which itself stays as it is.
  if (auto* light = upgradeButton->Find<CanvasGroup>()) light->alpha = enoughTokens ? 0.5f : 0;
  // The highlight is started only for a level the tokens suffice for; cash merely turns the price
  // red.
  if (enoughTokens) waiting_ = task_waitForLevelUp();
  bool enoughCash = player->GetCurrency(KEY_CURRENCY_SOFT) >= Price();
  upgradeCostText->color = enoughCash ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1};
}

Routine BoostLevelBlock::task_waitForLevelUp() {
  co_await Seconds(waitLevelUpTime);
  Tint("MENTOR_LEVEL_UP");
}

// ---------------------------------------------------------------- the next level

void BoostLevelBlock::OnClick_LevelUp() {
  PlayerData* player = PlayerDataService::PlayerData();
  // Only the next level can be bought, so a click on a block in another state does nothing.
  if (!player || !IsCurrentLevel()) return;
  bool enoughTokens = player->GetMentorTokenCount(mentorId_) >= level_.tokenLimit;
  if (!enoughTokens || player->GetCurrency(KEY_CURRENCY_SOFT) < Price()) {
    UISounds::Play(AudioEnum::MenuClick);
    // If both are short, the message is about the tokens.
    const std::string missing = enoughTokens ? "MENTOR_NOT_ENOUGH_CASH_" : "MENTOR_NOT_ENOUGH_TOKENS_";
    MessageBoxPopup::Tell(LocalizationHelper::Find(missing + "TITLE"),
                          LocalizationHelper::Find(missing + "DESC"), "BUTTON_OK");
    return;
  }
  // A refusal ends the click here, before the animation, the callback or the sound.
  if (!player->LevelUpMentor(mentorId_)) return;
  animator->SetTrigger("LevelUp");
  // The page updates its blocks in place during this call. It must not rebuild them, because
  // level_ and mentorId_ of this block are still used below.
  levelUpCallback_();
  UIObservables::Refresh();
  UISounds::Play(AudioEnum::MentorUpgrade);
  if (level_.GetEffectsOfType(Effect::EffectType::Trick).empty()) return;
  // The first trick opens the feature with a page of its own, which replaces the quieter event
  // below.
  if (!Flags::IsFlagEnabled(Flags::Tricks)) return UnlockFirstTrick();
  // Whoever skipped the tutorial does tricks already; only their lesson on the map has waited for a mentor.
  if (!Flags::IsFlagEnabled(Flags::TrickTutorial) && !Flags::IsFlagEnabled(Flags::TrickLessonComplete))
    PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TRICKS_UNLOCK);
}

void BoostLevelBlock::UnlockFirstTrick() {
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TRICKS_UNLOCK);
  // The intro to boosts is handed over as a callback for the page, rather than launched over it
  // here.
  UnlockPage::Open(UnlockPage::Layout::UnlockTricks, {},
                   [] { Upstairs<TutorialCalls>().LaunchMentorBoostIntro(); });
  const platform::AnalyticsParameters mentor = {{"mentor_id", mentorId_}};
  AnalyticsHit::FeatureUnlocked("TRICKS", ItemSource::Mentor, &mentor);
}

}  // namespace game
