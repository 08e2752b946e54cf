/*
 * Holds the Decimal operations that round floats, check a divisor or make text.
 */
#include "foundation/util/decimal.h"

#include <stdexcept>

#include "foundation/util/text.h"

namespace foundation {

Decimal::Decimal(float number) : Decimal(static_cast<double>(number)) {
  constexpr Units sevenDigits = 10'000'000;
  const Units size = units < 0 ? -units : units;
  // For 0.1f, `size` is 100000001490 and `lastDigit` becomes 100000, so `units` ends as
  // 100000000000.
  Units lastDigit = 1;
  while (size >= lastDigit * sevenDigits) lastDigit *= 10;
  units = divide(units, lastDigit) * lastDigit;
}

Decimal operator/(Decimal a, Decimal b) {
  if (b == 0) throw std::domain_error("Division by zero");
  // divide() needs a positive divisor, so a negative `b` flips both signs.
  return b < 0 ? -a / -b : Decimal::of(Decimal::divide(a.units * Decimal::One, b.units));
}

std::string Decimal::ToString() const { return TextOf(static_cast<double>(*this)); }

}  // namespace foundation
