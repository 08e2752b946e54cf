#pragma once

#include <cstdint>
#include <deque>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

// Why a text could not be read, and where: the index of the character, its line and column from 1.
class JsonError : public std::runtime_error {
 public:
  JsonError(const std::string& reason, std::string_view text, std::size_t index);

  std::size_t index;
  int line;
  int column;
};

// Reads JSON text value by value. The text is taken apart once, when the reader is made, and must outlive it; after
// that looking ahead and skipping cost nothing. Every misfit throws a JsonError.
//
//   reader.BeginObject();
//   std::string_view name;
//   while (reader.NextMember(name)) {
//     if (name == "id") id = reader.Text();
//     else reader.Skip();
//   }
class JsonReader {
 public:
  enum class Kind : std::uint8_t {
    None,
    ObjectBegin,
    ObjectEnd,
    ArrayBegin,
    ArrayEnd,
    Property,
    Null,
    Bool,
    Int,
    Double,
    Text
  };

  explicit JsonReader(std::string_view text);

  // Reads numbers that stand in no text, a single one or an array of them, from their beginning.
  explicit JsonReader(std::span<const float> numbers);
  // Has others in their place, as many.
  void SetNumbers(std::span<const float> numbers);

  // What comes next, or after that. `None` past the end.
  Kind Next(std::size_t ahead = 0) const { return at + ahead < tokens.size() ? tokens[at + ahead].kind : Kind::None; }
  // The name or text that stands there. Only for `Property` and `Text`.
  std::string_view TextAt(std::size_t ahead) const { return tokens[at + ahead].text; }

  void BeginObject() { expect(Kind::ObjectBegin, "Expected object start ({})"); }
  // Goes to the value of the next member; false, and past the end, when there is none. The value must then be read or
  // skipped.
  bool NextMember(std::string_view& name);

  void BeginArray() { expect(Kind::ArrayBegin, "Expected array start ({})"); }
  // False, and past the end, when there is no further item. The item must then be read or skipped.
  bool NextItem();

  // Passes over one value, whatever it holds.
  void Skip();
  // Where the reader stands, and a way back: what was seen before can be read again.
  std::size_t Place() const { return at; }
  void Return(std::size_t place) { at = place; }
  // Takes a null that comes next; false, and nothing is taken, when it is something else.
  bool TryNull();

  // Scalars convert as far as nothing is lost: 3.0 and "3" read as the integer 3, 3 reads as the text "3".
  bool Bool();
  std::int64_t Int(std::int64_t lowest, std::int64_t highest);
  template <class T>
  T Int() {
    return static_cast<T>(Int(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
  double Double();
  std::string Text();
  // The text as it stands; any other value is an error. It lives as long as the reader.
  std::string_view PlainText();

  // The value of the member of that name in the object that begins next, where it is a text; nothing is taken.
  bool FindText(std::string_view member, std::string_view& value) const;

  [[noreturn]] void Fail(const std::string& reason) const;

 private:
  friend class JsonTokenizer;

  struct Token {
    Kind kind = Kind::None;
    std::uint32_t end = 0;  // of an object or array: where it ends
    union {
      std::string_view text;
      std::int64_t integer;
      double number;
      bool truth;
    };
    Token(Kind kind) : kind(kind), text() {}
  };

  const Token& take() { return tokens[at++]; }
  void expect(Kind kind, const char* reason);

  std::string_view source;
  std::vector<Token> tokens;
  std::deque<std::string> unescaped;  // texts that differ from what stands in the source
  std::size_t at = 0;
};

// The name of a kind in messages.
std::string_view KindName(JsonReader::Kind kind);

}  // namespace foundation
