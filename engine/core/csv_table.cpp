/*
 * Cuts a text into rows at every newline, splits each row at its commas, and keeps the first
 * defaults row apart from the data rows. Because lines are cut before quotes are looked at, a
 * quoted cell can't span two lines. Blanks stay in the stored rows; defaults come in only when a
 * cell is asked for.
 */
#include "engine/core/csv_table.h"

#include <algorithm>

namespace engine {
namespace {

bool IsBlank(const std::string& cell) {
  return std::ranges::all_of(cell, [](unsigned char c) { return std::isspace(c); });
}

CsvRow ReadRow(std::string_view line) {
  CsvRow row(1);
  bool quoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    char c = line[i];
    if (c == '"') {
      // Within quotes, two of them stand for one: "a""b" gives a"b.
      bool doubled = quoted && i + 1 < line.size() && line[i + 1] == '"';
      if (doubled) {
        row.back().push_back(line[++i]);
      } else {
        quoted = !quoted;
      }
    } else if (c == ',' && !quoted) {
      row.emplace_back();
    } else {
      row.back().push_back(c);
    }
  }
  return row;
}

}  // namespace

CsvTable::CsvTable(std::string_view text) {
  bool isHeader = true;
  while (!text.empty()) {
    size_t end = std::min(text.find('\n'), text.size());
    CsvRow row = ReadRow(text.substr(0, end));
    // The last line may lack a newline, and remove_prefix must not go past the end.
    text.remove_prefix(std::min(end + 1, text.size()));
    bool isDefaults = row.front() == DEFAULT_LINE_TAG;
    if (isDefaults && defaults_.empty()) defaults_ = row;
    if (!isHeader && !isDefaults && !std::ranges::all_of(row, IsBlank)) rows_.push_back(std::move(row));
    isHeader = false;
  }
  if (defaults_.empty()) rows_.clear();
}

std::string CsvTable::Cell(const CsvRow& row, size_t column) const {
  bool given = column < row.size() && !IsBlank(row[column]);
  std::string cell = given ? row[column] : column < defaults_.size() ? defaults_[column] : "";
  cell.erase(0, std::min(cell.find_first_not_of("\r\n"), cell.size()));
  cell.erase(cell.find_last_not_of("\r\n") + 1);
  return cell;
}

}  // namespace engine
