/*
 * Damages messages, either as raw bytes or as JSON that still parses. Shape() collects pointers
 * into the parsed text and replaces or spoils one value; spoil() and otherText() go by its type,
 * and otherText() returns to Shape() for JSON within a string. One generator makes the choices in
 * a fixed order, so an additional Roll() changes whatever follows for the same seed. The
 * identifiers are kept from call to call, so a result also depends on earlier texts.
 */
#include "fuzz/damage.h"

#include <algorithm>
#include <boost/json.hpp>
#include <cstdint>
#include <cstdlib>
#include <iterator>
#include <limits>
#include <string_view>

namespace fuzz {
namespace {

namespace json = boost::json;

constexpr std::int64_t oddNumbers[] = {-1,      0,        1,         2,         5,         13,       99,
                                       100'000, -100'000, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
constexpr const char* oddTexts[] = {"",     " ",       "-1",     "2147483647",      "True",     "Invalid", "{0}{9}{",
                                    "%s%n", "../../x", "0,;;,1", "<size=99999><b>", "<sprite=", "a\r\nb",  "🦊é"};

bool isID(std::string_view text) { return text.size() == 36 && text[8] == '-'; }

// Collects all values but the names of classes. With another name there, a message is merely unreadable.
void collect(json::value& value, std::vector<json::value*>& all) {
  all.push_back(&value);
  if (json::array* items = value.if_array())
    for (json::value& item : *items) collect(item, all);
  if (json::object* members = value.if_object())
    for (auto& member : *members)
      if (member.key() != "name" || !members->contains("value")) collect(member.value(), all);
}

}  // namespace

unsigned Seed() { return std::getenv("VORN_SEED") ? std::atoi(std::getenv("VORN_SEED")) : 1; }

std::string Damage::Bytes(std::string text) {
  // One to three blows. A cut at 0 empties the text and ends the loop, because Roll(0) would
  // divide by zero.
  for (std::size_t blows = 1 + Roll(3); blows > 0 && !text.empty(); --blows) {
    const std::size_t at = Roll(text.size());
    switch (Roll(4)) {
      case 0:
        text[at] = static_cast<char>(Roll(256));
        break;
      case 1:
        text.erase(at, Roll(20));
        break;
      case 2:
        text.resize(at);
        break;
      default:
        text.insert(at, text.substr(Roll(text.size())).substr(0, 30));
    }
  }
  return text;
}

std::string Damage::Shape(const std::string& text) {
  // Without a bracket, npos becomes the length of the text. Then nothing is left to parse, which
  // fails, and the text is returned unchanged.
  const std::size_t start = std::min(text.find_first_of("{["), text.size());
  boost::system::error_code unreadable;
  json::value whole = json::parse(text.substr(start), unreadable, {}, {.max_depth = 200});
  if (unreadable) return text;

  std::vector<json::value*> all;
  collect(whole, all);
  for (const json::value* value : all)
    if (value->is_string() && isID(value->get_string())) ids.emplace_back(value->get_string());
  // Of 230 identifiers, the 30 oldest go.
  if (constexpr int kept = 200; ids.size() > kept) ids.erase(ids.begin(), ids.end() - kept);

  json::value& victim = *all[Roll(all.size())];
  // This is a copy, because the victim may be this very value or lie within it.
  const json::value other = *all[Roll(all.size())];
  // One in six becomes null. Of the others, one in three is replaced if the kinds are equal, one
  // in twelve if they differ, and the rest are spoiled.
  if (Roll(6) == 0)
    victim = nullptr;
  else if (Roll(other.kind() == victim.kind() ? 3 : 12) == 0)
    victim = other;
  else
    spoil(victim);
  return text.substr(0, start) + json::serialize(whole);
}

void Damage::spoil(json::value& value) {
  if (value.is_string()) {
    value = otherText(std::string(value.get_string()));
  } else if (value.is_bool()) {
    value = !value.get_bool();
  } else if (json::object* members = value.if_object(); members && !members->empty()) {
    members->stable_erase(members->begin() + Roll(members->size()));
  } else if (json::array* items = value.if_array()) {
    if (items->empty()) return void(items->emplace_back(Roll(2) ? json::value() : json::value(json::object())));
    const std::size_t at = Roll(items->size());
    // This is a copy, because the insertion below may move the items.
    const json::value item = (*items)[at];
    switch (Roll(3)) {
      case 0:
        return items->clear();
      case 1:
        return void(items->erase(items->begin() + at));
      default:
        items->insert(items->begin() + at, Roll(2) ? 1 : 9, item);
    }
  } else if (Roll(12) == 0) {
    // Numbers, nulls and empty objects get here.
    value = std::numeric_limits<double>::max();
  } else {
    value = oddNumbers[Roll(std::size(oddNumbers))];
  }
}

std::string Damage::otherText(const std::string& text) {
  // The list has at least one entry here, because Shape() has just added this identifier.
  if (isID(text)) return Roll(3) ? ids[Roll(ids.size())] : "deadbeef" + text.substr(8);
  if (text.starts_with('{') || text.starts_with('[')) return Shape(text);
  return Roll(12) ? oddTexts[Roll(std::size(oddTexts))] : std::string(3000, 'W');
}

}  // namespace fuzz
