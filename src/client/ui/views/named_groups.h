#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

namespace platform {
class Drawable;
}

// Groups of objects or components in a scene file, which code finds by the group's name.

namespace client::ui {

template <class T>
class NamedGroupHelper : public Component {
 public:
  using Group = std::vector<Ref<T>>;

  // Returns nullptr for an unknown name.
  const Group* GetGroup(std::string_view key) const { return namedGroups.Find(key); }

  OrderedMap<std::string, Group> namedGroups;
};

// Shows and hides groups of drawables.
class RendererHelper final : public NamedGroupHelper<Drawable> {
 public:
  void SetShown(std::string_view key, bool shown) const;

  RECORD(RendererHelper);
};

}  // namespace client::ui
