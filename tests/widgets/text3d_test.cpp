/*
 * Checks the thick letters of TextObject3D and the flat ones that replace them when the font lacks
 * a character. Most tests set a text and then inspect glyph places, mesh parts or the renderer
 * that a given camera would see, without drawing anything. They share a fixture with two tagged
 * cameras and one text. The last test starts an engine of its own, draws a letter and counts
 * pixels by colour.
 */
#include <algorithm>
#include <array>

#include "engine/core/resources.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/render_quality.h"
#include "game/ui/localize.h"
#include "game/ui/text3d/text_object_3d.h"
#include "tests/render/virtual_display.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

class Letters : public Widgets {
 protected:
  Letters() {
    // The tags tell the cameras apart for the text: its layer UI goes with the first, MainCamera
    // with the second.
    uiCamera.object().tag = "UICamera";
    sceneCamera.object().tag = "MainCamera";
  }
  // Distance from the start of one letter to the start of the next. The letter must be in the
  // English font and have a mesh: at() throws for an unknown one, and the mesh is used unchecked.
  static float Advance(char32_t code) {
    std::shared_ptr<const FontAsset3D> font = FontAsset3DManager::GetFontAsset(SystemLanguage::English);
    const FontAsset3D::CharItem& letter = font->GetCharacters().at(code);
    return letter.mesh->bounds.Size().x + letter.kerning - 0.1f;
  }
  // What a camera would draw of it.
  const Renderer* Drawn(const Camera& camera) const {
    const Renderer* drawn = nullptr;
    for (const Renderer* renderer : Renderer::All())
      if (renderer->IsSeenBy(camera)) {
        // exchange hands back the renderer found before, which must be null, so a second one seen
        // by the same camera fails the test.
        EXPECT_FALSE(std::exchange(drawn, renderer)) << "thick and flat at once";
      }
    return drawn;
  }
  // The cast of a null pointer is null, so this is also false when the camera sees nothing at all.
  bool IsFlat() const { return dynamic_cast<const TextMeshProFallback*>(Drawn(uiCamera)); }

  Camera &uiCamera = Object::Make("Ui").Add<Camera>(), &sceneCamera = Object::Make("Scene").Add<Camera>();
  TextObject3D& text = Object::Make("Text").Add<TextObject3D>();
};

TEST_F(Letters, StandInARowAroundTheirMiddle) {
  // The text holds a backslash and an n, two characters and not a line break, and both are
  // dropped. Capitals become small. The space and the @ get no glyph, and together they leave a
  // gap of 0.3.
  text.SetText("Go @i\\n!");
  EXPECT_EQ(text.Text(), "go @i!");
  float g = Advance('g'), o = Advance('o'), i = Advance('i'), half = (g + o + 0.3f + i + Advance('!')) / 2;
  std::vector<float> places;
  // The row is centred and x falls from left to right, so the first letter is at +half.
  // Subtracting from half turns the places into distances from the left end: 0, g, g + o + 0.3 and
  // so on.
  for (const TextObject3D::Glyph& glyph : text.Glyphs()) places.push_back(half - glyph.localPosition.x);
  EXPECT_THAT(places,
              testing::Pointwise(testing::FloatNear(1e-4f), {0.0f, g, g + o + 0.3f, g + o + 0.3f + i}));
  Bounds drawn = text.SharedMesh()->bounds;
  EXPECT_LT(Distance(drawn.Center(), {0, 0.075f, 0}), 0.08f);
}

TEST_F(Letters, HaveAnOutlineBehindAllOfTheirFace) {
  std::shared_ptr<const FontAsset3D> font = FontAsset3DManager::GetFontAsset(SystemLanguage::English);
  for (const auto& [code, letter] : font->GetCharacters()) {
    // A character without a mesh has no face to cover.
    if (!letter.mesh) continue;
    const Mesh& mesh = *letter.mesh;
    // What a camera above sees of a part.
    auto front = [&mesh](size_t part) {
      std::vector<std::array<Vec3, 3>> triangles;
      const std::vector<uint32_t>& indices = mesh.parts.at(part).indices;
      for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        std::array corners{mesh.positions[indices[i]], mesh.positions[indices[i + 1]],
                           mesh.positions[indices[i + 2]]};
        // Keeps the triangles that face straight up, by the direction of their normal, and leaves
        // out sides and slopes.
        if (Cross(corners[1] - corners[0], corners[2] - corners[0]).Normalized().y > 0.99f)
          triangles.push_back(corners);
      }
      return triangles;
    };
    // Part 1 of the mesh is the outline, part 0 the face.
    const auto outline = front(1);
    for (const auto& [a, b, c] : front(0)) {
      const Vec3 middle = (a + b + c) / 3;
      // The middle of each face triangle must lie within some outline triangle. These all turn the
      // same way seen from above, so a point is inside when it is on the negative side of none of
      // the three edges; a point on an edge counts as inside. The y of the cross product depends
      // on x and z alone, so differences in height don't matter.
      EXPECT_TRUE(std::ranges::any_of(outline, [&middle](const std::array<Vec3, 3>& corners) {
        for (size_t i = 0; i < 3; ++i)
          if (Cross(corners[(i + 1) % 3] - corners[i], middle - corners[i]).y < 0) return false;
        return true;
      })) << char(code);
    }
  }
}

