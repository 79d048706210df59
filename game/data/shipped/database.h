#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/csv_table.h"
#include "game/data/find.h"

namespace game {

// One row of a built-in table.
struct DataEntry {
  static constexpr int COLUMN_ID = 0;
  static constexpr char MULTI_ENTRY_SEPARATOR = ';';  // between several values in one cell
  static constexpr char KEYVALUE_SEPARATOR = ':';

  std::string id;

  // The row's cell, or that of the table's DEFAULTS row when it is blank.
  static std::string ReadKey(int keyIndex, const engine::CsvRow& csvLine, const engine::CsvTable& defaults) {
    return defaults.Cell(csvLine, static_cast<size_t>(keyIndex));
  }
};

// A CSV table that ships with the game. Loading reads the text alone; what takes longer is put off to a later
// frame.
class Database {
 public:
  explicit Database(std::string csvFile) : csvFile_(std::move(csvFile)) {}
  Database(const Database&) = delete;
  virtual ~Database() = default;

  virtual void Load(std::string_view csvContent = {}) = 0;  // without a text, from the table's own file
  virtual std::vector<const DataEntry*> Data() const = 0;
  const std::string& Filename() const { return csvFile_; }  // nothing calls it

  void ScheduleTask(std::function<void()> callback, int priority);  // 0 runs first
  bool TasksInQueue() const { return !deferredTasks_.empty(); }
  void ExecuteTasks();

  // An index over all tables, of the entries that ask for it. The first of an id stays; it must live on.
  static void AddDeepSearchEntry(const DataEntry* entry);   // only tests call it
  static const DataEntry* DeepSearch(std::string_view id);  // only tests call it

 protected:
  engine::CsvTable ReadCsv(std::string_view csvContent) const;

 private:
  std::string csvFile_;                                            // below the content folder, without suffix
  std::vector<std::vector<std::function<void()>>> deferredTasks_;  // by priority
};

// A table whose rows are read by `static Entry Entry::Parse(csvLine, defaults)`.
template <class Entry>
class DatabaseOf : public Database {
 public:
  using Database::Database;

  void Load(std::string_view csvContent = {}) override {
    engine::CsvTable csv = ReadCsv(csvContent);
    entries.clear();
    for (const engine::CsvRow& row : csv.rows()) entries.push_back(Entry::Parse(row, csv));
    ScheduleTask([this] { LoadAssets(); }, 0);
  }
  std::vector<const DataEntry*> Data() const override {
    std::vector<const DataEntry*> data;
    for (const Entry& entry : entries) data.push_back(&entry);
    return data;
  }
  const Entry* Find(std::string_view id) const { return FindById(entries, id); }

 protected:
  virtual void LoadAssets() {}

  std::vector<Entry> entries;  // in the order of the file
};

}  // namespace game
