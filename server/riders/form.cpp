#include "server/riders/form.h"

#include <algorithm>
#include <cmath>

#include "server/calendar/dice.h"
#include "server/riders/course.h"

namespace server {

namespace {

constexpr size_t kRaces = 7;  // whose skill is remembered

template <class T>
void Append(std::vector<T>& list, T entry, size_t most) {
  list.push_back(std::move(entry));
  if (list.size() > most) list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(most));
}

// Behind a plain rider, as a share of his time. A step of skill below him costs far more than one above.
float Lag(float skill) {
  constexpr float kBelow = 0.4f, kAbove = 0.12f;
  return (Course::kPlain - skill) * (skill < Course::kPlain ? kBelow : kAbove);
}

bool Alike(const std::vector<float>& skills) {
  constexpr float kSteady = 0.1f;  // by luck and level
  const auto [least, most] = std::ranges::minmax(skills);
  return Lag(least) - Lag(most) < kSteady;
}

// One ride far below all others says nothing: he stood beside his bike, or answered the door. While there are
// few, it must also be far below a careless rider's.
std::vector<float> WithoutSpoiltOne(std::vector<float> skills) {
  constexpr float kFar = 0.4f;
  constexpr size_t kFew = 4;
  if (skills.empty()) return skills;
  const auto spoilt = std::ranges::min_element(skills);
  float next = skills.size() <= kFew ? Course::kCareless : INFINITY;
  for (auto other = skills.begin(); other != skills.end(); ++other)
    if (other != spoilt) next = std::min(next, *other);
  if (*spoilt < next - kFar) skills.erase(spoilt);
  return skills;
}

// Of two middle values the lower one.
float Median(std::vector<float> skills) {
  std::ranges::sort(skills);
  return skills[(skills.size() - 1) / 2];
}

// The middle one of his last three rides: neither a great one nor one thrown away moves it, but two of them
// do. So who has learnt something soon meets his like, and so does somebody else who takes the phone.
float UsualSkill(const std::vector<float>& all, float unknown = Course::kPlain) {
  constexpr std::ptrdiff_t kLatest = 3;
  const std::vector<float> skills = WithoutSpoiltOne(all);
  if (skills.empty()) return unknown;
  return Median({skills.end() - std::min(std::ssize(skills), kLatest), skills.end()});
}

// All of his rides are alike, or he has changed once: the latest are alike, and so are those before them. A
// first ride that was worse than the others was just a first ride.
bool IsSteady(const std::vector<float>& skills) {
  constexpr std::ptrdiff_t kLeast = 2, kLeastWithAChange = 5;
  auto since = skills.end();
  while (since != skills.begin() && Alike({since - 1, skills.end()})) --since;
  if (skills.end() - since < kLeast) return false;
  if (since == skills.begin() || (since == skills.begin() + 1 && skills.front() < *since)) return true;
  return std::ssize(skills) >= kLeastWithAChange && Alike({skills.begin(), since});
}

// What his next ride may show, best first: one skill while he is steady. Otherwise that of a good, a plain
// and a careless rider, or rather of his own latest ride that was most like theirs. Few begin as good ones,
// and for all others a good opponent is out of reach: he waits for some races. Who has ridden many races, and
// never like one of these, won't in the next one.
std::vector<float> LikelySkills(const std::vector<float>& all) {
  constexpr size_t kRacesBeforeGood = 3;
  const std::vector<float> skills = WithoutSpoiltOne(all);
  if (IsSteady(skills)) return {UsualSkill(all)};
  std::vector<float> likely;
  for (float kind : {Course::kGood, Course::kPlain, Course::kCareless}) {
    const auto own = std::ranges::find(skills.rbegin(), skills.rend(), kind, [](float skill) {
      return std::clamp(std::round(skill), Course::kCareless, Course::kGood);
    });
    if (own != skills.rend()) {
      likely.push_back(*own);
    } else if (all.size() < kRaces && (kind != Course::kGood || all.size() >= kRacesBeforeGood)) {
      likely.push_back(kind);
    }
  }
  return likely;
}

float FieldPower(float usedTo, const Mount& mount) {
  constexpr float kLongestTrail = 50;  // points, about 3 % of a race's time
  constexpr float kUnmatched = 0.08f;  // of his upgrades, for good
  if (mount.lent) return mount.power;
  float trailing = usedTo > 0 ? std::clamp(usedTo, mount.power - kLongestTrail, mount.power) : mount.power;
  return trailing - kUnmatched * mount.upgrades;
}

// Somebody for each of these times, or evenly between them, and a little slower than the player whom he is
// there for.
std::vector<float> WideField(Dice& dice, const std::vector<float>& likely, int count) {
  constexpr double kMostBehind = 0.012;
  std::vector<float> times;
  for (int place = 0; place < count; ++place) {
    const float at =
        static_cast<float>(likely.size() - 1) * static_cast<float>(place) / static_cast<float>(count - 1);
    const auto before = std::min(static_cast<size_t>(at), likely.size() - 2);
    const float time = std::lerp(likely[before], likely[before + 1], at - static_cast<float>(before));
    times.push_back(time * static_cast<float>(1 + kMostBehind * dice.Fraction()));
  }
  return times;
}

}  // namespace

