#pragma once

#include <cmath>
#include <compare>
#include <concepts>
#include <string>

namespace foundation {

// The nearest integer, a half going to the even neighbour: 2.5 gives 2, 3.5 gives 4.
inline int RoundToInt(double number) { return static_cast<int>(std::nearbyint(number)); }

// A number with twelve exact decimal places, for scores that must not depend on how a binary fraction happens to fall:
// five times 0.1 is a half, and rounds as one. Products and quotients stay exact up to about 10^14.
class Decimal {
 public:
  constexpr Decimal() = default;
  constexpr Decimal(std::integral auto whole) : units(Units{whole} * One) {}
  // A float counts with its seven significant digits: 0.1f is a tenth.
  explicit Decimal(float number);
  explicit Decimal(double number) : units(static_cast<Units>(std::nearbyint(number * double{One}))) {}

  // Lower than any score, to begin a search for the best with.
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

  // To the nearest, halves to even. The divisor is positive.
  static constexpr Units divide(Units dividend, Units divisor) {
    if (dividend < 0) return -divide(-dividend, divisor);
    const Units quotient = dividend / divisor;
    const Units twiceTheRest = 2 * (dividend - quotient * divisor);
    return quotient + (twiceTheRest > divisor || (twiceTheRest == divisor && quotient % 2 == 1));
  }

  Units units = 0;
};

}  // namespace foundation