TEST_F(Letters, HaveSoftEdgesAllAround) {
  text.SetText("Go");
  const Mesh& mesh = *text.SharedMesh();
  // Parts 2 and 3 are the soft edges of parts 0 and 1.
  for (auto [solid, edges] : {std::pair{0, 2}, {1, 3}}) {
    Bounds inner, outer;
    for (uint32_t index : mesh.parts[size_t(solid)].indices) inner.Add(mesh.positions[index]);
    // Transparent edge points are moved 0.1 along their normals, the others stay. That widens the
    // shape by 0.1 on each side, hence 0.2 in both directions, while the top must not rise.
    for (uint32_t index : mesh.parts[size_t(edges)].indices)
      outer.Add(mesh.positions[index] + mesh.normals[index] * (mesh.colors[index].a > 0 ? 0.0f : 0.1f));
    EXPECT_NEAR(outer.Size().x - inner.Size().x, 0.2f, 0.02f);
    EXPECT_NEAR(outer.Size().z - inner.Size().z, 0.2f, 0.02f);
    EXPECT_LE(outer.max.y, inner.max.y + 0.001f);
  }
  // Writes one sign per mesh part, x for a filled one and a dash for an empty one, so "xx--" is a
  // face and an outline without soft edges.
  auto parts = [&](const char* words) {
    text.SetText(words);
    std::string present;
    for (const Mesh::Part& part : text.SharedMesh()->parts) present += part.indices.empty() ? '-' : 'x';
    return present;
  };
  EXPECT_EQ(parts("Go!"), "xxxx");
  RenderQuality::shaderDetail = 200;
  EXPECT_EQ(parts("Go"), "xx--") << "too many triangles for a slow machine";
  text.disableOutline = true;
  EXPECT_EQ(parts("Go!"), "x---");
}

TEST_F(Letters, ThickAndFlatOnesKeepToTheirBox) {
  using Across = TextObject3D::HorizontalAlign;
  using Upright = TextObject3D::VerticalAlign;
  // Four letters in a box two letters wide have to shrink to half their size.
  text.boxWidth = 2 * Advance('h');
  text.SetText("hhhh");
  EXPECT_NEAR(text.Scale(), 0.5f, 1e-4f);
  text.boxWidth = 10;
  // Half the size at a height of 0.325 means that a full line is 0.65 high.
  text.boxHeight = 0.325f;
  text.SetText("h");
  EXPECT_NEAR(text.Scale(), 0.5f, 1e-4f);

  text.boxHeight = 4;
  // The second pair looks the same but is Cyrillic, which the thick font lacks, so the flat
  // letters go through the same checks.
  for (const char* words : {"HH", "НН"})
    for (auto [across, upright, corner] :
         {std::tuple{Across::Left, Upright::Top, 1.0f}, {Across::Right, Upright::Bottom, -1.0f}}) {
      text.horizontalAlign = across;
      text.verticalAlign = upright;
      // Emptied first, so that the same words count as a change and are laid out with the new
      // alignment.
      text.SetText("");
      text.SetText(words);
      Bounds drawn = Drawn(uiCamera)->SharedMesh()->bounds;
      // The box is 10 by 4 around the origin, with x growing to the left and z downwards. Left and
      // top therefore mean a largest x of 5 and a smallest z of -2, right and bottom the opposite.
      EXPECT_NEAR(corner > 0 ? drawn.max.x : drawn.min.x, 5 * corner, 0.15f) << words;
      EXPECT_NEAR(corner > 0 ? drawn.min.z : drawn.max.z, -2 * corner, 0.1f) << words;
    }
}

TEST_F(Letters, AreDrawnForTheirOwnCameraOnly) {
  for (const char* words : {"Go", "走れ"}) {
    text.cameraLayer = TextObject3D::CameraLayer::UI;
    text.customCameras.clear();
    text.SetText(words);
    EXPECT_TRUE(Drawn(uiCamera) && !Drawn(sceneCamera));
    // A new layer or a list of custom cameras takes effect without setting the text again, and the
    // custom cameras count before the layer.
    text.cameraLayer = TextObject3D::CameraLayer::MainCamera;
    EXPECT_TRUE(!Drawn(uiCamera) && Drawn(sceneCamera));
    text.customCameras = {uiCamera};
    EXPECT_TRUE(Drawn(uiCamera));
    text.Hide();
    EXPECT_FALSE(Drawn(uiCamera));
    // Hide lasts until the next SetText, even when the words are the same.
    text.SetText(words);
    EXPECT_TRUE(Drawn(uiCamera));
    text.SetText("");
    EXPECT_FALSE(Drawn(uiCamera));
  }
}

