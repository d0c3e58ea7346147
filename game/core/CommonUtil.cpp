/*
 * Writes durations and numbers as text and asks animators about parameters. Both duration formats
 * split the seconds with the same helper and differ only in separators and padding.
 */
#include "game/core/CommonUtil.h"

#include "engine/base/Numbers.h"
#include "engine/motion/Animator.h"
#include "game/core/TextUtil.h"

namespace rvx {

using namespace engine;

namespace {

// Splits by integer division, where each remainder drops what the larger unit already holds: 93784
// gives 1 day, 2 hours, 3 minutes and 4 seconds.
struct Duration {
    explicit Duration(int s) : days(s / 86400), hours(s / 3600 % 24), minutes(s / 60 % 60), seconds(s % 60) {}
    int days, hours, minutes, seconds;
};

} // namespace

std::string CommonUtil::FormatSeconds(int seconds)
{
    Duration time(seconds);
    std::string text;
    if (time.days >= 1)
        text += Format("{0}:", time.days);
    if (time.hours >= 1)
        text += Format("{0}:", time.hours);
    if (time.minutes >= 1)
        text += Format("{0:00}:", time.minutes);
    // The seconds are written even if they are zero, so the text is never empty: 0 gives "00".
    return text + Format("{0:00}", time.seconds);
}

std::string CommonUtil::FormatSecondsWithUnits(int seconds)
{
    Duration time(seconds);
    std::string text;
    if (time.days >= 1)
        text += Format("{0}d ", time.days);
    if (time.hours >= 1)
        text += Format("{0}h ", time.hours);
    if (time.minutes >= 1)
        text += Format("{0}m ", time.minutes);
    // 0 gives "0sec".
    return text + Format("{0}sec", time.seconds);
}

std::string CommonUtil::FormatThousands(double value) { return TextUtil::FormatScore(value); }

bool CommonUtil::HasAnimatorParameter(std::string_view name, Ref<Animator> animator)
{
    return animator && animator->HasParameter(name);
}

} // namespace rvx
