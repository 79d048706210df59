#pragma once

namespace game {

// What the player allows outside services to do with data. Kept on the device.
class Consents {
 public:
  enum class Group { StrictlyNecessary, Functionality, Performance, Marketing };

  // The question has been answered. It has no screen yet, so a device that has nothing stored counts as
  // answered, with all optional groups off.
  static bool ConsentAsked();
  static bool IsAllowed(Group group);
  static bool FacebookEnabled() { return IsAllowed(Group::Functionality); }

  static void SetConsentAsked();
  static void Allow(Group group, bool allowed);
  static void ClearConsents();  // asks again, for a new player
};

}  // namespace game
