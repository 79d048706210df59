#pragma once

#include <optional>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "game/audio/ui_sounds.h"
#include "game/garage/lootboxes/lootbox_card_data.h"

namespace game {

// Stands beside a card of a box and counts from what the player had to what he has now.
class ILootboxResourceBadge {
 public:
  virtual bool IsFinished() const = 0;
  virtual void Initialize(const LootboxCardData& cardData) = 0;
  virtual void BeginAnimation() = 0;
  virtual void Skip() = 0;
  virtual void Hide() = 0;
  virtual void TriggerBadgeTurnSound() = 0;

 protected:
  virtual ~ILootboxResourceBadge() = default;
};

// Base of all badges: seen by its group's alpha, with a sound for the moment at which it turns into view.
class LootboxGainBadge : public engine::Component, public ILootboxResourceBadge {
 public:
  FIELDS(LootboxGainBadge, canvasGroup, audioType)
  Ref<CanvasGroup> canvasGroup;
  AudioEnum audioType = AudioEnum::LootboxRewardOther;

  bool IsFinished() const override { return !running; }
  void BeginAnimation() override { running = true; }
  void Skip() override { running = false; }
  void Hide() override { Show(false); }
  void TriggerBadgeTurnSound() override { UISounds::Play(audioType); }

 protected:
  void Show(bool shown) const {
    if (canvasGroup) canvasGroup->alpha = shown ? 1 : 0;
  }
  bool running = false;
};

// The badges with a number.
class LootboxCountingBadge : public LootboxGainBadge {
 public:
  static constexpr float DURATION = 0.4f;    // seconds of the count
  static constexpr float kCardTurns = 0.1f;  // seconds until the new card is there
  FIELDS_OF(LootboxCountingBadge, LootboxGainBadge, amountLabel)
  Ref<Text> amountLabel;

  void OnFrame() override;
  void Skip() override;

 protected:
  void StartFrom(int start, int end, engine::Color color);
  virtual void ShowValue(int value) = 0;
  int startValue = 0, endValue = 0;
  float timer = 0;
};

// Money, tech points and fuel.
class LootboxCurrencyGainBadge : public LootboxCountingBadge {
 public:
  FIELDS_OF(LootboxCurrencyGainBadge, LootboxCountingBadge, header, resourceImage)
  Ref<Text> header;
  Ref<Image> resourceImage;

  // What the player has before a bag is given to him.
  static void CacheCurrencyState();
  void Initialize(const LootboxCardData& cardData) override;

 private:
  void ShowValue(int value) override;
  static inline engine::OrderedMap<std::string, int> currencies;
};

class LootboxBoosterGainBadge : public LootboxCountingBadge {
 public:
  FIELDS_OF(LootboxBoosterGainBadge, LootboxCountingBadge, description, resourceImage)
  Ref<Text> description;
  Ref<Image> resourceImage;
  void Initialize(const LootboxCardData& cardData) override { task_Initialize(cardData); }

 private:
  engine::Routine task_Initialize(LootboxCardData card);
  void ShowValue(int value) override;
};

// A mentor's tokens on the way to his next level. Also stands where tokens are bought, with a preview.
class LootboxMentorGainBadge : public LootboxCountingBadge {
 public:
  FIELDS_OF(LootboxMentorGainBadge, LootboxCountingBadge, description, levelLabel, slider, toBeGainedSlider)
  Ref<Text> description, levelLabel;
  Ref<Slider> slider, toBeGainedSlider;

  void Initialize(const LootboxCardData& cardData) override { task_Initialize(cardData); }
  void SetToBeGainedValueDisplay(const std::string& mentorId, float gainValue);
  static bool IsReadyToLevelUp(const std::string& mentorId, float gainValue);

 private:
  engine::Routine task_Initialize(LootboxCardData card);
  void Read(const std::string& mentorId);
  void ShowValue(int value) override;
  int maxTokens = 999;
};

// A bike's tokens on the way to its next rank.
class LootboxBikeRankTokenGainBadge : public LootboxCountingBadge {
 public:
  FIELDS_OF(LootboxBikeRankTokenGainBadge, LootboxCountingBadge, nameText, nickNameText, slider, lockObject,
            toBeGainedSlider)
  Ref<Text> nameText, nickNameText;
  Ref<Slider> slider, toBeGainedSlider;
  Ref<Object> lockObject;

  void Initialize(const LootboxCardData& cardData) override { task_Initialize(cardData); }
  void Hide() override;
  void SetToBeGainedValueDisplay(const std::string& bikeId, float gainValue);

 private:
  engine::Routine task_Initialize(LootboxCardData card);
  engine::Routine task_HideLock();
  void Read(const std::string& bikeId);
  void ShowValue(int value) override;
  std::optional<int> nextLevelTokens;  // none: the rank is the highest
};

// The name of a new bike, or of a new piece of clothing.
class LootboxBikeUnlockBadge : public LootboxGainBadge {
 public:
  FIELDS_OF(LootboxBikeUnlockBadge, LootboxGainBadge, nameText)
  Ref<Text> nameText;
  void Initialize(const LootboxCardData& cardData) override;
};

class LootboxClothesUnlockBadge : public LootboxGainBadge {
 public:
  FIELDS_OF(LootboxClothesUnlockBadge, LootboxGainBadge, nameText)
  Ref<Text> nameText;
  void Initialize(const LootboxCardData& cardData) override;
};

}  // namespace game
