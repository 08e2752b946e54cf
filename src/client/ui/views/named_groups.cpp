/*
 * Switches all drawables of a named group on or off together.
 */
#include "client/ui/views/named_groups.h"

#include "platform/drawing/drawable.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void RendererHelper::SetShown(std::string_view key, bool shown) const {
  // For an unknown key this is nullptr, and the loop runs over an empty group instead.
  const Group* group = GetGroup(key);
  for (const Ref<Drawable>& drawable : group ? *group : Group())
    if (drawable) drawable->SetEnabled(shown);
}

DESCRIBE_RECORD(RendererHelper, void, MEMBER(namedGroups, "renderers"))

}  // namespace client::ui
