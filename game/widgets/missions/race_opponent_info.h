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
  Ref<Text> opponentName;
  Ref<Graphic> opponentImage;  // an Image or a RawImage
  Ref<Object> opponentHeader;
  Ref<Text> bikeName, powerText;
  Ref<Animator> animator;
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
