/*
 * Turns characters into glyph pictures in the atlas: FreeType opens and draws font files, HarfBuzz
 * shapes runs of characters. A font's files are opened one after another, when FaceFor meets a
 * character that the faces already open lack. Shape then yields glyph indices of that one face, so
 * Picture and Draw must get the same face with them. Opened faces and finished pictures are shared
 * by all fonts and kept here without locks.
 */
#include "engine/ui/font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {

// Owns both library handles, so it can't be copied. One that failed to open stays in `faces` with
// null handles.
struct FontFace {
  std::string file;
  int index = 0;
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  // Font units per em divided by `enlarged`: with 2048 units and 1.4 it is about 1463, so an
  // advance of 2048 units comes out as 1.4 font sizes.
  float em = 1000;
  float enlarged = 1;  // about the middle of a capital
  bool italic = false;
  int id = 0;

  FontFace() = default;
  FontFace(const FontFace&) = delete;
  ~FontFace() {
    if (shaper) hb_font_destroy(shaper);
    if (face) FT_Done_Face(face);
  }
};

namespace {

struct GlyphKey {
  uint64_t shape, look;
  bool operator==(const GlyphKey&) const = default;
};
struct GlyphKeyHash {
  size_t operator()(const GlyphKey& key) const {
    // A product mixes its upper bits best, so the lowest 16 are dropped.
    return (key.shape ^ (key.look + 0x9e3779b97f4a7c15u)) * 0xff51afd7ed558ccdu >> 16;
  }
};

FT_Library library = nullptr;
// Nothing is ever erased here, which keeps the plain pointers in Font::faces valid.
std::map<std::string, std::unique_ptr<FontFace>> faces;  // by file#index
std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts;
std::map<std::string, std::vector<std::string>> fontFiles;  // by font
std::map<std::string, std::filesystem::path> systemFiles;
const Font* firstFont = nullptr;
AtlasPictures<std::unordered_map<GlyphKey, GlyphPicture, GlyphKeyHash>> pictures;
uint32_t version = 1;
int hanIndex = 2;  // face of a font collection: Japanese 0, Korean 1, simplified 2 and traditional Chinese 3

// The game's own fonts win over the system's. The folders are walked only while `systemFiles` is
// empty; an empty path means that the name was not found.
std::filesystem::path FindFile(const std::string& name) {
  if (auto own = Resources::Find("fonts/" + name)) return *own;
  if (systemFiles.empty()) {
    for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
      std::error_code error;
      std::filesystem::recursive_directory_iterator files(folder, error), end;
      // An error ends the walk of this folder without an exception. When a file name turns up
      // twice, emplace keeps the first path.
      for (; !error && files != end; files.increment(error))
        systemFiles.emplace(files->path().filename(), files->path());
    }
  }
  auto found = systemFiles.find(name);
  return found == systemFiles.end() ? std::filesystem::path() : found->second;
}

FontFace* OpenFace(const std::string& file) {
  // Only collections hold a face for each Han variant. The index is part of the key, so each
  // variant is a face of its own.
  int index = file.ends_with(".ttc") ? hanIndex : 0;
  auto& face = faces[file + "#" + std::to_string(index)];
  // A failed attempt leaves an entry without a face, so the same file isn't searched for and
  // reported again.
  if (face) return face->face ? face.get() : nullptr;
  face = std::make_unique<FontFace>();
  face->file = file;
  face->index = index;
  // The new entry is already counted, so ids start at 1 and stay unique.
  face->id = int(faces.size());
  if (!library) FT_Init_FreeType(&library);
  std::string path = FindFile(file);
  if (path.empty() || FT_New_Face(library, path.c_str(), index, &face->face)) {
    Log::Error("Fonts", "The font \"" + file + "\" is not installed.");
    face->face = nullptr;
    return nullptr;
  }
  hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
  hb_face_t* shapes = hb_face_create(blob, index);
  face->shaper = hb_font_create(shapes);
  // Emoji are as fine as letters only when they are larger.
  if (FT_Get_Char_Index(face->face, U'👍')) face->enlarged = 1.4f;
  face->em = float(hb_face_get_upem(shapes)) / face->enlarged;
  face->italic = face->face->style_flags & FT_STYLE_FLAG_ITALIC;
  // The shaper holds its own references to the face and its data; only the local ones are given
  // back.
  hb_face_destroy(shapes);
  hb_blob_destroy(blob);
  return face.get();
}

