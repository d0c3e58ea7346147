/*
 * Exchanges the character on a place of the stage and controls its sound. Singers and default
 * figures both come through SetCharacter, which removes the old character, places the new one,
 * sets its look and unmutes the place; RemoveCharacter does this with the default character.
 * LoopCharacterIcon sets the icon link before SetCharacter, and RemoveCharacter clears it
 * afterwards. The link decides whether the time bar is updated and whether a tap mutes. PlayMusic
 * starts the layer that belongs to a given loop.
 */
#include "game/modes/loops/LoopCharacterSlot.h"

#include "engine/base/Unicode.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/core/ChildFinder.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/LoopGestureHints.h"
#include "game/modes/loops/MusicLoopGameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(LoopCharacterSlot)
{
    FIELDS(defaultCharacter, index, gSelected, offsetPosition, offsetLayer)
    FIELDS(isCustomCharacterColor, customCharacterColor, customCharacterDefaultMaterial, customCharacterMaterial)
    RUNTIME(character, icon, audioSource, isMute, isSolo)
    CALLABLE(Select, UnSelect, ToggleMute, ToggleSolo)
}

static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }

void LoopCharacterSlot::OnStarted() { boxCollider2D = Get<BoxCollider2D>(); }

// The character on this place

bool LoopCharacterSlot::IsDefaultCharacter() const
{
    // An empty place counts as default, so a false result also means that character isn't null.
    // The case of the names doesn't matter. Without a defaultCharacter, each character counts as a
    // singer.
    return !character || (defaultCharacter && ToLower(character->Name()) == ToLower(defaultCharacter->Name()));
}

void LoopCharacterSlot::SetCharacter(Ref<LoopCharacter> newCharacter)
{
    if (!newCharacter)
        return;
    // PlaceCharacter gives a copy the name of its template, because IsDefaultCharacter recognises
    // the default by it.
    const std::string name = newCharacter->Name();
    const bool isOfScene = newCharacter->GetObject().IsInScene() && newCharacter->GetObject().Parent();
    LeaveCharacter();
    character = isOfScene ? newCharacter : Instantiate(newCharacter);
    character->dontDestroy = isOfScene;
    PlaceCharacter(name);
    ApplyLook();
    Game().UpdateLoopCharacterLayer();
    SetMute(false);
    const bool isPlaced = !IsDefaultCharacter();
    if (isPlaced)
        Game().OnAddCharacter(character, this);
    if (icon)
        ShowTimeBar();
}

void LoopCharacterSlot::LeaveCharacter()
{
    if (!character)
        return;
    // Stops the rise begun in PlaceCharacter, which must not go on with a destroyed or hidden
    // character.
    KillTweens(character);
    if (!character->dontDestroy)
        return Destroy(&character->GetObject());
    // A character of the scene is kept and can be placed again, so the offsetLayer added by
    // ApplyLook is taken off; otherwise it would add up.
    if (!IsDefaultCharacter())
        character->SetSortingOrder(character->GetSortingOrder() - offsetLayer);
    character->GetObject().SetActive(false);
}

void LoopCharacterSlot::PlaceCharacter(const std::string& name)
{
    constexpr float Rise = 0.5f, Time = 0.5f;
    Object& object = character->GetObject();
    object.name = name;
    object.SetParent(&GetObject());
    object.SetActive(true);
    ChildFinder::SetLayerRecursively(&object, GetObject().layer);
    object.transform.SetLocalScale(character->customScale);
    // The offset grows with the vertical scale of the place: with the default y of -1.75 and a
    // world scale of 2, the character starts 3.5 units below the place.
    character->SetPosition(GetTransform().Position() + offsetPosition * GetTransform().WorldScale().y);
    character->Init();
    // The position is read after SetPosition, so the rise of 0.5 starts from the new place.
    // OutBack overshoots the end a little and then settles.
    MoveY(character, object.transform.LocalPosition().y + Rise, Time).Ease(Ease::OutBack);
}

