/*
 * Reads a star catalogue from CSV and turns its columns into directions and colours. Load parses
 * each row and keeps the range of magnitudes beside the stars. The catalogue's notation isn't what
 * from_chars expects, so letters are swapped or removed first; a cell that still doesn't start
 * with a number counts as 0.
 */
#include "game/data/shipped/stars_database.h"

#include <algorithm>
#include <charconv>

#include "engine/math/numbers.h"
#include "game/data/text.h"

namespace game {

namespace {

// `changes` pairs letters with what replaces them; a space there removes the letter.
float ReadNumber(std::string text, std::string_view changes) {
  for (char& letter : text)
    for (size_t i = 0; i + 1 < changes.size(); i += 2)
      if (letter == changes[i]) {
        letter = changes[i + 1];
        // With ".  ." a dot becomes a space; without this break the second pair would turn it
        // straight back into a dot.
        break;
      }
  std::erase_if(text, [](char letter) { return std::isspace(static_cast<unsigned char>(letter)); });
  float value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

float SpectrumOf(std::string_view type) {
  if (type.empty()) return 0.5f;
  switch (std::toupper(static_cast<unsigned char>(type[0]))) {
    case 'O':
      return 1;
    case 'B':
      return 0.8f;
    case 'A':
      return 0.7f;
    case 'G':
      return 0.4f;
    case 'K':
      return 0.2f;
    case 'M':
      return 0;
    default:
      return 0.5f;
  }
}

}  // namespace

void StarEntry::Parse(const CsvRow& line, const CsvTable& defaults) {
  auto cell = [&](size_t column) { return defaults.Cell(line, column); };
  id = cell(0);
  // "14 15.2" becomes "14.152": fourteen hours and 15.2 minutes.
  rightAscension = ReadNumber(cell(1), ".  .");
  // The plus has to go, as from_chars accepts no sign but a minus.
  declination = ReadNumber(cell(2), " .+ ");
  magnitude = ReadNumber(cell(3), "v ,.");
  spectralClass = SpectrumOf(cell(4));
  constellation = cell(5);
}

Quat StarEntry::Quaternion() const {
  // The fraction holds minutes, so 14.15 gives 14 + 0.15 / 0.6 = 14.25 hours. At 15 degrees an
  // hour that is a turn of -213.75.
  float whole = std::floor(rightAscension);
  float hours = whole + (rightAscension - whole) / 0.6f;
  return Quat::AngleAxis(hours * -15, Vec3::Up()) * Quat::AngleAxis(-declination, Vec3::Right());
}

Color StarEntry::SpectrumAt(float place) {
  struct Key {
    float at;
    Color color;
  };
  static constexpr Key keys[] = {
      {0, {1, 0.694903f, 0.431048f, 1}},    {0.2f, {1, 0.853068f, 0.735035f, 1}},
      {0.4f, {1, 0.931345f, 0.871551f, 1}}, {0.5f, {0.951420f, 0.949558f, 1, 1}},
      {0.7f, {0.821897f, 0.873961f, 1, 1}}, {0.8f, {0.710007f, 0.804382f, 1, 1}},
      {1, {0.642741f, 0.760251f, 1, 1}},
  };
  // Starts at 1 and stops at the last key, so next - 1 and next are both valid whatever the place.
  // 0.45 ends halfway between the keys at 0.4 and 0.5.
  size_t next = 1;
  while (next + 1 < std::size(keys) && keys[next].at < place) ++next;
  return Lerp(keys[next - 1].color, keys[next].color, InverseLerp(keys[next - 1].at, keys[next].at, place));
}

void StarsDatabase::Load(std::string_view text) {
  stars_.clear();
  // Without rows the range stays upside down, the minimum above the maximum.
  minMagnitude_ = 1e30f;
  maxMagnitude_ = -1e30f;
  CsvTable table(text);
  for (const CsvRow& row : table.rows()) {
    stars_.emplace_back().Parse(row, table);
    minMagnitude_ = std::min(minMagnitude_, stars_.back().magnitude);
    maxMagnitude_ = std::max(maxMagnitude_, stars_.back().magnitude);
  }
}

// The pointers lead into stars_ and hold until the next Load.
std::vector<const StarEntry*> StarsDatabase::GetConstellation(std::string_view name) const {
  std::vector<const StarEntry*> found;
  for (const StarEntry& star : stars_)
    if (EqualIgnoringCase(star.constellation, name)) found.push_back(&star);
  return found;
}

}  // namespace game
