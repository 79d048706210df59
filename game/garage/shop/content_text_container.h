#pragma once

#include <vector>

#include "engine/ui/text.h"
#include "game/data/rewards/shop.h"
#include "game/garage/lootboxes/lootbox_gain_badges.h"

namespace game {

// Whom some of an offer's tokens are for, how many they are, and how far they bring him.
class ContentView : public engine::Component {
 public:
  FIELDS(ContentView, textField, valueTextField, mentorGainBadge, bikeRankTokenGainBadge, levelUpArrow,
         mentorHighlightColor, bikeRankHighlightColor)
  Ref<Text> textField, valueTextField;
  Ref<LootboxMentorGainBadge> mentorGainBadge;
  Ref<LootboxBikeRankTokenGainBadge> bikeRankTokenGainBadge;
  Ref<Object> levelUpArrow;
  engine::Color mentorHighlightColor, bikeRankHighlightColor;

  void SetData(const std::string& id, int64_t amount, bool isMentor);
};

// What an offer gives, in words: up to two lines, or a row for each mentor or bike whose tokens are fixed.
class ContentTextContainer : public engine::Component {
 public:
  FIELDS(ContentTextContainer, contentText, contentText2ndRow, rowTemplate)
  Ref<Text> contentText, contentText2ndRow;
  Ref<Object> rowTemplate;

  void SetContent(const PurchasesItem& purchasesItem);
  void SetContentReroll(const std::string& description);
  void SetTextColor(engine::Color color);
  void OnCreated() override;

 private:
  void ShowLines(const std::string& text);
  void ClearRows();
  std::vector<Ref<ContentView>> rows_;
};

}  // namespace game