void LoopCharacterSlot::ApplyLook()
{
    MaterialRef material = customCharacterDefaultMaterial;
    if (!IsDefaultCharacter()) {
        character->SetSortingOrder(character->GetSortingOrder() + offsetLayer + Game().GetNumCharacterOnSlot());
        material = customCharacterMaterial;
        // The delayed call holds the character and the colour themselves, so it can't colour
        // another character that has taken the place meanwhile.
        if (isCustomCharacterColor)
            CallLater(character, Time::Delta(),
                      [singer = character, tint = customCharacterColor] { singer->SetColor(tint); });
    }
    character->SetMaterial(material);
}

void LoopCharacterSlot::SetDefaultCharacter(Ref<LoopCharacter> newDefault)
{
    defaultCharacter = newDefault;
    SetCharacter(newDefault);
}

void LoopCharacterSlot::SetDefaultCharacter(bool isHorror)
{
    if (defaultCharacter && defaultCharacter->isGlitch != isHorror && defaultCharacter->swapCharacter)
        ChangeDefaultCharacter(defaultCharacter->swapCharacter);
}

void LoopCharacterSlot::ChangeDefaultCharacter(Ref<LoopCharacter> newDefault)
{
    // Has to be asked before defaultCharacter changes, because the answer depends on it. If a
    // singer stands here, the new default appears only when the singer is removed.
    const bool isShown = IsDefaultCharacter();
    defaultCharacter = newDefault;
    if (isShown)
        SetCharacter(newDefault);
}

/// Stops the sound first, because SetCharacter unmutes the place.
void LoopCharacterSlot::RemoveCharacter()
{
    if (audioSource)
        audioSource->Stop();
    SetCharacter(defaultCharacter);
    // Cleared only after SetCharacter, which calls ShowTimeBar while icon is set and so hides the
    // bar of the removed singer.
    icon = nullptr;
    Game().OnRemoveCharacter(character, this);
}

void LoopCharacterSlot::SetCustomCharacterDefaultMaterial(MaterialRef material)
{
    customCharacterDefaultMaterial = std::move(material);
    if (character && IsDefaultCharacter())
        character->SetMaterial(customCharacterDefaultMaterial);
}

void LoopCharacterSlot::SetCustomCharacterMaterial(MaterialRef material)
{
    customCharacterMaterial = std::move(material);
    if (!IsDefaultCharacter())
        character->SetMaterial(customCharacterMaterial);
}

Routine LoopCharacterSlot::InitCoroutine()
{
    SetCharacter(defaultCharacter);
    co_await Seconds(0.1f);
}

// The bar that shows how long a new singer waits for its start

void LoopCharacterSlot::ShowTimeBar()
{
    if (!timeBarSlider)
        MakeTimeBar();
    if (!timeBarSlider)
        return;
    const LoopMusicController& clock = *Game().loopMusicController;
    const float left = clock.GetLoopTimeRemaining();
    // An earlier countdown would otherwise keep changing the value and hide the new bar when it
    // ends.
    KillTweens(timeBarSlider);
    timeBarSlider->GetObject().SetActive(!IsDefaultCharacter());
    // With a TIME_LOOP of 8 s and 2 s left, the bar starts at 0.25 and reaches 0 after 2 s, at the
    // end of the loop.
    timeBarSlider->SetValue(left / clock.TIME_LOOP);
    Change(timeBarSlider, timeBarSlider->Value(), 0, left, [bar = timeBarSlider](float value) {
        bar->SetValue(value);
    }).OnComplete([bar = timeBarSlider] { bar->GetObject().SetActive(false); });
}

