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
// Who is far better than that twice in a row has learnt something, and would ride alone until it caught up.
float UsualSkill(std::vector<float> skills) {
  constexpr float kLeap = 0.4f;
  if (skills.empty()) return Course::kCareless;
  const float twice = skills.size() > 1 ? std::min(skills.back(), skills[skills.size() - 2]) : skills.back();
  std::ranges::sort(skills);
  const float median = skills[(skills.size() - 1) / 2];
  return twice > median + kLeap ? twice : median;
}

// The least and the most skill that his next ride may show.
std::pair<float, float> LikelySkills(const std::vector<float>& skills) {
  constexpr float kFirstLesson = 0.25f;  // of what he lacks to a plain rider
  switch (skills.size()) {
    case 0:
      return {Course::kCareless, Course::kPlain};
    case 1: {
      const float step = kFirstLesson * std::max(Course::kPlain - skills[0], 0.0f);
      return {skills[0] - step, skills[0] + step};
    }
    case 2:
      return std::minmax(skills[0], skills[1]);
    default:
      return {UsualSkill(skills), UsualSkill(skills)};
  }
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

Form::Doubt Form::DoubtOn(const Course& course, const Mount& mount) const {
  auto time = [&](float skill) {
    return static_cast<float>(course.Recordable(course.Time(skill, FieldPower(power, mount))));
  };
  const auto [least, most] = LikelySkills(skills);
  return {time(most), time(least)};
}

}  // namespace server
