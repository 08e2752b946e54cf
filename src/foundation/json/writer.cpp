#include "foundation/json/writer.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace foundation {
namespace {

// Far beyond any real record; a deeper one is a mistake that would otherwise end in a crash.
constexpr int deepest = 256;

// The character that follows the backslash, 'u' for a code, 0 for a character that stands as it is.
constexpr auto escapes = [] {
  std::array<char, 256> table{};
  for (int c = 0; c < 0x20; ++c) table[c] = 'u';
  table['\b'] = 'b';
  table['\t'] = 't';
  table['\n'] = 'n';
  table['\f'] = 'f';
  table['\r'] = 'r';
  table['"'] = '"';
  table['\\'] = '\\';
  return table;
}();

template <class Number>
std::string_view print(Number value, std::array<char, 32>& buffer) {
  auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value).ptr;
  return {buffer.data(), end};
}

}  // namespace

void JsonWriter::Key(std::string_view name) {
  separate();
  text.push_back('"');
  text.append(name);
  text.append(indented ? "\": " : "\":");
  comma = false;
  afterKey = true;
}

void JsonWriter::KeyOf(std::string_view name) {
  separate();
  quote(name);
  text.append(indented ? ": " : ":");
  comma = false;
  afterKey = true;
}

void JsonWriter::Int(std::int64_t value) {
  std::array<char, 32> buffer;
  raw(print(value, buffer));
}

void JsonWriter::UInt(std::uint64_t value) {
  std::array<char, 32> buffer;
  raw(print(value, buffer));
}

void JsonWriter::Float(float value) {
  std::array<char, 32> buffer;
  raw(std::isfinite(value) ? print(value, buffer) : "null");
}

void JsonWriter::Double(double value) {
  std::array<char, 32> buffer;
  raw(std::isfinite(value) ? print(value, buffer) : "null");
}

void JsonWriter::Text(std::string_view value) {
  separate();
  quote(value);
}

bool JsonWriter::Enter(const void* object) {
  if (std::find(path.begin(), path.end(), object) != path.end()) return false;
  path.push_back(object);
  return true;
}

void JsonWriter::open(char bracket) {
  if (depth == deepest) throw std::length_error("This value is nested too deeply for JSON");
  separate();
  text.push_back(bracket);
  ++depth;
  comma = false;
}

void JsonWriter::close(char bracket) {
  --depth;
  if (indented && comma) line();
  text.push_back(bracket);
  comma = true;
}

void JsonWriter::line() {
  if (text.empty()) return;
  text.push_back('\n');
  text.append(depth, '\t');
}

void JsonWriter::quote(std::string_view value) {
  text.push_back('"');
  std::size_t written = 0;
  for (std::size_t i = 0; i < value.size(); ++i) {
    auto c = static_cast<unsigned char>(value[i]);
    char escape = escapes[c];
    if (!escape) continue;
    text.append(value, written, i - written);
    written = i + 1;
    text.push_back('\\');
    text.push_back(escape);
    if (escape == 'u') {
      constexpr char digits[] = "0123456789abcdef";
      text.append({'0', '0', digits[c >> 4], digits[c & 15]});
    }
  }
  text.append(value, written);
  text.push_back('"');
}

}  // namespace foundation
