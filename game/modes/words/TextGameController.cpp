/*
 * Runs a word puzzle. Play draws a word, starts the countdown and shows a covered place for each
 * letter, together with the same letters in random order. OnTapSpriteDown compares each tapped
 * letter with the one at nextLetterIndex, and either uncovers its place or ends the round. The
 * first child is active exactly while a round runs, so the input methods check it before they do
 * anything.
 */
#include "game/modes/words/TextGameController.h"

#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/play/stage/OnTapSprite.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(TextGameTextList) { FIELDS(time, percent, listText) }

DESCRIBE(TextGameController)
{
    FIELDS(dataConfig, timeCountDown, missingAlphaBet, missingTextList, textList)
    FIELDS(onCompleteText, onOutOfTime, onWrongText, onTrueText, onClose)
    RUNTIME(currentText, nextLetterIndex)
    CALLABLE(Play, Close, OnTapSpriteDown)
}

void TextGameController::OnStarted()
{
    ins = this;
    if (const Ref<Canvas> canvas = Get<Canvas>())
        canvas->camera = Camera::Main();
    if (GameStatic::ins && GameStatic::ins->gameController)
        GetObject().SetParent(GameStatic::ins->gameController->GetObject().Parent());
    // Set after the change of parent, so that the scale of 1 is relative to the new parent.
    GetTransform().SetLocalScale({1, 1, 1});
}

// Draws a row by its weight among those whose time fits, then a word from it, and sets timeLimit
// as a side effect. With open rows of 30 and 10 percent, a draw of 35 passes the first row, leaves
// 5 and picks the second. If the chosen row has no words, the remainder turns negative and the
// next open row with words is taken.
std::string TextGameController::RandomText(float maximumTime)
{
    auto isOpen = [maximumTime](const TextGameTextList& row) { return row.time <= maximumTime; };
    float total = 0;
    for (const TextGameTextList& row : dataConfig)
        total += isOpen(row) ? row.percent : 0;
    float drawn = SharedRandom().Float(0, total);
    for (const TextGameTextList& row : dataConfig) {
        if (!isOpen(row))
            continue;
        if (drawn < row.percent && !row.listText.empty()) {
            timeLimit = int(row.time);
            return row.listText[SharedRandom().Index(row.listText.size())];
        }
        drawn -= row.percent;
    }
    // Reached when no open row could supply a word, for example because the list is empty.
    timeLimit = 12;
    return "HAHA";
}

void TextGameController::Play(int maximumTime)
{
    currentText = RandomText(float(maximumTime));
    std::erase(currentText, ' ');
    // Each letter needs a place, so longer words are cut. This keeps nextLetterIndex valid for
    // missingTextList, too.
    currentText.resize(std::min(currentText.size(), missingTextList.size()));
    nextLetterIndex = 0;
    GetObject().Child(0)->SetActive(true);
    isTimeHeld = false;
    // Needs the timeLimit that RandomText has set above.
    StartTime(timeLimit);
    ShowPlaces();
    ShowLetters();
}

void TextGameController::StartTime(int seconds)
{
    timeCountDown->StartRun(seconds, [this](bool) {
        onOutOfTime();
        Close();
    });
}

/// Stops the countdown while the song is paused, and then continues it.
void TextGameController::HoldTime()
{
    const Ref<GameController> play = GameStatic::ins ? GameStatic::ins->gameController : nullptr;
    const bool mustWait = play && (play->IsPaused() || play->isPreparing());
    // Acts only when the state changes; otherwise the countdown would be restarted on each frame.
    if (mustWait == std::exchange(isTimeHeld, mustWait))
        return;
    // The countdown takes whole seconds, so the rest is rounded up: 3.2 seconds continue as 4.
    if (mustWait)
        timeCountDown->Stop();
    else
        StartTime(ToInt(std::ceil(timeCountDown->time)));
}

