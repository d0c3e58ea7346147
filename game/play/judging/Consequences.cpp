// What follows from hits, misses and wrong presses, and automatic play.
#include "engine/input/Haptics.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/judging/Feedback.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"

#include <cmath>

namespace rvx {

using namespace engine;

void GameController::OnTouchedBox(NoteRef note)
{
    if (note)
        onTouchBox(note);
}

void GameController::TruePressButton(bool isOpponent)
{
    timeSinceFocusChange = 0;
    const CharacterRef& singer = isOpponent ? mapData->opPlayer : mapData->myPlayer;
    const bool singsItself = mapData->HasVoicePlayer() && singer && singer->IsVoiceEnabled();
    if (!singsItself)
        musicController->musicPlayer->SetVolume(true, 1);
    if (!isOpponent)
        Haptics::MediumImpact();
}

void GameController::HandleTouchSuccessNote(NoteRef note)
{
    if (!note->isOpponent) {
        lastHitPlayerBox = note;
        healthBar->Increase(1);
    } else if (mapData->enemyDamage > 0) {
        healthBar->Decrease(mapData->enemyDamage * bfDamageReceivedRatio, mapData->minHPRemainWhenEnemyDamage);
    }
}

void GameController::MissNote(int lane, int damage, const std::string& tag)
{
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->gameOverReason = GameOverReason::MISS_NOTE;
    ApplyMiss(lane, damage, tag);
}

void GameController::MissPressButton(int lane, bool isDownToUp)
{
    PlayTouchAnimMiss(lane, isDownToUp);
    if (BoostEffectState::isGhostTapBoost ||
        (ILuckyItems::current && ILuckyItems::current->IsNotLoseHpWhenTouchWrong()))
        return;
    // Known before the health falls: it may be the last of it.
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance()) {
        failure->wrongTouchedLane = lane;
        failure->gameOverReason = GameOverReason::WRONG_NOTE;
    }
    ApplyMiss(lane, int(damageReceivedWhenPressWrongNote),
              lastHitPlayerBox ? lastHitPlayerBox->GetObject().tag : std::string());
}

void GameController::ApplyMiss(int lane, int damage, const std::string& tag)
{
    DecreaseHP(float(damage), 0);
    for (const CharacterRef& singer : mapData->GetMyPlayer(tag))
        if (singer)
            singer->MissNote(lane);
    musicController->musicPlayer->SetVolume(true, 0);
    ++missCount;
    if (MatchRecord record = CurrentGameActivity())
        record->MissCount = missCount;
    if (gameUI)
        gameUI->UpdateScoreInfo();
    combo = 0;
    onMissOrWrongTapBox(NoteRef());
    OnUpdateAccuracy();
    feedback.isComboInTurnAlive = false;
}

/// What comes to the notes without a finger, in the order of the song: a frame may bring several things, and a miss
/// makes all that follows it worth less.
void Touching::LetNotesPlay()
{
    constexpr float SameMoment = 0.001f; // units
    while (play.isPlaying() && !play.isTwoJivlerMode) {
        NoteRef next;
        float longest = 0;
        AnyNote(play, [&](BoxBase& note) {
            const float overdue = note.Overdue();
            const bool isEarlier =
                !next || (std::abs(overdue - longest) < SameMoment ? note.boxID < next->boxID : overdue > longest);
            if (overdue >= 0 && isEarlier) {
                next = &note;
                longest = overdue;
            }
            return false;
        });
        if (!next)
            return;
        next->TakeWhatIsDue();
    }
}

static void SwitchAutoPlay(GameController& play, bool on)
{
    GameConfig::AUTO_PLAY = AutoPlaySkill::TRIGGERED_AUTO_PLAY = on;
    if (play.gameUI)
        play.gameUI->UpdateScoreInfo();
}

void GameController::AutoPlay() { SwitchAutoPlay(*this, true); }

void GameController::StopAutoPlay() { SwitchAutoPlay(*this, false); }

} // namespace rvx
