/// Exact decimal numbers of up to 28 places. Lengths are cut to whole milliseconds and tempos rounded: what a binary
/// fraction leaves just below a whole number would come out as the one before.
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
    /// Its first seven digits, which is what somebody wrote: 0.1f is 0.1.
    explicit Decimal(float value);

    // These throw when a result is too large, or none at all.
    friend Decimal operator*(const Decimal& a, const Decimal& b);
    friend Decimal operator/(const Decimal& a, const Decimal& b);
    friend Decimal operator-(const Decimal& a, const Decimal& b);
    friend Decimal operator+(const Decimal& a, const Decimal& b) { return a - (Decimal() - b); }
    Decimal Abs() const { return *this < 0 ? Decimal() - *this : *this; }

    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) { return sgn((a - b).digits) <=> 0; }
    friend bool operator==(const Decimal& a, const Decimal& b) { return (a <=> b) == 0; }

    int64_t Truncated() const;
    int64_t Rounded() const; ///< halves to the even neighbour
    explicit operator double() const;

private:
    static Decimal Fit(const mpz_class& digits, int places);

    mpz_class digits; ///< below 2^96
    int places = 0;   ///< behind the point
};

} // namespace rvx::beatmaps
