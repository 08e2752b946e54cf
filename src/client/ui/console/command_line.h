#pragma once

#include <array>
#include <regex>
#include <string>

#include "client/ui/ui.h"
#include "platform/ui/text_input.h"

// The line of the console into which cheats are typed.

namespace client::ui {

// Remembers the lines that were submitted. The up and down keys bring them back into the field.
class ConsoleBuffer final : public Component {
 public:
  Ref<TextInput> textField;

  void Event_OnSubmit();

  RECORD(ConsoleBuffer);

 private:
  void onUpdate() override;

  // A ring buffer of the submitted lines. `currentIndex` is where the next line will be written. `userIndex` is the
  // line that the user has brought back with the up and down keys. If both are equal, the field shows no old line. So
  // only `size` - 1 lines can be brought back.
  static constexpr std::size_t size = 32;
  std::array<std::string, size> buffer;
  std::size_t currentIndex = 0;
  std::size_t userIndex = 0;
};

// The service that receives the typed cheats. It knows none itself: a program that has cheats listens to OnCheat.
class Cheats final : public Component {
 public:
  runtime::Event<const std::string&> OnCheat;

  void RunCheat(const std::string& input) { OnCheat.Raise(input); }

  RECORD(Cheats);
};

// Passes the text of a field to Cheats, and empties the field.
class SubmitCheatButton final : public Component {
 public:
  Ref<TextInput> inputField;
  // Raised when Escape has ended the editing.
  SceneEvent<> OnCancel;

  void Event_RunCheat();
  // Call this when the editing of the field ends. It runs the cheat only if the Return key has ended it.
  void Event_RunCheatFromEndEdit();

  RECORD(SubmitCheatButton);
};

// Keeps characters out of the text input on its object: those that match a pattern, if there is one, and those beyond
// U+FFFF, most of which no font has.
class FilterInputWithRegex final : public Component, public CharacterCheck {
 public:
  std::string regexValidation = "[\\n]";

  char32_t Check(const std::string& text, std::size_t place, char32_t character) override;

  RECORD(FilterInputWithRegex);

 private:
  void onStart() override;

  std::wregex pattern;
};

// Lets events and animation clips select `target`, the text field of the console, or deselect everything. From Focus()
// until UnFocus(), `target` is also selected again whenever nothing else is selected, so that no key reaches the
// controls behind the console. On phones, `target` isn't selected again, because that would open the keyboard.
class SetFocus final : public Component {
 public:
  Ref<SceneObject> target;

  void Focus();
  void UnFocus();

  RECORD(SetFocus);

 private:
  void onUpdate() override;

  bool keeps = false;
};

}  // namespace client::ui
