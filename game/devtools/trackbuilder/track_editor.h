#pragma once

#include "game/devtools/trackbuilder/track_terrain.h"

namespace game {

// A track spline that can be edited by hand: every change keeps one land profile at each key point.
class EditableTrackSpline : public TrackRootSpline {
 public:
  FIELDS_OF(EditableTrackSpline, TrackRootSpline)

  void CreateInitial(Vec3 direction, float length) override;
  void SetControlPoint(int index, Vec3 point) override;
  void AddCurve() override;
  void AddCurve(int selectedPoint) override;
  void DeleteCurve(int selectedPoint) override;
  void TranslatePoints(const std::vector<int>& indexList, Vec3 delta) override;
  void StraightenPoints(std::vector<int> selectedPoints) override;

  void InsertMissingMetadata();
  void CreateInitialTerrainSlices();
  void FlattenToXAxis();
  // A new key at that parameter, without changing the curve much. False and a line in the log when it doesn't
  // fit.
  bool CutTool(float t);
  // Replaces a key by a run of nodes, three points each and relative to it; what follows is turned by `exit`.
  // `values` holds each node's channel values by channel name.
  void InsertPrefab(int key, std::vector<Vec3> points, Quat exit,
                    const std::vector<std::pair<std::string, std::vector<float>>>& values,
                    const std::vector<BezierControlPointMode>& nodeModes);

 private:
  TrackTerrainContour* Contour() const { return object().Find<TrackTerrainContour>(); }
  void AddSliceAt(Vec3 position, float t);
  void Synchronize();
};

// The object that a track is authored on.
class TrackEditor : public Component {
 public:
  FIELDS(TrackEditor)
  static constexpr const char* GAMEOBJECT_LEVEL_TAG = "TrackGeometry";

  // A short straight track with its land, and the object that holds the triggers.
  void Reset();
  // The topmost object of the generated level in the scene.
  static Object* FindTrackRootObject();
};

}  // namespace game
