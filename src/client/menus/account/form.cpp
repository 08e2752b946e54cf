#include "client/menus/account/form.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/shell/settings/constants.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/localization/localizer.h"
#include "platform/app.h"
#include "platform/content/font.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/text_input.h"
#include "platform/ui/utf8.h"
#include "runtime/object_path.h"

namespace client::menus {
namespace {

bool isMarked(const Ref<TextInput>& field) {
  const SceneObject* warning = FindChild(OrThrow(field->Object().Parent()), "Warning");
  return warning && warning->ActiveSelf();
}

// Returns the last field that is marked as wrong, where the user should type next. If a password is wrong, this is a
// password field, because these come last. So a user who types the password again without looking at the screen doesn't
// type it into a field that shows its text.
auto lastMarked(const std::vector<Ref<TextInput>>& fields) {
  return std::find_if(fields.rbegin(), fields.rend(), isMarked);
}

auto charactersIn(std::string_view text) { return std::ranges::count_if(text, std::not_fn(ContinuesCharacter)); }

}  // namespace

void FormBehaviour::initialize() {
  fillIn();
  const auto reviewNow = [this] {
    submitButton->SetInteractable(review());
    hasTyped = true;
  };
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

// Selects the field where typing begins. Nothing can be selected before the prompt has opened.
Steps<Wait> FormBehaviour::beginTyping() {
  while (!prompt->TheySeenMe) co_yield NextFrame{};
  const auto empty = std::ranges::find_if(fields, [](const Ref<TextInput>& field) { return field->Text().empty(); });
  if (fields.empty()) co_return;
  const Ref<TextInput> first = replacesFirst() || empty == fields.end() ? fields.front() : *empty;
  SelectIfAllowed(first.Get());
  if (replacesFirst() && first->IsFocused()) first->SetMarked(0, first->Text().size());
}

// Leads Tab through the form's controls in their order. TabNavigation goes by position, and might choose a control of
// the screen behind.
void FormBehaviour::onUpdate() {
  const auto& keys = Platform::Main().Input().keys;
  if (!keys.Pressed(Key::Tab)) return;
  std::vector<Selectable*> controls = Object().FindAllBelow<Selectable>();
  std::erase_if(controls, [](const Selectable* control) { return !IsUsable(control) || !IsSelectionAllowed(control); });
  // While the form can't be sent, Tab skips the buttons beside `submitButton`, such as Back: a user who presses Tab and
  // Return after the last field means to send the form, not to leave it.
  if (!submitButton->Interactable())
    std::erase_if(controls, [row = submitButton->Object().Parent()](const Selectable* control) {
      return control->Object().Parent() == row;
    });
  if (controls.empty()) return;
  const auto isField = [](const Selectable* control) { return dynamic_cast<const TextInput*>(control) != nullptr; };
  const auto afterFields = std::find_if(controls.rbegin(), controls.rend(), isField).base();
  const auto submit = std::find(afterFields, controls.end(), submitButton.Get());
  if (submit != controls.end()) std::rotate(afterFields, submit, submit + 1);
  const bool goesBack = keys.Held(Key::LeftShift) || keys.Held(Key::RightShift);
  if (goesBack) std::ranges::reverse(controls);
  const auto current = std::ranges::find(controls, SelectedControl());
  Selectable* next = controls.end() - current > 1 ? *(current + 1) : controls.front();
  // From the last control, Tab goes to the first one. But the first time after the user has typed something, it goes to
  // the field that is marked as wrong, if there is one. This happens only once, so that all controls can be reached.
  //
  // If the user is already in the wrong field, Tab goes to the field before it. For example, if two passwords differ,
  // either may be the wrong one.
  const bool goesRound = !goesBack && next == controls.front() && std::exchange(hasTyped, false);
  if (auto wrong = lastMarked(fields); goesRound && wrong != fields.rend()) {
    if (wrong->Get() == SelectedControl() && fields.size() > 1) ++wrong;
    next = wrong->Get();
  }
  SelectIfAllowed(next);
  // When something new appears, key presses are ignored for a moment, because the user may not have seen it yet. A user
  // who has pressed Tab knows what is selected, so the next press counts at once.
  if (auto* contexts = FindOnEventSystem<InputContextManager>()) contexts->PressGuard.End();
}

void FormBehaviour::typingEnded(std::size_t index) {
  if (prompt->Resolved()) return;
  const KeyboardStatus how = fields[index]->Status();
  if (how == KeyboardStatus::Canceled) prompt->Dismiss();
  if (how != KeyboardStatus::Done) return;
  if (sendable()) {
    submitButton->OnClick.Raise();
  } else if (fields.size() == 1 || fields[index]->Text().empty()) {
    fields[index]->Resume();  // lets the user go on typing in this field
  } else {
    // After the last field, Return leads to the one that is marked as wrong, or else to the first.
    const auto wrong = lastMarked(fields);
    (index + 1 < fields.size() ? fields[index + 1] : wrong == fields.rend() ? fields.front() : *wrong)->Focus();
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
