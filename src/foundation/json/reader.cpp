/*
 * Turns a JSON text into a flat array of tokens in one pass, then lets callers walk through it
 * with a single index. The Boost parser calls the tokenizer for each part of the text, and the
 * tokenizer appends to the reader's token list. Each opening token stores the index of its closing
 * token, which lets the reader jump over whole values. The reading functions look at the current
 * token, convert it if they can, and move on only once the value has been accepted. A failure is
 * therefore reported while the index still stands on the offending token.
 */
#include "foundation/json/reader.h"

#include <fmt/format.h>

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <cmath>

namespace foundation {

// Receives the parts of a text from the parser, and adds them to the reader as tokens.
class JsonTokenizer {
 public:
  // The parser requires these four limits. Converted to an unsigned size, -1 is the largest
  // possible value, so they restrict nothing; the length of the whole text is checked by the
  // reader instead.
  static constexpr std::size_t max_object_size = -1;
  static constexpr std::size_t max_array_size = -1;
  static constexpr std::size_t max_key_size = -1;
  static constexpr std::size_t max_string_size = -1;

  explicit JsonTokenizer(JsonReader& reader) : reader(reader) {}

  using Error = boost::system::error_code;
  using View = boost::json::string_view;
  using Kind = JsonReader::Kind;

  // Returning true tells the parser to go on.
  bool on_document_begin(Error&) { return true; }
  bool on_document_end(Error&) { return true; }
  bool on_object_begin(Error&) { return begin(Kind::ObjectBegin); }
  bool on_object_end(std::size_t, Error&) { return end(Kind::ObjectEnd); }
  bool on_array_begin(Error&) { return begin(Kind::ArrayBegin); }
  bool on_array_end(std::size_t, Error&) { return end(Kind::ArrayEnd); }
  bool on_key_part(View part, std::size_t, Error&) { return collect(part); }
  bool on_key(View part, std::size_t, Error&) { return text(Kind::Property, part); }
  bool on_string_part(View part, std::size_t, Error&) { return collect(part); }
  bool on_string(View part, std::size_t, Error&) { return text(Kind::Text, part); }
  bool on_number_part(View, Error&) { return true; }
  bool on_int64(std::int64_t value, View, Error&) {
    add(Kind::Int).integer = value;
    return true;
  }
  // The parser calls this only for integers above the range of a signed 64-bit number. As a double
  // such a value may be rounded, but Int() accepts doubles only below 2^53 and so refuses it,
  // while Double() returns the nearest value.
  bool on_uint64(std::uint64_t value, View, Error&) {
    add(Kind::Double).number = static_cast<double>(value);
    return true;
  }
  bool on_double(double value, View, Error&) {
    add(Kind::Double).number = value;
    return true;
  }
  bool on_bool(bool value, Error&) {
    add(Kind::Bool).truth = value;
    return true;
  }
  bool on_null(Error&) {
    add(Kind::Null);
    return true;
  }
  // The parser needs these functions to compile, although its default options reject comments in
  // the text.
  bool on_comment_part(View, Error&) { return true; }
  bool on_comment(View, Error&) { return true; }

 private:
  // The caller must fill the union member that belongs to the kind. The reference holds only until
  // the next token is added, because the vector may then move.
  JsonReader::Token& add(Kind kind) { return reader.tokens.emplace_back(kind); }

  bool begin(Kind kind) {
    // Keeps an index rather than a pointer, since the token list can be reallocated before the
    // object or array ends.
    open.push_back(reader.tokens.size());
    add(kind);
    return true;
  }

  bool end(Kind kind) {
    // The closing token is added just after this, so the current size is its index. For `[5]` the
    // tokens are 0 to 2, and token 0 gets the end 2.
    reader.tokens[open.back()].end = static_cast<std::uint32_t>(reader.tokens.size());
    open.pop_back();
    add(kind);
    return true;
  }

  // Gathers all pieces of a name or text but the last, which text() receives. Names and texts
  // share this buffer, so text() must leave it empty.
  bool collect(View part) {
    parts.append(part.data(), part.size());
    return true;
  }

  // A text without escapes isn't copied; its token refers to the source.
  bool text(Kind kind, View part) {
    std::string_view source = reader.source;
    std::string_view value(part.data(), part.size());
    // The parser may pass a view of its own temporary buffer, which won't last. Only a view that
    // points into the source can be kept as it is. std::less gives a defined order even for
    // pointers into different buffers, which the plain operators don't.
    bool inPlace = parts.empty() && std::less_equal<>()(source.data(), value.data()) &&
                   std::less<>()(value.data(), source.data() + source.size());
    if (!inPlace && !(parts.empty() && value.empty())) {
      parts.append(value);
      // The deque never moves its elements when it grows at the end, so earlier tokens can keep
      // referring to them. In a vector, short strings would move together with their characters.
      value = reader.unescaped.emplace_back(std::move(parts));
      parts.clear();
    }
    add(kind).text = value;
    return true;
  }

