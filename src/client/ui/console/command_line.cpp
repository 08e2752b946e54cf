/*
 * Takes the text of a console field along two paths: into a history that the arrow keys read back,
 * and to the Cheats service that raises it as an event. Both paths read the same kind of field,
 * and running a cheat empties it. So if one submission triggers both, the history must store the
 * line first. The remaining code decides which characters get into a field and which object holds
 * the selection.
 */
#include "client/ui/console/command_line.h"

#include "client/core/scene/or_throw.h"
#include "foundation/commands/finder.h"
#include "foundation/util/utf16.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/ui/event_system.h"

namespace client::ui {
namespace {

bool onMobile() { return IsMobile(Device::Main().facts.platform); }

}  // namespace

void ConsoleBuffer::Event_OnSubmit() {
  buffer[currentIndex] = OrThrow(textField.Get()).Text();
  // Both indices move together, so a submission also ends any browsing. After slot 31 the next one
  // is slot 0, whose old line is then overwritten.
  userIndex = currentIndex = (currentIndex + 1) % size;
}

void ConsoleBuffer::onUpdate() {
  if (!textField) return;
  const auto& keys = Platform::Main().Input().keys;
  // Adding `size` first keeps the unsigned subtraction from going below zero: from index 0 this
  // gives (0 + 31) % 32 = 31.
  const std::size_t previous = (userIndex + size - 1) % size;
  // Going up stops before `currentIndex`, or it would wrap around into the slot that marks "no old
  // line".
  if (keys.Pressed(Key::Up) && previous != currentIndex) {
    userIndex = previous;
    textField->SetText(buffer[userIndex]);
  }
  if (keys.Pressed(Key::Down)) {
    userIndex = (userIndex + 1) % size;
    textField->SetText(userIndex == currentIndex ? "" : buffer[userIndex]);
  }
}

void SubmitCheatButton::Event_RunCheat() {
  TextInput& field = OrThrow(inputField.Get());
  // The text is copied before the field is emptied, because the cheat runs last.
  const std::string line = field.Text();
  field.SetText("");
  // On a phone, the keyboard would open and cover what the cheat does.
  if (!onMobile()) field.Focus();
  LogInfo("Running cheat: {}", line);
  Finder::FindOrThrow<Cheats>().RunCheat(line);
}

void SubmitCheatButton::Event_RunCheatFromEndEdit() {
  if (inputField->Status() == KeyboardStatus::Canceled) return OnCancel.Raise();
  const InputState& input = Platform::Main().Input();
  const bool entered = input.keys.Pressed(Key::Return) || input.keys.Pressed(Key::KeypadEnter) ||
                       (onMobile() && input.typed.find('\n') != std::string::npos);
  if (!entered) return;
  Event_RunCheat();
  // Escape restores the text that the field had when it got the focus. So the field must get the focus after
  // Event_RunCheat() has emptied it.
  inputField->Focus();
}

void FilterInputWithRegex::onStart() {
  OrThrow(Object().Find<TextInput>()).check = this;
  // A default-constructed regex matches nothing, so without a pattern only the range test in
  // Check() refuses characters.
  if (regexValidation.empty()) return;
  const std::u16string units = ToUtf16(regexValidation);
  pattern.assign(std::wstring(units.begin(), units.end()));
}

char32_t FilterInputWithRegex::Check(const std::string&, std::size_t, char32_t character) {
  // The range test comes first, so the cast loses nothing even where wchar_t has 16 bits. With the
  // default pattern, a line feed gives 0 and 'a' is returned unchanged.
  const bool refused =
      character > 0xFFFF || std::regex_search(std::wstring(1, static_cast<wchar_t>(character)), pattern);
  return refused ? 0 : character;
}

void SetFocus::onUpdate() {
  const EventSystem* events = EventSystem::Current();
  if (keeps && !onMobile() && events && !events->Selected() && target) OrThrow(target->Find<TextInput>()).Resume();
}

void SetFocus::Focus() {
  // Set even if there is no event system yet, so that onUpdate() can select the field later.
  keeps = true;
  if (EventSystem* events = EventSystem::Current()) events->Select(target.Get());
}

void SetFocus::UnFocus() {
  keeps = false;
  if (EventSystem* events = EventSystem::Current()) events->Select(nullptr);
}

DESCRIBE_RECORD(ConsoleBuffer, void, MEMBER(textField, "textField"), OPERATION(Event_OnSubmit, "Event_OnSubmit"))
DESCRIBE_RECORD(Cheats, void)
DESCRIBE_RECORD(SubmitCheatButton, void, MEMBER(inputField, "inputField"), MEMBER(OnCancel, "onCancel"),
                OPERATION(Event_RunCheat, "Event_RunCheat"),
                OPERATION(Event_RunCheatFromEndEdit, "Event_RunCheatFromEndEdit"))
DESCRIBE_RECORD(FilterInputWithRegex, void, MEMBER(regexValidation, "regexValidation"))
DESCRIBE_RECORD(SetFocus, void, MEMBER(target, "target"), OPERATION(Focus, "Focus"), OPERATION(UnFocus, "UnFocus"))

}  // namespace client::ui
