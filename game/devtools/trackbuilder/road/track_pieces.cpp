/*
 * Cuts stretches of road out of a spline as reusable pieces, lays them into other roads, and keeps
 * them in a JSON library. ConvertSelectionToPrefab stores points relative to the first key and its
 * direction; Insert turns them into the target's frame, mirrored if asked, and hands them to the
 * spline. LayAlone builds a separate road through the same Insert. The library is one static list,
 * sorted after additions, renames and loading, and a flag records whether the file's content is in
 * memory. That flag decides whether StorePrefab loads first and whether SavePrefabsFile may
 * overwrite.
 */
#include "game/devtools/trackbuilder/road/track_pieces.h"

#include <strings.h>

#include <algorithm>
#include <stdexcept>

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
  // Reads depth at the time of the call, so depth must change before a line is begun.
  // {"a":1,"b":2} becomes four lines, the middle two indented by one space.
  auto newLine = [&] { text += "\n" + std::string(static_cast<size_t>(depth), ' '); };
  for (size_t i = 0; i < json.size(); ++i) {
    char c = json[i];
    // Brackets and commas inside a string are text and must not break the line; a quote after a
    // backslash doesn't end the string.
    if (c == '"' && (i == 0 || json[i - 1] != '\\')) quoted = !quoted;
    if (!quoted && (c == '}' || c == ']')) {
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

// As in a dictionary: capitals only decide between words that are otherwise the same.
int CompareAsRead(const std::string& a, const std::string& b) {
  int order = strcasecmp(a.c_str(), b.c_str());
  // The operands are swapped so that small letters come first: "abc" stands before "Abc", although
  // plain byte order has it the other way round. The result is 0 only for identical strings.
  return order != 0 ? order : b.compare(a);
}

void RequirePieces(const TrackRootPrefabs::PrefabsList& list) {
  if (list.prefabs.empty()) throw std::invalid_argument("Prefabs list is null or empty");
}

// Only the compass direction counts, so the rotation never tilts. The direction needs a level
// part, or there is nothing to normalise.
Quat Heading(Vec3 direction) { return Quat::Look(Vec3{direction.x, 0, direction.z}.Normalized()); }

std::filesystem::path LibraryFile() {
  return Resources::Root() / "levels" / TrackRootPrefabs::PREFAB_FILE_NAME;
}

}  // namespace

std::optional<TrackRootPrefabs::Prefab> TrackRootPrefabs::ConvertSelectionToPrefab(
    std::vector<int> selection, const TrackRootSpline& spline, std::string name, std::string author) {
  if (selection.size() < 2) {
    Log::Warning(kTag, "Less than (2) nodes in selection. Can't convert to prefab");
    return std::nullopt;
  }
  // The order in which keys were selected doesn't matter; the lowest index becomes the origin and
  // gives the frame.
  std::sort(selection.begin(), selection.end());
  auto directionAt = [&](int key) { return Quat::Look(spline.GetDirection(spline.GetRelativePoint(key))); };
  Prefab piece{std::move(name), std::move(author), directionAt(selection.front()), {}, {}, {}};
  // The exit is stored relative to the entry and with an extra quarter turn about the vertical.
  // GetExitDirection has to allow for that turn when it mirrors.
  piece.exitDirection = piece.forward.Inverse() * directionAt(selection.back()) * Quat::Euler(0, -90, 0);
  // Names here and values in the nodes are matched by position alone, so both loops must run over
  // the channels in the same order.
  piece.metadataChannels.emplace();
  for (const QBSpline::MetadataChannel& channel : spline.metadataChannels)
    piece.metadataChannels->push_back(channel.name);

  Vec3 origin = spline.GetTransformedControlPoint(selection.front());
  auto local = [&](int index) {
    // The first key of an open end has no left neighbour: index -1 becomes 0, and the tangent
    // falls on the key itself. The last key's right tangent is handled likewise.
    index = std::clamp(index, 0, spline.ControlPointCount() - 1);
    return piece.forward.Inverse() * (spline.GetTransformedControlPoint(index) - origin);
  };
  for (int key : selection) {
    Prefab::Node node{local(key - 1), local(key), local(key + 1), spline.GetControlPointMode(key), {}};
    node.metadataValues.emplace();
    // Keys are every third control point and channels hold one value a key, so key 6 reads data
    // point 2.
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

std::vector<Vec3> TrackRootPrefabs::GetTransformedPoints(int index, const QBSpline& spline,
                                                         const Prefab& piece, InsertMethod method,
                                                         bool retainSlope) {
  Quat frame = GetForwardDirection(piece, index, spline, method);
  std::vector<Vec3> points;
  for (const Prefab::Node& node : piece.nodes)
    for (Vec3 point : {node.leftTangent, node.key, node.rightTangent}) {
      // Mirroring has to come before the turn, while x still means across the piece.
      if (Mirrored(method)) point.x = -point.x;
      Vec3 turned = frame * point;
      // Takes the height from the piece and leaves out the road's slope. On a road climbing 30
      // degrees, the point (0, 0, 10) would rise by 5; with this it stays at 0, and its level
      // distance is 8.66 either way.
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
  // Because of the stored quarter turn, way points across the exit, so mirroring keeps x and
  // negates y and z. If yaw counts towards x, an exit 30 degrees to the right is stored as -60,
  // with way (-0.87, 0, 0.5); negating z gives -120, which is 30 degrees to the left.
  if (Mirrored(method) && !straight) exit = Quat::Look({way.x, -way.y, -way.z});
  return GetForwardDirection(piece, index, spline, method) * exit;
}

void TrackRootPrefabs::Insert(int index, TrackRootSpline& spline, const Prefab& piece, InsertMethod method,
                              bool retainSlope) {
  if (index % 3 != 0) {
    Log::Warning(kTag, "Selected point is not key point");
    return;
  }
  std::vector<BezierControlPointMode> modes;
  std::vector<std::pair<std::string, std::vector<float>>> values;
  for (const std::string& channel : piece.metadataChannels.value_or(std::vector<std::string>{}))
    values.push_back({channel, {}});
  for (const Prefab::Node& node : piece.nodes) {
    modes.push_back(node.controlMode);
    // A node without values, or with fewer than there are channels, adds nothing to the remaining
    // lists.
    for (size_t c = 0; node.metadataValues && c < std::min(values.size(), node.metadataValues->size()); ++c)
      values[c].second.push_back((*node.metadataValues)[c]);
  }
  for (auto& [channel, list] : values)  // a mirrored turn is banked the other way
    if (Mirrored(method) && channel == EditorConstants::CHANNEL_NAME_TILT)
      for (float& tilt : list) tilt = -tilt;
  // The points and the exit are both worked out from the spline's direction at index before
  // InsertPrefab changes the spline.
  spline.InsertPrefab(index, GetTransformedPoints(index, spline, piece, method, retainSlope),
                      GetExitDirection(piece, index, spline, method), values, modes);
}

// Climbing as it did where it was cut out: turned towards the new road's slope, all of it would tilt.
TrackRootSpline& TrackRootPrefabs::LayAlone(const Prefab& piece, Vec3 direction, bool mirrored) {
  auto& road = Object::Make("Piece").Add<TrackRootSpline>();
  const Vec3 ownDirection = piece.forward * Vec3::Forward();
  road.CreateInitial(ownDirection, 1);
  // Channels that the new road lacks start with two zeros, one for each key of its single curve.
  for (const std::string& channel : piece.metadataChannels.value_or(std::vector<std::string>{}))
    if (!road.GetMetadataChannel(channel)) road.metadataChannels.push_back({channel, {}, {0, 0}});
  // Absolute, because the piece's own frame is wanted here; the turn to the requested direction
  // follows below.
  Insert(3, road, piece, mirrored ? InsertMethod::AbsoluteMirrored : InsertMethod::Absolute, false);
  road.DeleteCurve(0);  // the metre that the piece was laid behind
  // The turn below goes around the origin, so the first point must be there before it, or the
  // whole road would swing away.
  road.Translate(-road.GetControlPoint(0));
  const Quat turn = Heading(direction) * Heading(ownDirection).Inverse();
  for (Vec3& point : road.points) point = turn * point;
  return road;
}

std::string TrackRootPrefabs::Prefab::Node::ToString() const {
  return "Key " + PrintText(key) + ", Left " + PrintText(leftTangent) + ", Right " + PrintText(rightTangent) +
         ", ControlMode (" + TextOf(TypeOf<BezierControlPointMode>(), &controlMode) +
         ") Metadata Channel Count (" + (metadataValues ? std::to_string(metadataValues->size()) : "none") +
         ")";
}

int TrackRootPrefabs::Prefab::Comparer::Compare(const Prefab& a, const Prefab& b) {
  return a.author == b.author ? CompareAsRead(a.name, b.name) : CompareAsRead(a.author, b.author);
}

void TrackRootPrefabs::PrefabsList::Sort() {
  RequirePieces(*this);
  // Stable, so pieces with the same author and name keep their order.
  std::ranges::stable_sort(
      prefabs, [](const Prefab& a, const Prefab& b) { return Prefab::Comparer::Compare(a, b) < 0; });
}

// The first match in sorted order. The pointer leads into the list and is good only until the
// library changes.
const TrackRootPrefabs::Prefab* TrackRootPrefabs::Find(std::string_view name, std::string_view author) {
  for (const Prefab& piece : prefabsList_.prefabs)
    if (piece.name == name && (author.empty() || piece.author == author)) return &piece;
  return nullptr;
}

bool TrackRootPrefabs::PrefabExists(std::string_view name, std::string_view author) {
  const Prefab* found = Find(name, author);
  // Find takes an empty author as any author, so the author is compared again. Pieces with an
  // empty author sort first, so Find meets one of them before a namesake by somebody else.
  return found && found->author == author;
}

void TrackRootPrefabs::StorePrefab(Prefab piece) {
  // Loading replaces the whole list, so it must come before the new piece is added, or the piece
  // would be lost.
  if (!prefabsFileOpened_ && PrefabsFileExists()) LoadPrefabsFile();
  prefabsList_.prefabs.push_back(std::move(piece));
  prefabsList_.Sort();
}

void TrackRootPrefabs::DeletePrefab(const Prefab& piece) {
  std::vector<Prefab>& stored = prefabsList_.prefabs;
  // Compared by address, not by content: a copy of a stored piece is not found, and of two equal
  // pieces the right one goes.
  auto found = std::ranges::find_if(stored, [&](const Prefab& other) { return &other == &piece; });
  if (found != stored.end()) stored.erase(found);
  prefabsList_.Sort();
}

void TrackRootPrefabs::RenamePrefab(const Prefab& piece, std::string newName) {
  RequirePieces(prefabsList_);
  for (Prefab& stored : prefabsList_.prefabs)
    if (&stored == &piece) {
      stored.name = std::move(newName);
      // Sorting moves the pieces, so the caller's reference may name another piece afterwards.
      return prefabsList_.Sort();
    }
  Log::Warning(kTag, "Didn't find existing prefab (" + piece.name + ") to be renamed to (" + newName + ")");
}

std::string TrackRootPrefabs::Serialize() {
  RequirePieces(prefabsList_);
  return Indented(ToJson(prefabsList_)) + "\n";
}

void TrackRootPrefabs::Deserialize(std::string_view json) {
  // Read into a list of its own, so that a failure leaves the library as it was.
  PrefabsList read;
  if (!FromJson(json, read) || read.prefabs.empty())
    throw std::runtime_error("Failed to deserialize prefabs list");
  prefabsList_ = std::move(read);
  prefabsList_.Sort();
  Log::Info(kTag, "Loaded prefabs file with (" + std::to_string(prefabsList_.prefabs.size()) + ") entries");
}

bool TrackRootPrefabs::PrefabsFileExists() { return std::filesystem::exists(LibraryFile()); }

void TrackRootPrefabs::LoadPrefabsFile() {
  prefabsFileOpened_ = false;
  if (!PrefabsFileExists()) return Log::Info(kTag, "Prefabs file does not exist");
  try {
    Deserialize(ReadFile(LibraryFile()).value_or(""));
    // Reached only when Deserialize didn't throw; after a failure the flag stays false and
    // SavePrefabsFile refuses to replace the file.
    prefabsFileOpened_ = true;
  } catch (const std::runtime_error& error) {
    Log::Error(kTag, error.what() + (": " + LibraryFile().string()));
  }
}

bool TrackRootPrefabs::SavePrefabsFile() {
  // The order of the tests matters. Writing is the last one and happens only if the others found
  // nothing, and Serialize would throw on an empty library.
  const char* trouble = PrefabsFileExists() && !prefabsFileOpened_     ? "it wasn't read and would be lost"
                        : prefabsList_.prefabs.empty()                 ? "there are no pieces"
                        : !WriteFileSafely(LibraryFile(), Serialize()) ? "it can't be written"
                                                                       : nullptr;
  if (trouble) Log::Warning(kTag, LibraryFile().string() + " stays as it is: " + trouble);
  // File and memory now agree, so later saves may overwrite it and StorePrefab needn't load it.
  if (!trouble) prefabsFileOpened_ = true;
  return !trouble;
}

}  // namespace game
