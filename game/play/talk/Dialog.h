/// A box in which two or more talk: their portraits, and the lines typed out one after the other. A tap shows the whole
/// line, the next one goes on; after the last line the box hides itself. It serves one conversation. The space bar,
/// Return and the lanes' keys do the same.
///
///     Ref<Dialog> box = Instantiate(Resources::Template("play/talk/Bram"))->Get<Dialog>();
///     box->Load("maps/talk/lamplight-strut/before", [this] { Begin(); });
///
/// The text is looked for in the player's language, "...-de", and then without it.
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

    // Who talks: two portraits, or any number that are found by their names
    ObjectRef opPlayer, myPlayer;
    bool isUseCustomCharacter = false;
    std::vector<ObjectRef> listCustomPlayer;
    std::vector<ObjectRef> listCustomPlayerBefore; ///< beside the line before

    // What is said
    engine::Ref<engine::TextElement> dialogText;
    engine::Ref<engine::TextElement> dialogTextBefore; ///< may be none
    std::string dialogTextId;                          ///< "maps/" + this in place of the path given to Load
    Text dialogTextAsset;                              ///< when there is no other
    std::vector<Text> listDialogTextAsset;             ///< by language
    bool isRandomText = false;                         ///< only one of the lines
    bool autoRun = false;                              ///< goes on by itself
    ObjectRef more;                                    ///< there when the line has been said: it's the player's turn
    bool hasExpression = false;

    // How it sounds
    bool hasSound = true;
    std::vector<Clip> listCustomSound; ///< that lines name
    Clip opPlayerSound, myPlayerSound;
    Clip defaultPlayerSound;
    bool isOpPlayerSoundLoop = true; ///< stored with boxes; all voices repeat
    Clip dialogCloseSound;           ///< when somebody else begins to speak

    /// Turns to who speaks. Triggers: "-open" for a new speaker, with the line's state before it, and "center-" before
    /// that when the speaker stands in the middle; only the state when nothing but it changes.
    engine::Ref<engine::Animator> animBoxState;

    void Load(const std::string& path, std::function<void()> action);
    void Load() { Load(dialogTextId, {}); }
    void NextLine();
    void End();
    void OnSkip();
    void AddSound(Clip clip);
    Clip GetSound(const std::string& name) const;
    ObjectRef GetCurrentPlayer();

    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override { End(); }
    void OnDestroyed() override { End(); }

private:
    Text FindText(const std::string& path) const;
    bool Read(const Text& source);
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

    std::string source; ///< where the text was looked for, and in which language
    int language = 0;
    Listener others = Listener::Anybody; ///< to whom this player doesn't belong
    std::vector<DialogLine> lines;
    int lineIndex = -1;
    std::optional<std::string> speakerName; ///< none before the first line
    std::string lineText, currentExpression, currentBoxState;
    bool isPlayerSpeaking = false, isSpeakerChanged = false, isBoxStateChanged = false;
    engine::Sequence voice;    ///< while the line is typed
    engine::RoutineRef goesOn; ///< by itself, behind it
    std::function<void()> onEnd;
    double laneKeyAt = 0; ///< since when the lanes' keys rest
    bool hearsLaneKeys = false;
};

} // namespace rvx
