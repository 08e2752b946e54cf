#pragma once

#include <string>

#include "platform/scene/scene_event.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"

namespace platform {

// Decides which characters may be typed. A component implements this, and text inputs refer to it.
class CharacterCheck {
 public:
  virtual ~CharacterCheck() = default;
  // Returns the character to insert at `place` (in bytes), or 0 to refuse it.
  virtual char32_t Check(const std::string& text, std::size_t place, char32_t character) = 0;
};

// Shows the caret of a text input, or the background of marked text. The background has the color of this component.
class TextCaret final : public Graphic {
 public:
  TextCaret() { raycastTarget = false; }
  void Show(std::vector<Rect> places, Color color);

  RECORD(TextCaret);

 private:
  void draw(Painter& painter) override;

  std::vector<Rect> areas;
  Color shown;
};

// Whether the user is typing, or how the last typing ended: with Return (Done), with Escape (Canceled), or otherwise.
// On phones, the keys "done" and "back" of the keyboard that shows while typing count as Return and Escape.
enum class KeyboardStatus { Unused, Typing, Done, Canceled, LostFocus };

// A field in which the user can type one line or several. It has the focus from when it is selected until it is
// deselected, or until Return or Escape ends the typing.
class TextInput final : public Selectable, public SelectedUpdateHandler, public DragHandler, public SubmitHandler {
 public:
  // Shows the text. Its parent must cut off what doesn't fit.
  Ref<Label> label;
  // Shown while the text is empty.
  Ref<Label> placeholder;
  Ref<TextCaret> caretView;  // has the same rectangle as the label
  Ref<CharacterCheck> check;
  bool password = false;
  bool multiLine = false;  // Return begins a new line
  bool readOnly = false;
  int longest = 1000;  // in characters, for what is typed or pasted

  SceneEvent<std::string> OnChanged;
  // Raised when Return ends the typing.
  SceneEvent<std::string> OnSubmit;
  // Raised when the typing has ended for any reason, except when the field was destroyed.
  SceneEvent<std::string> OnEndEdit;

  const std::string& Text() const { return text; }
  // Raises OnChanged if the text has changed.
  void SetText(std::string newText);

  bool IsFocused() const { return focused; }
  KeyboardStatus Status() const { return status; }
  // Begins the typing, and selects the field so that it receives the keys. In a single line, all of the text is marked,
  // so the next letter replaces it.
  void Focus();
  // Like Focus(), but keeps the caret and the marked text, for users who were interrupted.
  void Resume();
  void EndEdit();

  // Marks the text between two positions in bytes, and puts the caret at `to`. If they are equal, nothing is marked.
  void SetMarked(std::size_t from, std::size_t to);
  std::string MarkedText() const;

  void Selected(EventData& data) override;
  void Deselected(EventData& data) override;
  void SelectedUpdated(EventData& data) override;
  void PointerPressed(PointerData& pointer) override;
  void Dragged(PointerData& pointer) override;
  void Submitted(EventData& data) override;

  RECORD(TextInput);

 private:
  void onStart() override { show(); }
  void onDisable() override;
  void onLateUpdate() override;
  void readText(std::string newText) { text = std::move(newText); }
  void show();
  void begin();
  void insert(std::string_view typed);
  // Deletes the marked text. Returns whether anything was deleted.
  bool eraseMarked();
  // Carries out the key's function in this field, such as moving the caret. Returns false if the field doesn't use the
  // key, so that something else may react to it.
  bool handle(const InputState::Stroke& stroke);
  void moveTo(std::size_t place, bool marking);
  bool isWordAt(std::size_t place) const;
  std::size_t step(std::size_t from, int direction, bool word) const;
  std::size_t lineStep(int direction);
  std::size_t placeAt(vec2 screenPoint);
  // Converts a position in the text to the position in what the label shows. They differ for a password, which is shown
  // as dots.
  std::size_t toShown(std::size_t place) const;
  // The reverse of toShown(): converts a position in the shown text to the position in `text`.
  std::size_t fromShown(std::size_t place) const;
  // Returns how far from the left a position of the text lies on its line.
  float offsetOn(const TextLayout::Line& line, std::size_t place);
  // Returns the position on a line that is nearest to an offset from the left.
  std::size_t nearestOn(const TextLayout::Line& line, float offset);
  // Returns the lower end of a caret before the character at `place`, in the label's space.
  vec2 caretPosition(std::size_t place);
  void placeCaret();

  std::string text;
  std::string textBefore;  // when the typing began
  std::size_t caret = 0;
  std::size_t mark = 0;
  bool focused = false;
  KeyboardStatus status = KeyboardStatus::Unused;
  bool caretMoved = false;
  double caretTime = 0;  // when it last moved: it blinks from then on
};

}  // namespace platform
