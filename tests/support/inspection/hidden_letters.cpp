/*
 * Finds labels whose letters are covered or touched by something drawn later.
 * HiddenLettersOnScreen() lists the visible graphics from back to front, groups them by near
 * ancestors, and compares each label with the graphics that follow it in its groups. Images are
 * checked by hidesPart(), which draws the letters and the picture and counts covered pixels;
 * labels by runsInto(), which compares only rectangles. Both first carry the two objects into the
 * space of one of them, so that different positions and scales don't matter.
 */
#include "support/inspection/hidden_letters.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <set>
#include <tuple>
#include <unordered_map>

#include "platform/drawing/raster.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace inspection {
namespace {

using namespace platform;

constexpr int levelsOfNeighbours = 2;
// A label is reported if the hidden share of its letters lies between these two. A smaller share is only a stroke under
// the edge of a frame. With a larger share, the whole label is covered, which is done on purpose.
constexpr float leastHidden = 0.025f, mostHidden = 0.95f;

// Multiplies the alpha of the enabled groups from the object upwards: 0.5 within 0.8 gives 0.4,
// which is too faint for the list of seen graphics. A group that ignores its parents ends the
// climb.
float opacityOf(const SceneObject* object) {
  float opacity = 1;
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && group->Enabled()) {
      opacity *= group->alpha;
      if (group->ignoreParentGroups) break;
    }
  return opacity;
}

std::string nameOf(const Component& component) {
  std::string name = component.Name();
  const SceneObject* above = component.Object().Parent();
  for (int up = 0; up <= levelsOfNeighbours && above; ++up, above = above->Parent()) name = above->Name() + "/" + name;
  return name;
}

Rect carried(const Rect& area, const mat4& way) {
  // The two start at opposite extremes, so the first corner sets both. The result encloses all
  // four corners, so a turned rectangle grows: a square of side 1, turned by 45 degrees, becomes
  // about 1.41 wide.
  vec2 low(std::numeric_limits<float>::max()), high = -low;
  for (const vec2 corner : {area.Min(), area.Max(), vec2(area.x, area.Max().y), vec2(area.Max().x, area.y)}) {
    const vec2 point(way * vec4(corner, 0, 1));
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  return Rect::Between(low, high);
}

bool meet(const Rect& one, const Rect& other) {
  const Rect common = one.Intersection(other);
  return common.width > 0 && common.height > 0;
}

// `part` is a fraction of the surface's size, from the upper left corner.
bool isOpaqueAt(const SDL_Surface& surface, vec2 part) {
  const ivec2 pixel = glm::clamp(ivec2(part * vec2(surface.w, surface.h)), ivec2(0), ivec2(surface.w, surface.h) - 1);
  const auto* line = static_cast<const char*>(surface.pixels) + pixel.y * surface.pitch;
  // This relies on surfaces with 32 bits for each pixel and alpha in the highest byte.
  return reinterpret_cast<const std::uint32_t*>(line)[pixel.x] >> 24 > 127;
}

// Returns points all over the letters, in the label's own space.
std::vector<vec2> inkOf(Label& label) {
  std::vector<vec2> ink;
  for (const TextLayout::Run& run : label.Lines().runs) {
    if (run.picture || run.text.find_first_not_of(' ') == std::string::npos) continue;
    int ascent = 0;
    const SurfacePtr letters = DrawText(*run.look.font, run.text, run.look.size, run.look.style, {}, ascent);
    // Rows of the surface run downwards from its top, while the label's space runs upwards. So the
    // corner lies one ascent above the baseline, and the pixel's y is subtracted below.
    const vec2 corner = label.TextOrigin() + run.baseline + vec2(0, ascent), size(letters->w, letters->h);
    for (vec2 pixel(0.5f); pixel.y < size.y; ++pixel.y)
      for (pixel.x = 0.5f; pixel.x < size.x; ++pixel.x)
        if (isOpaqueAt(*letters, pixel / size)) ink.push_back(corner + vec2(pixel.x, -pixel.y));
  }
  return ink;
}

// Returns the picture in this size, from a cache: drawing takes longer than everything else, and the next screen mostly
// shows the same pictures.
const SDL_Surface& drawn(const PicturePtr& picture, vec2 size) {
  static std::map<std::tuple<PicturePtr, int, int>, SurfacePtr> known;
  // A side longer than 500 pixels is drawn shorter. The lookup still hits the right spot, because
  // isOpaqueAt() takes fractions of the size.
  const ivec2 pixels = glm::clamp(ivec2(size), ivec2(1), ivec2(500));
  SurfacePtr& surface = known[{picture, pixels.x, pixels.y}];
  if (!surface) surface = DrawPicture(*picture, pixels, picture->border == vec4(0) ? 0 : 1);
  return *surface;
}

bool hidesPart(const Image& image, Label& label) {
  Rect area = RectOf(image).Area();
  const PicturePtr& picture = image.Shown();
  if (picture && image.KeepsShape()) {
    // The smaller ratio makes the whole picture fit: 50 by 50 in an area of 200 by 100 is scaled
    // by 2, to 100 by 100 in the centre, and the strips beside it hide nothing.
    const vec2 size = picture->Size() * std::min(area.width / picture->Size().x, area.height / picture->Size().y);
    area = Rect::Between(area.Center() - size / 2.f, area.Center() + size / 2.f);
  }
  const mat4 way = TransformOf(image).ToLocal() * TransformOf(label).ToWorld();
  if (!meet(area, carried(RectOf(label).Area(), way))) return false;

  std::vector<vec2> ink = inkOf(label);
  const auto all = static_cast<float>(ink.size());
  for (vec2& letter : ink) letter = vec2(way * vec4(letter, 0, 1));
  std::erase_if(ink, [&](vec2 letter) { return !area.Contains(letter); });
  // Erasing can only lower the count, so at or below the limit the costly drawing is skipped.
  // Without a picture, the whole area counts as covering.
  if (picture && static_cast<float>(ink.size()) > all * leastHidden)
    std::erase_if(ink, [&](vec2 letter) {
      const vec2 part = (letter - area.Min()) / area.Size();
      return !isOpaqueAt(drawn(picture, area.Size()), {part.x, 1 - part.y});
    });
  const auto hidden = static_cast<float>(ink.size());
  // Of 1000 points, 26 to 949 hidden ones lead to a report. A label without any ink compares 0
  // with 0, which gives false.
  return hidden > all * leastHidden && hidden < all * mostHidden;
}

// Returns the area of a text in one line, from its first to its last letter and as high as small letters; nullopt for
// any other text.
std::optional<Rect> lineOf(Label& label) {
  const TextLayout& layout = label.Lines();
  if (layout.lines.size() != 1 || layout.runs.empty()) return std::nullopt;
  const vec2 start = label.TextOrigin() + layout.runs.front().baseline;
  return Rect{start.x, start.y, layout.lines[0].width, layout.runs.back().look.size / 2};
}

bool runsInto(Label& label, Label& next) {
  const auto own = lineOf(label), other = lineOf(next);
  if (!own || !other) return false;
  // At a font size of 20 the height is 10 and the space 2.5 on each side, so labels that nearly
  // touch on a line are reported too.
  const float space = own->height / 4;
  const Rect wider{own->x - space, own->y, own->width + 2 * space, own->height};
  return meet(wider, carried(*other, TransformOf(label).ToLocal() * TransformOf(next).ToWorld()));
}

}  // namespace