  JsonReader& reader;
  std::vector<std::size_t> open;
  std::string parts;
};

namespace {

// Deep enough for any record of this program. Reading is recursive, so a hostile text could otherwise exhaust the
// stack.
constexpr std::size_t deepest = 256;
// The longest text that can be read, in bytes. Saved matches are far shorter. There is a limit because a text full of
// short values needs twelve times its size in memory.
constexpr std::size_t longest = std::size_t{64} << 20;

// Accepts a number only if it takes up the whole text: "3" is read as an integer, but "3 " and
// "3.5" are not.
template <class Number>
bool parse(std::string_view text, Number& value) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() && !text.empty();
}

}  // namespace

JsonError::JsonError(const std::string& reason, std::string_view text, std::size_t index)
    : std::runtime_error(reason), index(index) {
  std::string_view before = text.substr(0, index);
  line = 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
  column = static_cast<int>(index - (before.rfind('\n') + 1)) + 1;
}

JsonReader::JsonReader(std::string_view text) : source(text) {
  // Both views lose the mark, so positions in errors are counted from the byte after it.
  if (text.starts_with("\xEF\xBB\xBF")) source = text = text.substr(3);  // the byte order mark
  if (text.size() > longest) throw JsonError("The text is too long", text, 0);
  tokens.reserve(text.size() / 8);
  boost::json::parse_options options;
  options.max_depth = deepest;
  boost::json::basic_parser<JsonTokenizer> parser(options, *this);
  boost::system::error_code error;
  // The false says that no more input follows, so a text that breaks off is an error. The parser
  // stops after the first complete value, and anything left over is turned into an error below.
  std::size_t read = parser.write_some(false, text.data(), text.size(), error);
  if (!error && read < text.size()) {
    error = boost::json::error::extra_data;
  }
  if (error) throw JsonError(error.message(), text, read);
}

JsonReader::JsonReader(std::span<const float> numbers) {
  const bool isArray = numbers.size() != 1;
  // With three numbers, the array begins at token 0, the numbers are tokens 1 to 3, and the end is
  // token 4.
  if (isArray) tokens.emplace_back(Kind::ArrayBegin).end = static_cast<std::uint32_t>(numbers.size() + 1);
  tokens.insert(tokens.end(), numbers.size(), Token(Kind::Double));
  if (isArray) tokens.emplace_back(Kind::ArrayEnd);
  SetNumbers(numbers);
}

void JsonReader::SetNumbers(std::span<const float> numbers) {
  at = 0;
  // The first number is token 0 if it stands alone, else token 1, after the start of the array.
  // Only the values change; the tokens stay, so nothing is allocated.
  for (Token* token = &tokens[numbers.size() != 1]; float number : numbers) (token++)->number = number;
}

bool JsonReader::NextMember(std::string_view& name) {
  switch (Next()) {
    case Kind::Property:
      name = take().text;
      return true;
    case Kind::ObjectEnd:
      take();
      return false;
    case Kind::None:
      // Fail() always throws, so this case doesn't run on into the next.
      Fail("Unterminated object");
    default:
      Fail(fmt::format("Expected object property name or end of object ({})", KindName(Next())));
  }
}

bool JsonReader::NextItem() {
  switch (Next()) {
    case Kind::ArrayEnd:
      take();
      return false;
    case Kind::None:
      Fail("Unterminated array");
    case Kind::Property:
    case Kind::ObjectEnd:
      Fail(fmt::format("Expected array item or end of array ({})", KindName(Next())));
    default:
      return true;
  }
}

void JsonReader::Skip() {
  switch (Next()) {
    case Kind::ObjectBegin:
    case Kind::ArrayBegin:
      // Goes straight to the token after the closing one, however much lies between. A name isn't
      // a value, so skipping in front of one fails.
      at = tokens[at].end + 1;
      break;
    case Kind::Null:
    case Kind::Bool:
    case Kind::Int:
    case Kind::Double:
    case Kind::Text:
      ++at;
      break;
    default:
      Fail(fmt::format("Unexpected token ({})", KindName(Next())));
  }
}

bool JsonReader::TryNull() {
  if (Next() != Kind::Null) return false;
  ++at;
  return true;
}

bool JsonReader::Bool() {
  if (Next() == Kind::Bool) return take().truth;
  if (Next() == Kind::Int) return take().integer != 0;
  if (Next() == Kind::Text) {
    std::string_view text = TextAt(0);
    bool truth = text == "true" || text == "True";
    if (truth || text == "false" || text == "False") {
      ++at;
      return truth;
    }
  }
  Fail(fmt::format("Expected true or false ({})", KindName(Next())));
}

