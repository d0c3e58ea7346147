/*
 * Runs a match in which two people play the two halves of one screen. A touch belongs to the half
 * in which it lies, and its hit or miss goes through PlayerOf to one of the two counters in
 * matchResult, from which the bar is then redrawn. The match is made when the level has loaded;
 * until then hits are ignored and misses aren't counted. Notes that reach the line also steer the
 * camera between the singers. At the end the result is decided, recorded once and handed to the
 * result scene through DataTransaction.
 */
#include "game/modes/twoplayers/TwoJivlerGameController.h"

#include "engine/base/Settings.h"
#include "engine/input/Haptics.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/modes/twoplayers/TwoJivlerHealthBar.h"
#include "game/modes/twoplayers/TwoPlayerMatchResult.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/Spawning.h"
#include "game/play/judging/Feedback.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/progress/GameActivityCenter.h"
#include "game/stage/MapData.h"
#include "game/ui/layout/BannerArea.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(TwoJivlerGameController)
{
    BASES(GameController)
    FIELDS(defaulBoxPos2, boxsContainer2, bottom2Transform, spriteMask, mapCamera2, lanes, lanes2, onlyOpposite)
    FIELDS(onlyBeside, otherBar, otherPause)
    CALLABLE(OnReplayButtonClicked)
}

// With isSelectPlayer1 set, the upper half is the second player's and the lower half the first's;
// otherwise it is the other way round. First and second mean the places in matchResult, not the
// numbers in the players' names.
bool TwoJivlerGameController::IsSecondPlayers(bool isUpper) { return isUpper == ComingPlay::ins->isSelectPlayer1; }

// Start

MatchRecord TwoJivlerGameController::CreateGameActivity(std::string songId, int week, std::string weekId,
                                                        Difficulty difficulty)
{
    auto record = std::make_shared<TwoPlayerGameActivity>();
    // Copies the base's record into the base part of the larger one, so what TwoPlayerGameActivity
    // adds keeps its initial values.
    static_cast<FinishedGameActivity&>(*record) =
        *GameController::CreateGameActivity(std::move(songId), week, std::move(weekId), difficulty);
    return record;
}

void TwoJivlerGameController::OnLevelLoaded()
{
    DisableTouchAndMissNoteEvents();
    // Must come before ShowMatch, which reads the ratios and counts from it without a check.
    matchResult = NewMatch();
    ShowMatch();
}

std::shared_ptr<TwoPlayerMatchResult> TwoJivlerGameController::NewMatch() const
{
    const LevelNoteCountStats stats(spawning.NotesToPlay());
    auto counter = [](bool isNumber1, const CharacterRef& singer, int pieces, int notes, double ratio) {
        const char* number = isNumber1 ? "1" : "2";
        return std::make_shared<PlayerScoreCounter>(fmt::format("Player {}", number), fmt::format("P{}", number),
                                                    pieces, notes, singer ? singer->icon : nullptr, ratio);
    };
    // The side of myPlayer comes first in the result in any case; only its name changes. Without
    // isSelectPlayer1 it is "Player 2" and the side of opPlayer is "Player 1".
    const bool isFirstNumber1 = ComingPlay::ins->isSelectPlayer1;
    return std::make_shared<TwoPlayerMatchResult>(
        counter(isFirstNumber1, mapData->myPlayer, stats.playerPieces, stats.playerNotes, stats.playerScoreRatio),
        counter(!isFirstNumber1, mapData->opPlayer, stats.opponentPieces, stats.opponentNotes,
                stats.opponentScoreRatio));
}

/// Does nothing. This mode keeps its own bar, even if the player has chosen another one.
Routine TwoJivlerGameController::LoadCustomHealthBar(MapRef) { co_return; }

void TwoJivlerGameController::OnStartAnimationsFinished()
{
    GameController::OnStartAnimationsFinished();
    const bool hasBanner = GameConfig::ENABLE_BANNER_IN_TWO_JIVLER >= 1;
    if (AdsManager::ins && hasBanner)
        AdsManager::ins->showBannerView(false);
    else if (AdsManager::ins)
        AdsManager::ins->hideBannerView(true);
    if (BannerArea::ins)
        BannerArea::ins->GetObject().SetActive(hasBanner);
}

