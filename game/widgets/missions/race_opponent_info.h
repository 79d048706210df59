#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

struct PvEOpponent;

// Who waits at the start: portrait, name, bike and its power.
class RaceOpponentInfo : public engine::Component {
 public:
  FIELDS(RaceOpponentInfo, opponentName, opponentImage, opponentHeader, bikeName, powerText, animator,
         visible)
  engine::Ref<engine::Text> opponentName;
  engine::Ref<engine::Graphic> opponentImage;  // an Image or a RawImage
  engine::Ref<engine::Object> opponentHeader;
  engine::Ref<engine::Text> bikeName, powerText;
  engine::Ref<engine::Animator> animator;
  bool visible = true;

  void SetPvEInfo(const PvEOpponent* opponent);
  void SetChallengeInfo(const std::string& hostId, const std::string& bikeId, int bikePower);
  void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }

  void OnCreated() override;

 private:
  void SetCharacter(const std::string& id);
  void SetVisible(bool shown);
};

}  // namespace game
