#pragma once

#include <string>
#include <string_view>

#include "foundation/json/value.h"

namespace foundation {

// A text for people, identified by its localization key. Rules and messages pass on these objects instead of the
// wording, which is looked up each time the text is shown, and so is always in the current language.
class LocalizableText : public Object {
 public:
  LocalizableText() = default;
  // `id` is a localization key. It may have "$" signs around it, which are removed.
  explicit LocalizableText(std::string_view id);

  // Returns a text whose key is empty. It shows nothing.
  static const std::shared_ptr<LocalizableText>& Empty();

  // Returns the text as people read it.
  virtual std::string DisplayText() const;
  std::string ToString() const override { return DisplayText(); }

  // Returns whether `id` is the key of this text. Letter case and "$" signs around `id` make no difference.
  bool HasId(std::string_view id) const;

  std::string id;

  DESCRIBED(LocalizableText);
};

// The values that replace the placeholders in a text. A placeholder is any piece of text, such as "[count]" or
// "$amount".
class TextVariables {
 public:
  TextVariables() = default;
  TextVariables(std::string_view placeholder, int number) { numberMap[placeholder] = number; }
  TextVariables(std::string_view placeholder, std::string_view key) { WithVar(placeholder, key); }

  // Replaces the placeholder with the text of a localization key.
  TextVariables& WithVar(std::string_view placeholder, std::string_view key);
  // Replaces the placeholder with a number, a text that is shown as it is, a list of such texts, or a LocalizableText.
  TextVariables& WithObject(std::string_view placeholder, Value value);

  bool Empty() const { return numberMap.empty() && stringMap.empty() && varMap.empty(); }

  // Returns the text with the placeholders replaced: first those of `varMap`, then of `stringMap`, then of `numberMap`.
  // So an inserted text may contain placeholders of a later map. If a value is of a type that WithObject() doesn't
  // support, its placeholder stays.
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

// Variables are written as `numberMap`, `stringMap` and `varMap`, without the empty ones.
template <>
struct Json<TextVariables> {
  static bool IsAbsent(const TextVariables& variables) { return variables.Empty(); }
  static void Write(JsonWriter& writer, const TextVariables& variables);
  static void Read(JsonReader& reader, TextVariables& variables);
};

// Texts with and without variables are written as objects. Both can also be read from a JSON string that is only the
// localization key.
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
