/*
 * Applies a list of written changes to a piece of road. Reshape lays the piece out as a spline of
 * its own, gives the lines to Change one by one and converts the result back into a piece. Change
 * splits a line into kind, place and detail, finds the key point or spline parameter for that
 * place and edits the spline directly. Each change therefore works on the road as the earlier ones
 * left it, and their order matters.
 */
#include "game/devtools/trackbuilder/road/track_shaping.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

#include "game/devtools/trackbuilder/trigger_replacer.h"

namespace game {
namespace {

// Key points are every third control point, with handles between them: of 7 control points, 0, 3
// and 6 are keys. On a tie the earlier key wins.
int NearestKey(const TrackRootSpline& spline, float metres) {
  int nearest = 0;
  float least = 1e30f;
  for (int key = 0; key < spline.ControlPointCount(); key += 3) {
    float distance = std::abs(TriggerReplacer::GetTrack_x(spline, spline.GetRelativePoint(key)) - metres);
    if (distance < least) nearest = key, least = distance;
  }
  return nearest;
}

// Halves the range 20 times, which needs GetTrack_x to grow along the spline. The result stays
// just below 1 even for a place past the end.
float ParameterAt(const TrackRootSpline& spline, float metres) {
  float low = 0, high = 1;
  for (int i = 0; i < 20; ++i) {
    float middle = (low + high) / 2;
    (TriggerReplacer::GetTrack_x(spline, middle) < metres ? low : high) = middle;
  }
  return low;
}

std::vector<int> KeysBetween(const TrackRootSpline& spline, float from, float to) {
  std::vector<int> keys;
  // If the key nearest `to` comes before the one nearest `from`, the list stays empty and
  // "straighten" is refused.
  for (int key = NearestKey(spline, from); key <= NearestKey(spline, to); key += 3) keys.push_back(key);
  return keys;
}

}  // namespace

void TrackShaping::Change(TrackRootSpline& spline, const std::string& change) {
  // Always throws, so the code after a call may rely on the condition that was tested.
  auto refuse = [&change](const char* why) { throw std::invalid_argument("\"" + change + "\": " + why); };
  std::istringstream words(change);
  std::string kind, detail;
  float metres = 0;
  if (!(words >> kind >> metres)) refuse("it needs a place in metres");
  // The detail is the whole rest of the line, so a piece's name may contain spaces.
  std::getline(words >> std::ws, detail);
  spline.RecalculateSplineDistance();
  const int key = NearestKey(spline, metres), last = spline.ControlPointCount() - 1;

  if (kind == "split") {
    spline.AddCurve(spline.GetIndex(ParameterAt(spline, metres)));
  } else if (kind == "cut") {
    if (!spline.CutTool(ParameterAt(spline, metres))) refuse("the road can't be cut there");
  } else if (kind == "delete") {
    if (spline.CurveCount() < 2) refuse("nothing would be left");
    spline.DeleteCurve(key);
  } else if (kind == "align") {
    if (detail != "next" && detail != "previous") refuse("towards \"next\" or \"previous\"?");
    spline.AlignTo(key,
                   detail == "next" ? QBSpline::KeyAlignment::NextKey : QBSpline::KeyAlignment::PreviousKey);
  } else if (kind == "reset") {
    spline.ResetTangents(key);
  } else if (kind == "straighten") {
    std::vector<int> keys = KeysBetween(spline, metres, std::strtof(detail.c_str(), nullptr));
    if (keys.size() < 2) refuse("there are no two key points between");
    spline.StraightenPoints(keys);
  } else if (kind == "insert") {
    const TrackRootPrefabs::Prefab* piece = TrackRootPrefabs::Find(detail);
    if (!piece) refuse("the library has no such piece");
    if (key == last) refuse("only before the end");
    TrackRootPrefabs::Insert(key, spline, *piece, TrackRootPrefabs::InsertMethod::Relative, true);
  } else {
    refuse("no such change");
  }
}

TrackRootPrefabs::Prefab TrackShaping::Reshape(const TrackRootPrefabs::Prefab& piece,
                                               const std::vector<std::string>& changes) {
  TrackRootSpline& spline = TrackRootPrefabs::LayAlone(piece, Vec3::Right());
  for (const std::string& change : changes) Change(spline, change);
  std::vector<int> keys;
  // The keys can be counted only now, because the changes add and remove control points.
  for (int key = 0; key < spline.ControlPointCount(); key += 3) keys.push_back(key);
  auto reshaped = TrackRootPrefabs::ConvertSelectionToPrefab(keys, spline, piece.name, piece.author);
  // The spline goes with its object, so nothing may use it after this; the piece has been
  // converted already.
  spline.object().DestroyNow();
  return *reshaped;
}

}  // namespace game
