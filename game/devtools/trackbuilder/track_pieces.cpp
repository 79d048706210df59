/*
 * Cuts stretches out of a spline as pieces that can be laid into a track elsewhere, and keeps them
 * in one library that is saved as JSON. A piece holds its points relative to its first key and the
 * direction there; on insertion, the same points are turned into the frame that the insert method
 * picks. The library is shared static state, sorted by author and name, and changes to it stay in
 * memory until SavePrefabsFile. LoadPrefabsFile decides whether saving is allowed, so it has to
 * run before the first save.
 */
#include "game/devtools/trackbuilder/track_pieces.h"

#include <algorithm>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace game {
namespace {

constexpr const char* kTag = "TrackRootPrefabs";

bool Mirrored(TrackRootPrefabs::InsertMethod method) {
  return method == TrackRootPrefabs::InsertMethod::RelativeMirrored ||
         method == TrackRootPrefabs::InsertMethod::AbsoluteMirrored;
}

// The same JSON over several lines, so that changes to the library can be read in the history.
std::string Indented(std::string_view json) {
  std::string text;
  int depth = 0;
  bool quoted = false;
  auto newLine = [&] { text += "\n" + std::string(static_cast<size_t>(depth), ' '); };
  for (size_t i = 0; i < json.size(); ++i) {
    char c = json[i];
    if (c == '"' && (i == 0 || json[i - 1] != '\\')) quoted = !quoted;
    if (!quoted && (c == '}' || c == ']')) {
      // Stepping back before the line break puts a closing bracket level with the line that opened
      // it.
      --depth;
      newLine();
    }
    text += c;
    if (quoted) continue;
    if (c == '{' || c == '[') ++depth;
    if (c == '{' || c == '[' || c == ',') newLine();
  }
  return text;
}

std::filesystem::path LibraryFile() {
  return Resources::Root() / "levels" / TrackRootPrefabs::PREFAB_FILE_NAME;
}

}  // namespace

// Expects indices of key points, which are multiples of three: the neighbours on both sides are
// taken as tangents, and key / 3 picks the metadata. Keys left out of the selection are skipped,
// and their neighbours become adjacent nodes.
std::optional<TrackRootPrefabs::Prefab> TrackRootPrefabs::ConvertSelectionToPrefab(
    std::vector<int> selection, const TrackRootSpline& spline, std::string name, std::string author) {
  if (selection.size() < 2) {
    Log::Warning(kTag, "Less than (2) nodes in selection. Can't convert to prefab");
    return std::nullopt;
  }
  std::sort(selection.begin(), selection.end());
  auto directionAt = [&](int key) { return Quat::Look(spline.GetDirection(spline.GetRelativePoint(key))); };
  Prefab piece{std::move(name), std::move(author), directionAt(selection.front()), {}, {}, {}};
  // Relative to the entrance, so that GetExitDirection can put any frame in front. With Absolute
  // that frame is `forward` itself, which cancels the inverse.
  piece.exitDirection = piece.forward.Inverse() * directionAt(selection.back()) * Quat::Euler(0, -90, 0);
  piece.metadataChannels.emplace();
  for (const QBSpline::MetadataChannel& channel : spline.metadataChannels)
    piece.metadataChannels->push_back(channel.name);

  Vec3 origin = spline.GetTransformedControlPoint(selection.front());
  auto local = [&](int index) {
    // The ends of the spline lack an outer tangent. Key 0 asks for point -1 and gets point 0, so
    // its left tangent falls onto the key.
    index = std::clamp(index, 0, spline.ControlPointCount() - 1);
    return piece.forward.Inverse() * (spline.GetTransformedControlPoint(index) - origin);
  };
  for (int key : selection) {
    Prefab::Node node{local(key - 1), local(key), local(key + 1), spline.GetControlPointMode(key), {}};
    node.metadataValues.emplace();
    for (const QBSpline::MetadataChannel& channel : spline.metadataChannels)
      node.metadataValues->push_back(channel.dataPoints[static_cast<size_t>(key / 3)]);
    piece.nodes.push_back(std::move(node));
  }
  return piece;
}

Quat TrackRootPrefabs::GetForwardDirection(const Prefab& piece, int index, const QBSpline& spline,
                                           InsertMethod method) {
  if (method == InsertMethod::Absolute || method == InsertMethod::AbsoluteMirrored) return piece.forward;
  return Quat::Look(spline.GetDirection(spline.GetRelativePoint(index)));
}

// Gives three offsets per node, in track order, measured from the piece's first key; no position
// is added here.
std::vector<Vec3> TrackRootPrefabs::GetTransformedPoints(int index, const QBSpline& spline,
                                                         const Prefab& piece, InsertMethod method,
                                                         bool retainSlope) {
  Quat frame = GetForwardDirection(piece, index, spline, method);
  std::vector<Vec3> points;
  for (const Prefab::Node& node : piece.nodes)
    for (Vec3 point : {node.leftTangent, node.key, node.rightTangent}) {
      // Has to happen before the turn, while x still means sideways to the piece.
      if (Mirrored(method)) point.x = -point.x;
      Vec3 turned = frame * point;
      // Only the height is put back. In a frame that climbs at 30 degrees, a point 10 ahead would
      // rise by 5; here it stays at 0, but still lies only 8.66 ahead.
      if (retainSlope) turned.y = point.y;
      points.push_back(turned);
    }
  return points;
}

