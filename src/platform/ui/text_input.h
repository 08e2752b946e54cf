#pragma once

#include <string>

#include "platform/scene/scene_event.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"

namespace platform {

// Decides what may be typed: a component that a text input refers to.
class CharacterCheck {
 public:
  virtual ~CharacterCheck() = default;
  // Answers the character to put at this place (in bytes) of the text, or 0 to refuse it.
  virtual char32_t Check(const std::string& text, std::size_t place, char32_t character) = 0;
};

// Shows the caret of a text input, or what is marked, behind the text. Its colour is that of what is marked.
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

// Whether somebody types, or how the last typing ended: by Return, by Escape, or otherwise. The keyboard on a phone's
// screen shows while typing, and its own keys for "done" and "back" are those two.
enum class KeyboardStatus { Unused, Typing, Done, Canceled, LostFocus };

// A line, or several, that the person can type. It has the focus from when it is selected until it is left, or until
// Return or Escape ends the typing.
class TextInput final : public Selectable, public SelectedUpdateHandler, public DragHandler, public SubmitHandler {
 public:
  // Where the text stands, in a parent that cuts it off; and what shows while it is empty.
  Ref<Label> label;
  Ref<Label> placeholder;
  Ref<TextCaret> caretView;  // lies as the label does
  Ref<CharacterCheck> check;
  bool password = false;
  bool multiLine = false;  // Return begins a new line
  bool readOnly = false;
  int longest = 1000;  // in characters, for what is typed or pasted

  SceneEvent<std::string> OnChanged;
  // Return was pressed.
  SceneEvent<std::string> OnSubmit;
  // The typing has ended, for whatever reason but that the field is gone.
  SceneEvent<std::string> OnEndEdit;

  const std::string& Text() const { return text; }
  // Raises OnChanged when it is another text than before.
  void SetText(std::string newText);

  bool IsFocused() const { return focused; }
  KeyboardStatus Status() const { return status; }
  // Also selects it, so that the keys come here. The next letter replaces its line.
  void Focus();
  // The same for whoever was interrupted: they go on where they were.
  void Resume();
  void EndEdit();

  // From where the marking begins to the caret, in bytes. The same twice: nothing is marked.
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
  // Takes out what is marked; answers whether anything was.
  bool eraseMarked();
  // Answers whether the key means something here.
  bool handle(const InputState::Stroke& stroke);
  void moveTo(std::size_t place, bool marking);
  bool isWordAt(std::size_t place) const;
  std::size_t step(std::size_t from, int direction, bool word) const;
  std::size_t lineStep(int direction);
  std::size_t placeAt(vec2 screenPoint);
  // From a place in the text to one in what the label shows, and back: a password shows as dots.
  std::size_t toShown(std::size_t place) const;
  std::size_t fromShown(std::size_t place) const;
  // How far from the left a place lies on its line; and the place that lies nearest to an offset.
  float offsetOn(const TextLayout::Line& line, std::size_t place);
  std::size_t nearestOn(const TextLayout::Line& line, float offset);
  // Where the caret stands before a character, in the label's space: its lower end.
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
