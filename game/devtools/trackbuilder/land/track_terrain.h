#pragma once

#include <vector>

#include "game/race/track/track_root_spline.h"

namespace game {

class TrackTerrainContour;
class TrackTerrainSlice;

// The land's profile from one edge of the road outwards.
class TerrainSpline : public QBSpline {
 public:
  FIELDS_OF(TerrainSpline, QBSpline)
};

// Leads from a terrain spline back to what it belongs to.
class TrackTerrainSplineHelper : public Component {
 public:
  FIELDS(TrackTerrainSplineHelper)
  TrackTerrainContour* TerrainContour() const;
  TrackRootSpline* MainTrackSpline() const;
  TrackTerrainSlice* Slice() const;
};

// The land across the track at one key point: a profile on the right side of travel, the foreground, and one
// on the left, the background.
class TrackTerrainSlice : public Component {
 public:
  static constexpr float DEFAULT_SPLINE_LENGTH = 50;

  FIELDS(TrackTerrainSlice, pointId, backgroundSpline, foregroundSpline, relativeDistanceFromOrigin)
  int pointId = -1;  // control point index of the track's key
  Ref<Object> backgroundSpline, foregroundSpline;
  float relativeDistanceFromOrigin = -1;  // spline parameter; negative until it is measured

  TerrainSpline* ForegroundSpline() const;
  TerrainSpline* BackgroundSpline() const;
  TrackRootSpline* MainTrackSpline() const { return object().FindInParents<TrackRootSpline>(); }
  // Spline parameter of the slice on the track; measured at the first question.
  float RelativeDistanceFromTrackOrigin();
  void RecalculateRelativeDistance();

  TrackTerrainSlice* FindPreviousSlice();
  void CreateTerrainBeziers(float width, Vec3 direction);
  void AddSplineHelpersIfMissing();
  // Puts the slice on its key point, and the starts of both profiles on the edges of the banked road.
  void AlignToTrack();
  // The middle between the two profiles' starts, in the world.
  Vec3 Center() const;
};

// Orders slices along the track.
struct TerrainSliceComparer {
  static int Compare(TrackTerrainSlice& a, TrackTerrainSlice& b);  // -1, 0 or 1
  bool operator()(TrackTerrainSlice* a, TrackTerrainSlice* b) const { return Compare(*a, *b) < 0; }
};

// All slices of a track, on the same object as its spline.
class TrackTerrainContour : public Component, public TrackRootSpline::Land {
 public:
  FIELDS(TrackTerrainContour)

  Object& TerrainRoot();
  const std::vector<TrackTerrainSlice*>& Slices();  // by distance along the track
  void BeginLevelGenerate() { cachedSlices_.clear(); }

  TrackTerrainSlice* FindSlice(Vec3 point, QBSpline::Axis lockAxis, float threshold);
  TrackTerrainSlice* FindSlice(int pointId);
  TrackTerrainSlice& AddNewSlice(Vec3 position, Vec3 forward, const TrackRootSpline& rootSpline, float width);
  void SynchronizePointIds(const TrackRootSpline& rootSpline, float threshold);
  void SynchronizePositions(const TrackRootSpline& rootSpline) override;
  void DeleteSlice(int pointId, const TrackRootSpline& rootSpline) override;
  void DeleteAllSlices() override;
  void MoveSlice(int pointId, Vec3 position);  // nothing calls it

 private:
  TrackRootSpline::TerrainUnit AddSlice(Vec3 position, Vec3 forward, const TrackRootSpline& rootSpline,
                                        float width) override {
    TrackTerrainSlice& slice = AddNewSlice(position, forward, rootSpline, width);
    return {slice, slice.pointId};
  }
  std::vector<TrackTerrainSlice*> AllSlices();

  std::vector<TrackTerrainSlice*> cachedSlices_;
};

}  // namespace game
