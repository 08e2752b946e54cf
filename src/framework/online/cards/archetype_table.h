#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "framework/online/online.h"

namespace framework::online {

// Converts a value to the text in its database column, and back: a bool to "True" or "False", a list to its items with
// commas between them (which no item may contain), an enum or an identifier to its text, a string to itself, and
// anything else to JSON.
template <class T>
struct ColumnText {
  static std::string Write(const T& value) {
    if constexpr (requires { JsonKey<T>::Text(value); }) {
      return JsonKey<T>::Text(value);
    } else {
      return JSON::ToJSON(value);
    }
  }
  static T Read(std::string_view text) {
    if constexpr (requires { JsonKey<T>::Read(text); }) {
      return JsonKey<T>::Read(text);
    } else {
      return JSON::Parse<T>(text);
    }
  }
};
template <>
struct ColumnText<bool> {
  static std::string Write(bool value) { return TrueOrFalse(value); }
  static std::optional<bool> Read(std::string_view text) {
    return text == "True" ? std::optional(true) : text == "False" ? std::optional(false) : std::nullopt;
  }
};
template <class T>
struct ColumnText<std::vector<T>> {
  static std::string Write(const std::vector<T>& items) {
    std::vector<std::string> texts;
    for (const T& item : items) texts.push_back(ColumnText<T>::Write(item));
    return JoinString(texts, ",");
  }
  static std::vector<T> Read(std::string_view text) {
    std::vector<T> items;
    for (const std::string_view item : Split(text, ',')) items.push_back(ColumnText<T>::Read(item));
    return items;
  }
};

// The database column of one attribute.
class TableColumn {
 public:
  virtual ~TableColumn() = default;

  virtual const IAttributeDefinition& Key() const = 0;
  // Returns the text for `attribute`, which must have the key Key() and a value.
  virtual std::string ValueToSQL(const IAttribute& attribute) const = 0;
  virtual void SQLToValue(std::string_view text, MutableAttributes& into) const = 0;

  template <class V>
  static std::shared_ptr<const TableColumn> Of(const AttributeDefinition<V>& key);
};

template <class V>
class AttributeColumn final : public TableColumn {
 public:
  explicit AttributeColumn(const AttributeDefinition<V>& key) : key(key) {}

  const IAttributeDefinition& Key() const override { return key; }
  std::string ValueToSQL(const IAttribute& attribute) const override {
    return ColumnText<ContentOf<V>>::Write(key.Typed(attribute).ValueOr({}));
  }
  void SQLToValue(std::string_view text, MutableAttributes& into) const override {
    into.SetAttribute(key, ColumnText<ContentOf<V>>::Read(text));
  }

 private:
  const AttributeDefinition<V>& key;
};

template <class V>
std::shared_ptr<const TableColumn> TableColumn::Of(const AttributeDefinition<V>& key) {
  return std::make_shared<AttributeColumn<V>>(key);
}

// The attributes that are stored for each card. A change of `Version` deletes all stored cards.
struct ArchetypeTable {
  int Version = 1;
  std::vector<std::shared_ptr<const TableColumn>> Columns;
};

}  // namespace framework::online
