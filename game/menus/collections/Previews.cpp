// Shows the selected item as it will look in a play.
#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/content/characters/CharacterGif.h"
#include "game/core/CommonUtils.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/TouchEffect.h"
#include "game/sound/BPMTick.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/IntroData.h"
#include "game/stage/TextScoreBonusEffect.h"
#include "game/stage/characters/CharacterCheck.h"
#include "game/ui/animation/ShowAnimation.h"
#include "game/ui/loading/SmallLoadingUI.h"

namespace rvx {

using namespace engine;

// Empties the stage and returns to the state for a live preview. ShowAvatar hides tCharacterShow,
// so it has to be activated again here, or the next preview would stay invisible.
void CharacterSelect::ClearPreview()
{
    CommonUtils::DestroyChildren(tCharacterShow);
    previewObject = loadedPreview = nullptr;
    tCharacterShow->SetActive(true);
    if (gCharacterAvatar)
        gCharacterAvatar->SetActive(false);
    if (gButtonVoice)
        gButtonVoice->GetObject().SetActive(false);
}

Routine CharacterSelect::ShowPreviewRoutine(SelectionItem item)
{
    // The load is stepped by hand so that the loading sign can be raised whenever it has to wait.
    // Each wait is passed on to the caller.
    Routine load = LoadPreviewRoutine(item);
    while (load.Step()) {
        SmallLoadingUI::Instance()->ShowLoading(); // not shown for items that load at once
        co_yield load.Current();
    }
    SmallLoadingUI::Instance()->HideLoading();
    // Either a live preview or an active avatar counts as success.
    if (!previewObject && !(gCharacterAvatar && gCharacterAvatar->IsActive()))
        DebugLog::LogWarning("Load character failed");
    // Only touch effects need repeating. The loop ends when the reference becomes empty, so this
    // routine can outlast the loading by far.
    const Ref<TouchEffect> effect = previewObject ? previewObject->Get<TouchEffect>() : nullptr;
    while (effect) { // each effect begins before the last one has faded
        effect->Play(SharedRandom().Int(0, 4));
        co_await Seconds(0.4f);
    }
}

Routine CharacterSelect::LoadPreviewRoutine(SelectionItem item)
{
    if (!item.resource)
        co_return;
    Routine load = item.resource->LoadRoutine(this);
    while (load.Step()) {
        const Item step = load.Current();
        // The marker ends the load early, with the picture in place of a live preview.
        if (step.As<LoadYieldMarker>()) {
            ShowAvatar(item);
            co_return;
        }
        const LoadedAssetResult* result = step.As<LoadedAssetResult>();
        // Anything that is neither marker nor result is a wait, which the caller has to carry out
        // before the load goes on.
        if (!result) {
            co_yield step;
            continue;
        }
        loadedPreview = result->Value;
        ObjectRef copy = Instantiate(loadedPreview, tCharacterShow);
        // Removed before the copy is activated, so that the entrance doesn't play in the preview.
        if (Ref<ShowAnimation> entrance = copy->Get<ShowAnimation>())
            DestroyNow(entrance);
        copy->SetActive(true);
        if (Ref<Character> singer = copy->Get<Character>(); singer && singer->GetArt() == Character::Art::Gif)
            // for other singers, this only waits for a frame, in which they would be visible before SetupPreview
            co_await singer->LoadCharacterResource();
        // Can only be judged after the wait above, which loads the pictures. ClearPreview must
        // come before ShowAvatar, because it hides the avatar and shows tCharacterShow again,
        // which would undo ShowAvatar.
        if (item.resource->IsGifCharacter() && !item.resource->gifCharacterData->HasIdlePose()) {
            ClearPreview(); // its pictures couldn't be loaded
            ShowAvatar(item);
            co_return;
        }
        SetupPreview(copy, item);
    }
}

void CharacterSelect::ShowAvatar(const SelectionItem& item)
{
    // The live preview and the avatar are never meant to be seen together. Without an avatar
    // object, nothing is shown.
    tCharacterShow->SetActive(false);
    if (!gCharacterAvatar)
        return;
    gCharacterAvatar->SetActive(true);
    imgCharacterAvatar->sprite = item.sprite;
    imgCharacterAvatar->preserveAspect = true;
}

void CharacterSelect::AddBeatTicker(Object& dancer)
{
    // Gives the preview a fixed tempo: at 100 beats a minute, a beat comes every 60 / 100 = 0.6
    // seconds.
    Ref<BPMTick> beat = dancer.Add<BPMTick>();
    beat->bpm = 100;
    for (const Ref<Component>& part : dancer.AllInChildren<Component>())
        beat->Add(&part->GetObject()); // ignores parts that don't move to the beat
}

// Prepares a new copy according to the components it has; one without a given component skips that
// step. Call it once for each copy, because the scale is multiplied by customScale and a second
// call could enlarge it again.
void CharacterSelect::SetupPreview(ObjectRef preview, SelectionItem item)
{
    previewObject = preview;
    Transform& place = preview->transform;
    AddBeatTicker(*preview);
    if (Ref<Character> singer = preview->Get<Character>()) {
        const float size = singer->characterSelectionScale;
        place.SetLocalScale({size, size, size});
        singer->SetSortingOrder(1000);
        // ClearPreview has hidden the button, so it appears only for singers with a voice.
        if (gButtonVoice) {
            gButtonVoice->GetObject().SetActive(singer->HasVoiceData());
            if (singer->HasVoiceData())
                gButtonVoice->Enable(item.resource);
        }
        // Without GIF singers, whose pictures are still loading.
        if (PlayerDataPrefs::isDebugMode && !preview->Get<CharacterGif>())
            CheckCharacter(*preview);
    }
    if (Ref<HealthBar> bar = preview->Get<HealthBar>()) {
        bar->Init();
        if (const ObjectRef shade = preview->Find("Shade"))
            shade->SetActive(false); // it is only needed in front of a stage
    }
    if (isResetPosition)
        place.SetLocalPosition({});
    place.SetLocalRotation({});
    // Must follow the singer's own scale, which is set above and would otherwise overwrite this
    // one. A singer of size 0.5 with a customScale of 2 ends at 1.
    place.SetLocalScale(place.LocalScale() * customScale);
    if (Ref<TextScoreBonusEffect> judgement = preview->Get<TextScoreBonusEffect>())
        judgement->Preview();
    if (Ref<IntroData> countdown = preview->Get<IntroData>())
        countdown->Preview();
    if (Ref<ComboTextEffect> turn = preview->Get<ComboTextEffect>())
        turn->Preview(1234);
}

} // namespace rvx
