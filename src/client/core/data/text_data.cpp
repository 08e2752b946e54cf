#include "client/core/data/text_data.h"

#include "foundation/attributes/attribute.h"
#include "foundation/localization/localizable_text.h"

namespace client::core {

void BasicName::SetName(std::string newName) {
  name = std::move(newName);
  markDirty();
}

std::uint64_t NameData::Version() const { return NameLookup::Version() + attribute->Version(); }
std::string NameData::Name() const { return Value() ? Value()->DisplayText() : ""; }
std::string NameData::UnlocalizedName() const { return Value() ? Value()->id : ""; }
const std::shared_ptr<LocalizableText>& NameData::Value() const { return attribute->Value(); }

std::string BasicDescription::Description() const { return text ? text->DisplayText() : wording; }
std::string BasicDescription::DescriptionKey() const { return text ? text->id : ""; }

void BasicDescription::SetDescription(std::shared_ptr<const LocalizableText> newText) {
  text = std::move(newText);
  wording.clear();
  markDirty();
}

void BasicDescription::SetDescriptionWithoutLocalization(std::string newWording) {
  text = nullptr;
  wording = std::move(newWording);
  markDirty();
}

}  // namespace client::core
