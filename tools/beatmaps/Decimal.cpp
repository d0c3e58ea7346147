/*
 * A number is held as one big integer and a count of decimal places: 1.25 is 125 with 2 places.
 * The operators and the conversion from float work out the digits first, exactly or with many
 * places to spare, and then pass them to Fit, which rounds once and enforces the limits.
 */
#include "tools/beatmaps/Decimal.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <stdexcept>

namespace rvx::beatmaps {

static constexpr int MostPlaces = 28;

static mpz_class PowerOfTen(int exponent)
{
    mpz_class power;
    mpz_ui_pow_ui(power.get_mpz_t(), 10, unsigned(exponent));
    return power;
}

// Divides by `unit`, with halves going to the even neighbour: for a unit of 10, 25 becomes 2 and
// 35 becomes 4. The division cuts towards zero, so a negative number is rounded up in size by
// adding its sign: -35 becomes -4.
static mpz_class HalfToEven(const mpz_class& digits, const mpz_class& unit)
{
    const mpz_class whole = digits / unit, twiceRest = abs(digits % unit) * 2;
    const bool isUp = twiceRest > unit || (twiceRest == unit && mpz_odd_p(whole.get_mpz_t()));
    return isUp ? whole + sgn(digits) : whole;
}

Decimal::Decimal(float value)
{
    if (!std::isfinite(value))
        throw std::overflow_error("a number is infinite or not a number");
    // 0.1f is written as 1.000000e-01. Its digits are 1000000 and the exponent is -1 - 6 = -7,
    // which gives 7 places.
    const std::string text = fmt::format("{:.6e}", value); // -1.234567e+05
    const size_t point = text.find('.'), end = text.find('e');
    const int exponent = std::atoi(text.c_str() + end + 1) - 6;
    const mpz_class shown(text.substr(0, point) + text.substr(point + 1, end - point - 1));
    *this = Fit(shown * PowerOfTen(std::max(exponent, 0)), std::max(-exponent, 0));
}

/// Makes a number within the limits: at most 28 decimal places, and digits below 2^96. Rounds away as few places as
/// possible.
Decimal Decimal::Fit(const mpz_class& digits, int places)
{
    const mpz_class end = mpz_class(1) << 96;
    int surplus = std::max(places - MostPlaces, 0);
    mpz_class kept = HalfToEven(digits, PowerOfTen(surplus));
    // Each try rounds the original digits again, because rounding an already rounded number could
    // shift the result.
    while (abs(kept) >= end)
        kept = HalfToEven(digits, PowerOfTen(++surplus));
    // More digits were dropped than there are decimal places, so the whole part itself doesn't
    // fit.
    if (surplus > places)
        throw std::overflow_error("a number is too large");
    Decimal result;
    result.digits = kept;
    result.places = places - surplus;
    return result;
}

Decimal operator*(const Decimal& a, const Decimal& b) { return Decimal::Fit(a.digits * b.digits, a.places + b.places); }

Decimal operator/(const Decimal& a, const Decimal& b)
{
    if (b.digits == 0)
        throw std::domain_error("a division by zero");
    // So many that cutting off the rest here doesn't change how the result is rounded.
    constexpr int More = 3 * MostPlaces;
    return Decimal::Fit(a.digits * PowerOfTen(More) / b.digits, a.places - b.places + More);
}

Decimal operator-(const Decimal& a, const Decimal& b)
{
    // Both get the same number of places: 1.5 - 0.25 becomes 150 - 25 = 125 with 2 places. Sums
    // and comparisons are built on this, so they can throw too.
    const int places = std::max(a.places, b.places);
    return Decimal::Fit(a.digits * PowerOfTen(places - a.places) - b.digits * PowerOfTen(places - b.places), places);
}

static int64_t Whole(const mpz_class& number)
{
    if (!number.fits_slong_p())
        throw std::overflow_error("a number is too large");
    return number.get_si();
}

int64_t Decimal::Truncated() const { return Whole(digits / PowerOfTen(places)); }

int64_t Decimal::Rounded() const { return Whole(HalfToEven(digits, PowerOfTen(places))); }

Decimal::operator double() const { return digits.get_d() / std::pow(10.0, places); }

} // namespace rvx::beatmaps
