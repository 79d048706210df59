/*
 * Fills the badges beside the cards of a box and counts their numbers up. Initialize writes the
 * texts and ends in StartFrom, which shows the first number and waits; BeginAnimation lets OnFrame
 * count, and Skip jumps to the end. Boosters, mentors and ranks read the player's present total
 * and subtract the card's amount to find the start, while money, tech points and fuel count on in
 * the static map that CacheCurrencyState must have filled before. Unlock badges show only a name.
 * Mentor and rank badges can also preview tokens not yet gained.
 */
#include "game/garage/lootboxes/lootbox_gain_badges.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/markup.h"
#include "game/data/player/player_data.h"
#include "game/data/races/game_mode.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(LootboxCurrencyGainBadge);
COMPONENT(LootboxBoosterGainBadge);
COMPONENT(LootboxMentorGainBadge);
COMPONENT(LootboxBikeRankTokenGainBadge);
COMPONENT(LootboxBikeUnlockBadge);
COMPONENT(LootboxClothesUnlockBadge);

namespace {

const std::string kFuel = KEY_BOOSTER_FUEL;

void Fill(const Ref<Slider>& bar, float value) {
  // More than enough fills the bar and no further: 30 of 20 tokens give 1.5, held at 1.
  if (bar) bar->value = Clamp01(value);
}
std::string OutOf(int value, int most) { return std::to_string(value) + "/" + std::to_string(most); }

// What the mentor's next level takes; at the last one, what that has taken. None for a stranger.
std::optional<int> TokenLimit(const std::string& mentorId) {
  const MentorData* mentor = MentorData::Find(mentorId);
  const PlayerData* player = DataContext::Current().player;
  if (!mentor || !player || mentor->levels.empty()) return {};
  auto level = static_cast<size_t>(std::max(1, player->GetMentorLevel(mentorId)));
  // Levels count from 1 and the list from 0, so the level itself is the index of the next one:
  // with five entries, level 2 reads the third, and level 5 is held at the last.
  return mentor->levels[std::min(level, mentor->levels.size() - 1)].tokenLimit;
}

}  // namespace

// ---------------------------------------------------------------- counting

void LootboxCountingBadge::OnFrame() {
  if (!running) return;
  // The frame past the end shows endValue itself, so the last number is exact.
  if (timer > DURATION) {
    ShowValue(endValue);
    running = false;
  } else {
    // From 100 to 150, 0.2 s into the count, half of 50 is added: 125.
    float way = Clamp01(timer / DURATION) * float(endValue - startValue);
    ShowValue(startValue + static_cast<int>(std::nearbyint(way)));
  }
  timer += Time::delta;
}

void LootboxCountingBadge::Skip() {
  // Before BeginAnimation there is nothing to skip, and the start value stays.
  if (!running) return;
  running = false;
  timer = DURATION;
  ShowValue(endValue);
}

void LootboxCountingBadge::StartFrom(int start, int end, Color color) {
  startValue = start;
  endValue = end;
  timer = 0;
  // IsFinished holds until BeginAnimation, so a badge that only waits delays no tap.
  running = false;
  if (amountLabel) amountLabel->color = color;
  ShowValue(start);
  Show(true);
}

// ---------------------------------------------------------------- money, tech points, fuel

void LootboxCurrencyGainBadge::CacheCurrencyState() {
  const PlayerData* player = DataContext::Current().player;
  if (!player) return;
  // The assignment replaces the whole map, so tech points and fuel have to be added after it.
  // Without a player the old numbers stay.
  currencies = player->currencies;
  for (const auto& [tree, track] : player->techTrees) currencies[tree] = track.techPoints;
  currencies[kFuel] = Fuel::GetCurrentFuelValue().fuelLeft;
}

