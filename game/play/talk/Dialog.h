/// A dialog box in which two or more characters talk. Shows their portraits, and types their lines one after the other.
/// A tap completes the line, and the next tap continues. The space bar, Return and the lanes' keys do the same. After
/// the last line, the box hides itself. It can only be used for one conversation.
///
///     Ref<Dialog> box = Instantiate(Resources::Template("play/talk/Bram"))->Get<Dialog>();
///     box->Load("maps/talk/lamplight-strut/before", [this] { Begin(); });
///
/// The text is searched in the player's language first, as "...-de", then without a language.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/object/Routine.h"
#include "engine/scene/Package.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "game/play/talk/DialogText.h"

#include <functional>

namespace rvx {

class Dialog : public engine::Component, public engine::IPointerClick {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Clip = engine::AudioClipRef;
    using Text = std::shared_ptr<engine::TextAsset>;

    void Describe(engine::Describer&);

    // Speakers: two portraits, or any number of them that are found by name
    ObjectRef opPlayer, myPlayer;
    bool isUseCustomCharacter = false;
    std::vector<ObjectRef> listCustomPlayer;
    std::vector<ObjectRef> listCustomPlayerBefore; ///< portraits beside the previous line

    // Text
    engine::Ref<engine::TextElement> dialogText;
    engine::Ref<engine::TextElement> dialogTextBefore; ///< the previous line; may be null
    std::string dialogTextId;                          ///< if set, "maps/" + this replaces the path given to Load
    Text dialogTextAsset;                              ///< used if there is no text in the player's language
    std::vector<Text> listDialogTextAsset;             ///< by language
    bool isRandomText = false;                         ///< shows only one of the lines, chosen at random
    bool autoRun = false;                              ///< continues without a tap
    ObjectRef more;                                    ///< visible when a line is complete and the box waits for a tap
    bool hasExpression = false;

    // Sound
    bool hasSound = true;
    std::vector<Clip> listCustomSound; ///< sounds that lines can name
    Clip opPlayerSound, myPlayerSound;
    Clip defaultPlayerSound;
    bool isOpPlayerSoundLoop = true; ///< has no effect, because all voices repeat; older dialogs contain it
    Clip dialogCloseSound;           ///< played when the speaker changes

    /// Turns towards the speaker. For a new speaker, it gets the trigger "STATE-open", with the state of the line. If
    /// only the state changes, it gets "STATE". If the speaker is in the middle, "center-" is put before the trigger.
    engine::Ref<engine::Animator> animBoxState;

    void Load(const std::string& path, std::function<void()> action);
    void Load() { Load(dialogTextId, {}); }
    void NextLine();
    void End();
    void OnSkip();
    void AddSound(Clip clip);
    /// Logs a warning for each speaker without a portrait in this box, and for each expression that the speaker's
    /// portrait doesn't have. `name` is the text's name for these messages.
    void Check(const DialogText& text, std::string_view name) const;
    Clip GetSound(const std::string& name) const;
    ObjectRef GetCurrentPlayer();

    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override { End(); }
    void OnDestroyed() override { End(); }

private:
    Text FindText(const std::string& path) const;
    bool Read(const Text& source);
    std::string ProblemOf(const DialogLine& line) const;
    void FollowLanguage();
    bool IsAskedByLaneKey();
    void LeaveLine();
    void ShowLine(const DialogLine& line);
    void ShowSpeaker();
    void MoveBox();
    void TurnBox();
    void Type(const DialogLine& line);
    Clip VoiceOf(const DialogLine& line) const;
    void OnTyped();
    void PlayExpression();
    void StopExpression();

    std::string source; ///< the path that was given to Load
    int language = 0;
    Listener excludedListener = Listener::Anybody; ///< lines for this kind of player are left out
    std::vector<DialogLine> lines;
    int lineIndex = -1;
    std::optional<std::string> speakerName; ///< empty before the first line
    std::string lineText, currentExpression, currentBoxState;
    bool isPlayerSpeaking = false, isSpeakerChanged = false, isBoxStateChanged = false;
    engine::Sequence voice;    ///< repeats while the line is typed
    engine::RoutineRef goesOn; ///< continues after the line, if autoRun is set
    std::function<void()> onEnd;
    double laneKeyAt = 0; ///< when a lane's key was last pressed
    bool hearsLaneKeys = false;
};

} // namespace rvx
