#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

// Writes JSON text piece by piece, each directly to its final place in the text.
//
//   writer.BeginObject();
//   writer.Key("name");
//   writer.Text(player.name);
//   writer.EndObject();
class JsonWriter {
 public:
  enum class Layout { Compact, Indented };

  explicit JsonWriter(Layout layout = Layout::Compact);
  JsonWriter(const JsonWriter&) = delete;
  ~JsonWriter();

  void BeginObject() { open('{'); }
  void EndObject() { close('}'); }
  void BeginArray() { open('['); }
  void EndArray() { close(']'); }

  // Writes the name of the next member, which must not contain characters that need escaping.
  void Key(std::string_view name);
  // Like `Key()`, but for any name: it is escaped if necessary.
  void KeyOf(std::string_view name);

  void Null() { raw("null"); }
  void Bool(bool value) { raw(value ? "true" : "false"); }
  void Int(std::int64_t value);
  void UInt(std::uint64_t value);
  // Writes the shortest text that is read as the same number again. Infinity and NaN are written as null.
  void Float(float value);
  void Double(double value);
  void Text(std::string_view value);
  // Writes a value whose JSON text exists already.
  void Json(std::string_view text) { raw(text); }
  bool IsIndented() const { return indented; }

  // Call Enter() before writing an object through a pointer, and Leave() after it. If the object contains itself and is
  // being written already, Enter() returns false. Then write null instead, and don't call Leave().
  bool Enter(const void* object);
  void Leave() { path.pop_back(); }

  std::string Result() const { return std::string(View()); }
  // Like `Result()`, but without a copy. The view is valid until more is written.
  std::string_view View() const { return {text.data(), size}; }

 private:
  void raw(std::string_view value);
  template <class Number>
  void number(Number value);
  void open(char bracket);
  void close(char bracket);

  // Writes the separator before the next value, and returns where to put the value's text, which may have up to
  // `length` characters. The caller must then call end() with the position after the text.
  char* begin(std::size_t length);
  void end(const char* place) { size = place - text.data(); }

  std::string text;      // a buffer that begins with the text written so far
  std::size_t size = 0;  // of the text, not of the buffer
  std::vector<const void*> path;
  int depth = 0;
  bool indented;
  bool comma = false;     // the next name or value needs a comma before it
  bool afterKey = false;  // the next value belongs to the name just written
};

}  // namespace foundation
