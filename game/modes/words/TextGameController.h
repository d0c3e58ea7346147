/// A short puzzle during a play. The letters of a hidden word are shown, and the player has to tap or type them in
/// order before the time is over. An animation clip of the stage starts it, see
/// `AnimationTool::ShowTextGameController`. Its events report the result.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Label.h"
#include "engine/view/ImageAnimate.h"
#include "game/ui/controls/TimeCountDown.h"

#include <string>
#include <vector>

namespace rvx {

class OnTapSprite;

/// Words with the same time limit.
struct TextGameTextList {
    void Describe(engine::Describer&);

    float time = 0;    ///< seconds
    float percent = 0; ///< chance of this row, relative to the other rows
    std::vector<std::string> listText;
};

class TextGameController : public engine::Component {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TextGameController> ins;

    std::vector<TextGameTextList> dataConfig;
    engine::Ref<TimeCountDown> timeCountDown;
    /// Their names begin with the letter, for "?" with "1QUESTION".
    engine::SpriteList missingAlphaBet;
    /// A place for each letter, with a cover as its child.
    std::vector<engine::Ref<engine::ImageAnimate>> missingTextList;
    std::vector<engine::Ref<engine::Label>> textList; ///< the letters to tap
    engine::Event<> onCompleteText, onOutOfTime, onWrongText, onTrueText, onClose;

    void Play(int maximumTime);
    std::string RandomText(float maximumTime);
    void Close();
    void OnTapSpriteDown(engine::Ref<OnTapSprite> letter);

    void OnStarted() override;
    void OnFrame() override;

private:
    void StartTime(int seconds);
    void HoldTime();
    void ShowPlaces();
    void ShowLetters();
    engine::SpriteList FramesOf(char letter) const;

    size_t nextLetterIndex = 0;
    int timeLimit = 0;
    bool isTimeHeld = false;
    std::string currentText = "TEST";
};

} // namespace rvx
