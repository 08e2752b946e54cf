/*
 * Finds the member that a track names and sets it to its value at a given time. The constructor
 * looks up the member once and decides whether its value can be interpolated; Show() then either
 * blends between two keys or jumps to the latest one. Values reach the member through its JSON
 * reader, so one path serves numbers, vectors, colors and other types.
 */
#include "platform/animation/member_track.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "platform/content/palette.h"
#include "platform/drawing/drawable.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace platform {
namespace {

using Kind = JsonReader::Kind;

// `owner` returns the address that `member` works on: the object itself, its transform or its
// rectangle.
struct Place {
  MemberInfo member;
  void* (*owner)(SceneObject& object);
};

// Returns a member that belongs to the object itself and not to one of its components, such as "position". Returns
// nullptr if there is none of this name.
const Place* findPlace(std::string_view name) {
  constexpr auto self = [](SceneObject& object) -> void* { return &object; };
  constexpr auto transform = [](SceneObject& object) -> void* { return &TransformOf(object); };
  constexpr auto rect = [](SceneObject& object) -> void* { return &RectOf(object); };
  using Rectangle = RectTransform;
  // The table is static because a MovingMember keeps a pointer to the member in it.
  static const Place places[] = {
      {PropertyOf<SceneObject, &SceneObject::ActiveSelf, &SceneObject::SetActive>("active"), self},
      {PropertyOf<Transform, &Transform::LocalPosition, &Transform::SetLocalPosition>("position"), transform},
      {PropertyOf<Transform, &Transform::LocalRotation, &Transform::SetLocalRotation>("rotation"), transform},
      {PropertyOf<Transform, &Transform::LocalScale, &Transform::SetLocalScale>("scale"), transform},
      {PropertyOf<Rectangle, &Rectangle::AnchoredPosition, &Rectangle::SetAnchoredPosition>("rect.position"), rect},
      {PropertyOf<Rectangle, &Rectangle::SizeDelta, &Rectangle::SetSizeDelta>("rect.size"), rect},
      {PropertyOf<Rectangle, &Rectangle::AnchorMin, &Rectangle::SetAnchorMin>("rect.anchorMin"), rect},
      {PropertyOf<Rectangle, &Rectangle::AnchorMax, &Rectangle::SetAnchorMax>("rect.anchorMax"), rect},
      {PropertyOf<Rectangle, &Rectangle::Pivot, &Rectangle::SetPivot>("rect.pivot"), rect},
  };
  const auto* place = std::ranges::find(places, name, [](const Place& place) { return place.member.name; });
  return place == std::end(places) ? nullptr : place;
}

// Walks down one name at a time: "Panel/Text" goes to the child "Panel", then to its child "Text".
// An empty path returns the object itself, and a missing child returns nullptr. Among children of
// the same name, the first that isn't destroyed is taken.
SceneObject* follow(SceneObject* object, std::string_view path) {
  while (object && !path.empty()) {
    const std::string_view name = path.substr(0, path.find('/'));
    // Removes the name and its slash. The last name has no slash, so std::min keeps the count
    // within the path.
    path.remove_prefix(std::min(path.size(), name.size() + 1));
    const auto child = std::ranges::find_if(
        object->Children(), [&](const auto& child) { return !child->Destroyed() && child->Name() == name; });
    object = child == object->Children().end() ? nullptr : child->get();
  }
  return object;
}

// Gets the current value by writing the member as JSON and reading that back. Returns nullopt if
// nothing was written or the value can't be interpolated.
std::optional<Numbers> numbersOf(const MemberInfo& member, const void* object) {
  JsonWriter writer;
  writer.BeginObject();
  member.write(writer, "now", object);
  writer.EndObject();
  const std::string text = writer.Result();
  JsonReader reader(text);
  reader.BeginObject();
  std::string_view name;
  return reader.NextMember(name) ? Numbers::Of(reader) : std::nullopt;
}

// Both values need the same count, which the constructor of MovingMember checks. `way` may exceed
// 1, as with OutBack, and then the result goes past `to`.
Numbers between(const Numbers& from, const Numbers& to, float way) {
  Numbers mixed = from;
  for (std::size_t i = 0; i < mixed.count; ++i) mixed.values[i] += (to.values[i] - from.values[i]) * way;
  return mixed;
}

}  // namespace

