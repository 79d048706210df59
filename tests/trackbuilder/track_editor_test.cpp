/*
 * Checks that a road spline, the land slices beside it and the values kept per key stay in step
 * through edits, and that stretches of road can be cut out, stored and laid elsewhere. The fixture
 * resets an editor in a headless engine, and the tests change its spline directly. After a change,
 * ExpectWhole compares slices and channels with the keys. The piece tests add a bend taken from a
 * separate spline, which they insert into the track or send through the prefab library and its
 * file.
 */
#include "game/devtools/trackbuilder/track_editor.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/temporary_folder.h"
#include "game/devtools/trackbuilder/road/track_pieces.h"

namespace game {
namespace {

class Editing : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  TrackEditor& editor = Object::Make("New").Add<TrackEditor>();
  TrackRootSpline* spline = nullptr;
  TrackTerrainContour* contour = nullptr;

  Editing() {
    editor.Reset();
    spline = editor.object().Find<TrackRootSpline>();
    contour = editor.object().Find<TrackTerrainContour>();
  }
  std::vector<int> SliceKeys() {
    std::vector<int> ids;
    for (TrackTerrainSlice* slice : contour->Slices()) ids.push_back(slice->pointId);
    return ids;
  }
  // Every key has its profile, and the channels one value each.
  void ExpectWhole() {
    std::vector<int> keys;
    // Points run key, handle, handle, key, so two curves have seven points and the keys 0, 3 and
    // 6. The lists are compared in order: a missing, doubled or misplaced slice fails as well.
    for (int i = 0; i < spline->ControlPointCount(); i += 3) keys.push_back(i);
    EXPECT_EQ(SliceKeys(), keys);
    EXPECT_EQ(spline->modes.size(), keys.size());
    for (const QBSpline::MetadataChannel& channel : spline->metadataChannels)
      EXPECT_EQ(channel.dataPoints.size(), keys.size()) << channel.name;
  }
};

TEST_F(Editing, ANewTrackIsShortAndStraightWithLandOnBothSides) {
  EXPECT_LT(Distance(spline->GetPoint(1), {10, 0, 0}), 1e-4f);
  ExpectWhole();
  ASSERT_EQ(Scenes::FindTagged("Triggers").size(), 1u);
  Object& triggers = *Scenes::FindTagged("Triggers")[0];
  EXPECT_TRUE(triggers.activeSelf());
  EXPECT_FALSE(Object::Copy(triggers).activeSelf()) << "a scene that is made of it starts without them";
  // The foreground lies to the right of travel, from the road's edge outwards.
  TerrainSpline* foreground = contour->Slices()[0]->ForegroundSpline();
  EXPECT_LT(foreground->GetPoint(0).z, 0);
  EXPECT_LT(foreground->GetPoint(1).z, -49);
}

TEST_F(Editing, EveryKeyKeepsItsLand) {
  spline->AddCurve();
  ExpectWhole();
  ASSERT_EQ(spline->terrainUnits.size(), 3u);
  for (const TrackRootSpline::TerrainUnit& unit : spline->terrainUnits)
    EXPECT_EQ(unit.terrainSlice.Get(), contour->FindSlice(unit.pointId));
  // pointId is an index into the points, so the slices behind an inserted or deleted key must be
  // renumbered for ExpectWhole to hold.
  spline->AddCurve(0);
  ExpectWhole();
  spline->DeleteCurve(3);
  ExpectWhole();

  spline->SetControlPoint(3, spline->points[3] + Vec3{0, 4, 2});
  TrackTerrainSlice* moved = contour->FindSlice(3);
  EXPECT_LT(Distance(moved->Center(), spline->GetTransformedControlPoint(3)), 0.01f);
}

TEST_F(Editing, CutsOnlyWhereThereIsRoom) {
  spline->AddCurve();
  spline->SetControlPoint(6, {70, 0, 0});
  spline->SetControlPoint(5, {70 - 10.0f / 3, 0, 0});
  // With two curves, 0.75 is 1.5 curves along, the middle of the second one. That runs from x = 10
  // to x = 70, so the new key 6 lands at 40.
  EXPECT_TRUE(spline->CutTool(0.75f));
  EXPECT_LT(Distance(spline->points[6], {40, 0, 0}), 0.01f);
  ExpectWhole();
  size_t before = spline->points.size();
  // The ends, the first curve, a key, and under a key's handle.
  for (float t : {0.0f, 1.0f, 0.16f, 2.0f / 3, 0.36f}) EXPECT_FALSE(spline->CutTool(t)) << t;
  EXPECT_EQ(spline->points.size(), before);
}

class Pieces : public Editing {
 protected:
  // A stretch that turns left and climbs.
  TrackRootPrefabs::Prefab Bend() {
    auto& model = Object::Make("Model").Add<TrackRootSpline>();
    model.CreateInitial({1, 0, 0}, 10);
    model.points = {{0, 0, 0}, {5, 0, 0}, {10, 0, 5}, {10, 3, 10}};
    model.metadataChannels[0].dataPoints = {0, -12};
    return *TrackRootPrefabs::ConvertSelectionToPrefab({0, 3}, model, "Bend", "Ada");
  }
};

TEST_F(Pieces, ContinueTheTrackTheWayItRuns) {
  using Method = TrackRootPrefabs::InsertMethod;
  struct Case {
    Method method;
    float side;
  };
  for (Case at : {Case{Method::Relative, 1}, Case{Method::RelativeMirrored, -1}}) {
    spline->CreateInitial({0, 0, 1}, 10);  // along z, unlike the piece's own track
    TrackRootPrefabs::Insert(3, *spline, Bend(), at.method, false);
    ASSERT_EQ(spline->CurveCount(), 2);
    // The bend goes 10 m ahead, 10 m to the left and 3 m up. Travelling along z from z = 10, left
    // is -x, which gives (-10, 3, 20). Mirrored, the sideways offset and the banking change sign.
    EXPECT_LT(Distance(spline->points[6], {-10 * at.side, 3, 20}), 1e-3f);
    EXPECT_EQ(spline->metadataChannels[0].dataPoints.back(), -12 * at.side) << "banked into the turn";
    ExpectWhole();
  }
}

TEST_F(Pieces, WhatFollowsTurnsWithThem) {
  spline->AddCurve();  // keys at 0, 10 and 16
  TrackRootPrefabs::Insert(3, *spline, Bend(), TrackRootPrefabs::InsertMethod::Relative, false);
  // 6 m straight on became 6 m in the direction in which the bend ends, up and to the left.
  EXPECT_NEAR(Distance(spline->points[6], spline->points[9]), 6, 1e-3f);
  // The bend ends along (0, 3, 5), and 6 m that way add about 5.1 m in z.
  EXPECT_GT(spline->points[9].z, spline->points[6].z + 4);
  ExpectWhole();
}

TEST_F(Pieces, TheLibraryIsSortedAndSurvivesItsFile) {
  TemporaryFolder folder;
  std::filesystem::create_directories(folder / "levels");
  Resources::SetRoot(folder.path());
  using Library = TrackRootPrefabs;
  Library::LoadPrefabsFile();
  EXPECT_FALSE(Library::PrefabsFileOpened());
  EXPECT_THROW(Library::Serialize(), std::invalid_argument);

  Library::Prefab piece = Bend();
  for (auto [author, name] : {std::pair{"Bo", "A"}, {"Ada", "Z"}, {"Ada", "B"}}) {
    piece.author = author;
    piece.name = name;
    Library::StorePrefab(piece);
  }
  Library::RenamePrefab(*Library::Find("Z"), "a");
  Library::RenamePrefab(piece, "C");  // not the stored one
  ASSERT_TRUE(Library::SavePrefabsFile());
  std::string saved = Library::Serialize();
  Library::DeletePrefab(*Library::Find("a"));
  EXPECT_FALSE(Library::PrefabExists("a", "Ada"));
  Library::LoadPrefabsFile();
  EXPECT_EQ(Library::Serialize(), saved);
  std::vector<std::string> names;
  for (const auto& stored : Library::Prefabs()) names.push_back(stored.author + " " + stored.name);
  // The order is by author, then by name regardless of case, as byte order would put B before a.
  // The deleted a has come back from the file.
  EXPECT_EQ(names, (std::vector<std::string>{"Ada a", "Ada B", "Bo A"}));

  // A damaged file is kept for whoever can mend it.
  std::filesystem::path file = folder / "levels" / Library::PREFAB_FILE_NAME;
  WriteFileSafely(file, "{\"prefabs\": [");
  Library::LoadPrefabsFile();
  EXPECT_FALSE(Library::PrefabsFileOpened());
  // Saving has to refuse here, or the unreadable file would be replaced by what the library holds.
  EXPECT_FALSE(Library::SavePrefabsFile());
  EXPECT_EQ(ReadFile(file), "{\"prefabs\": [");
}

TEST_F(Pieces, ANewOneJoinsThoseThatAreStored) {
  // The test loads nothing before it stores, yet a piece from the file must be found beside the
  // new one.
  TrackRootPrefabs::StorePrefab(Bend());
  EXPECT_NE(TrackRootPrefabs::Find("Double berm"), nullptr);
  EXPECT_TRUE(TrackRootPrefabs::PrefabExists("Bend", "Ada"));
}

}  // namespace
}  // namespace game
