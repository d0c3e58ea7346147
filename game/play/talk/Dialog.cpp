/*
 * Runs a conversation: finds its text, reads it into lines, and shows them one at a time with
 * portrait, box, voice and typed letters. Load must come first: it keeps the action for the end
 * and goes to the first line. NextLine leaves the old line and hands the new one to ShowLine,
 * which sets the speaker, moves the box, plays the expression and starts typing. When typing is
 * done, OnTyped stops voice and face. Taps, keys and autoRun lead back to NextLine, which calls
 * End after the last line.
 */
#include "game/play/talk/Dialog.h"

#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/text/TextReveal.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ReturnKey.h"
#include "engine/view/ImageAnimate.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/DelayedAction.h"
#include "game/core/SetShown.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/hud/KeyLetters.h"
#include "game/play/judging/LaneKeys.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <set>

namespace rvx {

using namespace engine;

DESCRIBE(Dialog)
{
    OPEN_CLASS()
    BASES(IPointerClick)
    FIELDS(opPlayer, myPlayer, isUseCustomCharacter, listCustomPlayer, listCustomPlayerBefore, dialogText,
           dialogTextBefore, dialogTextId, dialogTextAsset, listDialogTextAsset, isRandomText, listCustomSound,
           opPlayerSound, isOpPlayerSoundLoop, myPlayerSound, defaultPlayerSound, dialogCloseSound, autoRun,
           hasExpression, animBoxState, hasSound, more)
    RUNTIME(lineIndex, lineText, speakerName, currentExpression)
    OVERLOADED(Load)
    OPEN(OnSkip, NextLine, End, AddSound)
}

// The text

void Dialog::Load(const std::string& path, std::function<void()> action)
{
    onEnd = std::move(action); // set first, because the caller must continue even if there is no text
    source = path;
    language = SettingController::CurrentLanguage;
    // Chosen once for the whole conversation. When FollowLanguage reads the text again, the same
    // kind of lines is left out, so lineIndex still fits if the translations have the same lines.
    excludedListener = Input::Get().UsesFingers() ? Listener::WithKeys : Listener::WithFingers;
    if (!Read(FindText(path))) {
        LogError("Error load text assets {}", path);
        return End();
    }
    // The first line's state is compared with this one. It matters if that line has no speaker,
    // since a new speaker opens the box anyway: if the first and last lines are both "loud", a
    // first line without a speaker sets no trigger.
    currentBoxState = lines.empty() ? "" : lines.back().boxState;
    laneKeyAt = Time::RealNow();
    if (!defaultPlayerSound)
        defaultPlayerSound = Resources::Load<AudioClip>("Audio/pixelText");
    GetObject().SetActive(true);
    NextLine(); // hides the dialog again if there are no lines
}

// Tries the language's entry in listDialogTextAsset or, if the list is too short, the delivered
// text with the language's code. Then come dialogTextAsset and the delivered text without a code.
// For the path "maps/a" and the code "de", "maps/a-de" is asked for before "maps/a". English has
// no suffix.
Dialog::Text Dialog::FindText(const std::string& path) const
{
    const std::string base = dialogTextId.empty() ? path : "maps/" + dialogTextId;
    const AssetDeliveryDownload& delivery = AssetDeliveryDownload::Instance();
    Text text;
    if (GameConfig::SETTING_LANGUAGE_ENABLE >= 1) {
        const size_t language = size_t(SettingController::CurrentLanguage);
        const std::string& code = SettingController::CurrentLanguageCode();
        text = language < listDialogTextAsset.size() ? listDialogTextAsset[language]
                                                     : delivery.GetText(code == "en" ? base : base + "-" + code);
    }
    if (!text)
        text = dialogTextAsset;
    return text ? text : delivery.GetText(base);
}

// Ignores case. Without a name, nothing matches, so a line without a speaker hides all the
// portraits in the list. The object must not be null.
static bool IsNamed(const Dialog::ObjectRef& object, const std::optional<std::string>& name)
{
    return name && EqualsIgnoreCase(object->name, *name);
}

/// Returns true if the clip shows this expression. A portrait's animator has a clip for each expression, and a state of
/// the same name.
static bool IsExpression(std::string_view clip, std::string_view expression)
{
    return EqualsIgnoreCase(Trim(clip), expression);
}

// Replaces the first "{keys}" with the letters of the lanes, as they are written for this label.
// Without LaneKeys in the world, the text stays as it is.
static void NameKeys(std::string& text, const TextElement& label)
{
    constexpr std::string_view Keys = "{keys}";
    const Ref<LaneKeys> keys = FindFirst<LaneKeys>();
    if (const size_t place = text.find(Keys); place != std::string::npos && keys)
        text.replace(place, Keys.size(), LettersOn(std::span(keys->keys).first(GameController::LaneCount), label));
}

// Leaves the present lines untouched if it fails, so FollowLanguage can keep showing the old
// language.
bool Dialog::Read(const Text& source)
{
    if (!source || !dialogText)
        return false;
    Result<DialogText> text = DialogText::Read(source->text, isRandomText);
    if (!text) {
        LogError("The conversation {} can't be read: {}", source->name, text.Message());
        return false;
    }
    // Must come before the lines are moved out of the text. It also sees the lines for the other
    // kind of player, which are removed below.
    Check(*text, source->name);
    lines = std::move(text->lines);
    std::erase_if(lines, [this](const DialogLine& line) { return line.listener == excludedListener; });
    for (DialogLine& line : lines)
        if (line.listener == Listener::WithKeys)
            NameKeys(line.text, *dialogText);
    hasExpression = text->hasExpression;
    return true;
}

void Dialog::Check(const DialogText& text, std::string_view name) const
{
    std::set<std::string> problems; // each only once
    for (const DialogLine& line : text.lines)
        if (const std::string problem = ProblemOf(line); !problem.empty() && problems.insert(problem).second)
            LogWarning("The conversation {}: {}", name, problem);
}

/// Returns the message for a speaker or an expression that this box doesn't have, or "" if it has both.
std::string Dialog::ProblemOf(const DialogLine& line) const
{
    if (!line.isSaid || !line.speaker)
        return "";
    // With two portraits, each name other than "bf" means opPlayer, so an unknown name gives no
    // message here. Only the list of custom portraits can lack a speaker.
    ObjectRef portrait = *line.speaker == "bf" ? myPlayer : opPlayer;
    if (isUseCustomCharacter) {
        const auto found = std::ranges::find_if(
            listCustomPlayer, [&](const ObjectRef& each) { return each && IsNamed(each, line.speaker); });
        if (found == listCustomPlayer.end())
            return fmt::format("the dialog box has no speaker \"{}\"", *line.speaker);
        portrait = *found;
    }
    const Ref<Animator> face = portrait ? portrait->Get<Animator>() : Ref<Animator>();
    if (!face || !face->controller || line.expression.empty())
        return "";
    std::vector<std::string_view> expressions;
    for (const AssetRef<AnimationClip>& clip : face->controller->Clips())
        expressions.push_back(clip->name);
    if (std::ranges::any_of(expressions, [&](std::string_view each) { return IsExpression(each, line.expression); }))
        return "";
    return fmt::format("{} has no face \"{}\"{}", *line.speaker, line.expression,
                       Suggestion(line.expression, expressions));
}

/// The player can change the language in a pause, for example because a lesson wasn't understood. Then types the
/// current line again in the new language.
void Dialog::FollowLanguage()
{
    const int chosen = SettingController::CurrentLanguage;
    // A random text isn't read again, because that could choose a different line.
    if (chosen == language || isRandomText || lineIndex < 0)
        return;
    // Set before reading, so that a text that is missing in this language isn't searched again in
    // each frame.
    language = chosen;
    if (!Read(FindText(source)) || lineIndex >= int(lines.size()))
        return;
    // Ends the typing and the voice of the old text, because Type starts both anew.
    KillTweens(dialogText);
    if (dialogTextBefore && lineIndex > 0)
        dialogTextBefore->SetText(lines[size_t(lineIndex) - 1].text);
    lineText = lines[size_t(lineIndex)].text;
    PlayExpression();
    Type(lines[size_t(lineIndex)]);
}

// From line to line

void Dialog::NextLine()
{
    if (HasTweens(dialogText)) // the line is still being typed: completes it
        return KillTweens(dialogText, true);
    do {
        // The cast keeps the subtraction signed. Without lines, -1 >= -1 ends the conversation at
        // once; with three lines, it ends when lineIndex is 2.
        if (lineIndex >= int(lines.size()) - 1)
            return End();
        LeaveLine();
        lineText = lines[size_t(++lineIndex)].text;
    } while (!lines[size_t(lineIndex)].isSaid);
    ShowLine(lines[size_t(lineIndex)]);
}

// Runs before ShowLine changes speakerName, so the name and the text are still those of the line
// that is being left. Before the first line there is no such speaker, and the portraits stay as
// they are.
void Dialog::LeaveLine()
{
    if (lineIndex >= 0)
        for (const ObjectRef& portrait : listCustomPlayerBefore)
            if (portrait)
                portrait->SetActive(IsNamed(portrait, speakerName));
    if (dialogTextBefore)
        dialogTextBefore->SetText(lineText);
}

void Dialog::End()
{
    GetObject().SetActive(false);
    KillTweens(dialogText);
    // OnDisabled and OnDestroyed come here too. Taking the action out of onEnd first makes it run
    // at most once for each Load, and the local copy stays valid while it runs.
    if (const std::function<void()> action = std::exchange(onEnd, nullptr))
        action();
}

/// Continues the conversation, unless the play is paused.
void Dialog::OnSkip()
{
    if (GameStatic::ins && GameStatic::ins->gameController && GameStatic::ins->gameController->IsPaused())
        return;
    NextLine();
    if (hasSound)
        AudioManager2::Instance().PlaySFX("clickText");
}

/// Ignores the lanes' keys, which count as touches during a song. OnFrame handles them, like the other keys.
void Dialog::OnPointerClick(const PointerEvent& event)
{
    if (const Touch* touch = Input::Get().Find(event.finger); !touch || !touch->key)
        OnSkip();
}

/// Returns true if a lane's key was pressed for the dialog. Presses that are still meant for the song don't count: the
/// keys only work after none of them was pressed for a moment.
bool Dialog::IsAskedByLaneKey()
{
    constexpr double Rest = 0.7; // seconds without a press
    const Ref<LaneKeys> keys = FindFirst<LaneKeys>();
    if (!keys || !keys->WentDown())
        return false;
    // Each press restarts the measurement, whether it counts or not. Presses 0.3, 0.6 and 1.5
    // seconds after Load leave gaps of 0.3, 0.3 and 0.9, so the third is the first to count. From
    // then on hearsLaneKeys stays true, and quick presses count as well.
    const double before = std::exchange(laneKeyAt, Time::RealNow());
    return hearsLaneKeys |= laneKeyAt - before > Rest;
}

void Dialog::OnFrame()
{
    FollowLanguage();
    TurnBox();
    Input& input = Input::Get();
    const bool isAsked = input.WentDown(Key::Space) || input.WentDown(Key::Return) || IsAskedByLaneKey();
    if (!isAsked || Interface::Get().IsCovered(*this))
        return;
    input.HideKeyPress(Key::Space); // it would also press the marked button, such as SKIP
    if (const Ref<ReturnKey> buttons = FindFirst<ReturnKey>())
        buttons->Pause(); // otherwise, a press too many would press NEXT on the result before the player has seen it
    OnSkip();
}

// A line

void Dialog::ShowLine(const DialogLine& line)
{
    // Both comparisons need the old values, so they come before the assignments. speakerName is
    // empty at first, which makes the first named speaker a new one.
    isSpeakerChanged = line.speaker != speakerName;
    speakerName = line.speaker;
    isBoxStateChanged = line.boxState != currentBoxState;
    currentBoxState = line.boxState;
    currentExpression = line.expression;
    isPlayerSpeaking = speakerName == "bf";
    DebugLog::Log("char name {} text : {} :: expression = {}", speakerName.value_or(""), lineText, currentExpression);
    // ShowSpeaker has to be first: it can change myPlayer, and the steps after it ask
    // GetCurrentPlayer whose position and face to use.
    ShowSpeaker();
    MoveBox();
    PlayExpression();
    Type(line);
}

void Dialog::ShowSpeaker()
{
    if (isUseCustomCharacter) {
        for (const ObjectRef& portrait : listCustomPlayer) {
            if (!portrait)
                continue;
            portrait->SetActive(IsNamed(portrait, speakerName));
            // From here on, GetCurrentPlayer returns this portrait. If no portrait has the
            // speaker's name, myPlayer remains the previous one.
            if (portrait->IsActive())
                myPlayer = portrait;
        }
        return;
    }
    if (opPlayer)
        opPlayer->SetActive(!isPlayerSpeaking);
    if (myPlayer)
        myPlayer->SetActive(isPlayerSpeaking);
}

// Fills a missing portrait with the first custom one, which is why it isn't const. The result can
// still be null, so callers check it.
Dialog::ObjectRef Dialog::GetCurrentPlayer()
{
    const ObjectRef first = listCustomPlayer.empty() ? ObjectRef() : listCustomPlayer.front();
    if (!myPlayer)
        myPlayer = first;
    if (!opPlayer)
        opPlayer = first;
    return isUseCustomCharacter || isPlayerSpeaking ? myPlayer : opPlayer;
}

static bool IsCentered(const Object& speaker)
{
    constexpr float Middle = 2; // world units to both sides
    return std::abs(speaker.transform.Position().x) < Middle;
}

/// Turns the box to the speaker's side, which can change with the shape of the window.
void Dialog::TurnBox()
{
    const ObjectRef speaker = GetCurrentPlayer();
    // A box whose speaker is in the middle keeps the direction it had. Otherwise it is mirrored
    // for a speaker on the left.
    if (animBoxState && speaker && !IsCentered(*speaker))
        animBoxState->GetTransform().SetLocalScale({speaker->transform.Position().x < 0 ? -1.0f : 1.0f, 1, 1});
}

void Dialog::MoveBox()
{
    const ObjectRef speaker = GetCurrentPlayer();
    if (!animBoxState || !speaker)
        return;
    // Texts in the plain form have no box state, so a new speaker gives "-open", or "center--open"
    // in the middle. With the same speaker and state, no trigger is set.
    const std::string trigger = (IsCentered(*speaker) ? "center-" : "") + currentBoxState;
    if (isSpeakerChanged) {
        TurnBox();
        animBoxState->SetTrigger(trigger + "-open");
        if (dialogCloseSound && hasSound)
            AudioManager2::Instance().PlaySFX(dialogCloseSound, "");
    } else if (isBoxStateChanged) {
        animBoxState->SetTrigger(trigger);
    }
}

void Dialog::Type(const DialogLine& line)
{
    Stop(goesOn); // the player may have continued earlier
    SetShown(more, false);
    // A clip without length is left out, because its repetitions would have no time between them.
    if (const Clip clip = VoiceOf(line); clip && clip->Length() > 0) {
        voice = Sequence(this);
        // The wait comes before the sound: a clip of 0.1 seconds is first heard after 0.1 seconds,
        // then at 0.2 and so on.
        voice.Interval(float(clip->Length())).Call([this, clip] {
            if (hasSound)
                AudioManager2::Instance().PlaySFX(clip, "");
        });
        // Repeats without end until OnTyped kills it. The label as id, shared with the typing
        // below, lets NextLine and End reach both.
        voice.Loops(-1).Id(dialogText);
    }
    dialogText->SetText(lineText);
    dialogText->SetRevealed(0);
    Change(this, 0.0f, 1.0f, RevealTime(lineText),
           [this](float share) {
               if (dialogText)
                   dialogText->SetRevealed(RevealedCharacters(dialogText->Characters(), share));
           })
        .Id(dialogText)
        .OnComplete([this] { OnTyped(); });
}

// The sound named by the line wins over the speaker's own, and that over the default. An empty or
// unknown name falls through to the speaker's.
Dialog::Clip Dialog::VoiceOf(const DialogLine& line) const
{
    if (const Clip clip = GetSound(line.sound))
        return clip;
    const Clip& own = isPlayerSpeaking ? myPlayerSound : opPlayerSound;
    return own ? own : defaultPlayerSound;
}

void Dialog::OnTyped()
{
    voice.Kill();
    StopExpression();
    SetShown(more, !autoRun);
    // Type stops this routine, so a tap during the delay doesn't make the box skip a line later.
    if (autoRun)
        goesOn = Start(this, DelayedAction::Run(1, [this] { NextLine(); }));
}

Dialog::Clip Dialog::GetSound(const std::string& name) const
{
    for (const Clip& clip : listCustomSound)
        if (clip && !name.empty() && EqualsIgnoreCase(clip->Name(), name))
            return clip;
    return nullptr;
}

void Dialog::AddSound(Clip clip)
{
    // Compares the clips, not their names. Of two clips with the same name, GetSound finds the one
    // added first.
    if (std::find(listCustomSound.begin(), listCustomSound.end(), clip) == listCustomSound.end())
        listCustomSound.push_back(std::move(clip));
}

// Expressions

template<class F> static void ForClips(const Ref<Animator>& face, const std::string& expression, F use)
{
    if (!face->controller || expression.empty())
        return;
    // Passes on the clip's own name, since the state is spelled like the clip, which may differ
    // from the text in case or outer spaces.
    for (const AssetRef<AnimationClip>& clip : face->controller->Clips())
        if (IsExpression(clip->name, expression))
            use(clip->name);
}

void Dialog::PlayExpression()
{
    const ObjectRef speaker = GetCurrentPlayer();
    if (!speaker)
        return;
    if (Ref<ImageAnimate> pictures = speaker->Get<ImageAnimate>())
        pictures->Play();
    if (Ref<Animator> face = speaker->Get<Animator>()) {
        // StopExpression disabled the animator after the previous line, so it must be enabled
        // again before it plays.
        face->SetEnabled(true);
        ForClips(face, currentExpression, [&face](const std::string& state) { face->Play(state); });
    }
}

/// Stops the speaker at the first frame of the expression when the line is complete.
void Dialog::StopExpression()
{
    const ObjectRef speaker = GetCurrentPlayer();
    if (!speaker)
        return;
    if (Ref<ImageAnimate> pictures = speaker->Get<ImageAnimate>())
        pictures->Stop();
    if (Ref<Animator> face = speaker->Get<Animator>()) {
        if (face->IsEnabled())
            ForClips(face, currentExpression, [&face](const std::string& state) { face->PlayAt(state, 0, 0); });
        // Comes after the jump to the first frame, so that the face stays there until the next
        // line.
        face->SetEnabled(false);
    }
}

} // namespace rvx
