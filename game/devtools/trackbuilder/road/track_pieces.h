#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/race/track/track_root_spline.h"

namespace game {

// The library of track pieces: stretches of road that were good enough to be used again. Recipes lay them
// with <piece name="..."/>; `trackpiece` cuts them out of levels.
class TrackRootPrefabs {
 public:
  static constexpr const char* PREFAB_FILE_NAME = "TrackPieces.json";
  enum class InsertMethod { Relative, RelativeMirrored, Absolute, AbsoluteMirrored };

  struct Prefab {
    // Positions count from the piece's first key, in the frame of `forward`: z along the track, x to the
    // right.
    struct Node {
      FIELDS(Node, leftTangent, key, rightTangent, controlMode, metadataValues)
      Vec3 leftTangent, key, rightTangent;
      BezierControlPointMode controlMode = BezierControlPointMode::Free;
      std::optional<std::vector<float>> metadataValues;
      std::string ToString() const;
    };
    // By author, then by name.
    struct Comparer {
      static int Compare(const Prefab& a, const Prefab& b);
    };
    FIELDS(Prefab, name, author, forward, exitDirection, metadataChannels, nodes)
    std::string name, author;
    Quat forward;        // the track's direction where the piece was cut out
    Quat exitDirection;  // how the track leaves it, relative to its start
    std::optional<std::vector<std::string>> metadataChannels;
    std::vector<Node> nodes;
  };
  struct PrefabsList {
    FIELDS(PrefabsList, prefabs)
    std::vector<Prefab> prefabs;
    void Sort();
  };

  // `selection` holds control point indices of keys. Nothing when there are fewer than two.
  static std::optional<Prefab> ConvertSelectionToPrefab(std::vector<int> selection,
                                                        const TrackRootSpline& spline, std::string name,
                                                        std::string author);
  static Quat GetForwardDirection(const Prefab& piece, int index, const QBSpline& spline,
                                  InsertMethod method);
  static Quat GetExitDirection(const Prefab& piece, int index, const QBSpline& spline, InsertMethod method);
  // Three points a node, relative to the selected key.
  static std::vector<Vec3> GetTransformedPoints(int index, const QBSpline& spline, const Prefab& piece,
                                                InsertMethod method, bool retainSlope);
  static void Insert(int index, TrackRootSpline& spline, const Prefab& piece, InsertMethod method,
                     bool retainSlope);
  // A road of its own, from the world's origin in that direction. The caller destroys its object.
  static TrackRootSpline& LayAlone(const Prefab& piece, Vec3 direction, bool mirrored = false);

  static const std::vector<Prefab>& Prefabs() { return prefabsList_.prefabs; }
  static const Prefab* Find(std::string_view name, std::string_view author = "");  // any author when empty
  static bool PrefabExists(std::string_view name, std::string_view author);
  static void StorePrefab(Prefab piece);
  // `piece` is one of Prefabs(). These two, for which `trackpiece` has no words, and Serialize and Sort throw
  // std::invalid_argument when the library is empty.
  static void DeletePrefab(const Prefab& piece);
  static void RenamePrefab(const Prefab& piece, std::string newName);

  // The file stands in content/levels. It is read before the first change, and one that exists but can't be
  // read is never overwritten.
  static bool PrefabsFileExists();
  static bool PrefabsFileOpened() { return prefabsFileOpened_; }
  static void LoadPrefabsFile();
  static bool SavePrefabsFile();
  static std::string Serialize();
  static void Deserialize(std::string_view json);  // throws std::runtime_error

 private:
  static inline PrefabsList prefabsList_;
  static inline bool prefabsFileOpened_ = false;
};

}  // namespace game