std::vector<std::string> HiddenLettersOnScreen() {
  std::vector<Graphic*> seen;  // from the back to the front
  for (Drawable* drawn : DrawnOnCanvases())
    if (auto* graphic = dynamic_cast<Graphic*>(drawn); graphic && graphic->ActiveAndEnabled())
      if (graphic->Tint().a * opacityOf(&graphic->Object()) >= 0.5f) seen.push_back(graphic);

  // Maps each object to the graphics on it and up to two levels below it. The indexes are added in
  // rising order, which upper_bound needs further down.
  std::unordered_map<const SceneObject*, std::vector<std::size_t>> families;
  const auto forFamilies = [&](std::size_t index, const auto& act) {
    const SceneObject* above = &seen[index]->Object();
    for (int up = 0; up <= levelsOfNeighbours && above; ++up, above = above->Parent()) act(families[above]);
  };
  for (std::size_t index = 0; index < seen.size(); ++index)
    forFamilies(index, [&](std::vector<std::size_t>& members) { members.push_back(index); });

  std::vector<std::string> hidden;
  for (std::size_t index = 0; index < seen.size(); ++index) {
    auto* label = dynamic_cast<Label*>(seen[index]);
    if (!label || label->Text().empty()) continue;
    // This is a set because two graphics can share several ancestors, and would otherwise be
    // reported once for each.
    std::set<std::size_t> above;
    forFamilies(index, [&](const std::vector<std::size_t>& members) {
      above.insert(std::ranges::upper_bound(members, index), members.end());
    });
    for (const std::size_t other : above) {
      auto* image = dynamic_cast<Image*>(seen[other]);
      auto* next = dynamic_cast<Label*>(seen[other]);
      if ((image && hidesPart(*image, *label)) || (next && !next->Text().empty() && runsInto(*label, *next)))
        hidden.push_back(fmt::format("{}: \"{}\" {} {}", nameOf(*label), label->Text(),
                                     image ? "is partly hidden by" : "runs into", nameOf(*seen[other])));
    }
  }
  return hidden;
}

}  // namespace inspection
