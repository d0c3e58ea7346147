/// A short puzzle over a play: a word is hidden, its letters lie about, and they want to be tapped or typed in order
/// before the time is over. A clip of the stage opens it, see `AnimationTool::ShowTextGameController`; its events say
/// how it went.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Label.h"
#include "engine/view/ImageAnimate.h"
#include "game/ui/controls/TimeCountDown.h"

#include <string>
#include <vector>

namespace rvx {

class OnTapSprite;

/// Words that are given the same time.
struct TextGameTextList {
    void Describe(engine::Describer&);

    float time = 0;    ///< seconds
    float percent = 0; ///< how often they are drawn, against the other rows
    std::vector<std::string> listText;
};

class TextGameController : public engine::Component {
public:
    void Describe(engine::Describer&);
    static inline engine::Ref<TextGameController> ins;

    std::vector<TextGameTextList> dataConfig;
    engine::Ref<TimeCountDown> timeCountDown;
    engine::SpriteList missingAlphaBet;                             ///< named after their letters; "1QUESTION" is "?"
    std::vector<engine::Ref<engine::ImageAnimate>> missingTextList; ///< a place for each letter, its cover in it
    std::vector<engine::Ref<engine::Label>> textList;               ///< the letters to tap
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