std::int64_t JsonReader::Int(std::int64_t lowest, std::int64_t highest) {
  std::int64_t value = 0;
  bool fits = false;
  if (Next() == Kind::Int) {
    value = tokens[at].integer;
    fits = true;
  } else if (Next() == Kind::Double) {
    double number = tokens[at].number;
    // Below 2^53 a double holds every whole number exactly, so the conversion loses nothing.
    fits = std::abs(number) < 0x1p53 && number == std::trunc(number);
    if (fits) value = static_cast<std::int64_t>(number);
  } else if (Next() == Kind::Text) {
    fits = parse(TextAt(0), value);
  }
  if (!fits || value < lowest || value > highest) {
    Fail(fmt::format("Expected an integer from {} to {} ({})", lowest, highest, KindName(Next())));
  }
  ++at;
  return value;
}

double JsonReader::Double() {
  double value = 0;
  bool isNumber = true;
  if (Next() == Kind::Double) {
    value = tokens[at].number;
  } else if (Next() == Kind::Int) {
    value = static_cast<double>(tokens[at].integer);
  } else {
    // A text such as "nan" or "inf" also parses as a number, so the check below is needed for
    // texts too.
    isNumber = Next() == Kind::Text && parse(TextAt(0), value);
  }
  // Refuses "nan" and numbers that would be infinite as a float, because the code that gets them isn't prepared for
  // either.
  if (!isNumber || !(std::abs(value) <= std::numeric_limits<float>::max()))
    Fail(fmt::format("Expected a number ({})", KindName(Next())));
  ++at;
  return value;
}

std::string JsonReader::Text() {
  switch (Next()) {
    case Kind::Text:
      return std::string(take().text);
    case Kind::Int:
      // Numbers are formatted from their value, not copied from the source, so 1.50 becomes "1.5".
      return fmt::to_string(take().integer);
    case Kind::Double:
      return fmt::to_string(take().number);
    case Kind::Bool:
      return take().truth ? "true" : "false";
    default:
      Fail(fmt::format("Expected a string ({})", KindName(Next())));
  }
}

std::string_view JsonReader::PlainText() {
  if (Next() != Kind::Text) Fail(fmt::format("Expected a string ({})", KindName(Next())));
  return take().text;
}

bool JsonReader::FindText(std::string_view member, std::string_view& value) const {
  if (Next() != Kind::ObjectBegin) return false;
  std::size_t end = tokens[at].end;
  // Here `i` is always at a name and `i + 1` at its value. In `{"a":[1],"b":"x"}` the array begins
  // at token 2 and ends at 4, so the search goes from "a" at 1 to "b" at 5. Members of nested
  // objects are thus never considered. If a name occurs twice, the first one with a text as its
  // value counts.
  for (std::size_t i = at + 1; i < end;) {
    const Token& content = tokens[i + 1];
    if (tokens[i].text == member && content.kind == Kind::Text) {
      value = content.text;
      return true;
    }
    bool nested = content.kind == Kind::ObjectBegin || content.kind == Kind::ArrayBegin;
    i = nested ? content.end + 1 : i + 2;
  }
  return false;
}

void JsonReader::Fail(const std::string& reason) const {
  // Only names and texts have a position in the source, so the last one up to the error says where it is.
  std::size_t index = tokens.empty() || at >= tokens.size() ? source.size() : 0;
  // Searches backwards from the current token, passing over decoded copies, which lie outside the
  // source. An index of 0 can mean "not found" because a name or text comes after its opening
  // quote. In `{"id": [true]}`, an error at `true` is reported at index 2, where `id` begins.
  for (std::size_t i = std::min(at + 1, tokens.size()); index == 0 && i-- > 0;) {
    if (tokens[i].kind != Kind::Property && tokens[i].kind != Kind::Text) continue;
    const char* place = tokens[i].text.data();
    if (std::less_equal<>()(source.data(), place) && std::less<>()(place, source.data() + source.size())) {
      index = static_cast<std::size_t>(place - source.data());
    }
  }
  throw JsonError(reason, source, index);
}

void JsonReader::expect(Kind kind, const char* reason) {
  // The reason is only known at run time, so fmt can't check it during compilation. It may contain
  // one placeholder, for the name of the kind.
  if (Next() != kind) Fail(fmt::format(fmt::runtime(reason), KindName(Next())));
  ++at;
}

std::string_view KindName(JsonReader::Kind kind) {
  switch (kind) {
    case JsonReader::Kind::None:
      return "None";
    case JsonReader::Kind::ObjectBegin:
      return "ObjectBegin";
    case JsonReader::Kind::ObjectEnd:
      return "ObjectEnd";
    case JsonReader::Kind::ArrayBegin:
      return "ArrayBegin";
    case JsonReader::Kind::ArrayEnd:
      return "ArrayEnd";
    case JsonReader::Kind::Property:
      return "Property";
    // Null, booleans, numbers and texts all share this name.
    default:
      return "Primitive";
  }
}

}  // namespace foundation
