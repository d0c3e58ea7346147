/*
 * Runs one advertisement card from Play to its end. Play fills in an offer and starts the clock,
 * OnFrame keeps the layout and the remaining time up to date, and End reports the result. Both the
 * close button and the destruction of the component lead to End, and onEnd is emptied by the first
 * of them. While onEnd is empty, OnFrame leaves the time display alone.
 */
#include "game/ads/LocalAdCard.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Screen.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/LevelState.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(LocalOffer) { FIELDS(picture, title, text, songId) }

DESCRIBE(LocalAdCard)
{
    FIELDS(offers, picture, timeLeft, title, text, message, button, way)
    CALLABLE(OnBtnCloseClick)
}

const LocalOffer& LocalAdCard::AnotherSong() const
{
    // Needs at least one offer, which Play checks. If the drawn offer is for the current song, the
    // next one is taken, wrapping at the end; with a single offer that is the same one again.
    const size_t first = SharedRandom().Index(offers.size());
    const LocalOffer& offer = offers[first];
    const bool isAtHand = ILevelState::current && ILevelState::current->SongId() == offer.songId;
    return isAtHand ? offers[(first + 1) % offers.size()] : offer;
}

void LocalAdCard::Play(float seconds, bool paysReward, std::function<void(bool)> ended)
{
    start = Time::RealNow();
    length = seconds;
    hasReward = paysReward;
    onEnd = std::move(ended);
    if (!offers.empty()) {
        const LocalOffer& offer = AnotherSong();
        picture->sprite = offer.picture;
        title->SetText(offer.title);
        text->SetText(Translated(offer.text));
    }
    FitScreen();
    ShowTime();
}

/// Scales the card so that all of it is visible, also on wide screens.
void LocalAdCard::FitScreen()
{
    if (Ref<CanvasScaler> scaler = Get<CanvasScaler>()) {
        Vec2 units = scaler->referenceResolution;
        // Compares the two aspect ratios without dividing. With 1080x1920 units on a 1920x1080
        // screen, 1920 * 1920 > 1080 * 1080 gives 1.
        scaler->match = Screen::Size().x * units.y > Screen::Size().y * units.x ? 1 : 0;
    }
}

bool LocalAdCard::IsOver() const { return Time::RealNow() - start >= length; }

void LocalAdCard::OnFrame()
{
    FitScreen();
    if (onEnd)
        ShowTime();
}

void LocalAdCard::ShowTime()
{
    const float left = std::max(length - float(Time::RealNow() - start), 0.0f);
    // A card without length counts as full, which also avoids the division by zero.
    timeLeft->fillAmount = length > 0 ? 1 - left / length : 1;
    // Rounding up keeps 0 for the very end: with 0.2 s left the card still shows 1 and SKIP.
    const int seconds = int(std::ceil(left));
    // The texts change only with the whole second. The initial -1 makes the first call write them.
    if (seconds == std::exchange(shownSeconds, seconds))
        return;
    button->SetText(Translated(seconds ? "SKIP" : "CLOSE"));
    way->isForGood = hasReward && seconds > 0;
    if (!hasReward)
        message->SetText(seconds ? std::to_string(seconds) : "");
    else
        message->SetText(seconds ? fmt::format(fmt::runtime(Translated("Reward in {0} s")), seconds)
                                 : Translated("Close to get your reward"));
}

void LocalAdCard::OnBtnCloseClick()
{
    End();
    Destroy(&GetObject());
}

void LocalAdCard::End()
{
    // Emptied before the call, so that the End from OnDestroyed finds nothing left to report after
    // a click.
    if (auto ended = std::exchange(onEnd, nullptr))
        ended(IsOver());
}

} // namespace rvx
