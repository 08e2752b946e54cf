/*
 * Translates the names used by lessons into objects on the screen, and hides named parts on
 * request. Find() gathers the matches for a name below one object, and FindAt() first widens an
 * entity's view to the outermost one. TutorialUIElements uses Find() to apply its model's list of
 * hidden names.
 */
#include "client/match/lessons/tutorial_anchors.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "client/core/scene/scene_objects.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/layout.h"
#include "runtime/object_path.h"

namespace client::match {
namespace {

// An entity with neither attribute matches no type.
bool isPieceOfType(const EntityComponent& entity, const std::string& type) {
  const auto building = entity.GetAttributeValue(KavonAttributes::BuildingType);
  const auto token = entity.GetAttributeValue(KavonAttributes::TokenType);
  return (building && EnumUtil::ToString(*building) == type) || (token && EnumUtil::ToString(*token) == type);
}

// Returns the outermost object that shows the same entity as `view`. For a player, `view` may be only a part of the
// player's panel, and this returns the whole panel.
SceneObject& outermostViewLike(EntityView& view) {
  SceneObject* top = &view.Object();
  // The walk goes up to the root, because objects without an EntityView may lie between two views
  // of the same entity.
  for (SceneObject* above = top->Parent(); above; above = above->Parent())
    if (const auto* outer = above->Find<EntityView>(); outer && outer->Data() == view.Data()) top = above;
  return *top;
}

// The object stays active at alpha 0, so a layout still reserves its space. Raycasts are switched
// off too, or the invisible part would go on catching clicks.
void setElementShown(SceneObject& element, bool shown) {
  CanvasGroup& group = GetComponentForced<CanvasGroup>(element);
  group.alpha = shown ? 1 : 0;
  group.interactable = group.blocksRaycasts = shown;
  if (auto* layout = element.Find<LayoutElement>()) layout->ignoreLayout = !shown;
}

}  // namespace

TutorialAnchors& TutorialAnchors::Get() { return Finder::FindOrThrow<TutorialAnchors>(); }

std::vector<SceneObject*> TutorialAnchors::Find(const std::string& name, SceneObject& top) const {
  std::vector<SceneObject*> found;
  if (const std::string* type = pieces.Find(name))
    for (EntityView* view : top.FindAllBelow<EntityView>())
      if (view->Data() && isPieceOfType(*view->Data(), *type)) found.push_back(&view->Object());
  if (const auto* listed = ways.Find(name)) {
    for (const std::string_view way : *listed) {
      // For example, "/a/b" looks for "a/b" below `hud`, while "a/b" looks below `top`.
      SceneObject* part = way == "."             ? &top
                          : way.starts_with('/') ? FindChild(*hud, way.substr(1))
                                                 : FindChild(top, way);
      if (part) found.push_back(part);
    }
  }
  return found;
}

std::vector<SceneObject*> TutorialAnchors::FindAt(const std::string& name, EntityView* view) const {
  if (!view) return {};
  std::vector<SceneObject*> found = Find(name, outermostViewLike(*view));
  // none_of is also true for an empty list, so this covers both no match and only inactive
  // matches.
  if (std::ranges::none_of(found, &SceneObject::ActiveInHierarchy)) return {&view->Object()};
  return found;
}

void TutorialUIElements::versionChanged() {
  // What was hidden last time is shown again first. In the opposite order, a part that is on both
  // the old and the new list would end up visible.
  for (const Ref<SceneObject>& element : std::exchange(hidden, {}))
    if (element) setElementShown(*element, true);
  for (const std::string& name : Model()->HiddenElements()) {
    for (SceneObject* element : TutorialAnchors::Get().Find(name, Object())) {
      setElementShown(*element, false);
      hidden.emplace_back(element);
    }
  }
}

DESCRIBE_RECORD(TutorialAnchors, void, MEMBER(ways, "ways"), MEMBER(pieces, "pieces"), MEMBER(hud, "hud"))
DESCRIBE_RECORD(TutorialUIElements, void)

}  // namespace client::match
