#include "client/ui/text/rich_text_localizer.h"

#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::ui {

void RichTextLocalizer::SetLocKey(std::string key) {
  locKey = std::move(key);
  localize();
}

void RichTextLocalizer::localize() { OrThrow(Object().Find<Label>()).SetText(L::LT(locKey)); }

DESCRIBE_RECORD(RichTextLocalizer, void, MEMBER(locKey, "locKey"))

}  // namespace client::ui
