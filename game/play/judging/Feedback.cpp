// Effects that show the player's hits: bursts, words and numbers.
#include "game/play/judging/Feedback.h"

#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/hud/TouchEffect.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

// Bursts

void GameController::addTouchEffect(NoteRef note, Vec3 position, int lane, ObjectRef source, bool remember)
{
    if (!SettingController::IsShowNoteSplash)
        return;
    if (!source)
        source = mapData && mapData->tapEffect ? mapData->tapEffect : touchEffectPrefab;
    const bool isDownToUp = IsBoxDownToUp(note);
    const Ref<TouchEffect> effect = feedback.ShowTouchEffect(source, position, lane, isDownToUp);
    if (effect && remember)
        feedback.LoopEffect(lane, isDownToUp) = effect;
}

Ref<TouchEffect> Feedback::ShowTouchEffect(ObjectRef source, Vec3 position, int lane, bool isDownToUp)
{
    constexpr float UsualTime = 1; ///< seconds, for effects without a time of their own
    if (!source)
        return {};
    GameObjectPool& pool = GetTouchEffectPool(source);
    const ObjectRef object = pool.Spawn(true);
    if (!object)
        return {};
    object->transform.SetLocalPosition(position);
    const Ref<TouchEffect> effect = object->Get<TouchEffect>();
    pool.ReleaseAfter(object, effect && effect->time > 0 ? effect->time : UsualTime);
    if (effect) {
        ForgetHolds(effect, lane, isDownToUp);
        effect->SetEffectDirection(isDownToUp && play.DoNotesRise(isDownToUp));
        effect->Play(lane);
    }
    return effect;
}

/// Removes the effect from the other lanes. Effects are reused while notes are still held, and the end of such a hold
/// would otherwise show in the effect's new lane.
void Feedback::ForgetHolds(const Ref<TouchEffect>& effect, int lane, bool isDownToUp)
{
    for (bool isUpward : {false, true})
        for (int held = 0; held < GameController::LaneCount; ++held)
            if (Ref<TouchEffect>& of = LoopEffect(held, isUpward); of == effect && &of != &LoopEffect(lane, isDownToUp))
                of.Reset();
}

void Feedback::ShowWrongPress(int lane, bool isDownToUp)
{
    const Objects& lanes = play.GetDefaultBoxPos(isDownToUp, false);
    if (size_t(lane) < lanes.size())
        ShowTouchEffect(play.wrongPressPrefab,
                        {lanes[size_t(lane)]->transform.Position().x, play.GetPerfectAreaPosition(isDownToUp).y, 0},
                        lane, isDownToUp);
}

/// Returns the effect's id, which is the key of its pool. Templates with the same id, and their copies, share a pool.
template<class Effect> static std::string PoolKey(const Ref<Object>& source)
{
    const Ref<Effect> effect = source ? source->Get<Effect>() : Ref<Effect>();
    return effect ? effect->id : std::string();
}

GameObjectPool& Feedback::GetTouchEffectPool(ObjectRef source)
{
    auto [entry, isNew] = touchEffectPoolHash.try_emplace(PoolKey<TouchEffect>(source));
    if (isNew && source)
        entry->second.CreateInstance(source, &play.GetObject());
    return entry->second;
}

Ref<TouchEffect>& Feedback::LoopEffect(int lane, bool isDownToUp)
{
    return (isDownToUp ? loopTouchEffectsDownToUp : loopTouchEffects)[size_t(lane & 3)];
}

void GameController::StartLoopTouchEffect(int lane, bool isDownToUp)
{
    if (const Ref<TouchEffect>& effect = feedback.LoopEffect(lane, isDownToUp))
        effect->PlayLongStart(lane);
}

void GameController::StopLoopTouchEffect(int lane, bool isDownToUp)
{
    if (const Ref<TouchEffect>& effect = feedback.LoopEffect(lane, isDownToUp))
        effect->PlayLongEnd(lane);
}

// Words and numbers

Ref<TextScoreBonusEffect> GameController::SpawnTextScoreBonusEffect(Ref<TextScoreBonusEffect> source)
{
    if (!source)
        source = mapData->textScoreBonusEffect;
    if (!source)
        return {};
    const ObjectRef object = feedback.GetTextScoreBonusEffectPool(&source->GetObject()).Spawn(true);
    if (!object)
        return {};
    object->transform.SetPosition(scoreTextPosition);
    return object->Get<TextScoreBonusEffect>();
}

GameObjectPool& Feedback::GetTextScoreBonusEffectPool(ObjectRef source)
{
    auto place = [this](ObjectRef text) {
        text->transform.SetPosition(play.scoreTextPosition);
        text->transform.SetLocalScale(play.scoreTextScale);
    };
    auto [entry, isNew] = textScoreBonusEffectPoolHash.try_emplace(PoolKey<TextScoreBonusEffect>(source), place);
    if (isNew && source)
        entry->second.CreateInstance(source, play.worldGame); // not in the stage, which moves under the cameras
    return entry->second;
}

/// Hides the words and numbers of the last hits, because the count of the turn appears there and neither could be read.
/// With two players they are elsewhere.
void Feedback::HideJudgements()
{
    if (play.isTwoJivlerMode)
        return;
    for (auto& [id, pool] : textScoreBonusEffectPoolHash)
        for (const ObjectRef& object : pool.InUseList())
            if (const Ref<TextScoreBonusEffect> text = object->Get<TextScoreBonusEffect>(); text && text->container)
                text->container->SetActive(false);
}

/// Counts the notes that were hit in a turn. After the last note of the turn, shows the count if the turn had no miss.
void GameController::CheckAndShowComboInTurn(NoteRef note)
{
    if (!GameConfig::SHOW_COMBO_IN_TURN_ENABLE || !comboTextEffectEachTurn || note->isOpponent || !note->boxBaseData)
        return;
    const BoxBaseData& data = *note->boxBaseData;
    if (feedback.comboTurnIndex < data.turnIndex) {
        feedback.comboTurnIndex = data.turnIndex;
        feedback.comboInTurnCount = 0;
        feedback.isComboInTurnAlive = true;
    } else if (note->isCountedAsMiss) { // the miss may have happened before the first note of the turn left the screen
        feedback.isComboInTurnAlive = false;
    }
    if (!feedback.isComboInTurnAlive || !note->isTouched)
        return;
    ++feedback.comboInTurnCount;
    if (!data.isLastNoteOfTurn)
        return;
    feedback.HideJudgements();
    comboTextEffectEachTurn->ShowComboText(feedback.comboInTurnCount);
    if (const CharacterRef singer = mapData->CurrentMyPlayer())
        singer->PlayAnimationByName(singer->animComboName);
}

} // namespace rvx
