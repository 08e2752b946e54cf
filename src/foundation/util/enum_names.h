#pragma once

#include <algorithm>
#include <array>
#include <charconv>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/foundation.h"

// Enums whose members have names at run time.
//
//   VORN_ENUM(Suits, Rabbit, Fox, Mouse, Bird, Invalid = -1);     // declares the enum
//   VORN_FLAGS(Buttons, None = 0, Left = 1, Right = 2);           // the same, with the operators of a bit set
//   VORN_ENUM_NAMES(Outer::Kind, Plain, Fancy);                   // names the members of an enum that stands already
//
//   EnumUtil::GetName(Suits::Fox)           // "Fox"
//   EnumUtil::TryParse<Suits>("Fox")        // Suits::Fox, or none
//   for (Suits suit : EnumUtil::Values<Suits>()) ...
//
// All three stand in the namespace of the enum. A value may be given as an expression of numbers, or of members that
// have a given value themselves.
//
// For the number of a value, write static_cast<int>(value); for the member of a number or else another one,
// EnumUtil::TryFromInt<Suits>(number).value_or(Suits::Bird).

// Within DescribeEnum the members' names are variables (or the members themselves), so that "Fox, Mouse = 7" is a list
// of numbers as it stands. That costs the compiler far less than a macro that walks the members one by one. Nothing is
// computed until somebody asks for the names.

