#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// A curve through key frames: cubic Hermite pieces with optional weighted tangents. Outside the keys the end
// values hold; without keys it is 0. As text: "0 0, 0.5 1, 1 0" (time value pairs, straight between), each
// pair optionally followed by in and out tangent.
class Curve {
 public:
  enum WeightMode { None = 0, In = 1, Out = 2, Both = 3 };
  struct Key {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;
    float inWeight = 1.0f / 3, outWeight = 1.0f / 3;
    int weightMode = None;
    bool operator==(const Key&) const = default;
  };

  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  // Straight lines through the points.
  static Curve Linear(std::vector<std::pair<float, float>> points);

  float Evaluate(float time) const;
  const std::vector<Key>& Keys() const { return keys_; }
  bool Empty() const { return keys_.empty(); }
  float Duration() const { return keys_.empty() ? 0 : keys_.back().time; }
  bool operator==(const Curve&) const = default;

 private:
  std::vector<Key> keys_;
};

bool ParseText(std::string_view text, Curve& curve);
std::string PrintText(const Curve& curve);

}  // namespace engine
