#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

// Writes JSON text, piece by piece, straight to its end: nothing is held back or written twice.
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

  // The name of the next member. It is a name of this program's own and needs no escaping.
  void Key(std::string_view name);
  // The same for a name that may hold anything.
  void KeyOf(std::string_view name);

  void Null() { raw("null"); }
  void Bool(bool value) { raw(value ? "true" : "false"); }
  void Int(std::int64_t value);
  void UInt(std::uint64_t value);
  // The shortest text that reads back as the same number; null for what JSON has no number for.
  void Float(float value);
  void Double(double value);
  void Text(std::string_view value);
  // A value whose JSON text exists already.
  void Json(std::string_view text) { raw(text); }
  bool IsIndented() const { return indented; }

  // Brackets a value that is written through a pointer. False when that object is being written already further up:
  // it then stands as null, and Leave must not be called.
  bool Enter(const void* object);
  void Leave() { path.pop_back(); }

  std::string Result() const { return std::string(View()); }
  // The same without a copy, until more is written.
  std::string_view View() const { return {text.data(), size}; }

 private:
  void raw(std::string_view value);
  template <class Number>
  void number(Number value);
  void open(char bracket);
  void close(char bracket);

  // Separates the next value from what stands before it. Answers where its text goes, up to `length` characters; `end`
  // must follow, with the place behind them.
  char* begin(std::size_t length);
  void end(const char* place) { size = place - text.data(); }

  std::string text;      // longer than what is written, so that each piece is put straight into its place
  std::size_t size = 0;  // of what is written
  std::vector<const void*> path;
  int depth = 0;
  bool indented;
  bool comma = false;     // a value stands before the next one in the same object or array
  bool afterKey = false;  // the next value belongs to the name just written
};

}  // namespace foundation
