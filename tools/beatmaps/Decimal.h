/// Exact decimal numbers with up to 28 decimal places. Lengths are cut to whole milliseconds and tempos are rounded.
/// With binary fractions, a result could be slightly below a whole number, and would become one too small.
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <gmpxx.h>

namespace rvx::beatmaps {

class Decimal {
public:
    Decimal() = default;
    Decimal(std::integral auto whole) : digits(long(whole)) {}
    /// Uses the first seven digits, so that 0.1f becomes exactly 0.1.
    explicit Decimal(float value);

    // These throw if the result is too large, or after a division by zero.
    friend Decimal operator*(const Decimal& a, const Decimal& b);
    friend Decimal operator/(const Decimal& a, const Decimal& b);
    friend Decimal operator-(const Decimal& a, const Decimal& b);
    friend Decimal operator+(const Decimal& a, const Decimal& b) { return a - (Decimal() - b); }
    Decimal Abs() const { return *this < 0 ? Decimal() - *this : *this; }

    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) { return sgn((a - b).digits) <=> 0; }
    friend bool operator==(const Decimal& a, const Decimal& b) { return (a <=> b) == 0; }

    int64_t Truncated() const;
    int64_t Rounded() const; ///< halves are rounded to the even neighbour
    explicit operator double() const;

private:
    static Decimal Fit(const mpz_class& digits, int places);

    mpz_class digits; ///< the number without its decimal point, below 2^96
    int places = 0;   ///< digits after the decimal point
};

} // namespace rvx::beatmaps