SpriteList TextGameController::FramesOf(char letter) const
{
    const std::string start = letter == '?' ? "1QUESTION" : std::string(1, letter);
    SpriteList frames;
    // Compares only the part of the name after the last slash. Without a slash, rfind gives npos,
    // and adding 1 wraps to 0, so the whole name is used.
    std::ranges::copy_if(missingAlphaBet, std::back_inserter(frames), [&start](const SpriteRef& sprite) {
        return sprite && sprite->name.substr(sprite->name.rfind('/') + 1).starts_with(start);
    });
    return frames;
}

void TextGameController::ShowPlaces()
{
    for (size_t i = 0; i < missingTextList.size(); ++i) {
        ImageAnimate& place = *missingTextList[i];
        place.GetObject().SetActive(i < currentText.size());
        // Puts the cover back that a correct letter in an earlier round has removed.
        place.GetObject().Child(0)->SetActive(true);
        const SpriteList frames = i < currentText.size() ? FramesOf(currentText[i]) : SpriteList();
        if (frames.empty())
            continue;
        place.UpdateSpriteList(frames);
        RectShape shape = *place.GetTransform().Shape();
        // Keeps the height of the place and fits the width to the first frame: a 60 x 120 picture
        // at height 50 becomes 25 wide.
        shape.sizeDelta.x = frames.front()->size.x * shape.sizeDelta.y / frames.front()->size.y;
        place.GetTransform().SetShape(shape);
    }
}

void TextGameController::ShowLetters()
{
    std::string letters = currentText;
    for (size_t i = 0; i < textList.size(); ++i) {
        textList[i]->GetObject().SetActive(!letters.empty());
        if (letters.empty())
            continue;
        // Each drawn letter is removed from the rest, so a letter that occurs twice in the word
        // also appears on two labels. Labels left over are hidden.
        const size_t drawn = SharedRandom().Index(letters.size());
        textList[i]->SetText(letters.substr(drawn, 1));
        textList[i]->Get<OnTapSprite>()->messageObject = &GetObject();
        letters.erase(drawn, 1);
    }
}

/// Lets players type the letters, too.
void TextGameController::OnFrame()
{
    if (!GetObject().Child(0)->IsActive())
        return;
    HoldTime();
    for (int key : Input::Get().KeysDown()) {
        // Only letters still on display match, so a key that fits none of them is ignored instead
        // of counting as wrong. For a double letter, the second press finds the other label, as
        // the first one is hidden by then.
        auto isMeant = [key](const Ref<Label>& letter) {
            return letter->GetObject().IsActiveInTree() && Input::KeyFromName(letter->Text()) == key;
        };
        if (const auto letter = std::ranges::find_if(textList, isMeant); letter != textList.end())
            (*letter)->Get<OnTapSprite>()->PressSprite();
    }
}

void TextGameController::OnTapSpriteDown(Ref<OnTapSprite> letter)
{
    if (nextLetterIndex >= currentText.size() || !GetObject().Child(0)->IsActive())
        return;
    // Compares texts, not labels, so either label of a double letter is accepted.
    const std::string expected = currentText.substr(nextLetterIndex, 1), tapped = letter->Get<Label>()->Text();
    DebugLog::Log(" {} == {}", expected, tapped);
    if (tapped != expected) {
        onWrongText();
        return Close();
    }
    missingTextList[nextLetterIndex++]->GetObject().Child(0)->SetActive(false);
    AudioManager2::Instance().PlaySFX("clickText");
    letter->GetObject().SetActive(false);
    onTrueText();
    if (nextLetterIndex < currentText.size())
        return;
    // Here onClose comes before onCompleteText, whereas a wrong letter or the end of the time is
    // reported before closing.
    Close();
    onCompleteText();
}

void TextGameController::Close()
{
    // Without this, the countdown could still report the end of the time after the round is over.
    timeCountDown->Stop();
    GetObject().Child(0)->SetActive(false);
    onClose();
}

} // namespace rvx