void LootboxCurrencyGainBadge::Initialize(const LootboxCardData& card) {
  // A reference into the map; an id not seen before starts at 0. With 500 cash and cards of 100
  // and 50, the first counts 500 to 600, the second 600 to 650.
  int& had = currencies[card.Id()];
  int before = had;
  AddTo(had, card.Amount());  // the next card of its kind counts on from here
  audioType = card.type == LootboxCardData::Type::TechPoints ? AudioEnum::LootboxRewardTech
              : card.type == LootboxCardData::Type::Fuel     ? AudioEnum::LootboxRewardGas
              : card.Id() == KEY_CURRENCY_HARD               ? AudioEnum::LootboxRewardGold
                                                             : AudioEnum::LootboxRewardCash;
  Write(header, card.Caption(), card.TextColor());
  if (resourceImage) resourceImage->sprite = card.Sprite();
  StartFrom(before, had, card.TextColor());
}

void LootboxCurrencyGainBadge::ShowValue(int value) { Write(amountLabel, std::to_string(value)); }

// ---------------------------------------------------------------- boosters

Routine LootboxBoosterGainBadge::task_Initialize(LootboxCardData card) {
  audioType = card.boosterType == KEY_CURRENCY_TECH_POINTS ? AudioEnum::LootboxRewardTechBoost
                                                           : AudioEnum::LootboxRewardCashBoost;
  // The booster has been granted already: five owned and a card of two count from 3 to 5.
  int end = BoosterData::GetOneShotBoosterCount(card.boosterType);
  co_await Seconds(kCardTurns);
  float percent = 100 * BoosterData::GetBoosterMultiplierByType(card.boosterType, GameMode::PvpLadder);
  // Rounded before the cast, which would cut 28.99 down to 28.
  Write(description, FormatText(card.Description(), {std::to_string(int(std::lround(percent)))}),
        card.TextColor());
  if (resourceImage) resourceImage->sprite = card.Sprite();
  StartFrom(end - card.Amount(), end, card.TextColor());
}

void LootboxBoosterGainBadge::ShowValue(int value) { Write(amountLabel, std::to_string(value)); }

// ---------------------------------------------------------------- mentors

void LootboxMentorGainBadge::Read(const std::string& mentorId) {
  const PlayerData* player = DataContext::Current().player;
  endValue = player ? std::max(0, player->GetMentorTokenCount(mentorId)) : 0;
  // Used as a divisor, hence at least 1. An unknown limit leaves the one from before.
  maxTokens = std::max(1, TokenLimit(mentorId).value_or(maxTokens));
  audioType = AudioEnum::LootboxRewardMentor;
  UISounds::Stop(audioType);
  Write(levelLabel, std::to_string(player ? std::max(1, player->GetMentorLevel(mentorId)) : 1));
}

// The card comes by value: the page may have moved on to another before the wait is over.
Routine LootboxMentorGainBadge::task_Initialize(LootboxCardData card) {
  Read(card.rewards.defaultReward.id);
  co_await Seconds(kCardTurns);
  Write(description, card.Description());
  StartFrom(endValue - card.Amount(), endValue, card.TextColor());
}

void LootboxMentorGainBadge::ShowValue(int value) {
  Write(amountLabel, OutOf(value, maxTokens));
  Fill(slider, float(value) / float(maxTokens));
}

void LootboxMentorGainBadge::SetToBeGainedValueDisplay(const std::string& mentorId, float gainValue) {
  Read(mentorId);
  Show(true);
  startValue = endValue;
  Write(amountLabel, OutOf(startValue, maxTokens));
  if (startValue < maxTokens) Fill(slider, float(startValue) / float(maxTokens));
  // With 8 of 20 tokens and a gain of 4, this bar stands at 0.6 and the other at 0.4.
  Fill(toBeGainedSlider, (float(startValue) + gainValue) / float(maxTokens));
}

