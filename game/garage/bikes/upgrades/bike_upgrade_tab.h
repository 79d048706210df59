#pragma once

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/garage/bikes/upgrades/rank_bar.h"

namespace game {

// One of the things that can be made better, on the bar above the upgrade's panel.
class BikeUpgradeTabBase : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikeUpgradeTabBase, button)
  ACTIONS(OnClick_Select)
  Ref<Button> button;

  virtual UpgradeType TabType() const = 0;
  virtual void SetContent(const BikeData& bike) = 0;
  virtual void Highlight(bool highlighted);
  void OnClick_Select();
};

// A part of the bike. Its bar has one segment a level.
class BikeUpgradeTab : public BikeUpgradeTabBase {
 public:
  struct UpgradeBar {
    FIELDS(UpgradeBar, segments, baseColor, upgradedColor, highlightColor)
    Ref<Object> segments;  // the children; of the next level's the "Glow" is shown
    engine::Color baseColor, upgradedColor, highlightColor;
  };
  FIELDS_OF(BikeUpgradeTab, BikeUpgradeTabBase, tabType, backgroundHighlighted, upgradeBar, icon, iconColor,
            iconHighlightColor, upgradeAnimation, levelText, maxedText)
  UpgradeType tabType = UpgradeType::Undefined;
  Ref<Object> backgroundHighlighted;
  UpgradeBar upgradeBar;
  Ref<Image> icon;
  engine::Color iconColor, iconHighlightColor;
  Ref<Object> upgradeAnimation;  // the next level can be paid
  Ref<Text> levelText, maxedText;

  UpgradeType TabType() const override { return tabType; }
  void SetContent(const BikeData& bike) override;
  void Highlight(bool highlighted) override;

 private:
  void DrawBar(bool highlighted);
  int level_ = 0, maxLevel_ = 0;
};

// The bike's rank.
class BikeUpgradeRankTab : public BikeUpgradeTabBase {
 public:
  FIELDS_OF(BikeUpgradeRankTab, BikeUpgradeTabBase, rankBar, rankText, backgroundActive)
  Ref<RankBar> rankBar;
  Ref<Text> rankText;
  Ref<Object> backgroundActive;

  UpgradeType TabType() const override { return UpgradeType::Rank; }
  void SetContent(const BikeData& bike) override { rankBar->SetRank(&bike); }
  void Highlight(bool highlighted) override;
};

}  // namespace game
