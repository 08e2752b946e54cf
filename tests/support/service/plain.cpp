/*
 * Reads and writes the JSON, form fields and answers that the service's handlers exchange. The
 * JSON readers go through findMember(), which insists on an object. Those for required members add
 * a check through Member(), and the optional ones accept absence but still throw on a wrong type.
 * Form text is split first and unescaped afterwards.
 */
#include "support/service/plain.h"

#include <fmt/format.h>

#include <random>
#include <stdexcept>
#include <utility>

#include "foundation/ids/guid.h"
#include "foundation/util/text.h"
#include "runtime/clock.h"

namespace standin {
namespace {

[[noreturn]] void expected(std::string_view what, std::string_view name) {
  throw std::invalid_argument(fmt::format("\"{}\" must be {}.", name, what));
}

// Returns null if the member is missing, but throws if the value around it is no object.
const json::value* findMember(const json::value& object, std::string_view name) {
  if (!object.is_object()) expected("in an object", name);
  return object.get_object().if_contains(name);
}

std::string unescaped(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text[at] != '%') {
      plain += text[at] == '+' ? ' ' : text[at];
      continue;
    }
    // Both digits must lie within the text. "%41" has size 3, so 0 + 2 < 3 holds and gives "A",
    // while "%4" fails the test and throws.
    const auto byte = at + 2 < text.size() ? TryParseNumber<std::uint8_t>(text.substr(at + 1, 2), 16) : std::nullopt;
    if (!byte) throw std::invalid_argument("A percent sign must be followed by two hexadecimal digits.");
    plain += static_cast<char>(*byte);
    // Skips the two digits; the loop's own step skips the percent sign.
    at += 2;
  }
  return plain;
}

}  // namespace

const json::value& Member(const json::value& object, std::string_view name) {
  const json::value* member = findMember(object, name);
  if (!member) expected("there", name);
  return *member;
}

std::string TextIn(const json::value& object, std::string_view name) {
  const json::string* text = Member(object, name).if_string();
  if (!text) expected("a text", name);
  return {text->data(), text->size()};
}

int NumberIn(const json::value& object, std::string_view name) {
  const std::int64_t* number = Member(object, name).if_int64();
  // A number such as 3000000000 fits into 64 bits but not into an int, so it is refused instead of
  // being cut. A fraction isn't an int64 and is refused too.
  if (!number || !std::in_range<int>(*number)) expected("a whole number", name);
  return static_cast<int>(*number);
}

std::string OptionalTextIn(const json::value& object, std::string_view name) {
  return findMember(object, name) ? TextIn(object, name) : "";
}

Texts TextsIn(const json::value& object, std::string_view name) {
  Texts texts;
  const json::value* map = findMember(object, name);
  if (!map) return texts;
  if (!map->is_object()) expected("an object", name);
  // Each value goes through TextIn(), so a single one that isn't a text makes the whole call
  // throw.
  for (const auto& entry : map->get_object()) texts[std::string(entry.key())] = TextIn(*map, entry.key());
  return texts;
}

bool FlagIn(const json::value& object, std::string_view name) {
  const json::value* flag = findMember(object, name);
  if (flag && !flag->is_bool()) expected("true or false", name);
  return flag && flag->get_bool();
}

json::value ToJson(const Texts& texts) {
  json::object map;
  for (const auto& [key, text] : texts) map[key] = text;
  return map;
}

// The items are joined as they are, so a plain word must already have its quotes. Text that
// doesn't form valid JSON makes parse() throw.
json::value ListOf(const std::vector<std::string>& items) { return json::parse('[' + JoinString(items, ",") + ']'); }

std::string Envelope(std::string_view name, const json::value& body) {
  // The name is inserted without escaping, so it must not contain quotes or backslashes.
  return fmt::format(R"({{"name":"{}","value":{}}})", name, json::serialize(body));
}

Texts FormFields(std::string_view form) {
  Texts fields;
  for (const std::string_view field : Split(form, '&')) {
    const std::size_t equals = field.find('=');
    // Only the first equals sign separates, so "a=b=c" gives "b=c" for "a". A part without one is
    // skipped, and a repeated name keeps its last value.
    if (equals != field.npos) fields[unescaped(field.substr(0, equals))] = unescaped(field.substr(equals + 1));
  }
  return fields;
}

Texts QueryOf(const TestRequest& request) {
  const std::size_t mark = request.target.find('?');
  return mark == std::string::npos ? Texts() : FormFields(std::string_view(request.target).substr(mark + 1));
}

std::string Field(const Texts& fields, const std::string& name) {
  if (!fields.contains(name)) expected("there", name);
  return fields.at(name);
}

int NumberField(const Texts& fields, const std::string& name) {
  const std::optional<int> number = TryParseNumber<int>(Field(fields, name));
  if (!number) expected("a whole number", name);
  return *number;
}

TestAnswer JsonAnswer(std::string text, int status) {
  return {.status = status, .headers = {{"Content-Type", "application/json"}}, .body = std::move(text)};
}

Refusal RefusalSaying(int status, std::string_view text) {
  return {status, json::serialize(json::object{{"message", text}})};
}

json::value& Stamped(json::value& line, std::string_view author) {
  // Called for its checks: it throws unless the line is an object with a text message, which
  // get_object() below relies on.
  TextIn(line, "message");
  line.get_object()["timestamp"] = Now();
  line.get_object()["accountID"] = author;
  return line;
}

std::string NewID() {
  // The generator has its default seed, so each run yields the same sequence of ids. It is static
  // so that later calls continue the sequence instead of repeating the first id.
  static std::mt19937_64 chance;
  return Guid{chance(), chance()}.ToString();
}

std::int64_t Now() { return Clock::Main().UtcMilliseconds(); }

}  // namespace standin
