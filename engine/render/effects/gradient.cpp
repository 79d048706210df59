/*
 * Blends a colour between neighbouring keys, and converts the keys from and to text. Evaluate
 * needs them in rising order, which ParseText checks.
 */
#include "engine/render/effects/gradient.h"

#include <sstream>

#include "engine/core/type.h"

namespace engine {

Color Gradient::Evaluate(float place) const {
  if (keys.size() < 2) return keys.empty() ? Color{} : keys.front().color;
  // Ends at the first key not before `place`, or at the last. With keys at 0, 0.3 and 1, a place
  // of 0.5 is blended between the last two.
  size_t next = 1;
  while (next + 1 < keys.size() && keys[next].place < place) ++next;
  const Key &from = keys[next - 1], &to = keys[next];
  return Lerp(from.color, to.color, InverseLerp(from.place, to.place, place));
}

bool ParseText(std::string_view text, Gradient& gradient) {
  gradient.keys.clear();
  std::istringstream all{std::string(text)};
  for (std::string entry; std::getline(all, entry, ',');) {
    std::istringstream words(entry);
    Gradient::Key key;
    std::string color;
    // After a failure the gradient holds the entries read so far, not its former keys.
    if (!(words >> key.place >> color) || !ParseText(color, key.color)) return false;
    if (!gradient.keys.empty() && key.place < gradient.keys.back().place) return false;
    gradient.keys.push_back(key);
  }
  return true;
}

std::string PrintText(const Gradient& gradient) {
  std::ostringstream text;
  for (const Gradient::Key& key : gradient.keys)
    text << (&key == gradient.keys.data() ? "" : ", ") << key.place << ' ' << PrintText(key.color);
  return text.str();
}

}  // namespace engine
