#pragma once

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "game/data/races/ghosts.h"
#include "server/requests/request.h"
#include "server/subjects/deed.h"

namespace server {

// A part of the game that the server keeps book of: the shop, the season, the teams. Subjects hear of each
// other only through deeds. One object serves all players; what belongs to one of them stands in his account,
// see Account::State.
class Subject {
 public:
  virtual ~Subject() = default;

  virtual std::vector<Route> Routes() const { return {}; }
  // Before each request of a player, GETs too: settle what the calendar has ended, begin what it has begun.
  virtual void CatchUp(Request&) {}
  // Whoever changes a state that the game shows puts it into `request.states`, and it rides on the answer.
  virtual void Count(Request&, const Deed&) {}
  // A player has his data deleted, with all rows that are his. What others still need must lose his name
  // here.
  virtual void Forget(const Request&) {}
};

// All subjects of one server, in the order of their names.
class Subjects {
 public:
  using Factory = std::unique_ptr<Subject> (*)(const std::filesystem::path& content);
  static bool Register(std::string_view name, Factory factory);

  explicit Subjects(const std::filesystem::path& content);  // inside a DataScope with the tables

  std::vector<Route> Routes() const;
  Answer Serve(const Route& route, Request& request);  // of a player whose account is loaded
  void Report(Request& request, const Deed& deed);

  // Those of a class, or with an interface.
  template <class Kind>
  std::vector<Kind*> All() const {
    std::vector<Kind*> found;
    for (const std::unique_ptr<Subject>& subject : subjects_)
      if (auto* match = dynamic_cast<Kind*>(subject.get())) found.push_back(match);
    return found;
  }
  template <class Kind>
  Kind& Get() const {
    return *All<Kind>().at(0);
  }

 private:
  std::vector<std::unique_ptr<Subject>> subjects_;
};

// Tells every subject, unless its amount is none.
inline void Report(Request& request, const Deed& deed) { request.subjects->Report(request, deed); }

// The answer of a request that may have counted for season or achievements: their new states ride along.
template <class Record>
Answer WithStates(const Request& request, Record answer) {
  if constexpr (requires { answer.seasonState; })
    if (!answer.seasonState) answer.seasonState = request.states->seasonState;
  if constexpr (requires { answer.achievementState; })
    if (!answer.achievementState) answer.achievementState = request.states->achievementState;
  return Json(answer);
}

// A table of content/server/, which the game never sees. Throws when it can't be read.
void ReadServerTable(const std::filesystem::path& content, std::string_view name, const engine::Type& type,
                     void* table);
template <class Table>
Table ReadServerTable(const std::filesystem::path& content, std::string_view name) {
  Table table;
  ReadServerTable(content, name, engine::TypeOf<Table>(), &table);
  return table;
}

template <class Class>
std::unique_ptr<Subject> MakeSubject([[maybe_unused]] const std::filesystem::path& content) {
  if constexpr (std::is_default_constructible_v<Class>)
    return std::make_unique<Class>();
  else
    return std::make_unique<Class>(content);
}

// One line in the subject's .cpp. It is made when the server starts, with the content folder if it takes one.
#define SUBJECT(Class)                                   \
  [[maybe_unused]] static const bool registered##Class = \
      ::server::Subjects::Register(#Class, &::server::MakeSubject<Class>)

}  // namespace server
