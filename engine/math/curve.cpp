/*
 * Builds, evaluates, reads and prints curves made of key frames. Both ways of building end in the
 * sorting constructor, and Evaluate relies on that order for its binary search. ParseText chooses
 * between given tangents and straight lines by how many numbers it finds, and PrintText writes the
 * form with tangents.
 */
#include "engine/math/curve.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace engine {

Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) {
  // Stable, so that keys of equal time keep their order. Two of them make a jump: between other
  // keys, Evaluate takes the later one from exactly that time on.
  std::stable_sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::Linear(std::vector<std::pair<float, float>> points) {
  std::vector<Key> keys;
  for (auto [time, value] : points) keys.push_back({time, value});
  Curve curve(std::move(keys));
  for (size_t i = 0; i + 1 < curve.keys_.size(); ++i) {
    Key &a = curve.keys_[i], &b = curve.keys_[i + 1];
    // Equal tangents at both ends, as steep as the line between, make the cubic piece straight:
    // (0, 0) to (0.5, 1) gives 2. Points at the same time get 0 instead of a division by zero.
    float slope = b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
    a.outTangent = b.inTangent = slope;
  }
  if (!curve.keys_.empty()) {
    curve.keys_.front().inTangent = curve.keys_.front().outTangent;
    curve.keys_.back().outTangent = curve.keys_.back().inTangent;
  }
  return curve;
}

float Curve::Evaluate(float time) const {
  if (keys_.empty()) return 0;
  // Put as a negation so that NaN ends here too, with the first value, and never reaches the
  // search.
  if (!(time > keys_.front().time)) return keys_.front().value;
  if (time >= keys_.back().time) return keys_.back().value;
  // The first key later than `time`. The two returns above make sure that it exists and has a key
  // before it, and that span is greater than 0.
  auto next = std::upper_bound(keys_.begin(), keys_.end(), time,
                               [](float t, const Key& key) { return t < key.time; });
  const Key &a = *(next - 1), &b = *next;
  float span = b.time - a.time;
  if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value;  // a step
  float t = (time - a.time) / span;
  bool weighted = (a.weightMode & Out) || (b.weightMode & In);
  if (!weighted) {
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inTangent;
  }
  // With weights the piece is a Bezier curve in time as well: find its parameter first.
  float out = a.weightMode & Out ? a.outWeight : 1.0f / 3, in = b.weightMode & In ? b.inWeight : 1.0f / 3;
  float x1 = out, x2 = 1 - in;
  auto bezier = [](float p0, float p1, float p2, float p3, float s) {
    float r = 1 - s;
    return r * r * r * p0 + 3 * r * r * s * p1 + 3 * r * s * s * p2 + s * s * s * p3;
  };
  float low = 0, high = 1;
  // Halves the interval 24 times, down to about 6e-8, near the precision of a float. This needs
  // time to rise with the parameter, as it does for weights within 0..1.
  for (int i = 0; i < 24; ++i) {
    float middle = (low + high) / 2;
    (bezier(0, x1, x2, 1, middle) < t ? low : high) = middle;
  }
  return bezier(a.value, a.value + a.outTangent * out * span, b.value - b.inTangent * in * span, b.value,
                (low + high) / 2);
}

// False for a part that has not exactly two or four numbers or has anything but spaces after them;
// `curve` is then untouched. Empty text succeeds and gives an empty curve.
bool ParseText(std::string_view text, Curve& curve) {
  std::vector<Curve::Key> keys;
  bool tangents = false;
  while (!text.empty()) {
    size_t comma = text.find(',');
    std::string part(text.substr(0, comma));
    text = comma == std::string_view::npos ? std::string_view{} : text.substr(comma + 1);
    float numbers[4] = {};
    int count = 0;
    const char* at = part.c_str();
    while (count < 4) {
      char* end;
      float number = std::strtof(at, &end);
      if (end == at) break;
      numbers[count++] = number;
      at = end;
    }
    while (*at == ' ') ++at;
    if (*at || (count != 2 && count != 4)) return false;
    // A single part with four numbers switches the whole curve to given tangents; parts with only
    // two then get flat ones, 0 and 0.
    tangents |= count == 4;
    keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
  }
  if (tangents) {
    curve = Curve(std::move(keys));
  } else {
    std::vector<std::pair<float, float>> points;
    for (const Curve::Key& key : keys) points.push_back({key.time, key.value});
    curve = Curve::Linear(std::move(points));
  }
  return true;
}

std::string PrintText(const Curve& curve) {
  std::string text;
  for (const Curve::Key& key : curve.Keys()) {
    char part[120];
    // %g keeps six significant digits. Weights and their mode are not written.
    std::snprintf(part, sizeof part, "%s%g %g %g %g", text.empty() ? "" : ", ", key.time, key.value,
                  key.inTangent, key.outTangent);
    text += part;
  }
  return text;
}

}  // namespace engine
