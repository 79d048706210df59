#pragma once

#include <stdexcept>
#include <string>

namespace game {

// What can go wrong in ways that end the running operation. The engine logs them.
#define GAME_EXCEPTION(Name)                                                     \
  class Name : public std::runtime_error {                                       \
   public:                                                                       \
    explicit Name(const std::string& text = #Name) : std::runtime_error(text) {} \
  }

GAME_EXCEPTION(DataException);  // a table or an answer makes no sense
GAME_EXCEPTION(FailedToLoadException);
GAME_EXCEPTION(MissingSceneObjectException);
GAME_EXCEPTION(NotEnoughException);  // of a currency or another resource
GAME_EXCEPTION(UIException);
GAME_EXCEPTION(InvalidStateException);                  // called in a state that doesn't allow it
GAME_EXCEPTION(NotFoundException);                      // a needed asset or component is missing
GAME_EXCEPTION(NullInstanceException);                  // a needed manager doesn't exist
GAME_EXCEPTION(SingletonObjectAlreadyExistsException);  // there may be only one

#undef GAME_EXCEPTION

}  // namespace game
