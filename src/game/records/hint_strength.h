#pragma once

#include <string>

#include "foundation/messages/selection_targets.h"
#include "game/enums.h"

namespace game {

// The sign with which the client marks a target that it offers: the symbol of a suit, or a boot for an ordinary target.
// In messages, each sign is represented by a value of TargetStrength or by a value of TargetPreference.
class KavonHintStrength {
 public:
  constexpr KavonHintStrength(TargetStrength strength) : strength(strength) {}
  // Creates the sign for a value of TargetPreference. Each value stands for Boot, Bird, Fox, Mouse or Rabbit.
  explicit KavonHintStrength(TargetPreference preference);
  // Throws std::invalid_argument for Suits::Invalid.
  static KavonHintStrength FromSuit(Suits suit);

  constexpr operator TargetStrength() const { return strength; }
  // Throws std::invalid_argument if `strength` doesn't stand for Boot, Bird, Fox, Mouse or Rabbit.
  explicit operator TargetPreference() const;

  // Returns the name of the sign, such as "Boot", or "Invalid" if `strength` isn't that of a constant below.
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
