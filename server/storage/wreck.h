#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace server {

// The rows of a database file that SQLite gives up on, read page by page: a damaged page costs what stands on
// it.
class Wreck {
 public:
  explicit Wreck(std::string bytes);

  using Value = std::variant<std::monostate, int64_t, std::string>;
  using Row = std::vector<Value>;  // in the order of the columns; a new one may be missing at the end
  using Taker = std::function<void(Row)>;

  int64_t Version() const;  // of the schema; nonsense when the file's head is damaged
  bool Read(const std::string& table, const Taker& take) const;  // false: some rows may be missing
  // Of all tables, also from pages that nothing leads to any more, and what indexes repeat of them.
  void ReadAll(const Taker& take) const;

 private:
  std::string_view Page(uint64_t number) const;  // from 1; throws when there is none
  std::string Payload(std::string_view page, size_t at, size_t size, bool inTable) const;
  Row ReadRow(std::string_view page, size_t at, bool inTable) const;
  // The rows on a page, and on those so many levels below it.
  bool Walk(uint64_t number, int levels, const Taker& take, std::set<uint64_t>& seen) const;

  std::string bytes_;
  std::map<std::string, uint64_t> roots_;  // the first page of each table
};

}  // namespace server
