/*
 * Turns the kind and the text parameters of an event into calls on the camera, the field layout,
 * the movement, the characters and the lyrics. Both entry points run the same steps: they call
 * what is bound to the item, look up a pair of functions for its kind, and run one of the two, the
 * normal one or the one for a jump. Parameters arrive as strings, so each effect brings its own
 * defaults for numbers that can't be read. Everything that belongs to a role is reached through
 * StageRole, which takes swapped sides into account.
 */
#include "game/play/events/EventEffects.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "game/chart/events/NoteEventItem.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/events/StageRoles.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/Movement.h"
#include "game/play/music/MusicController.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/TextAnimation.h"

#include <algorithm>
#include <optional>

namespace rvx {

using namespace engine;

namespace {

float NumberOr(const std::string& text, float otherwise) { return ParseFloat(text).value_or(otherwise); }

void AddCameraZoom(GameController& play, const NoteEventItem& item)
{
    // The default length of one beat is evaluated even if the third parameter is a number, so
    // play.musicController must be set for each event of this kind.
    play.cameraWork.AddCameraZoom(NumberOr(item.mappingEventData1, 0.015f), NumberOr(item.mappingEventData2, 0),
                                  NumberOr(item.mappingEventData3, play.musicController->timePerBeat));
}

// The time is an argument and isn't read here, so that a jump can pass 0 and still get the same
// target and ease as the normal event.
void ZoomTo(GameController& play, const NoteEventItem& item, float seconds)
{
    play.cameraWork.SetCameraZoom(NumberOr(item.mappingEventData1, 1), seconds,
                                  ParseEase(item.mappingEventData3, true));
}

void SetCamZoom(GameController& play, const NoteEventItem& item)
{
    ZoomTo(play, item, NumberOr(item.mappingEventData2, play.musicController->timePerBeat));
}

void ZoomMapTo(GameController& play, const NoteEventItem& item, float seconds)
{
    // The second amount is turned into back / (back + 1) before it is subtracted. With the
    // parameters 0.5 and 0.25 the zoom is 0.5 - 0.25 / 1.25 = 0.3. With both defaults it is about
    // -0.014.
    const float back = NumberOr(item.mappingEventData2, 0.03f);
    play.fieldLayout.SetMapZoom(NumberOr(item.mappingEventData1, 0.015f) - back / (back + 1), seconds);
}

void AddMapZoom(GameController& play, const NoteEventItem& item)
{
    // Both parameters are amounts, so the event can't set a time and takes one beat.
    ZoomMapTo(play, item, play.musicController->timePerBeat);
}

void ScrollAt(GameController& play, const NoteEventItem& item, float seconds)
{
    play.movement.ChangeScrollSpeed(NumberOr(item.mappingEventData1, 1), seconds);
}

void ChangeScrollSpeed(GameController& play, const NoteEventItem& item)
{
    // Without a second parameter the speed changes with a time of 0, just as after a jump.
    ScrollAt(play, item, NumberOr(item.mappingEventData2, 0));
}

void ScreenShake(GameController& play, const NoteEventItem& item)
{
    const Ref<DataEventHandler> stage = DataEventHandler::ins;
    // Without a DataEventHandler only the position shakes. With one, its three switches decide.
    play.cameraWork.ScreenShake(item.mappingEventData1, item.mappingEventData2, !stage || stage->isShakePostion,
                                stage && stage->isShakeRotation, stage && stage->isShakeScale);
}

void PlayAnimation(GameController& play, const NoteEventItem& item)
{
    // StageRole treats unknown numbers as the opponent.
    const CharacterRole role = CharacterRole(Character::GetCharacterType(item.mappingEventData2));
    // StageRole gives a pointer to a member of MapData, so the singer is looked up when the event
    // happens and not when the song is loaded.
    const Ref<Character> singer = (*play.mapData).*StageRole(role).singer;
    if (singer)
        singer->PlayAnimationByName(item.mappingEventData1);
    else
        LogWarning("Can not find character to play animation");
}

/// Returns the role that a Change_Character event names, or nothing if there is no such role.
std::optional<StageRole> RoleOf(const NoteEventItem& item)
{
    const int role = Character::GetCharacterType(item.mappingEventData1);
    // This check needs Boyfriend to have the lowest and Girlfriend the highest number of the
    // roles. It comes before the cast, so an unknown number gives no role here instead of the
    // opponent.
    if (role < int(CharacterRole::Boyfriend) || role > int(CharacterRole::Girlfriend))
        return {};
    return StageRole{CharacterRole(role)};
}

/// Gives a role to another character, who must already be in the stage's list for this role.
void ChangeCharacter(GameController& play, const NoteEventItem& item)
{
    MapData& stage = *play.mapData;
    const std::optional<StageRole> part = RoleOf(item);
    const Ref<Character> present = part ? stage.*part->singer : Ref<Character>();
    // Ends without a warning both for an unknown role and for a role that nobody holds.
    if (!present)
        return;
    const Ref<Character> coming = FindNextSinger(stage, item);
    if (coming == present)
        return;
    MapData::Characters& all = stage.*part->all;
    // The present singer may be missing from the list. Adding it before it leaves lets a later
    // event call it back by name, and the search keeps it from being listed twice.
    if (std::ranges::find(all, present) == all.end())
        all.push_back(present);
    // Nothing has been switched off yet, so the present singer simply keeps the role.
    if (!coming)
        return LogWarning("Can not find character name {}", Character::GetCharacterName(item.mappingEventData2));
    coming->GetObject().SetActive(true);
    // A singer who is faded is followed by one who is equally faded.
    coming->SetAlpha(present->GetAlpha());
    present->GetObject().SetActive(false);
    (stage.*part->change)(&coming->GetObject());
}

/// Returns the words in the player's language. Event files contain only one language, so their words are looked up in
/// the table of texts.
std::string WordsOf(const NoteEventItem& item)
{
    const size_t language = size_t(std::max(0, int(SettingController::CurrentLanguage)));
    // If the list has no entry for the language, the single text is looked up instead. With two
    // entries, language 2 is already past the end.
    const bool isTranslated = GameConfig::SETTING_LANGUAGE_ENABLE > 0 && language < item.mappingEventData2List.size();
    return isTranslated ? item.mappingEventData2List[language] : Translated(Trim(item.mappingEventData2));
}

/// Scripts pass the width of their text in the place of the colour.
bool IsColor(std::string_view text)
{
    constexpr size_t Digits = 6;
    // "ff8800" is a colour. "350" is too short and "#ff8800" is too long, so both are taken for
    // something else.
    return text.size() == Digits && text.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

void ShowLyric(GameController& play, const NoteEventItem& item)
{
    Object& stage = play.mapData->GetObject();
    Ref<TextAnimation> target;
    if (!item.mappingEventData1.empty())
        if (const Ref<Object> place = stage.Find(item.mappingEventData1))
            target = place->Get<TextAnimation>();
    // Reached if the event names no object, if the stage has no such object, or if that object
    // gives no TextAnimation.
    if (!target)
        target = stage.GetInChildren<TextAnimation>(true);
    if (!target)
        return LogWarning("Can not find TextAnimation component InGameShowText");
    std::string color = item.mappingEventData3;
    // The quotes must go before the length is tested: "ff8800" with its quotes has eight
    // characters and wouldn't count as a colour.
    std::erase(color, '"');
    target->Play(IsColor(color) ? "<color=#" + color + ">" + WordsOf(item) + "</color>" : WordsOf(item));
}

// Pairs what an event does at its time with what remains of it after a jump. A null function means
// that there is nothing to do, and Perform tests for it.
struct Effect {
    using Act = void (*)(GameController&, const NoteEventItem&);
    Act happen = nullptr;
    Act leaveTraces = nullptr; ///< the lasting part, applied at once when a jump has passed the event
};

// Kinds with a single function are momentary. Their second function stays null, so a jump passes
// over camera bumps, animations, lyrics and shakes.
Effect EffectOf(NoteTriggerType kind)
{
    using enum NoteTriggerType;
    switch (kind) {
    case None:
        return {};
    case Add_Camera_Zoom:
        return {AddCameraZoom};
    case Play_Animation:
        return {PlayAnimation};
    case Change_Character:
        // A change of singer takes no time, so the same function serves both cases.
        return {ChangeCharacter, ChangeCharacter};
    case Lyric:
        return {ShowLyric};
    case Screen_Shake:
        return {ScreenShake};
    case Change_Scroll_Speed:
        // The time of 0 replaces the one from the event. The lambdas here must not capture
        // anything, or they wouldn't convert to a plain function pointer.
        return {ChangeScrollSpeed, [](GameController& play, const NoteEventItem& item) { ScrollAt(play, item, 0); }};
    case Add_Map_Zoom:
        return {AddMapZoom, [](GameController& play, const NoteEventItem& item) { ZoomMapTo(play, item, 0); }};
    case Set_Cam_Zoom:
        return {SetCamZoom, [](GameController& play, const NoteEventItem& item) { ZoomTo(play, item, 0); }};
    }
    // Reached only by a number without a case above. Leaving out a default case lets compilers
    // warn when a new kind is added and forgotten here.
    return {};
}

// `act` is a pointer to a member of Effect and selects which function of the pair runs.
void Perform(GameController& play, NoteEventItem& item, Effect::Act Effect::* act)
{
    const bool isFlash =
        item.noteTag.find("Flash") != std::string::npos || item.noteTag.find("flash") != std::string::npos;
    // Without note splashes, an item with such a tag doesn't call what is bound to it. The effect
    // of its kind below still happens.
    if (!isFlash || SettingController::IsShowNoteSplash)
        item.onTrigger();
    if (const Effect effect = EffectOf(item.triggerType); effect.*act && play.mapData)
        (effect.*act)(play, item);
}

} // namespace

Ref<Character> FindNextSinger(const MapData& stage, const NoteEventItem& item)
{
    const std::optional<StageRole> part = RoleOf(item);
    if (!part)
        return {};
    // Both sides of the comparison pass through GetCharacterName, so the name in the event and the
    // name of the object are compared in the same form.
    const std::string name = Character::GetCharacterName(item.mappingEventData2);
    const auto isCalled = [&](const Ref<Character>& singer) {
        return singer && Character::GetCharacterName(singer->GetObject().name) == name;
    };
    // The present singer comes first, because it may be missing from the list. ChangeCharacter
    // sees from this result that there is nothing to change.
    if (isCalled(stage.*part->singer))
        return stage.*part->singer;
    const MapData::Characters& all = stage.*part->all;
    const auto found = std::ranges::find_if(all, isCalled);
    return found == all.end() ? Ref<Character>() : *found;
}

void PerformEvent(GameController& play, NoteEventItem& item) { Perform(play, item, &Effect::happen); }

void ApplyLastingEffects(GameController& play, NoteEventItem& item) { Perform(play, item, &Effect::leaveTraces); }

} // namespace rvx
