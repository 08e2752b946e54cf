#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "foundation/json/json.h"
#include "platform/animation/easing.h"
#include "runtime/scene_object.h"

namespace platform {

class Drawable;

// A value that can be interpolated: a number, the numbers of a vector, or the four components of a color.
struct Numbers {
  std::array<float, 4> values{};
  std::size_t count = 0;

  std::span<const float> Span() const { return {values.data(), count}; }
  friend bool operator==(const Numbers&, const Numbers&) = default;

  // Reads the next value; returns nullopt if it can't be interpolated.
  static std::optional<Numbers> Of(JsonReader& reader);
};

// How one member of a component, or of an object, changes over time. The member is given by its path from the
// animator's object:
//
//   "Panel/CanvasGroup.alpha"                       a member of a component; also "CanvasGroup.enabled"
//   "Panel/position", "rotation", "scale", "active" members of the object itself
//   "Panel/rect.position", "rect.size"              members of its rectangle
struct MemberTrack {
  struct Key {
    float time = 0;
    std::string value;               // the value as JSON, as in scene files
    std::optional<Numbers> numbers;  // the same value, if it can be interpolated
    Ease ease = Ease::Linear;        // easing on the way to this key; integers need "Step", which avoids fractions
  };

  std::string path;
  std::vector<Key> keys;  // sorted by time, at least one

  // Whether it was logged that this track can't be played.
  mutable bool told = false;
};

// Plays a MemberTrack, by changing a member of an object or component over time. A value that can be interpolated moves
// from key to key; any other jumps at each key.
class MovingMember {
 public:
  // Finds the member that the track names, starting at `root`. Throws std::invalid_argument if there is no such member.
  // If the first key of the track isn't at time 0, the animation begins with the member's current value.
  MovingMember(const MemberTrack& track, SceneObject& root);

  // Sets the member to its value at this time of the clip. Throws if the member can't have this value.
  void Show(float time);

  const MemberTrack& Track() const { return *track; }

 private:
  void find(SceneObject& root);
  void show(const Numbers& numbers);

  const MemberTrack* track;
  const MemberInfo* member = nullptr;
  void* target = nullptr;   // what the member belongs to
  Ref<Destroyable> holder;  // null when `target` no longer exists
  Drawable* drawable = nullptr;

  // Only used if the member's value can be interpolated.
  Numbers start;
  Numbers shown;
  JsonReader reader{std::span<const float>()};
  // The key whose value was set last. Only used if the value can't be interpolated, such as a text.
  const MemberTrack::Key* shownKey = nullptr;
};

}  // namespace platform