void TwoJivlerGameController::ResumeGame()
{
    GameController::ResumeGame();
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(GameConfig::ENABLE_BANNER_IN_TWO_JIVLER == 0);
}

void TwoJivlerGameController::OnReplayButtonClicked()
{
    // Shares this guard with GoToResultScreen, so a scene is loaded only by the call for which
    // BeginLeaving returns true.
    if (leaving.BeginLeaving())
        LoadScene(std::string(SCENE_GAME_TWO_JIVLER));
}

// Touches. A finger plays the half in which it was put down

/// Lets a touch hit a note even if an object of the stage is at the same place, because the lanes cover the whole
/// screen.
bool TwoJivlerGameController::IsTouchBlocked(const Colliders& colliders, Vec3 position)
{
    // The notes are searched only if the base reports an obstacle, and finding one there overrules
    // it.
    return GameController::IsTouchBlocked(colliders, position) &&
           FindBoxesAtTouch(GetPressedLane(position), false, false).empty();
}

// While the players sit side by side, isUpper stands for the right half. A touch exactly in the
// middle, at 0, belongs to the upper or right half.
PressedLane TwoJivlerGameController::GetPressedLane(Vec3 position)
{
    const bool isUpper = (AreSideBySide() ? position.x : position.y) >= 0;
    return {GetLanePress(position.x, isUpper), position.x, isUpper};
}

bool TwoJivlerGameController::IsForFinger(NoteRef note, const PressedLane& pressed)
{
    return note->isForUpper == pressed.isUpper;
}

// Accepts a touch from a little before the line until the note's body has passed it. If a box were
// 2 high, a note of height 10 would have a body of 9; with an early margin of 1 and isLong set, it
// could be touched from -1 to 9. Without isLong the same margin is added at the late end, which
// gives 10.
bool TwoJivlerGameController::IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool)
{
    if (note->isTouched || !IsForFinger(note, pressed))
        return false;
    const float half = GameConfig::DEFAULT_BOX_SIZE / 2, body = std::max(half, note->sizeY - half);
    const float early = GameConfig::OFFSET_BOX_TOUCHED * GetTouchAreaScale(), late = isLong ? 0 : early;
    const float way = note->DistanceBeyondTapArea();
    return way >= -early && way <= late + body &&
           std::abs(pressed.x - note->boxPosition.x) <= BoxBase::SIZE_X + BoxBase::EXTRA_X;
}

void TwoJivlerGameController::HandleEmptyPress(const PressedLane& pressed, const Objects& touchedNotes, bool)
{
    const bool isUpper = pressed.isUpper;
    // Notes hit in the other half don't count, or one player's hit would excuse the empty press of
    // the other. Entries may be null.
    const bool hasHit = std::any_of(touchedNotes.begin(), touchedNotes.end(), [isUpper](const ObjectRef& note) {
        return note && note->Get<BoxBase>()->isForUpper == isUpper;
    });
    if (!hasHit && !HasPassedBoxOnSide(isUpper))
        MissPressButton(pressed.lane, isUpper);
}

/// Returns true if a missed note of this half has just passed the line. An empty press isn't counted as another miss
/// then.
bool TwoJivlerGameController::HasPassedBoxOnSide(bool isUpper)
{
    return AnyNote(*this, [this, isUpper](BoxBase& note) {
        const bool hasPassed = note.isForUpper == isUpper && !note.isTouched && IsBoxPassTouchArea(&note);
        if (hasPassed)
            DebugLog::Log("have box miss press {}", note.GetObject().name);
        return hasPassed;
    });
}

/// Shows the touch effect even if it is disabled in the settings, so that the other player sees that a note is held.
void TwoJivlerGameController::StartLoopTouchAnim(int lane, bool isUpper)
{
    GameController::StartLoopTouchAnim(lane, isUpper);
    StartLoopTouchEffect(lane, isUpper);
}

void TwoJivlerGameController::StopLoopTouchAnime(int lane, bool isUpper)
{
    // Must undo both calls of StartLoopTouchAnim, or the effect that was started regardless of the
    // settings would stay on.
    GameController::StopLoopTouchAnime(lane, isUpper);
    StopLoopTouchEffect(lane, isUpper);
}

// Effects of hits and misses

void TwoJivlerGameController::TruePressButton(bool)
{
    musicController->musicPlayer->SetVolume(true, 1);
    Haptics::MediumImpact();
    timeSinceFocusChange = 0;
}

