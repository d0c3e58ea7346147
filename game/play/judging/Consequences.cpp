// Effects of hits, misses and wrong presses. Automatic play.
#include "engine/input/Haptics.h"
#include "engine/object/Time.h"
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

#include <algorithm>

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
    if (touching.NotesHitThemselves() || BoostEffectState::Works(BoostItemType::GhostTap) ||
        (ILuckyItems::current && ILuckyItems::current->IsNotLoseHpWhenTouchWrong()))
        return;
    feedback.ShowWrongPress(lane, isDownToUp);
    // Must be set before the health is reduced, because this may end the play.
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
    musicController->SilenceVoice(false);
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

void GameController::TakeMissBack(NoteRef)
{
    --missCount;
    if (MatchRecord record = CurrentGameActivity())
        record->MissCount = missCount;
}

// Events that happen to notes without a finger, such as automatic hits, ends of holds and misses. They are handled in
// the order in which they happened in the song. One frame may contain several of them, and a miss reduces the points of
// later hits.

static bool IsLater(const Touching::DueNote& a, const Touching::DueNote& b) { return a.overdue < b.overdue; }

void Touching::HandleDueEvents()
{
    if (!play.isPlaying())
        return;
    dueNotes.clear();
    AnyNote(play, [this](BoxBase& note) {
        AddIfDue(&note);
        return false;
    });
    while (!dueNotes.empty() && play.isPlaying())
        HandleEventsOfOneMoment();
}

void Touching::AddIfDue(const NoteRef& note)
{
    if (const float overdue = note->Overdue(); overdue >= 0) {
        dueNotes.push_back({overdue, note->boxID, note});
        std::push_heap(dueNotes.begin(), dueNotes.end(), IsLater);
    }
}

/// Handles the most overdue event together with those that are less than a thousandth of a unit behind it. Such small
/// differences depend on the frame rate, so these events are handled in the order of the chart.
void Touching::HandleEventsOfOneMoment()
{
    constexpr float SameMoment = 0.001f; // units
    const float longest = dueNotes.front().overdue;
    ofOneMoment.clear();
    while (!dueNotes.empty() && longest - dueNotes.front().overdue < SameMoment) {
        std::pop_heap(dueNotes.begin(), dueNotes.end(), IsLater);
        ofOneMoment.push_back(dueNotes.back());
        dueNotes.pop_back();
    }
    std::sort(ofOneMoment.begin(), ofOneMoment.end(), [](const DueNote& a, const DueNote& b) { return a.id < b.id; });
    for (const DueNote& due : ofOneMoment) {
        if (!play.isPlaying())
            return;
        // An earlier note may have returned this one to its pool, or moved it.
        if (!due.note || !due.note->GetObject().IsActive() || due.note->Overdue() < 0)
            continue;
        due.note->HandleDueEvent();
        AddIfDue(due.note);
    }
}

static void SwitchAutoPlay(GameController& play, bool on)
{
    if (GameConfig::AUTO_PLAY == on && AutoPlaySkill::TRIGGERED_AUTO_PLAY == on)
        return;
    GameConfig::AUTO_PLAY = AutoPlaySkill::TRIGGERED_AUTO_PLAY = on;
    if (play.gameUI)
        play.gameUI->UpdateScoreInfo();
}

void GameController::AutoPlay() { SwitchAutoPlay(*this, true); }

void GameController::StopAutoPlay()
{
    if (AutoPlaySkill::TRIGGERED_AUTO_PLAY)
        touching.OnNotesNeedFingers();
    SwitchAutoPlay(*this, false);
}

void Touching::OnNotesNeedFingers() { notesNeedFingersSince = Time::RealNow(); }

/// Returns true during automatic play and for a moment after it. A press that comes a little late is still meant for a
/// note that automatic play has hit.
bool Touching::NotesHitThemselves() const
{
    constexpr double Late = 0.25; // seconds
    return AutoPlaySkill::TRIGGERED_AUTO_PLAY || Time::RealNow() - notesNeedFingersSince < Late;
}

} // namespace rvx
