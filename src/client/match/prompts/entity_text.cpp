/*
 * Writes localized text about the view's entity into a label, and leaves the label alone while
 * there is no entity.
 */
#include "client/match/prompts/entity_text.h"

#include "client/match/views/flavored_views.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {

void EntityText::DirtyUpdate() {
  if (!Data()) return;
  TextArguments values;
  for (const std::string& argument : arguments) values.push_back(WithValuesOf(*Data(), argument));
  // The key is completed before the lookup, so an attribute's value can select a different text.
  OrThrow(Object().Find<Label>()).SetText(L::LT(WithValuesOf(*Data(), key), values));
}

DESCRIBE_RECORD(EntityText, void, MEMBER(key, "key"), MEMBER(arguments, "arguments"))

}  // namespace client::match
