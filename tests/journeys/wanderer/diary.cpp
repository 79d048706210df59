/*
 * Each deed becomes one line of a text file, such as "12 GEAR : back key", and every question is
 * answered by reading that file again. Nothing is kept in memory that a killed game could take
 * with it.
 */
#include "tests/journeys/wanderer/diary.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace journeys {

void Diary::Write(int step, const std::string& place, const std::string& deed) const {
  // The temporary stream closes at the end of the statement, so the line is in the file even if
  // _exit follows.
  std::ofstream(folder_ / "diary", std::ios::app) << step << ' ' << place << " : " << deed << '\n';
}

std::vector<std::string> Diary::Lines() const {
  std::vector<std::string> lines;
  std::ifstream file(folder_ / "diary");
  for (std::string line; std::getline(file, line);) lines.push_back(line);
  return lines;
}

bool Diary::Mentions(std::string_view deed) const {
  return std::ranges::any_of(Lines(), [&](const std::string& line) { return line.find(deed) != line.npos; });
}

std::string Diary::LastSteps(size_t count) const {
  std::vector<std::string> lines = Lines();
  std::string steps;
  // With 3 lines and a count of 40, min makes this start at 0; the bare unsigned subtraction would
  // wrap around.
  for (size_t i = lines.size() - std::min(count, lines.size()); i < lines.size(); ++i)
    steps += lines[i] + '\n';
  return steps;
}

std::set<std::string> Diary::Places() const {
  std::set<std::string> places;
  for (const std::string& line : Lines()) {
    std::string step, place;
    std::istringstream(line) >> step >> place;
    places.insert(place);
  }
  return places;
}

}  // namespace journeys
