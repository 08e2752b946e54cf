/*
 * Reads and writes the JSON form of a rectangle. The table rectMembers maps each member name to
 * the values it decides and to a function that applies it. ReadRect() first collects and checks
 * all members, and only then applies them in the order of the table, so a conflict leaves the
 * rectangle untouched.
 */
#include "platform/scene/rect_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "platform/scene/scene_json.h"

namespace platform {
namespace {

// Values that the JSON object of a rectangle can set. Two members that set the same value can't be used together. For
// example, "offsetMin" can be used with "offsetMax", but not with "position" or "size".
enum Decided : unsigned {
  // Each bit stands for one value that a member fixes, and two members conflict if they share a
  // bit. "offsetMin" has 4 | 16 = 20 and "offsetMax" has 8 | 32 = 40, so they go together.
  // "position" has 4 | 8 = 12, which shares 4 with "offsetMin".
  LowerAnchor = 1,
  UpperAnchor = 2,
  LowerByPlace = 4,
  UpperByPlace = 8,
  LowerBySize = 16,
  UpperBySize = 32
};

struct RectMember {
  std::string_view name;
  // 0 means that the member conflicts only with a repetition of itself.
  unsigned decides;
  void (*apply)(RectTransform& rect, vec4 value);
};

// The members of a rectangle's JSON object. They are applied in this order, because offsets are measured from the
// anchors and converted with the pivot.
constexpr RectMember rectMembers[] = {
    {"at", LowerAnchor | UpperAnchor,
     [](RectTransform& rect, vec4 point) {
       rect.SetAnchors(point, point);
       // The mask of "at" doesn't mention the pivot. A "pivot" in the same object is thus allowed,
       // and replaces this one because it is applied later.
       rect.SetPivot(point);
     }},
    {"anchorMin", LowerAnchor, [](RectTransform& rect, vec4 point) { rect.SetAnchors(point, rect.AnchorMax()); }},
    {"anchorMax", UpperAnchor, [](RectTransform& rect, vec4 point) { rect.SetAnchors(rect.AnchorMin(), point); }},
    {"pivot", 0, [](RectTransform& rect, vec4 point) { rect.SetPivot(point); }},
    {"fill", ~0u, [](RectTransform& rect, vec4 margin) { rect.Fill({margin[0], margin[1], margin[2], margin[3]}); }},
    {"position", LowerByPlace | UpperByPlace, [](RectTransform& rect, vec4 place) { rect.SetAnchoredPosition(place); }},
    {"size", LowerBySize | UpperBySize, [](RectTransform& rect, vec4 size) { rect.SetSizeDelta(size); }},
    {"offsetMin", LowerByPlace | LowerBySize,
     [](RectTransform& rect, vec4 offset) { rect.SetOffsets(offset, rect.OffsetMax()); }},
    {"offsetMax", UpperByPlace | UpperBySize,
     [](RectTransform& rect, vec4 offset) { rect.SetOffsets(rect.OffsetMin(), offset); }},
};

std::size_t rectMemberNamed(const JsonReader& reader, std::string_view name) {
  const auto* member = std::ranges::find(rectMembers, name, &RectMember::name);
  if (member == std::end(rectMembers)) reader.Fail(fmt::format("A rectangle has no \"{}\"", name));
  // The index is valid for rectMembers and for the array of values in ReadRect().
  return member - rectMembers;
}

// Reads four numbers for "fill", in the order left, right, top, bottom, and two for the other
// members. The variable that isn't read stays zero, so the sum is just the value that was read:
// (3, 4) becomes (3, 4, 0, 0).
vec4 readRectValue(JsonReader& reader, std::string_view name) {
  vec4 four{0};
  vec2 two{0};
  name == "fill" ? Json<vec4>::Read(reader, four) : Json<vec2>::Read(reader, two);
  return four + vec4(two, 0, 0);
}

}  // namespace

void ReadRect(JsonReader& reader, RectTransform& rect) {
  std::array<std::optional<vec4>, std::size(rectMembers)> values;
  reader.BeginObject();
  std::string_view name;
  while (reader.NextMember(name)) {
    const std::size_t member = rectMemberNamed(reader, name);
    // Compares the new member with those already read. The same name twice is an error too, even
    // for "pivot", which has no bits.
    for (std::size_t other = 0; other < values.size(); ++other)
      if (values[other] && (other == member || rectMembers[other].decides & rectMembers[member].decides))
        reader.Fail(fmt::format("\"{}\" would overwrite \"{}\"", name, rectMembers[other].name));
    values[member] = readRectValue(reader, name);
  }
  // Follows the table, not the file. The pivot is therefore set before SetOffsets() uses it to
  // convert offsets to a position.
  for (std::size_t member = 0; member < values.size(); ++member)
    if (values[member]) rectMembers[member].apply(rect, *values[member]);
}

void ReadRectMember(JsonReader& reader, std::string_view name, RectTransform& rect) {
  const RectMember& member = rectMembers[rectMemberNamed(reader, name)];
  // There is nothing to check for conflicts here. An offset is converted with the pivot that the
  // rectangle has now.
  member.apply(rect, readRectValue(reader, name));
}

void WriteRect(JsonWriter& writer, const RectTransform& rect) {
  writer.BeginObject();
  // These five members share no bits, so ReadRect() accepts them together. Their order here
  // doesn't matter to it.
  const std::pair<std::string_view, vec2> members[] = {{"anchorMin", rect.AnchorMin()},
                                                       {"anchorMax", rect.AnchorMax()},
                                                       {"pivot", rect.Pivot()},
                                                       {"size", rect.SizeDelta()},
                                                       {"position", rect.AnchoredPosition()}};
  for (const auto& [name, value] : members) {
    writer.Key(name);
    Json<vec2>::Write(writer, value);
  }
  writer.EndObject();
}

}  // namespace platform
