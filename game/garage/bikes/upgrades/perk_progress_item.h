#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/data/races/race_rewards.h"

namespace game {

struct BikeSkinPerkData;

// One perk of the ridden paint job in the list after a race, with what it has brought.
class PerkProgressItem : public engine::Component {
 public:
  struct PayoutArea {
    FIELDS(PayoutArea, root, tokenSymbol, payoutLabel)
    Ref<Object> root;
    Ref<Image> tokenSymbol;
    Ref<Text> payoutLabel;
    void SetContent(const std::string& tokenSprite, int amount) const;
  };
  struct IconArea {
    FIELDS(IconArea, background, icon, lockOverlay, payoutArea)
    Ref<Object> background;  // behind portraits of mentors and bikes
    Ref<Image> icon;
    Ref<Object> lockOverlay;  // tokens for a bike that the player doesn't have yet
    PayoutArea payoutArea;
  };
  FIELDS(PerkProgressItem, backgroundImage, perkIcon, doublerText, iconArea, perkTitleLabel,
         perkDescriptionLabel)
  Ref<Image> backgroundImage, perkIcon;
  Ref<Text> doublerText, perkTitleLabel, perkDescriptionLabel;
  IconArea iconArea;

  void SetContent_Resource(const std::string& perkId, int perkPayout);  // what a multiplier has added
  void SetContent_FlatPerk(const FlatPerkOutcome& perk);

 private:
  void SetBasicInfo(const BikeSkinPerkData& perk);
  void SetContent_BikeToken(const FlatPerkOutcome& perk);
  void SetContent_MentorToken(const FlatPerkOutcome& perk);
  void ShowIcon(const std::string& sprite, engine::Color color = {1, 1, 1, 1});
  static std::string GetPayoutReading(int amount);
};

}  // namespace game
