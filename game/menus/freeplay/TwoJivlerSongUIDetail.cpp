/*
 * Lets two players settle who takes which singer, either directly or by a random pick that
 * switches back and forth before it stops. The choice itself is kept in ComingPlay. Every change
 * goes through Choose, which stores it and then redraws the marks and the rotation from there.
 * While the random pick runs, direct choices and the play button are ignored.
 */
#include "game/menus/freeplay/TwoJivlerSongUIDetail.h"

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Screen.h"
#include "game/content/characters/SingerIcons.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"

namespace rvx {

using namespace engine;

DESCRIBE(TwoJivlerSongUIDetail)
{
    BASES(ITwoPlayerChoice)
    FIELDS(container, character1, character2, selectCharacter1, selectCharacter2, marksOfSecond)
    RUNTIME(isRandomPicking)
    CALLABLE(Hide, SelectCharacter1, SelectCharacter2, SelectRandomCharacter, PlaySong)
}

void TwoJivlerSongUIDetail::OnCreated()
{
    current = this;
    // A resized window may change between upright and wide, which decides whether the second
    // player's side is turned.
    SizeWatch::Of(*container).Add(this, [this] { FaceSecondPlayer(); });
}

void TwoJivlerSongUIDetail::Show(SongRef song, std::function<void()> play)
{
    playSong = std::move(play);
    for (const auto& [image, icon] :
         {std::pair{character1, OwnSingerIcon(*song)}, std::pair{character2, OpponentIcon(*song)}}) {
        image->SetSprite(icon);
        ImageLayoutUtil::FitHeightToSprite(image);
    }
    // Draws the choice that ComingPlay already holds, so the choice made for the last song is
    // offered again.
    ShowChoice();
    container->SetActive(true);
}

void TwoJivlerSongUIDetail::Select(bool isFirst)
{
    if (!isRandomPicking)
        Choose(isFirst);
}

void TwoJivlerSongUIDetail::Choose(bool isFirst)
{
    ComingPlay::ins->isSelectPlayer1 = isFirst;
    ShowChoice();
}

void TwoJivlerSongUIDetail::ShowChoice()
{
    const bool isFirst = ComingPlay::ins->isSelectPlayer1;
    selectCharacter1->SetActive(isFirst);
    selectCharacter2->SetActive(!isFirst);
    FaceSecondPlayer();
}

/// Turns the second player's singer and marks upside down if the players sit on opposite sides of the screen. This is
/// assumed for upright windows, and for players who use touch.
void TwoJivlerSongUIDetail::FaceSecondPlayer()
{
    const bool isFirst = ComingPlay::ins->isSelectPlayer1;
    // A 1920 x 1080 window without touch gives 0 degrees. The same window with touch gives 180,
    // and so does a square or upright one.
    const bool sitsBeside = Screen::Width() > Screen::Height() && !Input::Get().UsesFingers();
    const Vec3 his{0, 0, sitsBeside ? 0.0f : 180.0f};
    character1->GetTransform().SetLocalRotation(isFirst ? Vec3() : his);
    character2->GetTransform().SetLocalRotation(isFirst ? his : Vec3());
    for (const ObjectRef& mark : marksOfSecond)
        mark->transform.SetLocalRotation(his);
}

void TwoJivlerSongUIDetail::SelectRandomCharacter()
{
    // The exchange returns the old value, so a second press during the pick starts no second
    // routine.
    if (!std::exchange(isRandomPicking, true))
        Start(this, RandomPickRoutine());
}

Routine TwoJivlerSongUIDetail::RandomPickRoutine()
{
    const int turns = SharedRandom().Int(15, 31);
    for (int i = 0; i < turns; ++i) {
        // Uses Choose, because Select refuses while the pick runs. The number of turns decides the
        // result: after 15 turns, the last i is 14 and the first singer is chosen; after 16, it is
        // 15 and the second is.
        Choose(i % 2 == 0);
        co_await Seconds(GameConfig::ANIM_TIME);
    }
    co_await Seconds(GameConfig::ANIM_TIME);
    isRandomPicking = false;
}

void TwoJivlerSongUIDetail::PlaySong()
{
    if (!isRandomPicking && playSong)
        playSong();
}

} // namespace rvx
