#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

using CsvRow = std::vector<std::string>;

// A built-in table: comma-separated cells, double quotes around a cell that holds a comma, one row a line.
// The first row is a header; a row that begins with DEFAULTS is required and fills the blank cells of all
// others.
class CsvTable {
 public:
  static constexpr std::string_view DEFAULT_LINE_TAG = "DEFAULTS";

  // Without a DEFAULTS row the table stays empty.
  explicit CsvTable(std::string_view text);

  // All rows with content, without header and defaults.
  const std::vector<CsvRow>& rows() const { return rows_; }
  // A cell without line ends around it; the default of its column when it is blank.
  std::string Cell(const CsvRow& row, size_t column) const;

 private:
  CsvRow defaults_;
  std::vector<CsvRow> rows_;
};

}  // namespace engine
