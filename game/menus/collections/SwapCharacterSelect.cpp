/*
 * Shows both singers of a song and keeps the chosen side in `isSwapCharacter`. `Init` has to come
 * first, because the other methods read `song`. A choice ends in `Select`, which moves the mark
 * and then calls the listeners of `onChanged`. The second side is chosen at once if it is
 * unlocked, otherwise only after the advertisement has been rewarded.
 */
#include "game/menus/collections/SwapCharacterSelect.h"

#include "engine/app/Analytics.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/content/characters/SingerIcons.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(SwapCharacterSelect)
{
    FIELDS(char1Image, char2Image, gSelect1, gSelect2, gLockChar2, onChanged)
    RUNTIME(isSwapCharacter)
    CALLABLE(SelectChar1, SelectChar2, SwapCharacter)
}

void SwapCharacterSelect::Init(SongRef newSong)
{
    song = std::move(newSong);
    for (const auto& [image, icon] : {std::pair{char1Image, OwnSingerIcon(*song)}, {char2Image, OpponentIcon(*song)}})
        if (icon)
            image->sprite = icon;
    for (const Ref<Image>& image : {char1Image, char2Image})
        ImageLayoutUtil::FitHeightToSprite(image);
    SelectChar1();
    UpdateLock();
}

void SwapCharacterSelect::Select(bool isSecond)
{
    isSwapCharacter = isSecond;
    gSelect1->SetActive(!isSecond);
    gSelect2->SetActive(isSecond);
    onChanged();
}

void SwapCharacterSelect::UpdateLock() { gLockChar2->SetActive(!song->IsSwapCharacterUnlocked()); }
void SwapCharacterSelect::SelectChar1() { Select(false); }

void SwapCharacterSelect::SelectChar2()
{
    if (song->IsSwapCharacterUnlocked())
        return Select(true);
    // The lambda holds the song itself, because `Init` may have put another one into `song` when
    // the reward comes.
    ad.Watch(this, [this, unlocked = song] { OnSwapAdRewarded(*unlocked); }, TellNoAds, AdReward::TellSkipped);
}

void SwapCharacterSelect::OnSwapAdRewarded(const Song& unlocked)
{
    AlphaLoading::Instance()->EndLoading(0.5f);
    unlocked.UnlockSwapCharacter();
    StoredSettings().Save();
    UpdateLock();
    // The unlocking is saved in either case, but the choice moves only if this is still the song
    // shown.
    if (song->id == unlocked.id)
        Select(true);
    Analytics::Design("SwapCharacter:Unlock:" + unlocked.id);
}

} // namespace rvx
