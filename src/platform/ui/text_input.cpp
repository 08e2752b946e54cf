/*
 * Edits a UTF-8 string by two byte positions in it, `caret` and `mark`, with the marked text
 * between them. Selection, a click, Submit or Focus() begins the typing. From then on
 * SelectedUpdated() passes on the strokes and typed text of each frame, which change the string or
 * move the caret. After a change, show() copies the string to the label, and its layout then
 * serves to convert between places in the text and points on the screen. The late update draws the
 * caret or the marked areas and scrolls the label.
 */
#include "platform/ui/text_input.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/drawing/painter.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/utf8.h"
#include "runtime/clock.h"

namespace platform {
namespace {

// Takes three bytes in UTF-8, so positions in a shown password are multiples of three, whatever
// the size of the real characters.
constexpr std::string_view passwordDot = "\u2022";
constexpr float caretWidth = 2;
constexpr double blinkTime = 1.06;

}  // namespace

void TextCaret::Show(std::vector<Rect> places, Color color) {
  // placeCaret() calls this in each late update, so it redraws only when something differs.
  if (places == areas && color == shown) return;
  areas = std::move(places);
  shown = color;
  Redraw();
}

void TextCaret::draw(Painter& painter) {
  for (const Rect& area : areas) painter.Rectangle(area, shown);
}

// ---- Text

void TextInput::SetText(std::string newText) {
  if (newText == text) return;
  text = std::move(newText);
  // The old positions mean nothing in the new text. The label is updated before the event, so
  // listeners find both in agreement. A listener may set the same text again without an endless
  // loop, because equal text returns above.
  caret = mark = text.size();
  show();
  OnChanged.Raise(text);
}

void TextInput::show() {
  // readText() replaces the text without adjusting these positions, so they may lie beyond its
  // end.
  caret = std::min(caret, text.size());
  mark = std::min(mark, text.size());
  if (label) {
    std::string shown = text;
    if (password) {
      shown.clear();
      for (char byte : text)
        if (!ContinuesCharacter(byte)) shown += passwordDot;
    }
    // Tags that the user types must appear as they are. Otherwise the positions in the label
    // wouldn't match those in `text`.
    label->SetRichText(false);
    label->SetWraps(multiLine);
    label->SetText(std::move(shown));
  }
  if (placeholder) placeholder->SetEnabled(text.empty());
  caretTime = runtime::Clock::Main().UnscaledTime();
  caretMoved = true;
}

void TextInput::insert(std::string_view typed) {
  if (readOnly) return;
  // Text that is copied from a list or a table ends with a line break that nobody notices, least of all in a password.
  if (!multiLine) typed = typed.substr(0, typed.find_last_not_of("\t\r\n") + 1);
  // Erasing comes before counting, so the replaced text makes room for the new one. It also counts
  // as a change by itself: insert("") deletes the marked text, updates the label and raises the
  // event.
  bool changed = eraseMarked();
  auto length = text.size() - std::ranges::count_if(text, ContinuesCharacter);
  while (!typed.empty() && static_cast<int>(length) < longest) {
    const std::string_view next = CharacterAt(typed, 0);
    typed.remove_prefix(next.size());
    char32_t character = DecodeCharacter(next);
    // The check sees a line break before it becomes a space. A refused character is 0 and is
    // dropped below with the other control characters, without counting towards `longest`. Without
    // a check, "a\r\nb" becomes "a b" in a single line and "a\nb" in several.
    if (check) character = check->Check(text, caret, character);
    if (character == '\n' && !multiLine) character = ' ';
    if (character < ' ' && character != '\n') continue;
    const std::string bytes = EncodeCharacter(character);
    text.insert(caret, bytes);
    mark = caret += bytes.size();
    ++length;
    changed = true;
  }
  if (!changed) return;
  show();
  OnChanged.Raise(text);
}

bool TextInput::eraseMarked() {
  if (mark == caret || readOnly) return false;
  const auto [from, to] = std::minmax({mark, caret});
  text.erase(from, to - from);
  mark = caret = from;
  return true;
}

void TextInput::SetMarked(std::size_t from, std::size_t to) {
  mark = std::min(from, text.size());
  moveTo(to, true);
}

std::string TextInput::MarkedText() const {
  const auto [from, to] = std::minmax({mark, caret});
  return text.substr(from, to - from);
}

// ---- Focus

void TextInput::Focus() {
  EventSystem* events = EventSystem::Current();
  // Selecting the object leads to begin() through Selected(). After Return or Escape the field can
  // still be selected though the typing has ended, so then begin() is called directly.
  if (events && events->Selected() != &Object()) {
    events->Select(&Object());
  } else {
    begin();
  }
}

void TextInput::Resume() {
  // begin() sets its own marks, so the old positions are saved before it and restored afterwards.
  const std::size_t from = mark, to = caret;
  Focus();
  SetMarked(from, to);
}

void TextInput::begin() {
  // Several events can lead here for one click. A repeated call must not mark everything again or
  // overwrite `textBefore`, which Escape restores.
  if (focused || !IsInteractable() || !ActiveAndEnabled()) return;
  focused = true;
  status = KeyboardStatus::Typing;
  SetMarked(multiLine ? text.size() : 0, text.size());
  textBefore = text;
  const std::array<vec3, 4> corners = RectOf(*this).WorldCorners();
  Window::Main().SetTextInput(true, Rect::Between(corners[0], corners[2]));
}

void TextInput::EndEdit() {
  if (!focused) return;
  // Cleared before anything else is called, so a nested EndEdit() returns at once. Return and
  // Escape have set their own status by now, and only an ending without one counts as LostFocus.
  focused = false;
  if (status == KeyboardStatus::Typing) status = KeyboardStatus::LostFocus;
  Window::Main().SetTextInput(false);
  // This comes last, because a listener may begin the typing again.
  if (!Destroyed()) OnEndEdit.Raise(text);
}

void TextInput::Selected(EventData&) { begin(); }
void TextInput::Deselected(EventData&) { EndEdit(); }
void TextInput::Submitted(EventData& data) {
  // Must come before begin(), which changes `focused`: only a Submit that finds the field idle is
  // used here.
  data.used = !focused;
  begin();
}
void TextInput::onDisable() {
  Selectable::onDisable();
  EndEdit();
}

// ---- Keys

void TextInput::SelectedUpdated(EventData& data) {
  if (!IsInteractable()) EndEdit();
  if (!focused) return;
  const InputState& input = Platform::Main().Input();
  std::size_t taken = 0;
  const auto typeUpTo = [&](std::size_t end) {
    if (!focused || end == taken) return;
    insert(std::string_view(input.typed).substr(taken, end - taken));
    taken = end;
    data.used = true;
  };
  for (const InputState::Stroke& stroke : input.strokes) {
    // Keys and text are replayed in the order in which they came. If "ab" was typed with Backspace
    // after the first letter, `typedBefore` is 1: "a" is inserted and deleted, then "b" is
    // inserted. `focused` is tested each time, because a key can end the typing in the middle of a
    // frame.
    typeUpTo(stroke.typedBefore);
    if (focused && handle(stroke)) data.used = true;
  }
  typeUpTo(input.typed.size());

  // An arrow key that is held moves the caret only in some frames. In the frames between, it must not lead to the next
  // control.
  const auto held = [&](Key one, Key other) { return input.keys.Held(one) || input.keys.Held(other); };
  if (held(Key::Left, Key::Right) || (multiLine && held(Key::Up, Key::Down))) data.used = true;
}

bool TextInput::handle(const InputState::Stroke& stroke) {
  const auto& [key, typedBefore, control, marking] = stroke;
  switch (key) {
    case Key::Left:
    case Key::Right: {
      const int direction = key == Key::Left ? -1 : 1;
      // If text is marked, a plain arrow key moves the caret to the left or right end of it.
      const auto [from, to] = std::minmax({mark, caret});
      const bool leaves = from != to && !marking && !control;
      moveTo(leaves ? (direction < 0 ? from : to) : step(caret, direction, control), marking);
      return true;
    }
    case Key::Up:
    case Key::Down:
      if (!multiLine || !label) return false;
      moveTo(lineStep(key == Key::Up ? -1 : 1), marking);
      return true;
    case Key::Home:
      // In "ab\ncd" with the caret at 4, the search from 3 finds the break at 2, and the line
      // begins at 3. On the first line nothing is found, and npos + 1 wraps round to 0. A caret at
      // 0 is handled apart, because caret - 1 would wrap and search the whole text.
      moveTo(control || !multiLine || caret == 0 ? 0 : text.rfind('\n', caret - 1) + 1, marking);
      return true;
    case Key::End:
      moveTo(control || !multiLine ? text.size() : std::min(text.find('\n', caret), text.size()), marking);
      return true;
    case Key::Backspace:
    case Key::Delete:
      if (readOnly) return true;
      // With nothing marked, the neighboring character or word is marked and then deleted like any
      // marked text. At the end of the text in that direction, step() stays in place, so nothing
      // is erased and no event is raised.
      if (mark == caret) mark = step(caret, key == Key::Backspace ? -1 : 1, control);
      if (!eraseMarked()) return true;
      show();
      OnChanged.Raise(text);
      return true;
    case Key::Return:
    case Key::KeypadEnter:
      if (multiLine) {
        insert("\n");
      } else {
        // Set before the events, so that their listeners already see it in Status().
        status = KeyboardStatus::Done;
        OnSubmit.Raise(text);
        EndEdit();
      }
      return true;
    case Key::Escape:
      status = KeyboardStatus::Canceled;
      SetText(textBefore);
      EndEdit();
      return true;
    case Key::A:
      if (control) SetMarked(0, text.size());
      return true;
    case Key::C:
    case Key::X:
      if (!control || mark == caret || password) return true;
      Device::Main().SetClipboardText(MarkedText());
      // In a read-only field insert() returns at once, so cutting only copies.
      if (key == Key::X) insert("");
      return true;
    case Key::V:
      if (control) insert(Device::Main().ClipboardText());
      return true;
    default:
      // Returns true for letters and digits, so that nothing else reacts to them while the user types. The text itself
      // arrives separately, in `typed`.
      return key >= Key::A && key <= Key::Digit9;
  }
}

// Returns whether the character at `place` belongs to a word. A password is a single word, because users who see only
// dots want to replace all of them.
bool TextInput::isWordAt(std::size_t place) const {
  // Bytes from 0x80 on belong to characters outside ASCII, which all count as letters here. The
  // cast is needed because isalnum() is undefined for negative values.
  return place < text.size() &&
         (password || std::isalnum(static_cast<unsigned char>(text[place])) || (text[place] & 0x80));
}

std::size_t TextInput::step(std::size_t from, int direction, bool word) const {
  // Moves by one whole character, or stays in place at either end of the text. In "aé", which has
  // three bytes, a step back from 3 passes the second byte of "é" and stops at 1.
  const auto one = [&](std::size_t place) {
    if (direction < 0) {
      while (place > 0 && ContinuesCharacter(text[--place])) {
      }
    } else if (place < text.size()) {
      while (++place < text.size() && ContinuesCharacter(text[place])) {
      }
    }
    return place;
  };
  std::size_t place = one(from);
  if (!word) return place;
  // Moves back to the beginning of a word, or forward to the end of one.
  const auto inWord = [&](std::size_t at) { return isWordAt(direction < 0 ? at - 1 : at); };
  // The first loop passes what lies between words, the second the word itself. In "one two", a
  // step back from 4 leads to 0, and one forward from 3 leads to 7. Both test for the end of the
  // text first, so `at - 1` can't wrap.
  place = from;
  while (place != one(place) && !inWord(place)) place = one(place);
  while (place != one(place) && inWord(place)) place = one(place);
  return place;
}

void TextInput::moveTo(std::size_t place, bool marking) {
  caret = std::min(place, text.size());
  if (!marking) mark = caret;
  caretTime = runtime::Clock::Main().UnscaledTime();
  caretMoved = true;
}

// ---- Pointer

void TextInput::PointerPressed(PointerData& pointer) {
  Selectable::PointerPressed(pointer);
  if (pointer.button != PointerData::Button::Left || !IsInteractable()) return;
  // Comes before moveTo(), because begin() may mark the whole text. The click then puts the caret
  // in its place, and with Shift held it marks from the existing `mark`.
  begin();
  const InputState& input = Platform::Main().Input();
  moveTo(placeAt(pointer.position), input.keys.Held(Key::LeftShift) || input.keys.Held(Key::RightShift));
  // A second click marks the word.
  if (pointer.lastPressed.Get() == &Object() &&
      runtime::Clock::Main().UnscaledTime() - pointer.clickTime < doubleClickTime) {
    // At the beginning of the text, mark - 1 wraps to the largest number, for which isWordAt()
    // returns false, so the loop ends.
    for (mark = caret; isWordAt(mark - 1);) --mark;
    while (isWordAt(caret)) ++caret;
  }
}

void TextInput::Dragged(PointerData& pointer) {
  if (focused && pointer.button == PointerData::Button::Left) moveTo(placeAt(pointer.position), true);
}

// ---- Positions in the text and on the screen

std::size_t TextInput::toShown(std::size_t place) const {
  if (!password) return place;
  const auto before = std::string_view(text).substr(0, place);
  // For the password "aé", the end at byte 3 has two characters before it and becomes 6.
  // fromShown() turns 6 back into two steps, which end at 3.
  return static_cast<std::size_t>(std::ranges::count_if(before, [](char byte) { return !ContinuesCharacter(byte); })) *
         passwordDot.size();
}

std::size_t TextInput::fromShown(std::size_t place) const {
  if (!password) return place;
  std::size_t in = 0;
  for (std::size_t dots = place / passwordDot.size(); dots > 0; --dots) in = step(in, 1, false);
  return in;
}

float TextInput::offsetOn(const TextLayout::Line& line, std::size_t place) {
  const std::vector<TextLayout::Run>& runs = label->Lines().runs;
  const std::size_t end = std::min(toShown(place), line.end);
  float offset = line.baseline.x;
  // The last run that begins before the place decides: the result is its left edge plus the width
  // of its text up to the place. On a line without runs, it's the line's own left edge.
  for (std::size_t i = line.firstRun; i < line.endRun && runs[i].begin < end; ++i) {
    // Spaces at the end of a line count here, though nothing is drawn for them.
    const std::string_view before = std::string_view(label->Text()).substr(runs[i].begin, end - runs[i].begin);
    offset = runs[i].baseline.x + runs[i].look.font->Width(before, runs[i].look.size, runs[i].look.style);
  }
  return offset;
}

vec2 TextInput::caretPosition(std::size_t place) {
  const TextLayout& layout = label->Lines();
  // A layout has at least one line, even for an empty text. The last line that begins at or before
  // the place is taken, so a place where a new line begins belongs to that line.
  const TextLayout::Line* line = &layout.lines.front();
  for (const TextLayout::Line& each : layout.lines)
    if (each.begin <= toShown(place)) line = &each;
  return label->TextOrigin() + vec2(offsetOn(*line, place), line->baseline.y - line->descent);
}

std::size_t TextInput::placeAt(vec2 screenPoint) {
  const std::optional<vec2> point = label ? ScreenToLocal(label->Object(), screenPoint) : std::nullopt;
  // Without a point on the label, the caret stays where it is.
  if (!point) return caret;
  const TextLayout& layout = label->Lines();
  const vec2 inText = *point - label->TextOrigin();
  // Heights grow upwards, so this finds the lowest line whose top is above the point. Points above
  // the text get the first line, and points below it the last.
  const TextLayout::Line* line = &layout.lines.front();
  for (const TextLayout::Line& each : layout.lines)
    if (inText.y < each.baseline.y + each.ascent) line = &each;
  return nearestOn(*line, inText.x);
}

std::size_t TextInput::nearestOn(const TextLayout::Line& line, float offset) {
  std::size_t best = fromShown(line.begin);
  for (std::size_t place = best, last = fromShown(line.end); place < last;) {
    place = step(place, 1, false);
    // Of two equally near places, the left one stays, because only a smaller distance replaces it.
    if (std::abs(offsetOn(line, place) - offset) < std::abs(offsetOn(line, best) - offset)) best = place;
  }
  return best;
}

std::size_t TextInput::lineStep(int direction) {
  const TextLayout& layout = label->Lines();
  std::size_t line = 0;
  while (line + 1 < layout.lines.size() && layout.lines[line + 1].begin <= caret) ++line;
  // There is no line to go to, so the caret goes to the very beginning or end of the text. These
  // two returns also keep `line + direction` within the layout.
  if (direction < 0 && line == 0) return 0;
  if (direction > 0 && line + 1 == layout.lines.size()) return text.size();
  return nearestOn(layout.lines[line + direction], offsetOn(layout.lines[line], caret));
}

void TextInput::onLateUpdate() {
  if (label && caretView) placeCaret();
}

void TextInput::placeCaret() {
  // The caret is visible for the first 0.53 of each 1.06 and hidden for the rest. Every move
  // restarts this, so it stays visible while the user types. Marked areas don't blink.
  const bool blinksOff = std::fmod(runtime::Clock::Main().UnscaledTime() - caretTime, blinkTime) > blinkTime / 2;
  if (!focused || (mark == caret && blinksOff)) return caretView->Show({}, {});

  const TextLayout& layout = label->Lines();
  const float height = layout.lines[0].ascent + layout.lines[0].descent;
  const vec2 end = caretPosition(caret);
  if (mark == caret) {
    caretView->Show({{end.x - caretWidth / 2, end.y, caretWidth, height}}, label->Tint());
  } else {
    std::vector<Rect> areas;
    const auto [from, to] = std::minmax({mark, caret});
    for (const TextLayout::Line& line : layout.lines) {
      // Each line shows its share of the marked text. If 2 to 8 is marked and the lines are 0 to 5
      // and 6 to 10, the areas cover 2 to 5 and 6 to 8.
      const std::size_t first = std::max(from, fromShown(line.begin));
      const std::size_t last = std::min(to, fromShown(line.end));
      if (first > last || (first == last && first != from)) continue;
      const vec2 start = label->TextOrigin() + vec2(offsetOn(line, first), line.baseline.y - line.descent);
      areas.push_back({start.x, start.y, offsetOn(line, last) - offsetOn(line, first), height});
    }
    caretView->Show(std::move(areas), caretView->Tint());
  }

  // Scroll a long text so that the caret can be seen.
  if (!caretMoved) return;
  caretMoved = false;
  RectTransform& rect = RectOf(*label);
  const Rect area = rect.Area();
  vec2 moved = rect.AnchoredPosition();
  // Where the caret appears once the label's shift is added, to be compared with the area the
  // label covers without a shift. With an area from 0 to 100 and the caret at 130, the label moves
  // to -32. If the text then shrinks to a width of 110, the limit below brings it back to -12.
  const vec2 seen = end + moved;
  if (multiLine) {
    moved.y += std::max(area.y - seen.y, 0.0f) - std::max(seen.y + height - area.Max().y, 0.0f);
  } else {
    moved.x += std::max(area.x - seen.x, 0.0f) - std::max(seen.x + caretWidth - area.Max().x, 0.0f);
    // Leave no free space at the end of the line while the beginning is hidden.
    const float wide = std::max(label->RenderedSize().x + caretWidth - area.width, 0.0f);
    moved.x = std::clamp(moved.x, -wide, 0.0f);
  }
  rect.SetAnchoredPosition(moved);
  // The caret's rectangles are in the label's space, so both must be shifted alike.
  RectOf(*caretView).SetAnchoredPosition(moved);
}

// In the second record, `text` is read through readText(), which raises no OnChanged and leaves
// the label alone until onStart() calls show().
DESCRIBE_RECORD(TextCaret, Graphic)
DESCRIBE_RECORD(TextInput, Selectable, MEMBER(label, "label"), MEMBER(placeholder, "placeholder"),
                MEMBER(caretView, "caret"), MEMBER(check, "check"), MEMBER(password, "password"),
                MEMBER(multiLine, "multiLine"), MEMBER(readOnly, "readOnly"), MEMBER(longest, "longest"),
                PROPERTY(Text, readText, "text"), MEMBER(OnChanged, "onChanged"), MEMBER(OnSubmit, "onSubmit"),
                MEMBER(OnEndEdit, "onEndEdit"), OPERATION(SetText, "SetText"))

}  // namespace platform
