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

  // A ring. The place that is written next stands for the empty line, so one less can be brought back.
  static constexpr std::size_t size = 32;
  std::array<std::string, size> buffer;
  std::size_t currentIndex = 0;
  std::size_t userIndex = 0;
};

// Takes the cheats that are typed. A service for the Finder. It knows none itself: a program that has some listens.
class Cheats final : public Component {
 public:
  runtime::Event<const std::string&> OnCheat;

  void RunCheat(const std::string& input) { OnCheat.Raise(input); }

  RECORD(Cheats);
};

// Hands the line of a field to the Cheats, and empties the field.
class SubmitCheatButton final : public Component {
 public:
  Ref<TextInput> inputField;
  // Escape has ended the editing.
  SceneEvent<> OnCancel;

  void Event_RunCheat();
  // For the field's end of editing: only when it was the Return key that ended it.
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

// Selects an object, or none, for listeners and animations. Until it is taken off again, the object is also selected
// whenever nothing else is, so that no key reaches what lies beneath; but on a phone that would open the keyboard.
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
