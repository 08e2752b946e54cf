#include "foundation/json/writer.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace foundation {
namespace {

// No real record is nested nearly as deeply. A deeper one is a mistake that would otherwise overflow the stack.
constexpr int deepestWritten = 256;

// Returns whether a text needs no escaping. The loop has no branches, so that it is fast for nearly all texts, which
// are plain and short.
bool isPlain(std::string_view text) {
  bool plain = true;
  for (char c : text) plain &= (static_cast<unsigned char>(c) >= 0x20) & (c != '"') & (c != '\\');
  return plain;
}

std::string escape(std::string_view text) {
  constexpr std::string_view escaped = "\b\t\n\f\r\"\\";
  constexpr std::string_view letters = "btnfr\"\\";
  std::string result;
  for (char c : text) {
    if (std::size_t i = escaped.find(c); i != std::string_view::npos) {
      result.append({'\\', letters[i]});
    } else if (static_cast<unsigned char>(c) < 0x20) {
      result.append({'\\', 'u', '0', '0', c < 0x10 ? '0' : '1', "0123456789abcdef"[c & 15]});
    } else {
      result.push_back(c);
    }
  }
  return result;
}

// The buffer of an earlier JsonWriter of this thread. The next JsonWriter uses it again. The state of a match fills a
// megabyte, and allocating this much each time takes as long as writing it.
thread_local std::string spareBuffer;

char* copy(std::string_view text, char* place) { return std::copy(text.begin(), text.end(), place); }

}  // namespace

JsonWriter::JsonWriter(Layout layout) : text(std::exchange(spareBuffer, {})), indented(layout == Layout::Indented) {}

JsonWriter::~JsonWriter() {
  if (text.size() > spareBuffer.size()) spareBuffer = std::move(text);
}

void JsonWriter::Key(std::string_view name) {
  char* place = begin(name.size() + 4);
  *place++ = '"';
  place = copy(name, place);
  end(copy(indented ? "\": " : "\":", place));
  comma = false;
  afterKey = true;
}

void JsonWriter::KeyOf(std::string_view name) {
  if (isPlain(name)) {
    Key(name);
  } else {
    Key(escape(name));
  }
}

void JsonWriter::Int(std::int64_t value) { number(value); }
void JsonWriter::UInt(std::uint64_t value) { number(value); }
void JsonWriter::Float(float value) { std::isfinite(value) ? number(value) : Null(); }
void JsonWriter::Double(double value) { std::isfinite(value) ? number(value) : Null(); }

void JsonWriter::Text(std::string_view value) {
  if (!isPlain(value)) return raw('"' + escape(value) + '"');
  char* place = begin(value.size() + 2);
  *place++ = '"';
  place = copy(value, place);
  *place++ = '"';
  end(place);
}

bool JsonWriter::Enter(const void* object) {
  if (std::find(path.begin(), path.end(), object) != path.end()) return false;
  path.push_back(object);
  return true;
}

void JsonWriter::raw(std::string_view value) { end(copy(value, begin(value.size()))); }

template <class Number>
void JsonWriter::number(Number value) {
  constexpr std::size_t longest = 32;
  char* place = begin(longest);
  end(std::to_chars(place, place + longest, value).ptr);
}

void JsonWriter::open(char bracket) {
  if (depth == deepestWritten) throw std::length_error("This value is nested too deeply for JSON");
  char* place = begin(1);
  *place++ = bracket;
  end(place);
  ++depth;
  comma = false;
}

void JsonWriter::close(char bracket) {
  --depth;
  // The closing bracket gets a line of its own, unless the object or array is empty.
  afterKey = !comma;
  comma = false;
  char* place = begin(1);
  *place++ = bracket;
  end(place);
}

char* JsonWriter::begin(std::size_t length) {
  const std::size_t needed = size + length + depth + 2;
  if (needed > text.size()) text.resize(std::max(needed, text.size() * 2));
  char* place = text.data() + size;
  if (comma) *place++ = ',';
  if (indented && !afterKey && size > 0) {
    *place++ = '\n';
    place = std::fill_n(place, depth, '\t');
  }
  comma = true;
  afterKey = false;
  return place;
}

}  // namespace foundation