void Form::NoteResult(const Course& course, const Mount& mount, int time) {
  constexpr float kLeastSkill = -1, kMostSkill = 3.5f;
  constexpr float kCatchingUp = 0.25f;  // of what a better bike has gained, each race
  Append(skills, std::clamp(course.Skill(static_cast<float>(time), mount.power), kLeastSkill, kMostSkill),
         kRaces);
  if (mount.lent) return;
  power = power > 0 && power < mount.power ? std::lerp(power, mount.power, kCatchingUp) : mount.power;
}

void Form::NoteLesson(const Course& course, int time) {
  constexpr float kTutorialBike = 300;  // points, whatever his own can do
  learnt =
      std::clamp(course.Skill(static_cast<float>(time), kTutorialBike), Course::kCareless, Course::kGood);
}

void Form::NoteOpponent(const std::string& publicId) {
  constexpr size_t kRemembered = 24;
  Append(met, publicId, kRemembered);
}

float Form::FieldTime(const Course& course, const Mount& mount) const {
  constexpr float kEdgeOfSkill = 0.01f;  // of the time, for each step above a plain rider
  const float skill = UsualSkill(skills, learnt);
  return course.Time(skill, FieldPower(power, mount)) *
         (1 + kEdgeOfSkill * std::max(skill - Course::kPlain, 0.0f));
}

std::vector<float> Form::FieldTimes(Dice& dice, const Course& course, const Mount& mount, int count) const {
  constexpr float kCovered = 1.08f;  // by a close field
  std::vector<float> likely;
  for (float skill : LikelySkills(skills))
    likely.push_back(static_cast<float>(course.Recordable(course.Time(skill, FieldPower(power, mount)))));
  if (count < 2 || likely.back() <= likely.front() * kCovered)
    return CloseField(dice, course, FieldTime(course, mount), count);
  return WideField(dice, likely, count);
}

// The favourite is a little more often ahead of the player's usual ride than behind it; the others follow him
// within sight. All as shares of the time.
std::vector<float> CloseField(Dice& dice, const Course& course, float usual, int count) {
  constexpr double kFavouriteFrom = -0.021, kFavouriteTo = 0.017, kLeastGap = 0.006, kMostGap = 0.024;
  // Somebody at either end of what is recorded still meets a field, not three riders abreast.
  constexpr float kRoomAhead = 0.98f, kRoomBehind = 1.06f;
  usual = static_cast<float>(course.Recordable(usual * kRoomAhead)) / kRoomAhead;
  usual = static_cast<float>(course.Recordable(usual * kRoomBehind)) / kRoomBehind;

  std::vector<float> times;
  double behind = std::lerp(kFavouriteFrom, kFavouriteTo, dice.Fraction());
  for (int place = 0; place < count; ++place) {
    times.push_back(usual * static_cast<float>(1 + behind));
    behind += std::lerp(kLeastGap, kMostGap, dice.Fraction());
  }
  return times;
}

}  // namespace server
