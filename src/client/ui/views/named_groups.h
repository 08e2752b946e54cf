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

// Things of a scene file that code knows by the name of their group.

namespace client::ui {

template <class T>
class NamedGroupHelper : public Component {
 public:
  using Group = std::vector<Ref<T>>;

  // None for an unknown name.
  const Group* GetGroup(std::string_view key) const { return namedGroups.Find(key); }

  OrderedMap<std::string, Group> namedGroups;
};

// Groups of what can be seen.
class RendererHelper final : public NamedGroupHelper<Drawable> {
 public:
  void SetShown(std::string_view key, bool shown) const;

  RECORD(RendererHelper);
};

}  // namespace client::ui
