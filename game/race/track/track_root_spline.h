#pragma once

#include "game/race/track/spline.h"

namespace game {

// What the channels of a track's spline are called.
struct EditorConstants {
  static constexpr const char* CHANNEL_NAME_TILT = "Tilt";
  static constexpr const char* CHANNEL_NAME_WIDTH = "Width";
  static constexpr const char* CHANNEL_NAME_SOFT_TERRAIN = "SoftTerrain";
  static constexpr const char* CHANNEL_NAME_BERM_TEXTURE = "BermTexture";
  static constexpr const char* CHANNEL_NAME_TRACK_OPACITY = "Opacity";
};

// The centre line of a level, with how wide, banked, soft and visible the road is at each key point. While a
// track is being made, every change keeps one profile of the land at each key.
class TrackRootSpline : public QBSpline {
 public:
  // A profile of the land, and the key that it was made for.
  struct TerrainUnit {
    TerrainUnit(Component& slice, int id);
    Ref<Component> terrainSlice;
    int pointId;
  };

  // The track builder's profiles, on the same object. Finished levels have none.
  class Land {
   public:
    virtual ~Land() = default;
    virtual TerrainUnit AddSlice(Vec3 position, Vec3 forward, const TrackRootSpline& rootSpline,
                                 float width) = 0;
    virtual void DeleteSlice(int pointId, const TrackRootSpline& rootSpline) = 0;
    virtual void DeleteAllSlices() = 0;
    virtual void SynchronizePositions(const TrackRootSpline& rootSpline) = 0;
  };

  FIELDS_OF(TrackRootSpline, QBSpline)
  std::vector<TerrainUnit> terrainUnits;  // in the order of their making

  float GetWidth(float t) const { return GetMetadataValue(EditorConstants::CHANNEL_NAME_WIDTH, t); }
  float GetTilt(float t) const { return GetMetadataValue(EditorConstants::CHANNEL_NAME_TILT, t); }
  float GetOpacity(float t) const { return GetMetadataValue(EditorConstants::CHANNEL_NAME_TRACK_OPACITY, t); }

  // --- editing, for the track builder
  void CreateInitial(Vec3 direction, float length) override;
  void SetControlPoint(int index, Vec3 point) override;
  void AddCurve() override;
  void AddCurve(int selectedPoint) override;
  void DeleteCurve(int selectedPoint) override;
  void TranslatePoints(const std::vector<int>& indexList, Vec3 delta) override;
  void StraightenPoints(std::vector<int> selectedPoints) override;
  // A new key at that parameter, without changing the curve much. False and a line in the log when it doesn't
  // fit.
  virtual bool CutTool(float t);

  void CreateInitialTerrainSlices();
  // For tracks that are drawn by hand. Nothing calls these two.
  void InsertMissingMetadata();
  void FlattenToXAxis();
  // Replaces a key by a run of nodes, three points each and relative to it; what follows is turned by `exit`.
  // `values` holds each node's channel values by channel name.
  void InsertPrefab(int key, std::vector<Vec3> points, Quat exit,
                    const std::vector<std::pair<std::string, std::vector<float>>>& values,
                    const std::vector<BezierControlPointMode>& nodeModes);

 private:
  void AddSliceAt(Vec3 position, float t);
  void Synchronize();
};

}  // namespace game