TEST_F(Letters, NoAlphabetGetsLost) {
  // A single character missing from the thick font makes the whole text flat, as in "Zoe 흙".
  for (auto [words, flat] :
       {std::pair{"Größe", false}, {"Мира", true}, {"Zoe", false}, {"Zoe 흙", true}, {"Łukasz", true}}) {
    text.SetText(words);
    EXPECT_EQ(IsFlat(), flat) << words;
    // Thick letters are put in lower case, so the comparison tells the two kinds apart as long as
    // the words contain a capital.
    EXPECT_EQ(text.Text() == words, flat) << "flat ones keep their case";
  }
  // In Japanese even plain digits have to come out flat, to match the words around them.
  texts.SetLanguange(SystemLanguage::Japanese);
  text.object().Add<LocalizeThis>().SetText("100");
  EXPECT_TRUE(IsFlat()) << "a language doesn't change between two kinds of letters";
}

TEST_F(Letters, EveryLanguageHasThemForItsPraise) {
  for (const char* code : kLanguages) {
    SystemLanguage language = Language::Deserialize(code);
    ASSERT_TRUE(FontAsset3DManager::GetFontAsset(language)) << code;
    texts.SetLanguange(language);
    for (const char* key : {"INGAME_MESSAGE_PERFECT", "INGAME_MESSAGE_CRASHED", "INGAME_MESSAGE_OVERSHOT",
                            "INGAME_MESSAGE_LANDING"}) {
      text.SetText(LocalizationHelper::Find(key));
      // The praise is flat exactly in the languages that have a font override, and thick in the
      // others.
      EXPECT_EQ(IsFlat(), LocalizationDatabase::HasFontOverride(language)) << code << " " << key;
    }
  }
}

TEST_F(Letters, FadeWithTheirCanvas) {
  TextObject3D& caption = Make<TextObject3D>("ui/text3d");
  CanvasGroup& group = screen.Add<CanvasGroup>();
  caption.SetText("Go");
  EXPECT_FALSE(Drawn(uiCamera)) << "that one looks into the scene";
  // The caption isn't drawn for this camera until it is made the canvas camera.
  uiCamera.object().Add<CanvasCamera>();
  for (const char* words : {"Go", "走れ"}) {
    caption.SetText(words);
    group.alpha = 0.5f;
    player.Step();
    // Half the alpha reaches the material as opacity, while at zero the camera sees no renderer at
    // all.
    EXPECT_EQ(Drawn(uiCamera)->MaterialOf(0)->GetFloat("_Opacity"), 0.5f);
    group.alpha = 0;
    player.Step();
    EXPECT_FALSE(Drawn(uiCamera));
  }
}

// Doesn't use the fixture, whose engine is headless, because this test needs a real picture.
TEST(DrawnLetters, AreSmoothAtBothTheirEdges) {
  VirtualDisplay display;
  Engine engine({.width = 240, .height = 240, .content = CONTENT_DIR});
  Object& eye = Object::Make("Eye");
  eye.tag = "UICamera";
  // Looks straight down from above, turned by 180 degrees so that falling x runs to the right and
  // the letters read the usual way.
  eye.SetPose({0, 5, 0}, Quat::Euler(90, 180, 0));
  Camera& camera = eye.Add<Camera>();
  camera.orthographicSize = 0.5f;
  camera.background = {1, 0, 0, 1};
  TextObject3D& text = Object::Make("Text").Add<TextObject3D>();
  text.color = {0, 1, 0, 1};
  text.SetText("W");
  engine.Frame(0.02f);
  engine.Frame(0.02f);

  Picture picture = Screenshot::Take();
  int faces = 0, faceEdges = 0, outlineEdges = 0;
  for (int i = 0; i < 240 * 240; ++i) {
    const uint8_t* pixel = picture.At(i % 240, i / 240);
    // The background is pure red and the face pure green. Strong green is the face, weak green a
    // blend of the face into its outline, and middling red a blend of the outline into the
    // background. With hard edges the two blends would be missing.
    faces += pixel[1] > 240;
    faceEdges += pixel[1] > 30 && pixel[1] < 110;  // darker than any bevel
    outlineEdges += pixel[0] > 30 && pixel[0] < 225;
  }
  EXPECT_GT(faces, 1000);
  EXPECT_GT(faceEdges, 50);
  EXPECT_GT(outlineEdges, 50);
}

}  // namespace
}  // namespace game