Quat TrackRootPrefabs::GetExitDirection(const Prefab& piece, int index, const QBSpline& spline,
                                        InsertMethod method) {
  Quat exit = piece.exitDirection;
  Vec3 way = exit * Vec3::Forward();
  bool straight = Distance(way, Vec3::Forward()) < 1e-4f;
  // The stored exit includes a quarter turn, so `way` points sideways to the travel and a bend
  // shows in its z, not its x: 30 degrees give a z of 0.5 in size, and the opposite sign bends the
  // other way. An exit facing straight forward is left out, as it would be turned round to (0, 0,
  // -1).
  if (Mirrored(method) && !straight) exit = Quat::Look({way.x, -way.y, -way.z});
  return GetForwardDirection(piece, index, spline, method) * exit;
}

void TrackRootPrefabs::Insert(int index, EditableTrackSpline& spline, const Prefab& piece,
                              InsertMethod method, bool retainSlope) {
  if (index % 3 != 0) {
    Log::Warning(kTag, "Selected point is not key point");
    return;
  }
  std::vector<BezierControlPointMode> modes;
  std::vector<std::pair<std::string, std::vector<float>>> values;
  for (const std::string& channel : piece.metadataChannels.value_or(std::vector<std::string>{}))
    values.push_back({channel, {}});
  // Regroups the metadata from one list per node to one list per channel. The smaller count limits
  // the loop, so a node with fewer values than there are channels is not read past its end.
  for (const Prefab::Node& node : piece.nodes) {
    modes.push_back(node.controlMode);
    for (size_t c = 0; node.metadataValues && c < std::min(values.size(), node.metadataValues->size()); ++c)
      values[c].second.push_back((*node.metadataValues)[c]);
  }
  spline.InsertPrefab(index, GetTransformedPoints(index, spline, piece, method, retainSlope),
                      GetExitDirection(piece, index, spline, method), values, modes);
}

void TrackRootPrefabs::PrefabsList::Sort() {
  std::stable_sort(prefabs.begin(), prefabs.end(), [](const Prefab& a, const Prefab& b) {
    return std::tie(a.author, a.name) < std::tie(b.author, b.name);
  });
}

// An empty author matches anyone, and the sort order then decides who comes first. The pointer
// leads into the library's vector, so don't keep it across a store, delete, rename or load.
const TrackRootPrefabs::Prefab* TrackRootPrefabs::Find(std::string_view name, std::string_view author) {
  for (const Prefab& piece : library_.prefabs)
    if (piece.name == name && (author.empty() || piece.author == author)) return &piece;
  return nullptr;
}

bool TrackRootPrefabs::PrefabExists(std::string_view name, std::string_view author) {
  const Prefab* found = Find(name, author);
  return found && found->author == author;
}

void TrackRootPrefabs::StorePrefab(Prefab piece) {
  // Keeps name and author unique together: storing a piece again replaces the old one.
  DeletePrefab(piece.name, piece.author);
  library_.prefabs.push_back(std::move(piece));
  library_.Sort();
}

bool TrackRootPrefabs::DeletePrefab(std::string_view name, std::string_view author) {
  return std::erase_if(library_.prefabs,
                       [&](const Prefab& piece) { return piece.name == name && piece.author == author; }) > 0;
}

bool TrackRootPrefabs::RenamePrefab(std::string_view name, std::string_view author, std::string newName) {
  for (Prefab& piece : library_.prefabs)
    if (piece.name == name && piece.author == author) {
      piece.name = std::move(newName);
      // Sorting moves the elements that this loop walks over, so it must return right after.
      library_.Sort();
      return true;
    }
  Log::Warning(kTag,
               "Didn't find existing prefab (" + std::string(name) + ") to be renamed to (" + newName + ")");
  return false;
}

std::string TrackRootPrefabs::Serialize() { return Indented(ToJson(library_)) + "\n"; }

bool TrackRootPrefabs::Deserialize(std::string_view json) {
  // Read into a list of its own, so that a failure leaves the current library untouched.
  PrefabsList read;
  std::string error;
  if (!FromJson(json, read, &error)) {
    Log::Error(kTag, "Failed to deserialize prefabs list: " + error);
    return false;
  }
  library_ = std::move(read);
  library_.Sort();
  return true;
}

bool TrackRootPrefabs::LoadPrefabsFile() {
  std::optional<std::string> text = ReadFile(LibraryFile());
  // A missing file isn't damage: the result is false, but saving stays possible and can create it.
  // Only text that fails to parse blocks SavePrefabsFile, which would otherwise overwrite it with
  // whatever is in memory.
  damaged_ = text && !Deserialize(*text);
  return text && !damaged_;
}

bool TrackRootPrefabs::SavePrefabsFile() {
  if (damaged_) {
    Log::Error(kTag, "The library on disk can't be read and stays as it is: " + LibraryFile().string());
    return false;
  }
  return WriteFileSafely(LibraryFile(), Serialize());
}

}  // namespace game
