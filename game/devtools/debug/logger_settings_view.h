#pragma once

#include <map>

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/foundation/log.h"

namespace game {

// A switch for each category of the log. The choice is kept in the preferences, and holds from the first time
// that this view is opened.
class LoggerSettingsView : public Component, public ActionTarget {
 public:
  FIELDS(LoggerSettingsView, loggerItem, content)
  ACTIONS(OnClick_Close)
  Ref<Object> loggerItem;  // copied for each category
  Ref<Object> content;
  std::map<Log::LogType, bool> allowedTypes;  // as the switches stand

  void Init();  // before its object is switched on
  void Load();
  void Save();
  void OnClick_Close();

 private:
  bool initialized_ = false;
};

class LoggerItem : public Component, public ActionTarget {
 public:
  FIELDS(LoggerItem, toggle, typeText)
  ACTIONS(OnValueChanged)
  Ref<Toggle> toggle;
  Ref<Text> typeText;

  void Initialize(Log::LogType type, LoggerSettingsView& view);
  void OnValueChanged() { loggerView_->allowedTypes[type_] = toggle->on; }

 private:
  Ref<LoggerSettingsView> loggerView_;
  Log::LogType type_ = Log::LogType::Undefined;
};

}  // namespace game
