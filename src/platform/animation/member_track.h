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

// What can lie between two values: a number, the numbers of a vector, or the four parts of a color.
struct Numbers {
  std::array<float, 4> values{};
  std::size_t count = 0;

  std::span<const float> Span() const { return {values.data(), count}; }
  friend bool operator==(const Numbers&, const Numbers&) = default;

  // Those of the value that comes next; none when it is of another kind.
  static std::optional<Numbers> Of(JsonReader& reader);
};

// How one member of a component, or of an object, changes over time. Where it is by its way from the animator's object:
//
//   "Panel/CanvasGroup.alpha"                       of a component; also "CanvasGroup.enabled"
//   "Panel/position", "rotation", "scale", "active" of the object itself
//   "Panel/rect.position", "rect.size"              of its rectangle
struct MemberTrack {
  struct Key {
    float time = 0;
    std::string value;               // as it stands in scene files
    std::optional<Numbers> numbers;  // the same, where it has some
    Ease ease = Ease::Linear;        // on the way to this key; "Step" for a count, which has nothing between two values
  };

  std::string path;
  std::vector<Key> keys;  // by time, at least one

  // It doesn't fit, and the log knows.
  mutable bool told = false;
};

// A member while a track moves it. What has numbers moves from key to key, everything else jumps at each.
class MovingMember {
 public:
  // Finds the member below an object; it is to move from where it stands now to the first key. Throws
  // std::invalid_argument when the track leads to nothing.
  MovingMember(const MemberTrack& track, SceneObject& root);

  // Sets the member to what it is at that time. Throws what is wrong with the value.
  void Show(float time);

  const MemberTrack& Track() const { return *track; }

 private:
  void find(SceneObject& root);
  void show(const Numbers& numbers);

  const MemberTrack* track;
  const MemberInfo* member = nullptr;
  void* target = nullptr;   // what the member belongs to, ...
  Ref<Destroyable> holder;  // ... and who tells whether it still exists
  Drawable* drawable = nullptr;

  // For one that moves.
  Numbers start;
  Numbers shown;
  JsonReader reader{std::span<const float>()};
  // For one that jumps.
  const MemberTrack::Key* shownKey = nullptr;
};

}  // namespace platform
