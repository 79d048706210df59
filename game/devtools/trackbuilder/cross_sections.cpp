/*
 * Builds the road and the land beside it as a row of cuts along the track. Sweep makes a key cut
 * at each key point that has an authored slice, fills the gap back to the key before it with
 * Tween, and then runs over the whole row for the road's texture coordinates and the erosion. Key
 * and blended cuts both get their road from SetRoad, while their land is sampled from side splines
 * or blended by TweenLandGeometry. Throughout, vertex 0 of a land strip belongs at the road's
 * edge: roadVertices[0] for the foreground, roadVertices[2] for the background.
 */
#include "game/devtools/trackbuilder/cross_sections.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/math/numbers.h"

namespace game {
namespace {

constexpr const char* kTag = "GenerateMesh";
constexpr float kClosestPoints = 0.1f;  // metres; nearer ones are one point
constexpr float kErosionFadeIn = 2;     // metres from the road's edge

// Distance along the strip from its first vertex to each vertex.
std::vector<float> PathLengths(const VertexStrip& strip) {
  // The lengths never decrease, which is what lets NearestValue search them by halves.
  std::vector<float> lengths(strip.size(), 0.0f);
  for (size_t i = 1; i < strip.size(); ++i)
    lengths[i] = lengths[i - 1] + Distance(strip[i - 1].position, strip[i].position);
  return lengths;
}

// A tie goes to the lower neighbour, and a value past the end to the last one. In {0, 2, 5} the
// value 3 gives index 1 and 9 gives index 2; an empty list gives -1.
int NearestValue(const std::vector<float>& sorted, float value) {
  auto above = std::lower_bound(sorted.begin(), sorted.end(), value);
  if (above == sorted.end()) return static_cast<int>(sorted.size()) - 1;
  if (above != sorted.begin() && value - *(above - 1) <= *above - value) --above;
  return static_cast<int>(above - sorted.begin());
}

bool IsPointOccupied(Vec3 point, const VertexStrip& strip) {
  // Strips run outwards, so a vertex this near is among the last few.
  size_t first = strip.size() > 8 ? strip.size() - 8 : 0;
  return std::any_of(strip.begin() + static_cast<std::ptrdiff_t>(first), strip.end(),
                     [&](const TerrainVertex& v) {
                       return (v.position - point).LengthSquared() < kClosestPoints * kClosestPoints;
                     });
}

// Shifts the strip as a whole, so its shape stays. It must have at least one vertex.
void MoveTo(VertexStrip& strip, Vec3 start) {
  Vec3 translation = start - strip.front().position;
  for (TerrainVertex& vertex : strip) vertex.position += translation;
}

}  // namespace

void CrossSections::SetRoad(GeneratedTerrainSlice& slice, float t) const {
  Vec3 center = spline_.GetPoint(t);
  float width = spline_.GetWidth(t), tilt = spline_.GetTilt(t);
  Quat frame = Quat::Look(spline_.GetDirection(t));
  if (!Approximately(tilt, 0)) frame = frame * Quat::AngleAxis(-tilt, Vec3::Forward());
  // In this frame -x points to the background, so the foreground edge lies on the opposite side of
  // the centre.
  Vec3 toBackground = frame * Vec3{-width / 2, 0, 0};
  // Half of the texture lies across a road of full width, a centred part of it across a narrower one.
  float share = 0.25f * Clamp01(width / TrackProperties::RoadUVWidth);
  // At full width share is 0.25 and u runs 0, 0.25, 0.5; at half of it, 0.125, 0.25, 0.375. The v
  // stays 0 until CalculateRoadUV, and the normals point straight up even on a tilted road.
  slice.roadVertices = {TerrainVertex{center - toBackground, {0, 1, 0}, {0.25f - share, 0}},
                        TerrainVertex{center, {0, 1, 0}, {0.25f, 0}},
                        TerrainVertex{center + toBackground, {0, 1, 0}, {0.25f + share, 0}}};
  slice.roadTextureInfo = properties_.GetTrackTextureBlend(t);
  slice.roadOpacity = spline_.GetOpacity(t);
  slice.trackSpline_t = t;
}

// Takes visualSubdivisionLevel samples per unit of length, but at least 2: a side of 12 at level 2
// asks for 24. An empty strip fails IsValid, so CreateKeySlice then rejects the cut.
VertexStrip CrossSections::TesselateSideSpline(TerrainSpline& side) const {
  VertexStrip strip;
  if (properties_.visualSubdivisionLevel < 1) {
    Log::Warning(kTag, "Subdivision level is less than (1)");
    return strip;
  }
  side.RecalculateSplineDistance();
  float samples = side.splineDistance * static_cast<float>(properties_.visualSubdivisionLevel);
  for (float t : side.GetEvenlySpacedPoints(static_cast<int>(std::max(samples, 2.0f)), 0, 1, 100))
    strip.push_back({side.GetPoint(t)});
  return strip;
}

bool CrossSections::CreateKeySlice(int pointId, TrackTerrainContour& contour,
                                   GeneratedTerrainSlice& slice) const {
  TrackTerrainSlice* authored = contour.FindSlice(pointId);
  if (!authored) return false;
  SetRoad(slice, spline_.GetRelativePoint(pointId));
  slice.terrainVertices_Fg = TesselateSideSpline(*authored->ForegroundSpline());
  slice.terrainVertices_Bg = TesselateSideSpline(*authored->BackgroundSpline());
  if (!slice.IsValid()) return false;
  // The land takes over the road's own edge vertices, so that no crack opens between the two. The
  // remaining vertices stay where the side splines put them.
  slice.terrainVertices_Fg.front() = slice.roadVertices[0];
  slice.terrainVertices_Bg.front() = slice.roadVertices[2];
  return true;
}

// The first and last entries of parameters stand for the two cuts passed in, so count entries
// yield count - 2 new cuts.
std::vector<GeneratedTerrainSlice> CrossSections::Tween(const GeneratedTerrainSlice& from,
                                                        const GeneratedTerrainSlice& to) const {
  float length = spline_.CalculateSegmentDistance(from.trackSpline_t, to.trackSpline_t, 100);
  int steps =
      static_cast<int>(std::max(length * static_cast<float>(properties_.visualSubdivisionLevel), 3.0f));
  std::vector<float> parameters =
      spline_.GetEvenlySpacedPoints(steps, from.trackSpline_t, to.trackSpline_t, 100);
  // The walk overshoots the end by a part of a step, so that the last point is set here.
  std::erase_if(parameters, [&](float t) { return t >= to.trackSpline_t; });
  parameters.push_back(to.trackSpline_t);
  int count = static_cast<int>(parameters.size());

  std::vector<VertexStrip> foreground =
      TweenLandGeometry(from.terrainVertices_Fg, to.terrainVertices_Fg, count);
  std::vector<VertexStrip> background =
      TweenLandGeometry(from.terrainVertices_Bg, to.terrainVertices_Bg, count);
  // TweenLandGeometry leaves out strips that are too short, after which index i would no longer
  // mean the same place in all three lists. The gap then stays without cuts in between.
  if (foreground.size() != parameters.size() || background.size() != parameters.size()) {
    Log::Warning(kTag, "Terrain slice count mismatch (bg: " + std::to_string(background.size()) +
                           ", fg: " + std::to_string(foreground.size()) + ")");
    return {};
  }
  std::vector<GeneratedTerrainSlice> between;
  for (int i = 1; i + 1 < count; ++i) {
    GeneratedTerrainSlice& slice = between.emplace_back();
    SetRoad(slice, parameters[i]);
    slice.terrainVertices_Fg = std::move(foreground[i]);
    slice.terrainVertices_Bg = std::move(background[i]);
    // The strips were blended along straight lines between the two cuts, while the road may bend
    // or climb, so each is carried to the real edge.
    MoveTo(slice.terrainVertices_Fg, slice.roadVertices[0].position);
    MoveTo(slice.terrainVertices_Bg, slice.roadVertices[2].position);
  }
  return between;
}

// Pairs each vertex of a with the vertex of b at the nearest distance along the strip: lengths 0,
// 1, 2 against 0, 0.9, 3 pair up as 0, 1, 2. A strip thus has at most as many vertices as a, and b
// must not be empty.
std::vector<VertexStrip> CrossSections::TweenLandGeometry(const VertexStrip& a, const VertexStrip& b,
                                                          int steps) {
  std::vector<int> partners(a.size());
  std::vector<float> lengthsA = PathLengths(a), lengthsB = PathLengths(b);
  for (size_t k = 0; k < a.size(); ++k) partners[k] = NearestValue(lengthsB, lengthsA[k]);

  std::vector<VertexStrip> strips;
  for (int step = 0; step < steps; ++step) {
    float share = steps > 1 ? static_cast<float>(step) / static_cast<float>(steps - 1) : 0;
    // Eases in and out, so the land meets both profiles without a kink: a share of 0.25 weighs
    // about 0.15, and 0.5 weighs 0.5.
    float weight = (1 - std::cos(kPi * share)) / 2;
    VertexStrip strip;
    for (size_t k = 0; k < a.size(); ++k) {
      Vec3 point = a[k].position * (1 - weight) + b[static_cast<size_t>(partners[k])].position * weight;
      if (!IsPointOccupied(point, strip)) strip.push_back({point});
    }
    if (strip.size() < 2) {
      Log::Warning(kTag, "Blending terrain generated too few vertices (min: 2)");
    } else {
      strips.push_back(std::move(strip));
    }
  }
  return strips;
}

// ByIndex clamps, so k = 7 against five vertices gives 4. Distance takes the nearest in space, and
// the remaining method, Traversal, the nearest in length from the strip's start.
int CrossSections::FindBestConnectedVertex(const VertexStrip& vertices, int k, const VertexStrip& others,
                                           VertexConnection method) {
  if (vertices.size() < 2 || others.size() < 2) {
    Log::Warning(kTag, vertices.size() < 2 ? "Source vertex strip must have at least 2 vertices"
                                           : "Target vertex strip must have at least 2 vertices");
    return -1;
  }
  switch (method) {
    case VertexConnection::ByIndex:
      return std::min(k, static_cast<int>(others.size()) - 1);
    case VertexConnection::Distance: {
      Vec3 from = vertices[k].position;
      auto nearer = [&](const TerrainVertex& a, const TerrainVertex& b) {
        return (a.position - from).LengthSquared() < (b.position - from).LengthSquared();
      };
      return static_cast<int>(std::min_element(others.begin(), others.end(), nearer) - others.begin());
    }
    default:
      return NearestValue(PathLengths(others), PathLengths(vertices)[k]);
  }
}

// Runs v by the distance along the centre line. Half the texture spans a road of full width, hence
// the doubling, which gives both directions the same scale: with uvSize 8, 40 metres come to 2.5.
// A size of 0.01 or less counts as 1 metre per repeat.
void CrossSections::CalculateRoadUV(std::vector<GeneratedTerrainSlice>& slices, float uvSize) {
  float size = uvSize > 0.01f ? 2 * uvSize : 1;
  float sum = 0;
  Vec3 last;
  for (size_t i = 0; i < slices.size(); ++i) {
    auto& road = slices[i].roadVertices;
    Vec3 center = (road[0].position + road[2].position) / 2;
    if (i > 0) sum += Distance(last, center);
    last = center;
    for (TerrainVertex& vertex : road) vertex.uv.y = sum / size;
  }
}

// The effect is nil at the road's edge, half at 1 metre and full from 2 metres on, so the land
// stays joined to the road.
void CrossSections::CalculateErosion(std::vector<GeneratedTerrainSlice>& slices) const {
  auto erode = [&](VertexStrip& strip, Vec3 edge) {
    for (TerrainVertex& vertex : strip) {
      float fade = std::min(Distance(vertex.position, edge) / kErosionFadeIn, 1.0f);
      vertex.position += properties_.ApplyErosion(vertex.position, vertex.normal) * fade;
    }
  };
  for (GeneratedTerrainSlice& slice : slices) {
    erode(slice.terrainVertices_Fg, slice.roadVertices[0].position);
    erode(slice.terrainVertices_Bg, slice.roadVertices[2].position);
  }
}

std::vector<GeneratedTerrainSlice> CrossSections::Sweep(TrackTerrainContour& contour) const {
  std::vector<GeneratedTerrainSlice> slices;
  for (int i = 0; i < spline_.ControlPointCount(); i += 3) {
    GeneratedTerrainSlice key;
    if (!CreateKeySlice(i, contour, key)) continue;
    if (!slices.empty()) {
      // The last cut in slices is always the key before this one. Where authored slices are
      // missing, the blend spans the longer gap.
      std::vector<GeneratedTerrainSlice> between = Tween(slices.back(), key);
      std::move(between.begin(), between.end(), std::back_inserter(slices));
    }
    slices.push_back(std::move(key));
  }
  CalculateRoadUV(slices, TrackProperties::RoadUVWidth);
  if (properties_.erosion.useErosion) CalculateErosion(slices);
  return slices;
}

}  // namespace game