void TwoJivlerGameController::HandleTouchSuccessNote(NoteRef note)
{
    if (!matchResult)
        return;
    const bool isUpper = note->isForUpper;
    const JudgementKind state = note->boxState = GetBoxTouchedState(note);
    // A piece that is only begun counts as a whole one: a long note of 2.5 box sizes gives 3.
    const int pieces = note->IsLongNote() ? int(std::ceil(note->sizeY / GameConfig::DEFAULT_BOX_SIZE)) : 1;
    IPlayerScoreCounter& player = PlayerOf(isUpper);
    // Comes before ShowJudgement, so that the combo shown includes this hit.
    player.AddHit(pieces, state);
    ShowJudgement(*note, state, player.Combo());
    // Takes x from the note but y from the line, so the effect appears on the target even if the
    // note was hit early or late.
    if (state == JudgementKind::PERFECT)
        addTouchEffect(note, {note->boxPosition.x, GetPerfectAreaPosition(isUpper).y, 0}, note->lane,
                       note->touchEffPrefab, true);
    UpdateMatchBar();
}

/// Shows the judgement upright for the player who has hit the note.
void TwoJivlerGameController::ShowJudgement(const BoxBase& note, JudgementKind state, int combo)
{
    const Ref<TextScoreBonusEffect> effect = SpawnTextScoreBonusEffect(note.textScoreBonusEffectPrefab);
    if (!effect)
        return;
    // The scene has the position for the lower player, between the bar and the targets. It is also used for texts that
    // the player has chosen, and for those of stages.
    constexpr Vec3 AboveTargets{0, 1.2f, 0};
    const Transform& place = defaultTextScoreBonusEffect->GetTransform();
    // For a note that moves up, -1 mirrors the position through the middle when the players sit
    // face to face. Negating both x and y of the scale is a half turn, so the text is upside down
    // but not mirrored.
    const float side = note.isNoteDownToUp ? -1 : 1;
    effect->GetTransform().SetPosition(AreSideBySide() ? GetPerfectAreaPosition(note.isForUpper) + AboveTargets
                                                       : place.Position() * side * cameraSizeRatio);
    effect->GetTransform().SetLocalScale({place.LocalScale().x * side, place.LocalScale().y * side, 1});
    effect->PlayEffectByState(state, fmt::format_int(combo).c_str(), "", ++textEffectSortingOrder);
}

// Needs a match; the callers check matchResult first.
IPlayerScoreCounter& TwoJivlerGameController::PlayerOf(bool isUpper) const
{
    return *(IsSecondPlayers(isUpper) ? matchResult->SecondPlayer() : matchResult->FirstPlayer());
}

// Serves both missed notes and empty presses. The singer reacts even if there is no match yet, and
// only the first player's miss ends the combo of the turn.
void TwoJivlerGameController::CountMiss(int lane, bool isUpper)
{
    const bool isSecond = IsSecondPlayers(isUpper);
    if (const CharacterRef& singer = isSecond ? mapData->opPlayer : mapData->myPlayer)
        singer->MissNote(lane);
    if (!isSecond)
        feedback.isComboInTurnAlive = false;
    if (!matchResult)
        return;
    PlayerOf(isUpper).AddMiss();
    UpdateMatchBar();
}

void TwoJivlerGameController::TakeMissBack(NoteRef note)
{
    if (matchResult)
        PlayerOf(note->isForUpper).TakeMissBack();
}

void TwoJivlerGameController::HandleMissNote(NoteRef note)
{
    // The voice is chosen by the singer of the note, but the miss is charged to the half in which
    // the note runs. An empty press has no note and silences nobody.
    musicController->SilenceVoice(note->isOpponent);
    CountMiss(note->lane, note->isForUpper);
}

void TwoJivlerGameController::MissPressButton(int lane, bool isUpper)
{
    PlayTouchAnim(lane, isUpper);
    CountMiss(lane, isUpper);
}

// Fills the bar from scratch. ArrangeHalves calls it again after swapping the bars, because the
// one that now becomes healthBar may show old values. Needs mapData and matchResult.
void TwoJivlerGameController::ShowMatch()
{
    LoadCustomCharacterHealthBar(mapData->myPlayer, mapData->opPlayer);
    if (Ref<TwoJivlerHealthBar> bar = healthBar.As<TwoJivlerHealthBar>())
        bar->UpdateScoreRatioText(matchResult->FirstPlayer()->ScoreRatio(), matchResult->SecondPlayer()->ScoreRatio());
    UpdateMatchBar();
}

