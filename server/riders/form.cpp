#include "server/riders/form.h"

#include <algorithm>
#include <cmath>

#include "server/riders/course.h"

namespace server {

namespace {

template <class T>
void Append(std::vector<T>& list, T entry, size_t most) {
  list.push_back(std::move(entry));
  if (list.size() > most) list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(most));
}

// The median, so that neither one great ride nor one spoilt one moves it. In doubt, the lower.
float UsualSkill(std::vector<float> skills) {
  if (skills.empty()) return Course::kCareless;
  std::ranges::sort(skills);
  return skills[(skills.size() - 1) / 2];
}

float FieldPower(float usedTo, const Mount& mount) {
  constexpr float kLongestTrail = 50;  // points, about 3 % of a race's time
  constexpr float kUnmatched = 0.08f;  // of his upgrades, for good
  if (mount.lent) return mount.power;
  float trailing = usedTo > 0 ? std::clamp(usedTo, mount.power - kLongestTrail, mount.power) : mount.power;
  return trailing - kUnmatched * mount.upgrades;
}

}  // namespace

void Form::NoteResult(const Course& course, const Mount& mount, int time) {
  constexpr size_t kRaces = 7;
  constexpr float kLeastSkill = -1, kMostSkill = 3.5f;
  constexpr float kCatchingUp = 0.25f;  // of what a better bike has gained, each race
  Append(skills, std::clamp(course.Skill(static_cast<float>(time), mount.power), kLeastSkill, kMostSkill),
         kRaces);
  if (mount.lent) return;
  power = power > 0 && power < mount.power ? std::lerp(power, mount.power, kCatchingUp) : mount.power;
}

void Form::NoteOpponent(const std::string& publicId) {
  constexpr size_t kRemembered = 24;
  Append(met, publicId, kRemembered);
}

float Form::FieldTime(const Course& course, const Mount& mount) const {
  constexpr float kEdgeOfSkill = 0.01f;  // of the time, for each step above a plain rider
  const float skill = UsualSkill(skills);
  return course.Time(skill, FieldPower(power, mount)) *
         (1 + kEdgeOfSkill * std::max(skill - Course::kPlain, 0.0f));
}

}  // namespace server
