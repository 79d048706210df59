#include "game/presentation/weather/stars.h"

#include <algorithm>
#include <charconv>
#include <ctime>

#include "engine/core/layers.h"
#include "engine/core/resources.h"
#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "game/presentation/weather/weather.h"

namespace game {
COMPONENT(Stars);

namespace {

// Rows of cells separated by commas, which quotes may hold too.
std::vector<std::vector<std::string>> ReadTable(std::string_view text) {
  std::vector<std::vector<std::string>> rows(1, {""});
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    char letter = text[i];
    std::string& cell = rows.back().back();
    if (letter == '"') {
      if (quoted && i + 1 < text.size() && text[i + 1] == '"')
        cell += text[++i];
      else
        quoted = !quoted;
    } else if (letter == ',' && !quoted) {
      rows.back().emplace_back();
    } else if (letter == '\n') {
      rows.push_back({""});
      quoted = false;
    } else if (letter != '\r') {
      cell += letter;
    }
  }
  return rows;
}

// `changes` pairs letters with what replaces them; a space there removes the letter.
float Number(std::string text, std::string_view changes) {
  for (char& letter : text)
    for (size_t i = 0; i + 1 < changes.size(); i += 2)
      if (letter == changes[i]) {
        letter = changes[i + 1];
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

void StarEntry::Parse(const std::vector<std::string>& line, const std::vector<std::string>& defaults) {
  auto cell = [&](size_t column) {
    bool blank = column >= line.size() || line[column].find_first_not_of(" \t") == std::string::npos;
    return blank ? (column < defaults.size() ? defaults[column] : "") : line[column];
  };
  id = cell(0);
  rightAscension = Number(cell(1), ".  .");
  declination = Number(cell(2), " .+ ");
  magnitude = Number(cell(3), "v ,.");
  spectralClass = SpectrumOf(cell(4));
  constellation = cell(5);
}

Quat StarEntry::Quaternion() const {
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
  size_t next = 1;
  while (next + 1 < std::size(keys) && keys[next].at < place) ++next;
  return Lerp(keys[next - 1].color, keys[next].color, InverseLerp(keys[next - 1].at, keys[next].at, place));
}

const StarsDatabase& StarsDatabase::Get() {
  static const StarsDatabase database = [] {
    StarsDatabase loaded;
    loaded.Load(Resources::ReadText(kPath).value_or(""));
    return loaded;
  }();
  return database;
}

void StarsDatabase::Load(std::string_view text) {
  constexpr size_t kColumns = 6;
  stars_.clear();
  minMagnitude_ = 1e30f;
  maxMagnitude_ = -1e30f;
  std::vector<std::vector<std::string>> rows = ReadTable(text);
  auto defaults =
      std::find_if(rows.begin(), rows.end(), [](const auto& row) { return row[0] == "DEFAULTS"; });
  if (defaults == rows.end() || defaults->size() < kColumns) return;
  for (auto row = rows.begin() + 1; row != rows.end(); ++row) {
    bool empty = std::all_of(row->begin(), row->end(), [](const std::string& cell) { return cell.empty(); });
    if (empty || row == defaults) continue;
    stars_.emplace_back().Parse(*row, *defaults);
    minMagnitude_ = std::min(minMagnitude_, stars_.back().magnitude);
    maxMagnitude_ = std::max(maxMagnitude_, stars_.back().magnitude);
  }
}

std::vector<const StarEntry*> StarsDatabase::GetConstellation(std::string_view name) const {
  auto same = [](char a, char b) {
    return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
  };
  std::vector<const StarEntry*> found;
  for (const StarEntry& star : stars_)
    if (std::equal(star.constellation.begin(), star.constellation.end(), name.begin(), name.end(), same))
      found.push_back(&star);
  return found;
}

Quat Stars::Zenith() const {
  Quat turn = Quat::AngleAxis(viewLongitude, Vec3::Up());
  return viewLatitude < 0 ? turn * Quat::AngleAxis(-90 - viewLatitude, Vec3::Right()) : turn;
}

int Stars::BucketOf(float brightness, int count) {
  return std::clamp(RoundToInt(brightness * static_cast<float>(count)), 0, count - 1);
}

void Stars::CreateStars() {
  const StarsDatabase& catalogue = StarsDatabase::Get();
  Object* dome = Weather::SkyDome();
  if (!dome || catalogue.Stars().empty() || starMaterials.empty()) return;
  std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  float hour = static_cast<float>(local.tm_hour) + static_cast<float>(local.tm_min) / 60;

  Object& container = Object::Make("StarsContainer", dome);
  container.SetLocalScale({1, 1, 1});
  container.SetRotation(Zenith() * Quat::AngleAxis(hour * 15 + 90, Vec3::Up()));

  int count = static_cast<int>(starMaterials.size());
  std::vector<std::shared_ptr<Mesh>> meshes(starMaterials.size());
  float range = std::max(catalogue.MaxMagnitude() - catalogue.MinMagnitude(), 0.001f);
  for (const StarEntry& star : catalogue.Stars()) {
    float bright = 1 - Clamp01((star.magnitude - catalogue.MinMagnitude()) / range);
    float factor = std::max(Lerp(minBrightness, maxBrightness, brightnessCurve.Evaluate(bright)), 0.0f);
    Color color = StarEntry::SpectrumAt(Clamp01(star.spectralClass + Random::Range(-0.1f, 0.1f)));
    color = {color.r * factor, color.g * factor, color.b * factor, factor};
    std::shared_ptr<Mesh>& mesh = meshes[static_cast<size_t>(BucketOf(bright, count))];
    if (!mesh) mesh = std::make_shared<Mesh>();

    Vec3 direction = star.Quaternion() * Vec3::Forward();
    Quat facing = Quat::Look(-direction);
    auto first = static_cast<uint32_t>(mesh->positions.size());
    for (Vec2 corner : {Vec2{0, 1}, {1, 1}, {1, 0}, {0, 0}}) {
      Vec3 offset{(corner.x - 0.5f) * starSize, (0.5f - corner.y) * starSize, 0};
      mesh->positions.push_back(direction * starsDistance + facing * offset);
      mesh->normals.push_back(-direction);
      mesh->uv.push_back(corner);
      mesh->colors.push_back(color);
    }
    mesh->AddTriangle(first, first + 3, first + 1);
    mesh->AddTriangle(first + 3, first + 2, first + 1);
  }
  for (size_t i = 0; i < meshes.size(); ++i) {
    if (!meshes[i]) continue;
    meshes[i]->name = "Stars(" + std::to_string(i + 1) + ")";
    meshes[i]->Changed();
    Object& holder = Object::Make(meshes[i]->name, &container);
    holder.SetLayer(Layers::Add("Sky"));
    auto& renderer = holder.Add<MeshRenderer>();
    renderer.mesh = meshes[i];
    renderer.materials = {starMaterials[i]};
    renderer.shadows = ShadowCasting::Off;
    renderer.receiveShadows = false;
  }
}

}  // namespace game
