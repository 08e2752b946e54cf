#pragma once

#include <string>
#include <string_view>

#include "foundation/json/value.h"

namespace foundation {

// A text for people, known by its localization key. Rules and messages hand these around; the wording is looked up each
// time it is shown, so it is always that of the language in use.
class LocalizableText : public Object {
 public:
  LocalizableText() = default;
  // "$" signs around a key only mark it as one; they are dropped.
  explicit LocalizableText(std::string_view id);

  // The text without a key, which shows nothing.
  static const std::shared_ptr<LocalizableText>& Empty();

  // What a person reads.
  virtual std::string DisplayText() const;
  std::string ToString() const override { return DisplayText(); }

  // Letter case and "$" signs around the key make no difference.
  bool HasId(std::string_view id) const;

  std::string id;

  DESCRIBED(LocalizableText);
};

// What stands in a text in place of its placeholders. A placeholder is any piece of text, such as "[count]" or
// "$amount".
class TextVariables {
 public:
  TextVariables() = default;
  TextVariables(std::string_view placeholder, int number) { numberMap[placeholder] = number; }
  TextVariables(std::string_view placeholder, std::string_view key) { WithVar(placeholder, key); }

  // A text that is itself a localization key.
  TextVariables& WithVar(std::string_view placeholder, std::string_view key);
  // A number, a text that is shown as it is, a list of such texts, or a LocalizableText.
  TextVariables& WithObject(std::string_view placeholder, Value value);

  bool Empty() const { return numberMap.empty() && stringMap.empty() && varMap.empty(); }

  // The text with each placeholder replaced wherever it stands: first those of `varMap`, then of `stringMap`, then of
  // `numberMap`, so that a text put in by one may hold placeholders of the next. A value that is none of the above
  // leaves its placeholder standing.
  std::string Apply(std::string text) const;

  OrderedMap<std::string, int> numberMap;
  OrderedMap<std::string, std::string> stringMap;
  Value::Map varMap;
};

// A text with variables.
class LocalizableTextVariables : public LocalizableText {
 public:
  LocalizableTextVariables() = default;
  explicit LocalizableTextVariables(std::string_view id, TextVariables variables = {})
      : LocalizableText(id), textVars(std::move(variables)) {}

  LocalizableTextVariables& WithVar(std::string_view placeholder, std::string_view key);

  std::string DisplayText() const override;

  TextVariables textVars;

  DESCRIBED(LocalizableTextVariables);
};

// An empty map is left out.
template <>
struct Json<TextVariables> {
  static bool IsAbsent(const TextVariables& variables) { return variables.Empty(); }
  static void Write(JsonWriter& writer, const TextVariables& variables);
  static void Read(JsonReader& reader, TextVariables& variables);
};

// Both are written as objects, and read from their bare key as well.
template <>
struct Json<LocalizableText> {
  static void Write(JsonWriter& writer, const LocalizableText& text) { WriteObject(writer, text.Class(), &text); }
  static void Read(JsonReader& reader, LocalizableText& text);
};
template <>
struct Json<LocalizableTextVariables> {
  static void Write(JsonWriter& writer, const LocalizableText& text) { WriteObject(writer, text.Class(), &text); }
  static void Read(JsonReader& reader, LocalizableTextVariables& text);
};

}  // namespace foundation
