#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace server {

class Database;

// All that the server keeps of a player, to hand out and to delete. Tables need no line here: a column named
// "player" tells whose row it is, and one named "login" to which brand account it belongs.
class PersonalData {
 public:
  explicit PersonalData(Database& database);

  std::string Collect(int64_t player) const;  // as JSON, without what would open his login
  // Also where he stands in other players' rows. After the commit none of it is left in the database's files.
  // Returns all ids that he had: others may have met him under them, and letters belong to them.
  std::vector<std::string> Erase(int64_t player, int64_t now) const;

 private:
  // Statements for one table. They live as long as this object, since the database knows them by address.
  struct Table {
    std::string name, collect, erase;
    std::vector<std::string> rename;  // a text in place of another one, a statement a column
  };
  std::vector<Table> TablesWith(const std::string& column) const;
  std::string RowsOf(const std::vector<Table>& tables, const std::vector<std::string>& owners) const;
  std::vector<std::string> LoginsOf(int64_t player) const;
  std::vector<std::string> IdsOf(int64_t player) const;
  void LeaveOthers(const std::string& publicId) const;

  Database& database_;
  std::vector<Table> ofPlayers_, ofLogins_, all_;
};

}  // namespace server
