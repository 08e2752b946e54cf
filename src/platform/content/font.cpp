#include "platform/content/font.h"

#include <SDL.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <stdexcept>
#include <unordered_map>

#include "foundation/util/text.h"
#include "platform/content/bundle.h"
#include "platform/drawing/raster.h"
#include "platform/scene/scene_json.h"

namespace platform {
namespace {

// Texts are measured at this size in pixels, and the result is scaled, so rounding errors are too small to be seen.
constexpr int measuringSize = 256;

// Replaces tabs by spaces, and removes carriage returns. Fonts have no shape for them, and would show their sign for an
// unknown character.
std::string drawable(std::string_view text) { return Without(Replace(text, "\t", "    "), "\r"); }
constexpr int styleCount = 4;

int indexOf(FontStyle style) { return (style.bold ? 1 : 0) + (style.italic ? 2 : 0); }

struct FontCloser {
  void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using OpenFont = std::unique_ptr<TTF_Font, FontCloser>;

// Opens a font file at a size in pixels, which is rounded to a ninth of a pixel.
OpenFont open(const std::string& file, float pixels) {
  static const bool ready = TTF_Init() == 0;
  constexpr int points = 8;
  const auto resolution = static_cast<unsigned>(std::max(1L, std::lround(pixels * 72 / points)));
  OpenFont font(ready ? TTF_OpenFontDPI(file.c_str(), points, resolution, resolution) : nullptr);
  if (!font) throw std::runtime_error("The font " + file + " can't be opened: " + TTF_GetError());
  TTF_SetFontHinting(font.get(), TTF_HINTING_LIGHT_SUBPIXEL);
  return font;
}

// Some fonts hold nothing but symbols.
bool hasLetters(const std::string& file) try {
  return TTF_GlyphIsProvided(open(file, measuringSize).get(), 'a') != 0;
} catch (const std::runtime_error&) {
  return false;
}

// Returns the paths of all installed font files by their file names.
const std::unordered_map<std::string, std::string>& installedFonts() {
  static const auto all = [] {
    std::unordered_map<std::string, std::string> fonts;
    std::vector<std::filesystem::path> folders{"/usr/local/share/fonts", "/usr/share/fonts"};
    if (const char* home = std::getenv("HOME"))
      folders.emplace_back(std::filesystem::path(home) / ".local/share/fonts");
    for (const auto& folder : folders) {
      std::error_code error;
      for (std::filesystem::recursive_directory_iterator entry(folder, error), end; entry != end;
           entry.increment(error))
        fonts.emplace(entry->path().filename().string(), entry->path().string());
    }
    return fonts;
  }();
  return all;
}

struct FontFiles {
  std::vector<std::string> regular, bold, italic, boldItalic;
  std::string others;
  // Whether the font's own digits are used. If not, they come from `others`: in some fonts, digits have different
  // heights, and 1 looks like I.
  bool digits = true;
  RECORD(FontFiles);
};
DESCRIBE_RECORD(FontFiles, void, MEMBER(regular, "regular"), MEMBER(bold, "bold"), MEMBER(italic, "italic"),
                MEMBER(boldItalic, "boldItalic"), MEMBER(others, "others"), MEMBER(digits, "digits"))

// Returns the first of these fonts that lies in `folder` or is installed, or an empty text.
std::string findFont(const std::vector<std::string>& names, const std::filesystem::path& folder) {
  for (const std::string& name : names) {
    if (std::filesystem::exists(folder / name)) return folder / name;
    if (const auto found = installedFonts().find(name); found != installedFonts().end()) return found->second;
  }
  return {};
}

// Returns the file of some installed font that has letters, or an empty text.
const std::string& anyFont() {
  static const std::string any = [] {
    if (std::string usual = findFont({"DejaVuSans.ttf"}, {}); !usual.empty()) return usual;
    for (const auto& [name, file] : installedFonts())
      if (hasLetters(file)) return file;
    return std::string();
  }();
  return any;
}

}  // namespace

bool HasFonts() { return !anyFont().empty(); }

struct Font::Faces {
  struct Face {
    std::string file;
    int missingStyle = TTF_STYLE_NORMAL;  // bold or italic, if SDL has to imitate it because the file lacks it
    OpenFont measuring;
    std::unordered_map<std::string, float> widths;
    std::map<int, OpenFont> sizes;  // by their size in sixteenths of a pixel
  };
  Face faces[styleCount];
  bool hasDigits = true;

