/*
 * Builds pictures from two cached parts: a PictureFile, which holds the source of a whole file,
 * and the Sheet of the folder, which may be empty. A Picture takes its source from the first, and
 * its crop, border, pivot and scale from its entry in the second. A PictureSheet then loads the
 * pictures of one folder, both those named by entries and the remaining picture files.
 */
#include "platform/content/picture.h"

#include <algorithm>
#include <ranges>

#include "platform/content/bundle.h"
#include "platform/drawing/raster.h"
#include "platform/scene/scene_json.h"

namespace platform {
namespace {

// What a sheet.json says of a picture.
struct SheetEntry {
  std::string file;  // in the same folder; if empty, the file that has the picture's name
  std::optional<Rect> crop;
  vec4 border{0};
  vec2 pivot{0.5f};
  float unitsPerWorldUnit = 100;

  RECORD(SheetEntry);
};
DESCRIBE_RECORD(SheetEntry, void, MEMBER(file, "file"), MEMBER(crop, "crop"), MEMBER(border, "border"),
                MEMBER(pivot, "pivot"), MEMBER(unitsPerWorldUnit, "unitsPerWorldUnit"))

// An SVG, PNG or JPEG file, which is read once for all pictures that are parts of it.
class PictureFile final : public Resource {
 public:
  std::shared_ptr<const ImageSource> source;
};

class Sheet final : public Resource {
 public:
  OrderedMap<std::string, SheetEntry> entries;
};

}  // namespace

template <>
struct ContentType<PictureFile> {
  static constexpr std::string_view name = "picture file";
  static std::shared_ptr<PictureFile> Read(Content& content, const std::string& path) {
    const std::filesystem::path file = content.File(path, {".svg", ".png", ".jpg"});
    if (file.empty()) return nullptr;
    auto read = std::make_shared<PictureFile>();
    read->source = std::make_shared<ImageSource>(Content::ReadFile(file), IsPublished(path));
    return read;
  }
  // load() writes into the fallback, so this type has to be requested with Find(), never with
  // Load().
  static std::shared_ptr<PictureFile> Fallback() { return nullptr; }
};

template <>
struct ContentType<Sheet> {
  static constexpr std::string_view name = "sheet";
  static std::shared_ptr<Sheet> Read(Content& content, const std::string& path) {
    auto sheet = std::make_shared<Sheet>();
    // Paths in the index don't begin with a slash, so the top folder needs a case of its own.
    const std::filesystem::path file = content.File(path.empty() ? "sheet" : path + "/sheet", {".json"});
    // A folder without a sheet.json gets an empty sheet instead of nullptr, so load() doesn't log
    // an error for it.
    if (!file.empty()) sheet->entries = JSON::Parse<OrderedMap<std::string, SheetEntry>>(Content::ReadFile(file));
    return sheet;
  }
  static std::shared_ptr<Sheet> Fallback() { return std::make_shared<Sheet>(); }
};

std::shared_ptr<Picture> ContentType<Picture>::Read(Content& content, const std::string& path) {
  const std::size_t slash = path.rfind('/');
  const std::string folder = slash == std::string::npos ? "" : path.substr(0, slash);
  // Without a slash, npos + 1 wraps around to 0, so the whole path is the name.
  const std::string name = path.substr(slash + 1);
  const std::shared_ptr<const Sheet> sheet = content.Load<Sheet>(folder);
  const SheetEntry* entry = sheet->entries.Find(name);

  std::string file = path;
  if (entry && !entry->file.empty()) {
    // Content paths have neither an extension nor "..", so "../ui/items.svg" in the folder "icons"
    // becomes "ui/items".
    file = (std::filesystem::path(folder) / entry->file).replace_extension().lexically_normal().generic_string();
  }
  const std::shared_ptr<const PictureFile> read = content.Find<PictureFile>(file);
  if (!read) return nullptr;

  auto picture = std::make_shared<Picture>();
  // Only the source is shared, not the PictureFile, so UnloadUnused() can drop the latter while
  // its pictures are still in use.
  picture->source = read->source;
  picture->crop = {0, 0, read->source->Size().x, read->source->Size().y};
  if (entry) {
    // A crop that reaches beyond the file is cut off: one that starts at 32 and is 64 wide keeps a
    // width of 32 in a file that is 64 wide.
    if (entry->crop) picture->crop = entry->crop->Intersection(picture->crop);
    if (picture->crop.width <= 0 || picture->crop.height <= 0)
      throw std::runtime_error("The crop lies outside the file");
    const vec4 border = picture->border = entry->border;
    // Opposite borders may meet but not overlap: 12 and 12 fit into a width of 24, but not into
    // 23.
    if (std::min({border[0], border[1], border[2], border[3]}) < 0 || border[0] + border[1] > picture->crop.width ||
        border[2] + border[3] > picture->crop.height)
      throw std::runtime_error("The border is larger than the picture");
    picture->pivot = entry->pivot;
    picture->unitsPerWorldUnit = entry->unitsPerWorldUnit;
  }
  return picture;
}

std::shared_ptr<Picture> ContentType<Picture>::Fallback() {
  // A bright color that is easily noticed, with an outline that shows the size of the missing picture.
  static const auto source = std::make_shared<ImageSource>(
      R"(<svg width="64" height="64"><rect x="1" y="1" width="62" height="62" fill="#f0f" fill-opacity="0.35")"
      R"( stroke="#f0f" stroke-width="2"/><path d="M1 1L63 63M63 1L1 63" stroke="#f0f" stroke-width="2"/></svg>)");
  auto picture = std::make_shared<Picture>();
  picture->source = source;
  picture->crop = {0, 0, 64, 64};
  return picture;
}

// This bypasses Content, so the picture isn't cached and its Path() is empty.
std::shared_ptr<const Picture> Picture::FromBytes(std::string bytes) {
  auto picture = std::make_shared<Picture>();
  picture->source = std::make_shared<ImageSource>(std::move(bytes), /*isPublished=*/true);
  picture->crop = {0, 0, picture->source->Size().x, picture->source->Size().y};
  return picture;
}

std::string Picture::ToPng() const {
  // A picture of 4096 x 1024 gets the scale 0.5 and becomes 2048 x 512. Smaller ones aren't
  // enlarged.
  const float scale = std::min(2048 / std::max(Size().x, Size().y), 1.0f);
  return EncodePng(*DrawPicture(*this, glm::round(Size() * scale), 0));
}

PicturePtr PictureSheet::Find(std::string_view name) const {
  const std::string path = Path() + "/" + std::string(name);
  const auto found = std::ranges::find(pictures, path, [](const PicturePtr& picture) { return picture->Path(); });
  return found == pictures.end() ? nullptr : *found;
}

std::shared_ptr<PictureSheet> ContentType<PictureSheet>::Read(Content& content, const std::string& path) {
  auto sheet = std::make_shared<PictureSheet>();
  std::vector<std::string> paths;
  // The pointer returned by Load() is gone after this line. The reference stays valid because the
  // cache still holds the sheet, so nothing may unload it before the last use of `entries`.
  const auto& entries = content.Load<Sheet>(path)->entries;
  for (const auto& [name, entry] : entries) paths.push_back(path + "/" + name);
  // Paths() also returns files in deeper folders, files that aren't pictures, and names that the
  // sheet has already supplied. All three are skipped here.
  for (const std::string& file : content.Paths(path + "/"))
    if (file.find('/', path.size() + 1) == std::string::npos && !entries.Find(file.substr(path.size() + 1)) &&
        !content.File(file, {".svg", ".png", ".jpg"}).empty())
      paths.push_back(file);
  for (const std::string& picture : paths) sheet->pictures.push_back(content.Load<Picture>(picture));
  return sheet->pictures.empty() ? nullptr : sheet;
}

std::shared_ptr<PictureSheet> ContentType<PictureSheet>::Fallback() { return std::make_shared<PictureSheet>(); }

}  // namespace platform
