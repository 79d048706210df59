/*
 * Makes the cross-sections from which the track's meshes are built, each with three road vertices
 * and a strip of land to either side. CreateKeySlice cuts one at a key point from the authored
 * side splines, and Tween fills the stretch between two of them by pairing and blending their land
 * vertices. The later passes, CalculateRoadUV and CalculateErosion, work on a finished list of
 * slices. Land strips start at the road's edge: road vertex 0 borders the foreground and vertex 2
 * the background. Settings come from the shared meshGeneratorInstance, which must be set before
 * these functions run, and failed pairings gather in the shared list of rejections.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/math/numbers.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"

namespace game {
namespace {

using Internals = MeshGeneratorInternals;
using Slice = Internals::GeneratedTerrainSlice;
using Strip = Internals::Strip;

constexpr float kClosestPoints = 0.1f;  // metres; nearer ones are one point
constexpr float kErosionFadeIn = 2;     // metres from the road's edge

const TrackProperties& Settings() { return *Internals::meshGeneratorInstance->Properties(); }

void Warn(const std::string& text) { TrackMeshGenerator::LogVerbose(text, LogLevel::Warning); }

std::string Count(size_t count) { return "(" + std::to_string(count) + ")"; }

// Needs ascending values. In {0, 2, 5} the value 3 finds index 1, because 2 is nearer than 5, and
// a tie such as 3.5 also goes to the lower one. Values past the end get the last index, and an
// empty list gives -1.
int NearestValue(const std::vector<float>& sorted, float value) {
  auto above = std::lower_bound(sorted.begin(), sorted.end(), value);
  if (above == sorted.end()) return static_cast<int>(sorted.size()) - 1;
  if (above != sorted.begin() && value - *(above - 1) <= *above - value) --above;
  return static_cast<int>(above - sorted.begin());
}

// The road is a straight line across the direction of travel, turned about that direction by the
// tilt. The texture's y stays 0 until CalculateRoadUV measures the whole list, and colours and
// opacity are left to DescribeRoad.
Slice CutRoad(Vec3 center, Vec3 direction, float width, float tilt) {
  Quat frame = Quat::Look(direction);
  if (!Approximately(tilt, 0)) frame = frame * Quat::AngleAxis(-tilt, Vec3::Forward());
  // The foreground edge lies at the centre minus this, the background edge at the centre plus
  // this.
  Vec3 toBackground = frame * Vec3{-width / 2, 0, 0};
  // Half of the texture lies across a road of full width, a centred part of it across a narrower one.
  float share = 0.25f * Clamp01(width / TrackProperties::RoadUVWidth);
  Slice slice;
  slice.roadVertices = {{{center - toBackground, Vec3::Up(), {0.25f - share, 0}},
                         {center, Vec3::Up(), {0.25f, 0}},
                         {center + toBackground, Vec3::Up(), {0.25f + share, 0}}}};
  // Normalized first, so that the helper keeps its own width on any road but still follows the
  // tilt.
  Vec3 helper = toBackground.Normalized() * TrackMeshGenerator::HELPER_WIDTH;
  slice.slopeHelperVertices = {{{center - helper}, {center}, {center + helper}}};
  return slice;
}

// Neighbouring pieces share a vertex, so that their patches meet without a gap. With vertices at
// 0, 1, 2, 3, 4 and 5 metres and a length of 1.5, the pieces are {0, 1, 2, 3}, {3, 4, 5} and {5}:
// the vertex after the one that passes the length ends the old piece and starts the new one. The
// last piece can therefore hold a single vertex.
std::vector<Strip> CutIntoPieces(const Strip& profile, float pieceLength) {
  std::vector<Strip> pieces;
  bool open = false;
  Vec3 anchor = profile.empty() ? Vec3{} : profile.front().position;
  for (const Internals::v_pn& vertex : profile) {
    if (!open && !pieces.empty()) pieces.back().push_back(vertex);
    if (!open) pieces.emplace_back();
    pieces.back().push_back(vertex);
    open = Distance(vertex.position, anchor) <= pieceLength;
    // The next piece is measured from here, in a straight line, although its first vertex is the
    // following one.
    if (!open) anchor = vertex.position;
  }
  return pieces;
}

template <class Vertices>
void ToLocalSpace(Vertices& vertices, const Object& object) {
  // Inverted once for the whole strip. Only positions are converted; normals stay as they are.
  Mat4 toLocal = object.LocalToWorld().Inverse();
  for (Internals::v_pn& vertex : vertices) vertex.position = toLocal.Point(vertex.position);
}

}  // namespace

// The copy comes without its cut pieces, so SliceToSmallerPieces has to run on it before they are
// used.
Slice Slice::Duplicate() const {
  Slice copy = *this;
  copy.sliced_terrainVertices_Fg.clear();
  copy.sliced_terrainVertices_Bg.clear();
  return copy;
}

void Slice::TransformRoadToLocalSpace(const Object& object) {
  ToLocalSpace(roadVertices, object);
  ToLocalSpace(slopeHelperVertices, object);
}

void Slice::TransformTerrainToLocalSpace(const Object& object) {
  ToLocalSpace(terrainVertices_Fg, object);
  ToLocalSpace(terrainVertices_Bg, object);
}

void Slice::SliceToSmallerPieces(float pieceLength) {
  sliced_terrainVertices_Fg = CutIntoPieces(terrainVertices_Fg, pieceLength);
  sliced_terrainVertices_Bg = CutIntoPieces(terrainVertices_Bg, pieceLength);
}

// The key point must be in the local space of the contour's object, since the road is cut there
// directly while the land is converted to it. Nothing is returned when no authored slice is found
// or the result isn't valid.
std::optional<Slice> Internals::CreateKeySlice(Vec3 keyPoint, Vec3 keyDirection, float width, float tilt,
                                               TrackTerrainContour& contour) {
  TrackTerrainSlice* authored = contour.FindSlice(keyPoint, QBSpline::Axis::Undefined, 0.1f);
  if (!authored) return std::nullopt;
  Slice slice = CutRoad(keyPoint, keyDirection, width, tilt);
  slice.terrainVertices_Fg = TesselateSideSpline(*authored->ForegroundSpline());
  slice.terrainVertices_Bg = TesselateSideSpline(*authored->BackgroundSpline());
  if (!slice.IsValid()) return std::nullopt;
  slice.TransformTerrainToLocalSpace(contour.object());
  // Replaces the first land vertices with the road's edges, so that no gap opens between them.
  // This has to follow the conversion, or these already local points would be converted too.
  slice.terrainVertices_Fg.front() = slice.roadVertices[0];
  slice.terrainVertices_Bg.front() = slice.roadVertices[2];
  return slice;
}

// Tween takes its range from trackSpline_t, so key slices need this call as well; CreateKeySlice
// doesn't make it.
void Internals::DescribeRoad(Slice& slice, float t) {
  slice.slopeHelperColor = Settings().GetSlopeHelperColor(t);
  slice.roadTextureInfo = Settings().GetTrackTextureBlend(t);
  slice.roadOpacity = meshGeneratorInstance->MainTrackSpline()->GetOpacity(t);
  slice.trackSpline_t = t;
}

Strip Internals::TesselateSideSpline(QBSpline& spline) {
  Strip strip;
  if (Settings().visualSubdivisionLevel < 1) {
    Log::Warning(TrackMeshGenerator::TAG, "Subdivision level is less than (1)");
    return strip;
  }
  // The number of samples below depends on this length. A spline of 12.5 metres at level 2 asks
  // for 25 points, and a very short one for at least 2.
  spline.RecalculateSplineDistance();
  float samples = spline.splineDistance * static_cast<float>(Settings().visualSubdivisionLevel);
  for (float t : spline.GetEvenlySpacedPoints(static_cast<int>(std::max(samples, 2.0f)), 0, 1, 100))
    strip.push_back({spline.GetPoint(t)});
  return strip;
}

// Returns only the slices strictly between the two, which the caller already has. Both need their
// trackSpline_t set, the first one's being the smaller.
Internals::Slices Internals::Tween(const Slice& slice1, const Slice& slice2,
                                   const TrackTerrainContour& contour) {
  const auto& spline = *contour.object().Find<TrackRootSpline>();
  float from = slice1.trackSpline_t, to = slice2.trackSpline_t;
  float samples =
      spline.CalculateSegmentDistance(from, to, 100) * static_cast<float>(Settings().visualSubdivisionLevel);
  std::vector<float> parameters =
      spline.GetEvenlySpacedPoints(static_cast<int>(std::max(samples, 3.0f)), from, to, 100);
  // The walk overshoots the end by a part of a step, so that the last point is set here.
  std::erase_if(parameters, [&](float t) { return t >= to; });
  parameters.push_back(to);

  // The strip with more vertices leads, so that none of its vertices is lost for want of an own
  // partner. When that is the second slice the blend runs backwards, and step 0 still lies at the
  // first slice.
  auto blend = [count = static_cast<int>(parameters.size())](const Strip& first, const Strip& second) {
    return second.size() > first.size() ? TweenLandGeometry(second, first, count, true)
                                        : TweenLandGeometry(first, second, count, false);
  };
  std::vector<Strip> foreground = blend(slice1.terrainVertices_Fg, slice2.terrainVertices_Fg);
  std::vector<Strip> background = blend(slice1.terrainVertices_Bg, slice2.terrainVertices_Bg);
  // The sides are paired by index below, and either can come out shorter because TweenLandGeometry
  // leaves out strips with too few vertices.
  if (foreground.size() != background.size()) {
    Warn("Terrain slice count mismatch (bg: " + std::to_string(background.size()) +
         ", fb: " + std::to_string(foreground.size()) + ")");
    return {};
  }
  Slices between;
  // The first and last strips repeat the key slices and are skipped: five strips give three
  // slices. Written as i + 1, the test also holds for an empty list.
  for (size_t i = 1; i + 1 < foreground.size(); ++i) {
    float t = parameters[i];
    Slice slice = CutRoad(spline.GetPoint(t), spline.GetDirection(t), spline.GetWidth(t), spline.GetTilt(t));
    DescribeRoad(slice, t);
    // The blend runs straight from one key slice to the other, while the road follows its curve.
    // Shifting the whole strip brings its first vertex back to the road's edge and keeps its
    // shape.
    TranslateVertexList(foreground[i], slice.roadVertices[0].position - foreground[i].front().position);
    TranslateVertexList(background[i], slice.roadVertices[2].position - background[i].front().position);
    slice.terrainVertices_Fg = std::move(foreground[i]);
    slice.terrainVertices_Bg = std::move(background[i]);
    between.push_back(std::move(slice));
  }
  return between;
}

// Partners are found once, from list_a to list_b, and kept for all steps, so that a vertex moves
// along one straight line. Vertices of list_b that nobody chose have no influence.
std::vector<Strip> Internals::TweenLandGeometry(const Strip& list_a, const Strip& list_b, int numSteps,
                                                bool iterateBackwards) {
  std::vector<int> partners;
  for (int k = 0; k < std::ssize(list_a); ++k)
    partners.push_back(FindBestConnectedVertex(list_a, k, list_b, VertexConnectionResolveMethod::Traversal));

  std::vector<Strip> strips;
  size_t mismatches = 0, filtered = 0;
  for (int step = 0; step < numSteps; ++step) {
    float share = numSteps > 1 ? static_cast<float>(step) / static_cast<float>(numSteps - 1) : 0;
    // A cosine eases the land in and out at the key slices. With five steps, step 1 has a share of
    // 0.25 and a weight of about 0.15, or 0.85 when going backwards; the middle step has 0.5
    // either way.
    float weight = (1 - std::cos(kPi * (iterateBackwards ? 1 - share : share))) / 2;
    Strip strip;
    for (size_t k = 0; k < list_a.size(); ++k) {
      if (partners[k] < 0) {
        ++mismatches;
        continue;
      }
      Vec3 point = Lerp(list_a[k].position, list_b[static_cast<size_t>(partners[k])].position, weight);
      // Several vertices of list_a can share a partner and run together as the weight nears 1, so
      // the strips of one blend can differ in their number of vertices.
      if (IsPointOccupied(point, strip, kClosestPoints)) {
        ++filtered;
      } else {
        strip.push_back({point});
      }
    }
    if (strip.size() < 2) {
      Warn("Blending terrain generated too few vertices (min: 2)");
    } else {
      strips.push_back(std::move(strip));
    }
  }
  if (mismatches > 0) Warn(Count(mismatches) + " mismatched vertex interpolations");
  if (filtered > 0)
    TrackMeshGenerator::LogVerbose("Filtered out " + Count(filtered) + " points that share the same space");
  return strips;
}

// Gives an index into otherVertices, or -1 after noting the cause in rejections, which
// LogOutRejections sums up.
int Internals::FindBestConnectedVertex(const Strip& vertices, int vertexIndex, const Strip& otherVertices,
                                       VertexConnectionResolveMethod method) {
  using Method = VertexConnectionResolveMethod;
  auto reject = [](RejectionCause cause, const char* why) {
    if (why) Warn(why);
    rejections.push_back(cause);
    return -1;
  };
  if (method == Method::Undefined) return reject(RejectionCause::Undefined, "Can't use undefined method.");
  if (vertices.size() < 2)
    return reject(RejectionCause::TooFewVertices, "Source vertex strip must have at least 2 vertices");
  if (otherVertices.size() < 2)
    return reject(RejectionCause::TooFewVertices, "Target vertex strip must have at least 2 vertices");
  if (vertexIndex < 0 || vertexIndex >= std::ssize(vertices))
    return reject(RejectionCause::CouldNotFindIndex, nullptr);

  // The last vertex serves for all indices beyond it: index 7 among five vertices becomes 4.
  if (method == Method::ByIndex) return std::min(vertexIndex, static_cast<int>(otherVertices.size()) - 1);
  // Compares the metres walked from the start of each strip, not the places. A vertex 3.2 metres
  // along its strip is paired with the one at 2 when the other strip has vertices at 0, 2 and 5.
  if (method == Method::Traversal)
    return NearestValue(PathLengths(otherVertices), PathLengths(vertices)[vertexIndex]);
  // The remaining way takes the vertex nearest in space. Squared lengths give the same order
  // without a root.
  auto away = [&](const v_pn& other) {
    return (other.position - vertices[vertexIndex].position).LengthSquared();
  };
  return static_cast<int>(std::ranges::min_element(otherVertices, {}, away) - otherVertices.begin());
}

bool Internals::IsPointOccupied(Vec3 point, const Strip& points, float threshold) {
  return std::ranges::any_of(points, [&](const v_pn& vertex) {
    return (vertex.position - point).LengthSquared() < threshold * threshold;
  });
}

void Internals::TranslateVertexList(Strip& vertexList, Vec3 translation) {
  for (v_pn& vertex : vertexList) vertex.position += translation;
}

// Starts at 0 and never falls, as NearestValue needs it. Segments of 3 and 4 metres give 0, 3, 7.
std::vector<float> Internals::PathLengths(const Strip& strip) {
  std::vector<float> lengths(strip.size(), 0.0f);
  for (size_t i = 1; i < strip.size(); ++i)
    lengths[i] = lengths[i - 1] + Distance(strip[i - 1].position, strip[i].position);
  return lengths;
}

// The texture's y grows with the distance between the middles of the slices, so it doesn't stretch
// where they lie farther apart. With a uvSize of 5, a slice 25 metres along gets 2.5. Sizes up to
// 0.01 count a repeat for each metre, which avoids dividing by almost nothing.
void Internals::CalculateRoadUV(Slices& terrainSlices, float uvSize) {
  float size = uvSize > 0.01f ? 2 * uvSize : 1;
  float sum = 0;
  Vec3 last;
  for (size_t i = 0; i < terrainSlices.size(); ++i) {
    auto& road = terrainSlices[i].roadVertices;
    Vec3 center = (road[0].position + road[2].position) / 2;
    if (i > 0) sum += Distance(last, center);
    last = center;
    for (v_pn& vertex : road) vertex.uv.y = sum / size;
  }
}

// Run this after the land has been joined to the road, because the fade is measured from the
// slice's road edges.
void Internals::CalculateErosion(Slices& terrainSlices) {
  const TrackProperties& settings = Settings();
  float deepest = std::max(settings.erosion.cliffErosionDepth, settings.erosion.groundErosionDepth);
  size_t tooLong = 0;
  auto erode = [&](Strip& strip, Vec3 edge) {
    for (v_pn& vertex : strip) {
      Vec3 delta = settings.ApplyErosion(vertex.position, vertex.normal);
      // Longer shifts are only counted for the warning; they are applied all the same.
      if (delta.Length() > deepest) ++tooLong;
      // Nothing moves at the road's edge, half of the shift applies a metre away and all of it
      // from two metres on, so that the land stays joined to the road.
      vertex.position += delta * std::min(Distance(vertex.position, edge) / kErosionFadeIn, 1.0f);
    }
  };
  for (Slice& slice : terrainSlices) {
    erode(slice.terrainVertices_Fg, slice.roadVertices[0].position);
    erode(slice.terrainVertices_Bg, slice.roadVertices[2].position);
  }
  if (tooLong > 0) Warn(Count(tooLong) + " Too long erosion deltas");
}

void Internals::LogOutRejections() {
  std::string lines;
  // A cause gets its line where it first appears in the list, with the count of all its entries;
  // repeats are passed over.
  for (auto cause = rejections.begin(); cause != rejections.end(); ++cause)
    if (std::find(rejections.begin(), cause, *cause) == cause)
      lines += TextOf(TypeOf<RejectionCause>(), &*cause) + ": " +
               std::to_string(std::ranges::count(rejections, *cause)) + "\n";
  if (!lines.empty()) TrackMeshGenerator::LogVerbose("Vertex finder rejections ->\n" + lines);
}

}  // namespace game
