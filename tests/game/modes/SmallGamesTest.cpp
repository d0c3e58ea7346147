// Tests two small games: spelling a word, and walking in a room.
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/view/Screen.h"
#include "game/modes/room/PlayerMoveController.h"
#include "game/modes/words/TextGameController.h"
#include "game/play/stage/OnTapSprite.h"
#include "tests/engine/object/Probe.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Builds the spelling game by hand from bare objects, and records its events as words that
// TakeNotes returns in their order.
class Spelling : public WorldTest {
protected:
    Spelling()
    {
        Ref<Object> canvas = CreateObject("Words"), panel = CreateObject("Panel", canvas);
        game = canvas->Add<TextGameController>();
        game->timeCountDown = panel->Add<TimeCountDown>();
        game->timeCountDown->text = panel->Add<Label>();
        // Six places and six letters, so a longer word can't be offered whole.
        for (int i = 0; i < 6; ++i) {
            Ref<Object> place = CreateObject("Place", panel), letter = CreateObject("Letter", panel);
            place->Add<Image>();
            CreateObject("Cover", place);
            game->missingTextList.push_back(place->Add<ImageAnimate>());
            game->textList.push_back(letter->Add<Label>());
            letter->Add<OnTapSprite>();
        }
        auto note = [this](Event<>& event, const char* name) { event.Add(game, [name] { Notes().push_back(name); }); };
        note(game->onTrueText, "right");
        note(game->onWrongText, "wrong");
        note(game->onClose, "close");
        note(game->onCompleteText, "complete");
        note(game->onOutOfTime, "late");
        panel->SetActive(false);
        Frames();
    }

    void Play(const char* word)
    {
        // The tests count on the middle entry being chosen. The first differs from it in its 0,
        // and the last asks for 9, above the 4 given to Play.
        game->dataConfig = {{3, 0, {"NEVER"}}, {3, 1, {word}}, {9, 100, {"TOO LONG"}}};
        game->Play(4);
    }
    // Takes the first visible label with this letter, so of equal letters any one will do. It
    // calls the game's handler directly, without a touch.
    void Tap(char letter)
    {
        for (const Ref<Label>& text : game->textList)
            if (text->GetObject().IsActive() && text->Text() == std::string(1, letter))
                return game->OnTapSpriteDown(text->Get<OnTapSprite>());
        FAIL() << letter << " isn't offered";
    }
    std::string Offered() const
    {
        std::string letters;
        for (const Ref<Label>& text : game->textList)
            letters += text->GetObject().IsActive() ? text->Text() : "";
        // Sorted, so that a test needn't know in which order the letters are laid out.
        std::ranges::sort(letters);
        return letters;
    }

    Ref<TextGameController> game;
};

} // namespace

TEST_F(Spelling, LettersAreTappedInTheOrderOfTheWord)
{
    Play("HA HA");
    // The space of the word is no letter to tap.
    EXPECT_EQ(Offered(), "AAHH");
    for (char letter : {'H', 'A', 'H', 'A'})
        Tap(letter);
    EXPECT_EQ(TakeNotes(), "right right right right close complete");
    // Twice the 300 frames that are enough to run out of time below.
    Frames(600);
    EXPECT_EQ(TakeNotes(), "") << "the time must stop when the word is solved";

    // Of nine letters only the first six find a label. C is wrong because B is due after A, and
    // one mistake closes the game.
    Play("ABCDEFGHI");
    EXPECT_EQ(Offered(), "ABCDEF");
    Tap('A');
    Tap('C');
    EXPECT_EQ(TakeNotes(), "right wrong close");

    Play("TIN");
    Frames(300);
    EXPECT_EQ(TakeNotes(), "late close");
    game->dataConfig.clear();
    // With no words configured, a built-in one must serve.
    EXPECT_EQ(game->RandomText(99), "HAHA");
}

TEST_F(Spelling, LettersCanBeTyped)
{
    Play("JUJU");
    // After J and U, J is due again, so the second U is wrong. F isn't offered and leaves no note,
    // not even a wrong one.
    for (const char* key : {"F", "J", "U", "U"}) // F isn't offered
        for (bool isDown : {true, false}) {
            // Press and release get a frame each. Without the release, the second U would be no
            // new press.
            Input::Get().InjectKey(Input::KeyFromName(key), isDown);
            Input::Get().Update(960, 1);
            Frames();
        }
    EXPECT_EQ(TakeNotes(), "right right wrong close");
}

using Room = WorldTest;

TEST_F(Room, TheStickTellsTheWayAndNeverTheSpeed)
{
    struct Case {
        Vec2 push;
        Vec2 arrives; ///< after a frame
    };
    Screen::Fit(1000, 1000);
    // The larger part of the push is scaled to full speed and the other along with it: {0.5, 0.25}
    // becomes {1, 0.5}, and 5 times that is {5, 2.5}. A push to the left would reach -5 but is
    // stopped at the boundary, -4.
    for (const auto& [push, arrives] : {Case{{1, 0}, {5, 0}},
                                        {{0.5f, 0}, {5, 0}},
                                        {{0.5f, 0.25f}, {5, 2.5f}},
                                        {{0, -0.3f}, {0, -5}},
                                        {{-1, 0}, {-4, 0}},
                                        {{0, 0}, {0, 0}}}) {
        Ref<Object> room = CreateObject("Room");
        Ref<PlayerMoveController> walk = room->Add<PlayerMoveController>();
        Ref<Object> stick = CreateObject("Stick", room);
        room->Add<Canvas>();
        // Half of 200 is 100, so a push of 1 below takes the stick from its middle to its edge.
        stick->transform.SetShape(RectShape{.sizeDelta = {200, 200}});
        walk->inputControl = stick->Add<Joystick>();
        walk->target = CreateObject("Walker");
        walk->boundaryTransform1 = CreateObject("Least");
        // The two objects are opposite corners of the area in which the walker may be.
        walk->boundaryTransform1->transform.SetPosition({-4, -9, 0});
        walk->boundaryTransform2 = CreateObject("Most");
        walk->boundaryTransform2->transform.SetPosition({9, 9, 0});
        PointerEvent event;
        event.position = Canvas::ScreenPoint(*stick) + push * 100;
        walk->inputControl->OnDragged(event);
        Frames();
        const Vec3 place = walk->target->transform.Position();
        EXPECT_NEAR(place.x, arrives.x, 0.01f) << push.x << " " << push.y;
        EXPECT_NEAR(place.y, arrives.y, 0.01f) << push.x << " " << push.y;
        // The stick is still pushed, so only this flag can keep the walker in place.
        walk->canMove = false;
        Frames();
        EXPECT_EQ(walk->target->transform.Position().x, place.x);
        DestroyNow(room);
    }
}