#define VORN_ENUM(Type, ...)                                                                        \
  enum class Type : int { __VA_ARGS__ };                                                            \
  constexpr auto DescribeEnum(Type) {                                                               \
    ::foundation::EnumNumber __VA_ARGS__;                                                           \
    return ::foundation::EnumDescription{#Type, #__VA_ARGS__, false, std::to_array({__VA_ARGS__})}; \
  }                                                                                                 \
  static_assert(true)

#define VORN_FLAGS(Type, ...)                                                                                        \
  enum class Type : int { __VA_ARGS__ };                                                                             \
  constexpr auto DescribeEnum(Type) {                                                                                \
    ::foundation::EnumNumber __VA_ARGS__;                                                                            \
    return ::foundation::EnumDescription{#Type, #__VA_ARGS__, true, std::to_array({__VA_ARGS__})};                   \
  }                                                                                                                  \
  constexpr Type operator|(Type left, Type right) { return Type(static_cast<int>(left) | static_cast<int>(right)); } \
  constexpr Type operator&(Type left, Type right) { return Type(static_cast<int>(left) & static_cast<int>(right)); } \
  constexpr Type operator~(Type flags) { return Type(~static_cast<int>(flags)); }                                    \
  constexpr Type& operator|=(Type& left, Type right) { return left = left | right; }                                 \
  constexpr Type& operator&=(Type& left, Type right) { return left = left & right; }                                 \
  static_assert(true)

#define VORN_ENUM_NAMES(Type, ...)                                                                  \
  constexpr auto DescribeEnum(Type) {                                                               \
    using enum Type;                                                                                \
    return ::foundation::EnumDescription{#Type, #__VA_ARGS__, false, std::to_array({__VA_ARGS__})}; \
  }                                                                                                 \
  static_assert(true)

namespace foundation {

// The number of a member as it stands in the declaration: given, or left to follow the member before.
class EnumNumber {
 public:
  constexpr EnumNumber() = default;
  constexpr EnumNumber(int number) : number(number) {}

  constexpr operator int() const { return number.value(); }
  constexpr int After(int previous) const { return number.value_or(previous + 1); }

 private:
  std::optional<int> number;
};

template <class Number, std::size_t count>
struct EnumDescription {
  std::string_view type;
  std::string_view members;
  bool isFlags;
  std::array<Number, count> numbers;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) { DescribeEnum(value); };

// The members of an enum in ascending order of their numbers, read as unsigned; so -1 stands last.
template <class E, std::size_t count>
struct EnumMembers {
  std::string_view type;
  bool isFlags;
  std::array<std::string_view, count> names;
  std::array<E, count> values;

  template <class Number>
  explicit constexpr EnumMembers(EnumDescription<Number, count> description)
      : type(description.type), isFlags(description.isFlags), names(), values() {
    int number = -1;
    std::string_view rest = description.members;
    for (std::size_t added = 0; added < count; ++added) {
      if constexpr (std::is_same_v<Number, EnumNumber>) {
        number = description.numbers[added].After(number);
      } else {
        number = static_cast<int>(description.numbers[added]);
      }
      rest.remove_prefix(rest.find_first_not_of(' '));
      insert(added, rest.substr(0, rest.find_first_of(" =,")), number);
      rest.remove_prefix(std::min(rest.find(','), rest.size() - 1) + 1);
    }
  }

 private:
  constexpr void insert(std::size_t at, std::string_view name, int number) {
    for (; at > 0 && static_cast<std::uint32_t>(values[at - 1]) > static_cast<std::uint32_t>(number); --at) {
      names[at] = names[at - 1];
      values[at] = values[at - 1];
    }
    names[at] = name;
    values[at] = static_cast<E>(number);
  }
};

template <class E, class Number, std::size_t count>
constexpr EnumMembers<E, count> MembersOf(EnumDescription<Number, count> description) {
  return EnumMembers<E, count>(description);
}

// The table of an enum: EnumNames<Suits>.names and, at the same places, EnumNames<Suits>.values.
template <NamedEnum E>
inline constexpr auto EnumNames = MembersOf<E>(DescribeEnum(E()));

struct EnumUtil {
  // All members, in the order of the table.
  template <NamedEnum E>
  static constexpr std::span<const E> Values() {
    return EnumNames<E>.values;
  }

  // The member with exactly this name, letter case included.
  template <NamedEnum E>
  static constexpr std::optional<E> TryParse(std::string_view name) {
    const auto& names = EnumNames<E>.names;
    const auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end()) return std::nullopt;
    return EnumNames<E>.values[found - names.begin()];
  }
  // The same for a name that must be known; std::invalid_argument is thrown when it isn't.
  template <NamedEnum E>
  static E Parse(std::string_view name) {
    if (std::optional<E> value = TryParse<E>(name)) return *value;
    throw std::invalid_argument("Could not parse to enum value: " + std::string(name));
  }

  // The member with this number.
  template <NamedEnum E>
  static constexpr std::optional<E> TryFromInt(int number) {
    const auto& values = EnumNames<E>.values;
    const E value = static_cast<E>(number);
    if (std::find(values.begin(), values.end(), value) == values.end()) return std::nullopt;
    return value;
  }
  // The same for a number that must be known; std::invalid_argument is thrown when it isn't.
  template <NamedEnum E>
  static E FromInt(int number) {
    if (std::optional<E> value = TryFromInt<E>(number)) return *value;
    throw std::invalid_argument("Value does not exist for int: " + std::to_string(number));
  }

  // The name of a member; of members with the same number the first. std::logic_error is thrown for other values.
  template <NamedEnum E>
  static std::string_view GetName(E value) {
    const auto& values = EnumNames<E>.values;
    const auto found = std::find(values.begin(), values.end(), value);
    if (found != values.end()) return EnumNames<E>.names[found - values.begin()];
    throw std::logic_error("Invalid enum value " + std::to_string(static_cast<int>(value)) + " for type " +
                           std::string(EnumNames<E>.type));
  }

  // A text for any value: the name of a member, else the flags that make up the value joined by ", ", else its number.
  template <NamedEnum E>
  static std::string ToString(E value) {
    const auto& [type, isFlags, names, values] = EnumNames<E>;
    const auto found = std::find(values.begin(), values.end(), value);
    if (found != values.end()) return std::string(names[found - values.begin()]);

    // Taken from the highest down, so that a member that stands for several flags is named instead of them.
    std::string text;
    int rest = static_cast<int>(value);
    for (std::size_t at = isFlags ? values.size() : 0; at-- > 0 && rest != 0;) {
      const int flags = static_cast<int>(values[at]);
      if (flags == 0 || (rest & flags) != flags) continue;
      text = std::string(names[at]) + (text.empty() ? "" : ", ") + text;
      rest &= ~flags;
    }
    return rest == 0 && !text.empty() ? text : std::to_string(static_cast<int>(value));
  }

  // The way back from ToString(); none for a text that it never gives.
  template <NamedEnum E>
  static std::optional<E> FromString(std::string_view text) {
    if (const std::optional<E> member = TryParse<E>(text)) return member;

    int number = 0;
    const char* const end = text.data() + text.size();
    if (const auto [rest, error] = std::from_chars(text.data(), end, number); error == std::errc() && rest == end)
      return static_cast<E>(number);

    if (!EnumNames<E>.isFlags) return std::nullopt;
    for (number = 0;;) {
      const std::size_t comma = text.find(", ");
      const std::optional<E> flag = TryParse<E>(text.substr(0, comma));
      if (!flag) return std::nullopt;
      number |= static_cast<int>(*flag);
      if (comma == text.npos) return static_cast<E>(number);
      text.remove_prefix(comma + 2);
    }
  }
};

}  // namespace foundation