  TTF_Font* Measuring(Face& face) {
    if (!face.measuring) {
      face.measuring = open(face.file, measuringSize);
      TTF_SetFontStyle(face.measuring.get(), face.missingStyle);
    }
    return face.measuring.get();
  }
};

Font::Font() : faces(std::make_unique<Faces>()) {}
Font::~Font() = default;

float Font::Width(std::string_view text, float size, FontStyle style) const {
  if (text.empty()) return 0;
  Faces::Face& face = faces->faces[indexOf(style)];
  auto [width, added] = face.widths.try_emplace(std::string(text));
  if (added) {
    int pixels = 0;
    TTF_SizeUTF8(faces->Measuring(face), drawable(text).c_str(), &pixels, nullptr);
    width->second = static_cast<float>(pixels) / measuringSize;
  }
  const float result = width->second * size;
  // Without this, texts that are no longer shown would pile up.
  if (face.widths.size() > 20000) face.widths.clear();
  return result;
}

float Font::Ascent(float size) const {
  return static_cast<float>(TTF_FontAscent(faces->Measuring(faces->faces[0]))) / measuringSize * size;
}
float Font::Descent(float size) const {
  return static_cast<float>(-TTF_FontDescent(faces->Measuring(faces->faces[0]))) / measuringSize * size;
}

bool Font::Has(char32_t character) const {
  if (character < 128) return faces->hasDigits || character < '0' || character > '9';
  return TTF_GlyphIsProvided32(faces->Measuring(faces->faces[0]), character) != 0;
}

SurfacePtr DrawText(const Font& font, const std::string& text, float size, FontStyle style, Color color, int& ascent) {
  Font::Faces::Face& face = font.faces->faces[indexOf(style)];
  OpenFont& open = face.sizes[static_cast<int>(std::lround(size * 16))];
  if (!open) {
    // A text that grows on the screen is drawn at many sizes, so the fonts of old sizes have to be closed.
    if (face.sizes.size() > 16) {
      face.sizes.clear();
      return DrawText(font, text, size, style, color, ascent);
    }
    open = platform::open(face.file, size);
    TTF_SetFontStyle(open.get(), face.missingStyle);
  }
  ascent = TTF_FontAscent(open.get());
  const auto part = [](float value) { return static_cast<Uint8>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
  // SDL can't draw an empty text.
  const std::string letters = drawable(text);
  return SurfacePtr(TTF_RenderUTF8_Blended(open.get(), letters.empty() ? " " : letters.c_str(),
                                           {part(color.r), part(color.g), part(color.b), 255}));
}

std::shared_ptr<Font> ContentType<Font>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  if (file.empty()) return nullptr;
  // A font file of a bundle could refer to any file on the device.
  if (IsPublished(path)) throw std::runtime_error("what is published has the program's fonts");
  const auto files = JSON::Parse<FontFiles>(Content::ReadFile(file));
  auto font = std::make_shared<Font>();
  font->faces->hasDigits = files.digits;
  if (!files.others.empty()) font->others = content.Load<Font>(files.others);
  const std::vector<std::string>* byStyle[] = {&files.regular, &files.bold, &files.italic, &files.boldItalic};
  for (int style = 0; style < styleCount; ++style) {
    Font::Faces::Face& face = font->faces->faces[style];
    face.file = findFont(*byStyle[style], file.parent_path());
    if (!face.file.empty()) continue;
    if (style == 0) throw std::runtime_error("none of its fonts is installed");
    face.file = font->faces->faces[0].file;
    face.missingStyle = (style & 1 ? TTF_STYLE_BOLD : 0) | (style & 2 ? TTF_STYLE_ITALIC : 0);
  }
  return font;
}

std::shared_ptr<Font> ContentType<Font>::Fallback() {
  auto font = std::make_shared<Font>();
  for (auto& face : font->faces->faces) face.file = anyFont();
  return font;
}

}  // namespace platform
