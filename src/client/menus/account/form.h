#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Button;
class Label;
class TextInput;
}  // namespace platform

namespace client::menus {

// A prompt with text fields, and a button that is enabled while all of them are valid. Typing begins in the first empty
// field.
//
// - Return presses the button. While the button is disabled, Return goes to the next field, unless the current field
//   is empty.
// - Tab goes through the controls in the order of the template. After the last field, it goes to the button. While the
//   button is disabled, it may lead from the last control to a field that is marked as wrong.
// - Escape dismisses the form, even while the user is typing.
class FormBehaviour : public AnyPromptBehaviour {
 public:
  Ref<Button> submitButton;
  // Says what is wrong. Only some forms have this text.
  Ref<Label> errorField;

  RECORD(FormBehaviour);

 protected:
  // Fills in the values that are known when the form opens.
  virtual void fillIn() {}
  // Returns whether typing begins in the first field even if that field isn't empty. Its text is then selected, so that
  // typing replaces it.
  virtual bool replacesFirst() const { return false; }
  // Marks the fields that are wrong, and returns whether the form may be sent. Called at first, and after each change.
  virtual bool review() = 0;

  // Returns whether the form is open and may be sent.
  bool sendable() const;
  // Shows the text of the first fault that is present, or no text. Each fault is a condition and the key of its text.
  void tellFirst(std::initializer_list<std::pair<bool, std::string_view>> faults) const;

 private:
  void initialize() final;
  void onUpdate() final;
  void onDestroy() final { listening.clear(); }
  Steps<Wait> beginTyping();
  void typingEnded(std::size_t index);

  std::vector<Ref<TextInput>> fields;
  // Set when the form opens, and when the user types. The next Tab from the last control then goes to the field that is
  // marked as wrong, if there is one.
  bool hasTyped = false;
  std::vector<Subscription> listening;
};

// Returns the data of a prompt that has only a title.
DataCompositionPtr Titled(std::string_view key);

// 8 to 63 characters, among them a lower-case letter, an upper-case letter and a digit.
bool IsValidPassword(std::string_view password);
// 5 to 20 characters.
bool IsValidScreenName(std::string_view name);
// Returns whether the fonts have all characters of the name, and none of them is written from right to left.
bool CanBeShown(std::string_view name);

}  // namespace client::menus
