/*
 * Looks up the wording of a localization key, replaces its placeholders, and reads keys and
 * variables from JSON. DisplayText() gets the wording from L::LT(), and TextVariables::Apply()
 * then passes it through putIn() for one placeholder after another. A value may itself be a text
 * with variables, so shownAs() and DisplayText() can call each other for nested texts.
 */
#include "foundation/localization/localizable_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"

namespace foundation {

DESCRIBE(LocalizableText, void, MEMBER(id, "id"))
DESCRIBE(LocalizableTextVariables, LocalizableText, MEMBER(textVars, "textVars"))

namespace {

// Returns a part of the given view, so the characters must outlive the result. "$$menu.hint$"
// loses two characters in front, then one at the end. For "$$", min() turns npos into the size 2;
// the second search then returns npos, and adding 1 gives length 0.
std::string_view trimMarks(std::string_view id) {
  id.remove_prefix(std::min(id.find_first_not_of('$'), id.size()));
  return id.substr(0, id.find_last_not_of('$') + 1);
}

// The limits for a text with variables. Texts of this game stay below both limits. But a message from another program
// could contain variables that double the text again and again, or that take minutes to replace.
constexpr std::size_t longestText = 20'000, mostVariables = 100;

void putIn(std::string& text, std::string_view placeholder, std::string_view value) {
  // An empty placeholder would be found at every position without moving `at` forward, so the loop
  // below would never end.
  if (placeholder.empty()) throw std::invalid_argument("A placeholder can't be empty");
  if (text.size() > longestText) return;
  // The placeholders' own length isn't subtracted, so this is an upper bound for the new length.
  // With 19,990 characters, three placeholders and a value of 5 characters, it is 20,005, and the
  // text stays as it is.
  std::size_t length = text.size();
  for (std::size_t at = 0; (at = text.find(placeholder, at)) != text.npos; at += placeholder.size())
    length += value.size();
  if (length <= longestText) text = Replace(text, placeholder, value);
}

// Converts the value of a placeholder to the text that is shown instead of the placeholder: see
// TextVariables::WithObject(). Returns nullopt for a value that can't be shown.
std::optional<std::string> shownAs(const Value& value) {
  // Of the numbers, only a 32-bit integer is shown. A bool, a double or a 64-bit integer passes
  // all checks and ends as nullopt, so its placeholder stays.
  if (const int* number = value.As<int>()) return fmt::to_string(*number);
  if (const std::string* text = value.As<std::string>()) return *text;
  if (auto text = value.AsObject<LocalizableText>()) return text->DisplayText();
  // A LocalizableText that was read from JSON is a map of its members, because JSON doesn't say which class it had.
  if (const Value::Map* members = value.As<Value::Map>()) {
    // The map is written as JSON again to reuse the reader of LocalizableTextVariables. That
    // reader rejects members other than "id" and "textVars", which tells a text such as {"id":
    // "item.sword"} from an ordinary map.
    const std::string json = JSON::ToJSON(*members);
    LocalizableTextVariables text;
    if (json.size() <= longestText && JSON::TryDeserialize(json, text)) return text.DisplayText();
  }
  const Value::List* list = value.As<Value::List>();
  if (!list) return std::nullopt;
  std::vector<std::string> texts;
  for (const Value& item : *list) {
    const std::string* text = item.As<std::string>();
    // One item that isn't a string makes the whole list unfit to be shown, rather than leaving a
    // gap in it.
    if (!text) return std::nullopt;
    texts.push_back(*text);
  }
  return JoinString(texts, ", ");
}

}  // namespace

LocalizableText::LocalizableText(std::string_view id) : id(trimMarks(id)) {}

// All callers share this one object, and it isn't const. So a change made through the pointer is
// seen by all of them.
const std::shared_ptr<LocalizableText>& LocalizableText::Empty() {
  static const auto empty = std::make_shared<LocalizableText>();
  return empty;
}

std::string LocalizableText::DisplayText() const { return L::LT(id); }

bool LocalizableText::HasId(std::string_view other) const {
  // An empty key matches only an empty argument. Otherwise "Menu.Hint" matches "$menu.hint$".
  if (id.empty() || other.empty()) return id.empty() && other.empty();
  return LowerCase(id) == LowerCase(trimMarks(other));
}

TextVariables& TextVariables::WithVar(std::string_view placeholder, std::string_view key) {
  stringMap[placeholder] = key;
  return *this;
}

TextVariables& TextVariables::WithObject(std::string_view placeholder, Value value) {
  varMap[placeholder] = std::move(value);
  return *this;
}

// Each step works on the result of the one before. If "[what]" stands for "[n] coins" in `varMap`
// and "[n]" for 3 in `numberMap`, "You get [what]" becomes "You get [n] coins", then "You get 3
// coins". The limit on variables counts for each map separately.
std::string TextVariables::Apply(std::string text) const {
  constexpr auto some = std::views::take(mostVariables);
  for (const auto& [placeholder, value] : varMap | some) {
    if (auto shown = shownAs(value)) putIn(text, placeholder, *shown);
  }
  for (const auto& [placeholder, key] : stringMap | some) putIn(text, placeholder, L::LT(key));
  for (const auto& [placeholder, number] : numberMap | some) putIn(text, placeholder, fmt::to_string(number));
  return text;
}

LocalizableTextVariables& LocalizableTextVariables::WithVar(std::string_view placeholder, std::string_view key) {
  textVars.WithVar(placeholder, key);
  return *this;
}

std::string LocalizableTextVariables::DisplayText() const { return textVars.Apply(LocalizableText::DisplayText()); }

void Json<TextVariables>::Write(JsonWriter& writer, const TextVariables& variables) {
  auto member = [&](std::string_view name, const auto& map) {
    // An empty map can be left out because Read() clears all three maps before it starts.
    if (map.empty()) return;
    writer.Key(name);
    Json<std::remove_cvref_t<decltype(map)>>::Write(writer, map);
  };
  writer.BeginObject();
  member("numberMap", variables.numberMap);
  member("stringMap", variables.stringMap);
  member("varMap", variables.varMap);
  writer.EndObject();
}

void Json<TextVariables>::Read(JsonReader& reader, TextVariables& variables) {
  variables = {};
  if (reader.TryNull()) return;
  reader.BeginObject();
  std::string_view name;
  while (reader.NextMember(name)) {
    if (name == "numberMap") {
      Json<OrderedMap<std::string, int>>::Read(reader, variables.numberMap);
    } else if (name == "stringMap") {
      Json<OrderedMap<std::string, std::string>>::Read(reader, variables.stringMap);
    } else if (name == "varMap") {
      Json<Value::Map>::Read(reader, variables.varMap);
    } else {
      reader.Skip();
    }
  }
  // putIn() throws for an empty placeholder, so such entries from a message are dropped here,
  // before Apply() can meet them.
  variables.numberMap.erase("");
  variables.stringMap.erase("");
  variables.varMap.erase("");
  // This removes "$" anywhere in a key, not just around it. The placeholders keep theirs, since
  // "$amount" is a valid one.
  for (auto& [placeholder, key] : variables.stringMap) std::erase(key, '$');
}

// A text with variables is accepted where a plain one is expected; only its key is read.
void Json<LocalizableText>::Read(JsonReader& reader, LocalizableText& text) {
  using Kind = JsonReader::Kind;
  if (reader.Next() != Kind::ObjectBegin) {
    text = LocalizableText(reader.PlainText());
    return;
  }
  std::optional<std::string_view> key;
  reader.BeginObject();
  std::string_view name;
  // Member names aren't compared. The last member that is neither null, an object nor an array
  // gives the key, so in {"id": "menu.hint", "textVars": {}} the variables are skipped.
  while (reader.NextMember(name)) {
    if (reader.Next() == Kind::ObjectBegin || reader.Next() == Kind::ArrayBegin) {
      reader.Skip();
    } else if (!reader.TryNull()) {
      key = reader.PlainText();
    }
  }
  if (!key) reader.Fail("Failed to parse LocalizableText");
  text = LocalizableText(*key);
}

void Json<LocalizableTextVariables>::Read(JsonReader& reader, LocalizableTextVariables& text) {
  if (reader.Next() != JsonReader::Kind::ObjectBegin) {
    text = LocalizableTextVariables(reader.PlainText());
    return;
  }
  std::optional<std::string_view> key;
  TextVariables variables;
  reader.BeginObject();
  std::string_view name;
  while (reader.NextMember(name)) {
    if (name == "id") {
      // If "id" occurs twice, the last one counts, even if it is null. Reading then fails after
      // the loop.
      key.reset();
      if (!reader.TryNull()) key = reader.PlainText();
    } else if (name == "textVars") {
      Json<TextVariables>::Read(reader, variables);
    } else {
      // shownAs() relies on this failure to recognize maps that aren't texts.
      reader.Fail(fmt::format("Hit unknown property {} while deserializing LocalizableTextVariables", name));
    }
  }
  if (!key) reader.Fail("Failed to parse LocalizableTextVariables");
  text = LocalizableTextVariables(*key, std::move(variables));
}

}  // namespace foundation
