// Creates the notes and effects of a play in advance, and calculates how many are needed.
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/field/Spawning.h"
#include "game/play/hud/TouchEffect.h"
#include "game/play/judging/Feedback.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

#include <cmath>
#include <set>

namespace rvx {

using namespace engine;

/// Starts to create as many notes and effects as can be on the screen at once. Each pool creates one object in each
/// frame.
void GameController::PreloadPools()
{
    // The values count up from Short to Long so that the loop over the kinds of a look can use
    // them as numbers: Short is 0, Long is 1, and Any stays outside that range.
    enum { Any = -1, Short, Long };
    // The pool size comes from the notes of the song, so MusicController::Init must have run
    // before. A missing source creates no pool.
    auto preload = [this](GameObjectPool& pool, ObjectRef source, ObjectRef parent, const std::string& tag, int kind,
                          float window) {
        if (source)
            Start(this, pool.Preload(source, parent, musicController->GetMaxNoteByTag(tag, kind, window)));
    };
    // An effect stays for its own time, not for the way of a note, so effect->time is its window.
    // Nothing is created if the player has turned the splashes off.
    auto preloadEffect = [&](ObjectRef source, const std::string& tag, int kind) {
        Ref<TouchEffect> effect = source ? source->Get<TouchEffect>() : nullptr;
        if (effect && SettingController::IsShowNoteSplash)
            preload(feedback.GetTouchEffectPool(source), source, &GetObject(), tag, kind, effect->time);
    };
    // The time a note needs from its start position to the bottom line: 12 units at a speed of 8
    // give 1.5. A boxSpeed that changes later would make these pool sizes wrong.
    const float window = std::abs(defaulBoxPos.front()->transform.Position().y - bottomLinePosition.y) / boxSpeed;
    preloadEffect(mapData->tapEffect ? mapData->tapEffect : touchEffectPrefab, "", Any);
    preload(boxSquarePool, boxSquarePrefab, boxsContainer, "", Short, window);
    preload(boxSquareLongPool, boxSquareLongPrefab, boxsContainer, "", Long, window);
    if (Ref<TextScoreBonusEffect> text = mapData->textScoreBonusEffect)
        preload(feedback.GetTextScoreBonusEffectPool(&text->GetObject()), &text->GetObject(), worldGame, "", Any, 1);

    // Several looks can share a tag, and so a pool. The first look with a tag fills it, and later
    // ones are skipped.
    std::set<std::string> tags;
    if (mapData->noteMappingData)
        for (const auto& look : mapData->noteMappingData->listNoteTemplate)
            if (tags.insert(look->tag).second)
                for (int kind = Short; kind <= (look->isShortNoteOnly ? Short : Long); ++kind)
                    if (ObjectRef source = look->GetTemplate(kind == Long)) {
                        // A look for short notes only passes here once, with kind 0. Other looks
                        // pass twice, and a kind without a template is left out.
                        preload(spawning.GetPoolGameObject(look->tag, kind == Long), source, boxsContainer, look->tag,
                                kind, window);
                        if (Ref<BoxBase> note = source->Get<BoxBase>())
                            preloadEffect(note->touchEffPrefab, look->tag, kind);
                    }
}

} // namespace rvx
