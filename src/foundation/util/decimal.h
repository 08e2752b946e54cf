#pragma once

#include <cmath>
#include <compare>
#include <concepts>
#include <string>

namespace foundation {

// Returns the nearest integer. A half is rounded to the even neighbor: 2.5 gives 2, 3.5 gives 4.
inline int RoundToInt(double number) { return static_cast<int>(std::nearbyint(number)); }

// A number with twelve exact decimal places. Scores use it, because they must not depend on the small errors of binary
// fractions. For example, 0.1 times 5 is exactly 0.5, and is rounded like any other 0.5. Products and dividends must
// stay below about 10^14.
class Decimal {
 public:
  constexpr Decimal() = default;
  constexpr Decimal(std::integral auto whole) : units(Units{whole} * One) {}
  // Rounds a float to seven significant digits, so 0.1f becomes exactly a tenth.
  explicit Decimal(float number);
  explicit Decimal(double number) : units(static_cast<Units>(std::nearbyint(number * double{One}))) {}

  // Lower than any score: the value with which a search for the best one begins.
  static constexpr Decimal Lowest() { return of(-(Units{1} << 100)); }

  explicit operator double() const { return static_cast<double>(units) / double{One}; }
  explicit operator float() const { return static_cast<float>(static_cast<double>(*this)); }
  friend constexpr int RoundToInt(Decimal number) { return static_cast<int>(divide(number.units, One)); }

  friend constexpr Decimal operator+(Decimal a, Decimal b) { return of(a.units + b.units); }
  friend constexpr Decimal operator-(Decimal a, Decimal b) { return of(a.units - b.units); }
  friend constexpr Decimal operator*(Decimal a, Decimal b) { return of(divide(a.units * b.units, One)); }
  // Throws std::domain_error for a division by zero.
  friend Decimal operator/(Decimal a, Decimal b);
  constexpr Decimal operator-() const { return of(-units); }
  constexpr Decimal& operator+=(Decimal other) { return *this = *this + other; }
  constexpr Decimal& operator-=(Decimal other) { return *this = *this - other; }
  constexpr Decimal& operator*=(Decimal other) { return *this = *this * other; }
  friend constexpr auto operator<=>(Decimal, Decimal) = default;

  std::string ToString() const;

 private:
  using Units = __int128;
  static constexpr long long One = 1'000'000'000'000;

  static constexpr Decimal of(Units units) {
    Decimal number;
    number.units = units;
    return number;
  }

  // Returns the quotient as the nearest whole number; a half is rounded to the even one. `divisor` must be positive.
  static constexpr Units divide(Units dividend, Units divisor) {
    if (dividend < 0) return -divide(-dividend, divisor);
    const Units quotient = dividend / divisor;
    const Units twiceTheRest = 2 * (dividend - quotient * divisor);
    return quotient + (twiceTheRest > divisor || (twiceTheRest == divisor && quotient % 2 == 1));
  }

  Units units = 0;
};

}  // namespace foundation
