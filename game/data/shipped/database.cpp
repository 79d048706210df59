/*
 * Reads a table's text, keeps its deferred work sorted by priority and maintains one id index
 * shared by all tables.
 */
#include "game/data/shipped/database.h"

#include <map>
#include <optional>
#include <utility>

#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace game {

namespace {
// std::less<> lets DeepSearch look up a string_view without building a string.
std::map<std::string, const DataEntry*, std::less<>> deepSearchData;
}

engine::CsvTable Database::ReadCsv(std::string_view csvContent) const {
  if (!csvContent.empty()) return engine::CsvTable(csvContent);
  std::optional<std::string> text = engine::Resources::ReadText(csvFile_ + ".csv");
  if (!text) engine::Log::Error("Database", csvFile_ + ".csv is missing; the table stays empty");
  return engine::CsvTable(text.value_or(""));
}

void Database::ScheduleTask(std::function<void()> callback, int priority) {
  // Negative priorities count as 0. A first task of priority 2 creates levels 0 to 2, the lower
  // two empty.
  auto level = static_cast<size_t>(std::max(priority, 0));
  if (deferredTasks_.size() <= level) deferredTasks_.resize(level + 1);
  deferredTasks_[level].push_back(std::move(callback));
}

void Database::ExecuteTasks() {
  // Emptying the queue first lets a task schedule another, which then waits for the next call
  // instead of changing the lists being walked.
  for (const auto& level : std::exchange(deferredTasks_, {}))
    for (const std::function<void()>& task : level) task();
}

void Database::AddDeepSearchEntry(const DataEntry* entry) {
  if (entry && !entry->id.empty()) deepSearchData.emplace(entry->id, entry);
}

const DataEntry* Database::DeepSearch(std::string_view id) {
  auto found = deepSearchData.find(id);
  return found == deepSearchData.end() ? nullptr : found->second;
}

}  // namespace game
