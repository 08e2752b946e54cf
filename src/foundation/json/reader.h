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

// Why a text could not be read, and where: the index of the byte, its line and column from 1.
class JsonError : public std::runtime_error {
 public:
  JsonError(const std::string& reason, std::string_view text, std::size_t index);

  std::size_t index;
  int line;
  int column;
};

// Reads JSON text value by value. The constructor parses the whole text, which must outlive the reader. After that,
// looking ahead and skipping cost nothing. Everything that isn't as expected throws a JsonError.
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

  // Reads numbers instead of a text. A single number is read like the JSON text `5`. Otherwise, the numbers are read
  // like an array, `[5, 6]`.
  explicit JsonReader(std::span<const float> numbers);
  // Replaces the numbers, and goes back to the beginning. There must be as many new numbers as old ones.
  void SetNumbers(std::span<const float> numbers);

  // Returns the kind of the next token, or of a later one. Past the end, returns `None`.
  Kind Next(std::size_t ahead = 0) const { return at + ahead < tokens.size() ? tokens[at + ahead].kind : Kind::None; }
  // Returns the name or text of the next token or of a later one, which must be a `Property` or `Text`.
  std::string_view TextAt(std::size_t ahead) const { return tokens[at + ahead].text; }

  void BeginObject() { expect(Kind::ObjectBegin, "Expected object start ({})"); }
  // Reads the name of the next member. The caller must then read or skip its value. If there are no more members,
  // returns false and moves past the end of the object.
  bool NextMember(std::string_view& name);

  void BeginArray() { expect(Kind::ArrayBegin, "Expected array start ({})"); }
  // Returns whether there is another item, which the caller must then read or skip. If there is none, moves past the
  // end of the array.
  bool NextItem();

  // Passes over one value, whatever it holds.
  void Skip();
  // Place() returns the current position, and Return() goes back to it, to read the same values again.
  std::size_t Place() const { return at; }
  void Return(std::size_t place) { at = place; }
  // Reads a null, and returns true. If the next value isn't null, returns false and reads nothing.
  bool TryNull();

  // These functions also convert other types where possible. For example, Int() reads 3.0 and "3" as 3, but fails for
  // 3.5. Text() reads 3 as "3".
  bool Bool();
  std::int64_t Int(std::int64_t lowest, std::int64_t highest);
  template <class T>
  T Int() {
    return static_cast<T>(Int(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
  double Double();
  std::string Text();
  // Like Text(), but any value that isn't a text is an error. The result is valid as long as the reader exists.
  std::string_view PlainText();

  // Finds the member with this name in the object that comes next, and stores its text in `value`. The reader stays
  // where it is, so the object can still be read afterwards. Returns false if there is no such member, or if its value
  // isn't a text.
  bool FindText(std::string_view member, std::string_view& value) const;

  [[noreturn]] void Fail(const std::string& reason) const;

 private:
  friend class JsonTokenizer;

  struct Token {
    Kind kind = Kind::None;
    std::uint32_t end = 0;  // the index of the token that ends an object or array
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
  std::deque<std::string> unescaped;  // decoded copies of the texts that have escapes in the source
  std::size_t at = 0;
};

// Returns the name of a kind for error messages.
std::string_view KindName(JsonReader::Kind kind);

}  // namespace foundation
