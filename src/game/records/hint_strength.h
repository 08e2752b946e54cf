#pragma once

#include <string>

#include "foundation/messages/selection_targets.h"
#include "game/enums.h"

namespace game {

// How the client marks a target that it offers: by the sign of a suit or, for a plain one, by a boot. It travels as a
// strength, or as the preference that comes to the same.
class KavonHintStrength {
 public:
  constexpr KavonHintStrength(TargetStrength strength) : strength(strength) {}
  // Every preference has its sign.
  explicit KavonHintStrength(TargetPreference preference);
  // Throws std::invalid_argument for Suits::Invalid.
  static KavonHintStrength FromSuit(Suits suit);

  constexpr operator TargetStrength() const { return strength; }
  // Throws std::invalid_argument for a strength that is no sign.
  explicit operator TargetPreference() const;

  // "Invalid" for a strength that is no sign.
  std::string ToString() const;

  static const KavonHintStrength Boot;
  static const KavonHintStrength Bird;
  static const KavonHintStrength Fox;
  static const KavonHintStrength Mouse;
  static const KavonHintStrength Rabbit;

 private:
  TargetStrength strength;
};

inline constexpr KavonHintStrength KavonHintStrength::Boot = TargetStrength::Strong;
inline constexpr KavonHintStrength KavonHintStrength::Bird = TargetStrength::Weak;
inline constexpr KavonHintStrength KavonHintStrength::Fox = TargetStrength::Forced;
inline constexpr KavonHintStrength KavonHintStrength::Mouse = TargetStrength::Depleted;
inline constexpr KavonHintStrength KavonHintStrength::Rabbit = TargetStrength::Super;

}  // namespace game