void TwoJivlerGameController::UpdateMatchBar()
{
    // If another kind of bar is in place, the cast gives null and nothing is drawn.
    if (Ref<TwoJivlerHealthBar> bar = healthBar.As<TwoJivlerHealthBar>())
        bar->UpdateBar(*matchResult);
}

// Camera

void TwoJivlerGameController::OnBoxReachedPerfectLine(NoteRef note)
{
    // A note that is already marked mustn't move the camera a second time.
    if (note->isTriggerPerfect)
        return;
    CheckFocusCharacterChange(note);
    note->OnTriggerPerfect();
}

/// Moves the camera to the other singer with the last note of a turn, so that this singer is visible when the next turn
/// begins.
void TwoJivlerGameController::CheckFocusCharacterChange(NoteRef note)
{
    const float now = float(Time::SceneNow());
    const bool hasRested = now - lastFocusChangeTime > GameConfig::TWO_JIVLER_MIN_TIME_CHANGE_FOCUS;
    const NoteRef next = note->nextBox;
    // The gap is measured as a distance: 0.5 seconds at a speed of 10 are 5 units. If it is too
    // short, or the last move too recent, the camera stays and can still follow when the next
    // singer's note arrives.
    const bool isLastOfTurn =
        next && next->isOpponent != note->isOpponent && hasRested &&
        (next->noteStartTime - note->noteStartTime) * boxSpeed > GameConfig::TWO_JIVLER_MIN_DIS_CHANGE_FOCUS;
    // The first note of the song counts as early too, and isn't held back by the minimum time
    // between moves.
    const bool isEarly = !note->previousBox || isLastOfTurn;
    // An ordinary note moves the camera only if it shows the wrong singer and has rested long
    // enough. After an early move the next turn's first note finds its singer already in focus, so
    // nothing happens twice.
    if (!isEarly && (isFocusOnOpponent == note->isOpponent || !hasRested))
        return;
    // An early move aims at the singer of the next note. If there is none, as in a song with a
    // single note, the note's own singer is taken.
    isFocusOnOpponent = (isEarly && next ? next : note)->isOpponent;
    lastFocusChangeTime = now;
    const auto singers = isFocusOnOpponent ? mapData->GetOpPlayer(note->noteTag) : mapData->GetMyPlayer(note->noteTag);
    if (!singers.empty())
        FocusCharacter(singers.front());
}

// End

/// Stores no best scores and gives no coins. But the song counts for achievements that count songs.
void TwoJivlerGameController::RecordGameResult(PlayResult)
{
    // The match is checked first, so a call without one doesn't set isRecorded and block a later
    // call. With a match, the exchange lets just one call through.
    if (!matchResult || std::exchange(songEnd.isRecorded, true))
        return;
    matchResult->DecideResult();
    // Must run before RecordFinishedGame and HandOut, or achievements would be judged by counts
    // that aren't those of the first player.
    CountForFirstPlayer();
    DataTransaction::Instance().twoJivlerGamePlay = matchResult;
    RecordFinishedGame();
    GameActivityCenter::Instance().HandOut();
    StoredSettings().Save(); // stores everything together, before the result is shown
}

/// Copies the counts of the first player to the play, from which achievements read them.
void TwoJivlerGameController::CountForFirstPlayer()
{
    // This is the side of myPlayer, in whichever half it plays. The second player's counts stay
    // only in matchResult.
    const IPlayerScoreCounter& player = *matchResult->FirstPlayer();
    perfectCount = player.PerfectCount();
    goodCount = player.GoodCount();
    coolCount = player.CoolCount();
    badCount = player.BadCount();
    missCount = player.MissCount();
}

void TwoJivlerGameController::GoToResultScreen(PlayResult result)
{
    if (!leaving.BeginLeaving())
        return;
    // Comes before the scene is loaded, so that DataTransaction already holds the decided match
    // when the result scene starts.
    RecordGameResult(result);
    LoadScene(std::string(SCENE_TWO_JIVLER_GAME_RESULT));
}

} // namespace rvx
