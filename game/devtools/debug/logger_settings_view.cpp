/*
 * Fills the view with a switch for each log category. Load reads the preferences into allowedTypes
 * and the log, a switch changes allowedTypes alone, and closing hands the map to the log and saves
 * it.
 */
#include "game/devtools/debug/logger_settings_view.h"

#include "engine/core/preferences.h"
#include "game/foundation/scenes/add_row.h"

namespace game {

COMPONENT(LoggerSettingsView);
COMPONENT(LoggerItem);

namespace {
std::string NameOf(Log::LogType type) { return TextOf(TypeOf<Log::LogType>(), &type); }
}  // namespace

void LoggerSettingsView::Init() {
  Load();
  // Rows are made once; later calls only load.
  if (std::exchange(initialized_, true)) return;
  for (const EnumName& category : EnumNamesOf(Log::LogType())) {
    AddRow<LoggerItem>(*loggerItem, *content, std::string(category.name))
        .Initialize(static_cast<Log::LogType>(category.value), *this);
  }
}

void LoggerSettingsView::Load() {
  // A category with nothing stored counts as allowed, by the default of 1.
  allowedTypes.clear();
  for (const auto& [type, allowed] : Log::allowedLogs)
    allowedTypes[type] = Preferences::GetInt(NameOf(type), 1) == 1;
  Log::allowedLogs = allowedTypes;
}

void LoggerSettingsView::Save() {
  for (const auto& [type, allowed] : allowedTypes) Preferences::SetInt(NameOf(type), allowed);
}

void LoggerSettingsView::OnClick_Close() {
  Log::allowedLogs = allowedTypes;
  object().SetActive(false);
  Save();
}

void LoggerItem::Initialize(Log::LogType type, LoggerSettingsView& view) {
  type_ = type;
  loggerView_ = view;
  // Tests contains first, since operator[] would add a missing category.
  toggle->SetSilently(view.allowedTypes.contains(type) && view.allowedTypes[type]);
  typeText->text = NameOf(type);
}

}  // namespace game