// The next of a font's files, or null when all are open. Most players need only the first: thousands of
// Chinese characters take megabytes.
FontFace* OpenNextFace(const Font& font) {
  const std::vector<std::string>& files = fontFiles[font.name];
  // The count moves on even when opening fails, so a missing file is passed over and the next one
  // tried.
  while (font.filesOpened < files.size())
    if (FontFace* face = OpenFace(files[font.filesOpened++])) return font.faces.emplace_back(face);
  return nullptr;
}

void OpenFirstFace(Font& font) {
  font.faces.clear();
  font.faces.reserve(fontFiles[font.name].size());  // so that none moves when another is opened
  font.filesOpened = 0;
  if (!OpenNextFace(font)) return;
  FT_Face first = font.faces[0]->face;
  // Unscaled metrics are in font units and need no size set first. An H that rises 1456 of 2048
  // units gives a capital height of 0.71.
  FT_Load_Char(first, 'H', FT_LOAD_NO_SCALE);
  font.capHeight = float(first->glyph->metrics.horiBearingY) / first->units_per_EM;
}

}  // namespace

// Loading a known name again refills the same Font, so references handed out earlier stay valid.
const Font& Fonts::Load(std::string_view name, std::span<const std::string> files) {
  auto& font = fonts[std::string(name)];
  if (!font) font = std::make_unique<Font>();
  font->name = name;
  fontFiles[font->name].assign(files.begin(), files.end());
  OpenFirstFace(*font);
  if (!firstFont) firstFont = font.get();
  return *font;
}

const Font& Fonts::Get(std::string_view name) {
  auto found = fonts.find(name);
  if (found != fonts.end()) return *found->second;
  if (!firstFont) {
    std::string files[] = {"RobotoCondensed-Bold.ttf", "NotoSansCJK-Bold.ttc"};
    return Load("default", files);
  }
  return *firstFont;
}

void Fonts::SetLanguage(std::string_view language) {
  int index = 2;
  if (language.starts_with("ja")) index = 0;
  if (language.starts_with("ko")) index = 1;
  if (language == "zh-hant") index = 3;
  if (index == hanIndex) return;
  hanIndex = index;
  // Collections were opened with the old index, so each font starts over from its first file. The
  // old faces remain in `faces` and are found again when the language returns.
  for (auto& [name, font] : fonts) OpenFirstFace(*font);
  ++version;
}

uint32_t Fonts::Version() { return version; }

bool Fonts::HasCharacter(const Font& font, char32_t character) {
  return !font.faces.empty() && FT_Get_Char_Index(font.faces[0]->face, character);
}

// Open faces are asked in order before another file is opened. A character that no file has opens
// them all and falls back to the first face; null comes back only when the font has no face.
FontFace* Fonts::FaceFor(const Font& font, char32_t character) {
  for (FontFace* face : font.faces)
    if (FT_Get_Char_Index(face->face, character)) return face;
  if (character >= ' ')  // no font has a line's end
    while (FontFace* next = OpenNextFace(font))
      if (FT_Get_Char_Index(next->face, character)) return next;
  return font.faces.empty() ? nullptr : font.faces[0];
}

bool Fonts::IsItalic(const FontFace& face) { return face.italic; }

// Appends to `glyphs` without clearing it. One buffer serves all calls, so each begins with a
// reset.
void Fonts::Shape(FontFace& face, std::span<const char32_t> characters, std::vector<ShapedGlyph>& glyphs) {
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_reset(buffer);
  static_assert(sizeof(char32_t) == sizeof(uint32_t));
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(characters.data()), int(characters.size()), 0,
                      int(characters.size()));
  // Script and direction are guessed once for the whole run, so it should not mix scripts.
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(face.shaper, buffer, nullptr, 0);
  constexpr float kHalfCapital = 0.35f;  // ems
  // Keeps enlarged glyphs centred on the middle of a capital: at 1.4 a point 0.35 ems high rises
  // to 0.49, and lowering by 0.14 brings it back.
  const float lowered = (face.enlarged - 1) * kHalfCapital;
  unsigned count = 0;
  hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    Vec2 offset{positions[i].x_offset / face.em, positions[i].y_offset / face.em - lowered};
    glyphs.push_back({infos[i].codepoint, infos[i].cluster, positions[i].x_advance / face.em, offset});
  }
}

