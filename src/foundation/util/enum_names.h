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
//   VORN_FLAGS(Buttons, None = 0, Left = 1, Right = 2);           // declares an enum with the operators of a bit set
//   VORN_ENUM_NAMES(Outer::Kind, Plain, Fancy);                   // names the members of an enum that exists already
//
//   EnumUtil::GetName(Suits::Fox)           // "Fox"
//   EnumUtil::TryParse<Suits>("Fox")        // Suits::Fox; nullopt for an unknown name
//   for (Suits suit : EnumUtil::Values<Suits>()) ...
//
// Use all three macros in the namespace of the enum. The value of a member may be calculated from numbers, and from
// members that are declared with a value: `Both = Left | Right`.
//
// To convert a member to its number, write static_cast<int>(Suits::Fox). To convert a number to a member, write
// EnumUtil::TryFromInt<Suits>(number), which returns nullopt if no member has this number.

// How this works: DescribeEnum() contains the list of members twice as code, for example `Fox, Mouse = 7`. First, it
// declares the variables `EnumNumber Fox, Mouse = 7;`. Then it puts them into an array, `{Fox, Mouse = 7}`, in which
// `Fox` has no number yet. Such members are then numbered as in any enum. VORN_ENUM_NAMES needs no variables, because
// its list only names members that exist already.
//
// This compiles far faster than a macro that goes through the members one by one. Nothing is computed until the names
// are used somewhere.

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

// The number of a member in the declaration of its enum: either a given one, or empty if it follows from the previous
// member.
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

// The members of an enum, sorted by their numbers. These count as unsigned, so -1 comes last.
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

// The members of an enum as two lists: EnumNames<Suits>.names[i] is the name of EnumNames<Suits>.values[i].
template <NamedEnum E>
inline constexpr auto EnumNames = MembersOf<E>(DescribeEnum(E()));

struct EnumUtil {
  // All members, sorted by their numbers, which count as unsigned.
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
  // Like TryParse(), but throws std::invalid_argument if no member has this name.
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
  // Like TryFromInt(), but throws std::invalid_argument if no member has this number.
  template <NamedEnum E>
  static E FromInt(int number) {
    if (std::optional<E> value = TryFromInt<E>(number)) return *value;
    throw std::invalid_argument("Value does not exist for int: " + std::to_string(number));
  }

  // Returns the name of a member. If several members have the same number, it is the name of the first. Throws
  // std::logic_error for a value that isn't a member.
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

    // Tries the highest numbers first, so that a member that stands for several flags is named instead of them.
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

  // Converts a text from ToString() back to the value. The text can be the name of a member, a number or, for flags, a
  // list of names such as "Left, Right". Returns nullopt for any other text.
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