std::optional<Numbers> Numbers::Of(JsonReader& reader) {
  Numbers numbers;
  const auto add = [&] { numbers.values[numbers.count++] = static_cast<float>(reader.Double()); };
  const auto isNumber = [&] { return reader.Next() == Kind::Int || reader.Next() == Kind::Double; };
  if (isNumber()) {
    add();
    return numbers;
  }
  if (reader.Next() == Kind::Text) {
    const std::optional<Color> color = ParseColor(reader.PlainText());
    if (!color) return std::nullopt;
    return Numbers{{color->r, color->g, color->b, color->a}, 4};
  }
  if (reader.Next() != Kind::ArrayBegin) return std::nullopt;
  reader.BeginArray();
  while (reader.NextItem()) {
    // The count is checked before add(), which would otherwise write a fifth number past the
    // array.
    if (!isNumber() || numbers.count == numbers.values.size()) return std::nullopt;
    add();
  }
  return numbers;
}

MovingMember::MovingMember(const MemberTrack& track, SceneObject& root) : track(&track) {
  find(root);
  const std::optional<Numbers> now = numbersOf(*member, target);
  // One key that isn't numbers, or has another count than the current value, makes the whole track
  // jump: `start.count` stays 0, and Show() goes by that.
  const bool moves = now && std::ranges::all_of(track.keys, [&](const auto& key) {
                       return key.numbers && key.numbers->count == now->count;
                     });
  if (!moves) return;
  start = shown = *now;
  reader = JsonReader(now->Span());
}

void MovingMember::find(SceneObject& root) {
  const std::string_view path = track->path;
  const std::size_t slash = path.rfind('/');
  const std::string_view way = slash == path.npos ? "" : path.substr(0, slash);
  // Without a slash, npos + 1 wraps around to 0, so the whole path is the name.
  const std::string_view name = path.substr(slash + 1);

  SceneObject* object = follow(&root, way);
  if (!object) throw std::invalid_argument(fmt::format("there is no object \"{}\" below {}", way, root.Name()));
  holder = object;
  // Members of the object come first, so "rect.position" isn't taken for a component called
  // "rect".
  if (const Place* place = findPlace(name)) {
    member = &place->member;
    target = place->owner(*object);
    return;
  }

  const std::size_t dot = name.find('.');
  const components::Kind* kind = components::Find(name.substr(0, dot));
  const auto component = std::ranges::find_if(object->Components(), [&](const auto& component) {
    return kind && !component->Destroyed() && components::Of(*component) == kind;
  });
  if (component != object->Components().end()) {
    // From here on, the component decides whether the target still exists, as it can be destroyed
    // while its object lives on.
    holder = component->get();
    drawable = dynamic_cast<Drawable*>(component->get());
    if (name.substr(dot + 1) == "enabled") {
      static const MemberInfo enabled = PropertyOf<Component, &Component::Enabled, &Component::SetEnabled>("enabled");
      member = &enabled;
      target = component->get();
    } else {
      // The cast to void* gives the start of the complete object, whatever its class. "enabled"
      // above is described for Component, so it takes the Component pointer instead.
      target = dynamic_cast<void*>(component->get());
      member = kind->info->FindMember(name.substr(dot + 1), target);
    }
  }
  // `member` is still null if no component matched. Operations are refused because they have no
  // value to set.
  if (!member || member->isOperation)
    throw std::invalid_argument(fmt::format("{} has no \"{}\"", object->Name(), name));
}

void MovingMember::Show(float time) {
  if (!holder) return;
  const auto next = std::ranges::upper_bound(track->keys, time, {}, &MemberTrack::Key::time);
  // The latest key at or before `time`, or null before the first key.
  const MemberTrack::Key* const last = next == track->keys.begin() ? nullptr : &next[-1];
  if (start.count > 0) {
    const Numbers& from = last ? *last->numbers : start;
    if (next == track->keys.end()) return show(from);
    const float begun = last ? last->time : 0;
    // With linear keys of 10 at time 1 and 20 at time 3, time 2 is half of the way and shows 15.
    show(between(from, *next->numbers, Eased(next->ease, (time - begun) / (next->time - begun))));
  } else if (last && last != shownKey) {
    // Remembered before reading, so a value that makes read() throw isn't tried again in the next
    // frame.
    shownKey = last;
    JsonReader value(last->value);
    member->read(value, target);
    if (drawable) drawable->Redraw();
  }
}

void MovingMember::show(const Numbers& numbers) {
  // Compares with what was shown last, not with the member itself. A change made elsewhere stays
  // until the track's own value changes.
  if (numbers == shown) return;
  shown = numbers;
  reader.SetNumbers(numbers.Span());
  member->read(reader, target);
  if (drawable) drawable->Redraw();
}

}  // namespace platform