void LoopCharacterSlot::MakeTimeBar()
{
    const Ref<Object> source = Resources::Template("Prefabs/Tuvo/TimeBarCanvas");
    if (!source || !Game().mapCamera)
        return;
    Ref<Object> bar = Instantiate(source, &GetObject());
    ChildFinder::SetLayerRecursively(bar, GetObject().layer);
    bar->Get<Canvas>()->camera = Game().mapCamera;
    bar->transform.SetLocalScale({0.05f, 0.05f, 0.05f});
    // Set once, for the character that stands here when the bar is made; later singers use the
    // same bar.
    bar->transform.SetPosition(character->GetFootPosition());
    timeBarSlider = bar->Child(0)->Get<Slider>();
}

// Selection

void LoopCharacterSlot::Select()
{
    if (gSelected)
        gSelected->SetActive(true);
    if (IsDefaultCharacter())
        PlayAnimationSelect();
    Game().selectedSlot = this;
}

void LoopCharacterSlot::UnSelect()
{
    if (gSelected)
        gSelected->SetActive(false);
}

void LoopCharacterSlot::PlayAnimationSelect()
{
    if (character)
        character->PlayAnimationByName("select");
}

void LoopCharacterSlot::OnClick()
{
    Game().UnSelectAll();
    if (!icon)
        return Select();
    Game().selectedSlot = this;
    if (gSelected)
        gSelected->SetActive(true);
    ToggleMute();
    LoopGestureHints::OnDone(LoopGesture::Mute);
}

// Sound

void LoopCharacterSlot::SetMute(bool mute)
{
    constexpr float Loudness = 1.4f; // makes a full stage about as loud as a song
    if (!audioSource)
        return;
    isMute = mute;
    // Only the volume drops to 0; the clip runs on, so an unmuted singer is still in step with the
    // others.
    audioSource->SetVolume(mute ? 0 : Loudness);
    if (character)
        character->SetMute(mute);
}

void LoopCharacterSlot::Record(LoopGameActionType type) const
{
    LoopGameActionTrackingController::Instance().AddActionTrackingData(
        type, Game().IndexOfSlot(const_cast<LoopCharacterSlot*>(this)), Game().IndexOfIcon(icon));
}

void LoopCharacterSlot::ToggleMute()
{
    if (!character)
        return;
    SetMute(!isMute);
    Record(LoopGameActionType::ToggleMute);
}

void LoopCharacterSlot::ToggleSolo()
{
    isSolo = !isSolo;
    Record(LoopGameActionType::ToggleSolo);
}

void LoopCharacterSlot::SetHighlight(bool on)
{
    // Goes past the SetMute of the place, so isMute and the volume keep their values.
    if (character)
        character->SetMute(!on);
}

void LoopCharacterSlot::SaveCurrentState()
{
    savedMute = isMute;
    savedSolo = isSolo;
}

void LoopCharacterSlot::RestoreLastState()
{
    SetMute(savedMute);
    isSolo = savedSolo;
}

/// Plays the singer's layer for this loop. If the layer has another length than the loop, its sound and the singer's
/// movements are played faster or slower.
void LoopCharacterSlot::PlayMusic(int loopNumber, float loopLength)
{
    if (!character || !character->musicLoop || !audioSource || character->musicLoop->musicLoops.empty())
        return;
    const MusicLoopData& music = *character->musicLoop;
    // A layer of 8 s in a loop of 4 s gets the pitch 2 and plays twice as fast. A timeLoop of 0
    // gives the pitch 1. loopLength must be above 0.
    const float pitch = music.timeLoop > 0 ? music.timeLoop / loopLength : 1;
    // The layers take turns: with 2 layers, loop 5 plays the one with index 1.
    audioSource->SetClip(music.musicLoops[size_t(loopNumber) % music.musicLoops.size()]);
    audioSource->SetPitch(pitch);
    character->SetAnimationSpeed(pitch);
    audioSource->Play();
    if (timeBarSlider) { // the loop may have started before the bar was empty
        KillTweens(timeBarSlider);
        timeBarSlider->GetObject().SetActive(false);
    }
}

} // namespace rvx