bool LootboxMentorGainBadge::IsReadyToLevelUp(const std::string& mentorId, float gainValue) {
  const PlayerData* player = DataContext::Current().player;
  int tokens = player ? player->GetMentorTokenCount(mentorId) : -1;
  // Reaching the limit exactly is enough: 15 tokens and a gain of 5 meet 20.
  return float(TokenLimit(mentorId).value_or(0)) <= float(tokens) + gainValue;
}

// ---------------------------------------------------------------- bikes' ranks

void LootboxBikeRankTokenGainBadge::Read(const std::string& bikeId) {
  const PlayerData* player = DataContext::Current().player;
  const BikeData* bike = BikeData::Find(bikeId);
  endValue = player ? player->GetBikeTokens(bikeId) : 0;
  const BikeUpgrade* next = player && bike ? player->GetNextUpgrade(bike, UpgradeType::Rank) : nullptr;
  // Stays empty without a player, a known bike or a further rank; the badge then shows the bare
  // number and a full bar.
  nextLevelTokens.reset();
  if (next) nextLevelTokens = std::max(1, next->price.Get(KEY_CURRENCY_BIKE_RANK_TOKEN));
  audioType = AudioEnum::LootboxRewardOther;
  UISounds::Stop(audioType);
}

Routine LootboxBikeRankTokenGainBadge::task_Initialize(LootboxCardData card) {
  const std::string bikeId = card.rewards.defaultReward.id;
  Read(bikeId);
  co_await Seconds(kCardTurns);
  const BikeData* bike = BikeData::Find(bikeId);
  const PlayerData* player = DataContext::Current().player;
  Write(nameText, bike ? bike->LocalizedName() : "", card.TextColor());
  Write(nickNameText, bike ? bike->LocalizedNickname() : "");
  if (lockObject) lockObject->SetActive(!player || !player->IsBikeAvailable(bike));
  StartFrom(endValue - card.Amount(), endValue, card.TextColor());
}

void LootboxBikeRankTokenGainBadge::ShowValue(int value) {
  Write(amountLabel, nextLevelTokens ? OutOf(value, *nextLevelTokens) : std::to_string(value));
  Fill(slider, nextLevelTokens ? float(value) / float(*nextLevelTokens) : 1);
}

void LootboxBikeRankTokenGainBadge::Hide() {
  LootboxGainBadge::Hide();
  if (IsActive()) task_HideLock();
}

Routine LootboxBikeRankTokenGainBadge::task_HideLock() {
  co_await Seconds(kCardTurns);
  // A next bike's tokens may have brought the badge back during the wait; its alpha is 1 then and
  // the lock must stay.
  if (lockObject && canvasGroup && canvasGroup->alpha == 0) lockObject->SetActive(false);
}

void LootboxBikeRankTokenGainBadge::SetToBeGainedValueDisplay(const std::string& bikeId, float gainValue) {
  Read(bikeId);
  Show(true);
  // Nothing is counted in a preview, so start and end are the same.
  startValue = endValue;
  const BikeData* bike = BikeData::Find(bikeId);
  Write(nickNameText, bike ? bike->LocalizedNickname() : "");
  Write(amountLabel, nextLevelTokens ? OutOf(startValue, *nextLevelTokens) : std::to_string(startValue));
  if (nextLevelTokens && startValue < *nextLevelTokens)
    Fill(slider, float(startValue) / float(*nextLevelTokens));
  Fill(toBeGainedSlider, nextLevelTokens ? (float(startValue) + gainValue) / float(*nextLevelTokens) : 1);
}

// ---------------------------------------------------------------- bikes and clothes

void LootboxBikeUnlockBadge::Initialize(const LootboxCardData& card) {
  const BikeData* bike = BikeData::Find(card.Id());
  Write(nameText, bike ? bike->LocalizedName() : "", card.TextColor());
  // No number to count, so the name stands at once, without the wait for the card.
  Show(true);
}

void LootboxClothesUnlockBadge::Initialize(const LootboxCardData& card) {
  Write(nameText, card.Description(), card.TextColor());
  Show(true);
}

}  // namespace game
