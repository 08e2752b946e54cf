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

// A prompt with text fields and a button that can be used while they are in order.
//
// Typing begins in the first empty field. Return presses the button, or leads on to the next field while that can't be
// used; in an empty field it stays. Tab goes round the controls in the order of the template, but from the last field
// to that button, or to a field that is wrong. Escape dismisses the form from within a field, too.
class FormBehaviour : public AnyPromptBehaviour {
 public:
  Ref<Button> submitButton;
  // Where a form has one, it tells in words what is wrong.
  Ref<Label> errorField;

  RECORD(FormBehaviour);

 protected:
  // Puts in what is known beforehand.
  virtual void fillIn() {}
  // Whether the person has come to replace what the first field is filled in with.
  virtual bool replacesFirst() const { return false; }
  // Marks the fields that are wrong, and answers whether the form may be sent. It is called after each change.
  virtual bool review() = 0;

  // Whether the form is open, and may be sent.
  bool sendable() const;
  // Shows the text of the first key whose fault there is, or nothing.
  void tellFirst(std::initializer_list<std::pair<bool, std::string_view>> faults) const;

 private:
  void initialize() final;
  void onUpdate() final;
  void onDestroy() final { listening.clear(); }
  Steps<Wait> beginTyping();
  void typingEnded(std::size_t index);

  std::vector<Ref<TextInput>> fields;
  bool hasTyped = false;  // since Tab last went round
  std::vector<Subscription> listening;
};

// The data of a prompt that has nothing to tell but its title.
DataCompositionPtr Titled(std::string_view key);

// 8 to 63 characters, among them a lower-case letter, an upper-case letter and a digit.
bool IsValidPassword(std::string_view password);
// 5 to 20 characters.
bool IsValidScreenName(std::string_view name);
// Whether the fonts have all of its letters, and these run from left to right.
bool CanBeShown(std::string_view name);

}  // namespace client::menus
