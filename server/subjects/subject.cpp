/*
 * Gathers the factories of subjects under their names, builds one object from each when Subjects
 * is constructed, and then leads routes, requests and deeds through them in that order. Serve lets
 * every subject catch up before the handler runs, so a handler works on a state that is already up
 * to date.
 */
#include "server/subjects/subject.h"

#include <map>

#include "engine/core/resources.h"
#include "server/storage/account.h"

namespace server {

namespace {

// The map is a local static because SUBJECT registers while other files' globals are being
// initialised, when a global map here might not exist yet.
std::multimap<std::string_view, Subjects::Factory>& Factories() {
  static std::multimap<std::string_view, Subjects::Factory> factories;
  return factories;
}

}  // namespace

bool Subjects::Register(std::string_view name, Factory factory) {
  Factories().emplace(name, factory);
  return true;
}

Subjects::Subjects(const std::filesystem::path& content) {
  for (const auto& [name, make] : Factories()) subjects_.push_back(make(content));
}

std::vector<Route> Subjects::Routes() const {
  std::vector<Route> all;
  for (const std::unique_ptr<Subject>& subject : subjects_)
    for (const Route& route : subject->Routes()) all.push_back(route);
  return all;
}

Answer Subjects::Serve(const Route& route, Request& request) {
  // Lives only as long as this call. Subjects write into it while they catch up or count, so the
  // handler must build its answer from it before returning.
  game::SendGhostDataResponse states;
  request.states = &states;
  request.alertsBefore = request.account->lastAlert;
  for (const std::unique_ptr<Subject>& subject : subjects_) subject->CatchUp(request);
  Answer answer = route.handler(request);
  request.states = nullptr;
  return answer;
}

void Subjects::Report(Request& request, const Deed& deed) {
  if (deed.amount <= 0) return;
  for (const std::unique_ptr<Subject>& subject : subjects_) subject->Count(request, deed);
}

void ReadServerTable(const std::filesystem::path& content, std::string_view name, const engine::Type& type,
                     void* table) {
  std::filesystem::path file = content / "server" / (std::string(name) + ".json");
  std::optional<std::string> text = engine::ReadFile(file);
  std::string error = "it is missing";
  if (!text || !engine::FromJson(std::string_view(*text), type, table, &error))
    throw std::runtime_error(file.string() + ": " + error);
}

}  // namespace server