// The result stays empty when the glyph can't be loaded or has no outline.
GlyphCoverage Fonts::Draw(FontFace& face, uint32_t glyph, float pixelSize, bool bold, float slant,
                          float outline, int phase) {
  GlyphCoverage result;
  // Sizes are in 64ths of a point, and at 72 dpi a point is a pixel.
  FT_Set_Char_Size(face.face, 0, FT_F26Dot6(pixelSize * face.enlarged * 64 + 0.5f), 72, 72);
  // Stems keep their true width; only heights sit on the pixel grid.
  if (FT_Load_Glyph(face.face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) == 0 &&
      face.face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
    FT_Outline& shape = face.face->glyph->outline;
    // The strength is in 64ths of a pixel: a 32 pixel font gets 64, one pixel.
    if (bold) FT_Outline_Embolden(&shape, FT_Pos(pixelSize * 2));
    if (slant > 0) {
      FT_Matrix lean{0x10000, FT_Fixed(slant * 0x10000), 0, 0x10000};
      FT_Outline_Transform(&shape, &lean);
    }
    // Sixteen 64ths make a quarter of a pixel. All changes to the outline must come before
    // FT_Get_Glyph, which copies it.
    FT_Outline_Translate(&shape, phase * 16, 0);
    FT_Glyph drawn = nullptr;
    FT_Get_Glyph(face.face->glyph, &drawn);
    if (outline > 0) {
      FT_Stroker stroker = nullptr;
      FT_Stroker_New(library, &stroker);
      FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
      // Takes the outer border only: a filled, grown letter rather than a ring. The glyph it
      // replaces is freed.
      FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
      FT_Stroker_Done(stroker);
    }
    if (drawn && FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
      auto bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
      result = {int(bitmap->bitmap.width), int(bitmap->bitmap.rows), bitmap->left, bitmap->top, {}};
      for (int y = 0; y < result.height; ++y) {
        // Rows are `pitch` bytes apart, which may exceed the width; the result is packed without
        // gaps.
        const uint8_t* row = bitmap->bitmap.buffer + y * bitmap->bitmap.pitch;
        result.pixels.insert(result.pixels.end(), row, row + result.width);
      }
    }
    if (drawn) FT_Done_Glyph(drawn);
  }
  return result;
}

const GlyphPicture& Fonts::Picture(FontFace& face, uint32_t glyph, float pixelSize, bool bold, float slant,
                                   float outline, int phase) {
  auto sixtyFourths = uint64_t(pixelSize * 64 + 0.5f);
  // Bits of the look from the lowest: three for the phase, one for bold, twelve for the slant in
  // hundredths, sixteen for the outline in 16ths, then the size. A phase of 8 or a slant of 40.96
  // would spill into its neighbour. Outlines of 1.03 and 1.05 both become 16 and share a picture.
  GlyphKey key{uint64_t(face.id) << 32 | glyph, sixtyFourths << 32 | uint64_t(outline * 16) << 16 |
                                                    uint64_t(slant * 100) << 4 | uint64_t(bold) << 3 |
                                                    uint64_t(phase)};
  return pictures.Get(key, [&] {
    GlyphCoverage drawn = Draw(face, glyph, pixelSize, bold, slant, outline, phase);
    GlyphPicture result{{}, drawn.left, drawn.top};
    // A blank glyph, such as a space, takes no room in the atlas.
    if (!drawn.pixels.empty())
      result.picture = Atlas::AddCoverage(drawn.width, drawn.height, drawn.pixels.data(), drawn.width);
    return result;
  });
}

}  // namespace engine
