#include "client/menus/account/form.h"

#include <algorithm>
#include <functional>

#include "client/core/data/text_data.h"
#include "client/shell/settings/constants.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/localization/localizer.h"
#include "platform/app.h"
#include "platform/content/font.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/text_input.h"
#include "platform/ui/utf8.h"

namespace client::menus {
namespace {

auto charactersIn(std::string_view text) { return std::ranges::count_if(text, std::not_fn(ContinuesCharacter)); }

}  // namespace

void FormBehaviour::initialize() {
  fillIn();
  const auto reviewNow = [this] { submitButton->SetInteractable(review()); };
  reviewNow();
  for (TextInput* field : Object().FindAllBelow<TextInput>()) {
    if (!IsUsable(field)) continue;
    listening.push_back(field->OnChanged.Listen([reviewNow](const std::string&) { reviewNow(); }));
    listening.push_back(
        field->OnEndEdit.Listen([this, index = fields.size()](const std::string&) { typingEnded(index); }));
    fields.emplace_back(field);
  }
  Start(beginTyping());
}

// Nothing can be selected while the prompt opens.
Steps<Wait> FormBehaviour::beginTyping() {
  while (!prompt->TheySeenMe) co_yield NextFrame{};
  const auto empty = std::ranges::find_if(fields, [](const Ref<TextInput>& field) { return field->Text().empty(); });
  if (!fields.empty()) SelectIfAllowed((empty == fields.end() ? fields.front() : *empty).Get());
}

// Not by where they lie, as TabNavigation does: the nearest control may be one of the screen behind.
void FormBehaviour::onUpdate() {
  const auto& keys = Platform::Main().Input().keys;
  if (!keys.Pressed(Key::Tab)) return;
  std::vector<Selectable*> controls = Object().FindAllBelow<Selectable>();
  std::erase_if(controls, [](const Selectable* control) { return !IsUsable(control) || !IsSelectionAllowed(control); });
  if (controls.empty()) return;
  // Whoever presses Return after the last field means to send the form, not to leave it.
  const auto isField = [](const Selectable* control) { return dynamic_cast<const TextInput*>(control) != nullptr; };
  const auto afterFields = std::find_if(controls.rbegin(), controls.rend(), isField).base();
  const auto submit = std::find(afterFields, controls.end(), submitButton.Get());
  if (submit != controls.end()) std::rotate(afterFields, submit, submit + 1);
  if (keys.Held(Key::LeftShift) || keys.Held(Key::RightShift)) std::ranges::reverse(controls);
  const auto current = std::ranges::find(controls, SelectedControl());
  SelectIfAllowed(controls.end() - current > 1 ? *(current + 1) : controls.front());
  // They know where it leads.
  if (auto* contexts = BesideEventSystem<InputContextManager>()) contexts->Look.End();
}

void FormBehaviour::typingEnded(std::size_t index) {
  if (prompt->Resolved()) return;
  const KeyboardStatus how = fields[index]->Status();
  if (how == KeyboardStatus::Canceled) prompt->Dismiss();
  if (how != KeyboardStatus::Done) return;
  if (sendable()) {
    submitButton->OnClick.Raise();
  } else if (fields.size() == 1) {
    fields[0]->Resume();  // to put it right
  } else {
    fields[(index + 1) % fields.size()]->Focus();
  }
}

bool FormBehaviour::sendable() const { return !prompt->Resolved() && submitButton->Interactable(); }

void FormBehaviour::tellFirst(std::initializer_list<std::pair<bool, std::string_view>> faults) const {
  const auto* first = std::ranges::find(faults, true, &std::pair<bool, std::string_view>::first);
  errorField->SetText(first == faults.end() ? "" : L::LT(first->second));
}

DataCompositionPtr Titled(std::string_view key) { return Compose(BasicName(L::LT(key))); }

bool IsValidPassword(std::string_view password) {
  const auto length = charactersIn(password);
  return length >= 8 && length <= 63 && KavonConstants::HasWhatPasswordMustContain(password);
}

bool IsValidScreenName(std::string_view name) { return charactersIn(name) >= 5 && charactersIn(name) <= 20; }

bool CanBeShown(std::string_view name) {
  const FontPtr body = Content::Main().Load<Font>("fonts/body");
  for (std::size_t at = 0; at < name.size();) {
    const std::string_view character = CharacterAt(name, at);
    at += character.size();
    const char32_t letter = DecodeCharacter(character);
    const Font* font = body.get();
    while (font && !font->Has(letter)) font = font->others.get();
    const bool runsLeft = (letter >= 0x590 && letter < 0x900) || (letter >= 0xFB1D && letter < 0xFF00);
    if (!font || runsLeft) return false;
  }
  return true;
}

DESCRIBE_RECORD(FormBehaviour, void, MEMBER(submitButton, "submitButton"), MEMBER(errorField, "errorField"))

}  // namespace client::menus
