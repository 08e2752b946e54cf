#include "client/ui/text/rich_text_localizer.h"

#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"

namespace client::ui {

void RichTextLocalizer::SetLocKey(std::string key) {
  locKey = std::move(key);
  localize();
}

void RichTextLocalizer::localize() {
  const auto* substitutor = Object().Find<AbstractLocalizationSubstitutor>();
  const std::string key = substitutor ? substitutor->Substitute(std::string(Trimmed(locKey))) : locKey;
  OrThrow(Object().Find<Label>()).SetText(L::LT(key));
}

void RichTextDropdownLocalizer::onAwake() {
  std::vector<std::string> texts;
  for (const std::string& key : dropdownKeys) texts.push_back(L::LT(key));
  OrThrow(Object().Find<Dropdown>()).SetOptions(std::move(texts));
}

DESCRIBE_RECORD(RichTextLocalizer, void, MEMBER(locKey, "locKey"))
DESCRIBE_RECORD(RichTextDropdownLocalizer, void, MEMBER(dropdownKeys, "dropdownKeys"))

}  // namespace client::ui
