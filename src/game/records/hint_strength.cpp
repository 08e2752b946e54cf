/*
 * Converts a sign between strength, preference, suit and name by searching one table. An object
 * stores only the strength, and the other forms are looked up when they are asked for.
 */
#include "game/records/hint_strength.h"

#include <algorithm>
#include <stdexcept>

namespace game {
namespace {

struct Sign {
  std::string_view name;
  TargetStrength strength;
  TargetPreference preference;
  Suits suit;
};

// A lookup takes the first match, so no column may hold a value twice. The strengths must equal
// those of the constants in the class, or Boot would no longer print "Boot".
constexpr Sign signs[] = {
    {"Boot", TargetStrength::Strong, TargetPreference::Optimal, Suits::Invalid},
    {"Bird", TargetStrength::Weak, TargetPreference::Suboptimal, Suits::Bird},
    {"Fox", TargetStrength::Forced, TargetPreference::ForcedAttacker, Suits::Fox},
    {"Mouse", TargetStrength::Depleted, TargetPreference::Depleted, Suits::Mouse},
    {"Rabbit", TargetStrength::Super, TargetPreference::Super, Suits::Rabbit},
};

// Returns the first element of `signs` whose `field` has this value, or nullptr.
template <class T>
const Sign* signWith(T value, T Sign::* field) {
  const Sign* found = std::ranges::find(signs, value, field);
  return found == std::end(signs) ? nullptr : found;
}

}  // namespace

KavonHintStrength::KavonHintStrength(TargetPreference preference) {
  const Sign* sign = signWith(preference, &Sign::preference);
  if (!sign) throw std::invalid_argument("Unsupported TargetPreference: " + EnumUtil::ToString(preference));
  strength = sign->strength;
}

KavonHintStrength KavonHintStrength::FromSuit(Suits suit) {
  // Invalid must be caught before the search, because it is also the suit in the row of Boot and
  // would be found there.
  const Sign* sign = suit == Suits::Invalid ? nullptr : signWith(suit, &Sign::suit);
  if (!sign) throw std::invalid_argument("No sign stands for this suit: " + EnumUtil::ToString(suit));
  return sign->strength;
}

KavonHintStrength::operator TargetPreference() const {
  if (const Sign* sign = signWith(strength, &Sign::strength)) return sign->preference;
  throw std::invalid_argument("Unsupported HintStrength: " + ToString());
}

std::string KavonHintStrength::ToString() const {
  // A missing row must not throw here, because the conversion above calls this method to word its
  // exception.
  const Sign* sign = signWith(strength, &Sign::strength);
  return std::string(sign ? sign->name : "Invalid");
}

}  // namespace game
