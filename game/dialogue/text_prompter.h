#pragma once

#include <string>

#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {

// Types out the text beside it. What hasn't come yet is there already, transparent, so that no word jumps to
// another line. It runs in real time: lessons talk while the race stands still.
class TextPrompter : public Component {
 public:
  FIELDS(TextPrompter, predelay, allowPredelaySkip, readTextAndRunOnEnable, charsPerSecond)
  float predelay = 0;   // seconds before the first letter
  bool paused = false;  // only tests set it
  // No scene sets these.
  bool allowPredelaySkip = true;
  bool readTextAndRunOnEnable = false;
  float charsPerSecond = 60;  // a tag counts as one

  void Text(std::string text);  // starts anew; an inactive label waits until it is shown
  engine::Text& TextComponent() const { return *object().Find<engine::Text>(); }
  bool Running() const { return task_prompt_.Running(); }
  bool PredelayPassed() const { return predelayPassed_; }  // nothing calls it
  void Skip();
  void Reset();  // nothing calls it

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void StartPrompt();
  Routine task_Prompt(std::string text);
  float Tick() const;

  std::string text_;
  Routine task_prompt_;
  bool promptStartRequested_ = false, skipped_ = false, predelayPassed_ = false;
};

}  // namespace game
