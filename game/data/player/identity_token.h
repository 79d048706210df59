#pragma once

#include <string>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/core/type.h"

namespace game {

// One line of the account's profile; its name is the alias: "email".
struct ProfileField {
  FIELDS(ProfileField, fieldId, uniqueAlias, value, verifiedValue, verificationPending)
  std::string fieldId, uniqueAlias, value, verifiedValue;
  bool verificationPending = false;
};

// The kinds of login that the account has.
struct UserAccounts {
  FIELDS(UserAccounts, hasNative, providers)
  bool hasNative = false;  // with a password of its own
  std::vector<std::string> providers;
};

// What the login service says of a player. It travels signed, as the middle part of the identity token.
struct IDToken {
  FIELDS(IDToken, exp, application_id, version, displayname, profile_fields, verification_status,
         initial_policies_accepted, user_accounts, socialProviderIds, user_id, silo_user_id)
  std::string exp;             // Unix seconds
  std::string application_id;  // the game that it was given to
  std::string version;
  std::string displayname;
  std::vector<ProfileField> profile_fields;
  std::string verification_status;
  bool initial_policies_accepted = false;
  UserAccounts user_accounts;
  engine::OrderedMap<std::string, std::string> socialProviderIds;  // by provider
  std::string user_id;
  std::string silo_user_id;  // under which the game server links the player

  const std::string& uid() const { return silo_user_id; }
};

}  // namespace game
