/// A play without a song. Tests put notes on its four lanes, and touch them.
#pragma once

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/field/Movement.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

namespace test {

// Builds a play by hand from the parts that notes and touches need, without loading a scene. Note
// puts a note at a chosen height over a lane, Touch queues a touch for the coming frame, and Frame
// passes the input on and runs that frame. Tap and Fall are made of such frames. The constructor
// links the parts before the first frame runs, and derived fixtures can add more to `play`.
class NoteField : public PlayTest {
protected:
    // Height of the tap area in the world. A note 6.25 units above it, at 3.35, is one second away
    // at the speed of 6.25.
    static constexpr float Line = -2.9f;
    // Centres of the lanes, 1.4 units apart. The index is the lane number, so lanes must be 0 to
    // 3.
    static constexpr float LaneX[] = {-2.1f, -0.7f, 0.7f, 2.1f};

    NoteField()
    {
        using namespace engine;
        Screen::Fit(540, 960);
        play = CreateObject("Play")->Add<rvx::GameController>();
        play->mainCamera = CreateObject("Camera")->Add<Camera>();
        play->musicController = CreateObject("Clock")->Add<rvx::MusicController>();
        play->musicController->gameController = play;
        play->musicController->musicPlayer = CreateObject("Music")->Add<rvx::MusicPlayer>();
        play->mapData = CreateObject("Stage")->Add<rvx::MapData>();
        play->healthBar = CreateObject("Health")->Add<rvx::HealthBar>();
        play->healthBar->MAX_HEALTH = 30;
        // Half of the maximum, so that both a gain and a loss can be seen.
        play->healthBar->currentHealth = 15;
        play->background = CreateObject("Background");
        play->worldGame = CreateObject("World");
        play->boxsContainer = CreateObject("Notes");
        play->tTapArea = CreateObject("TapArea");
        play->tTapArea->transform.SetPosition({0, Line, 0});
        play->topLinePosition = {0, 5.5f, 0};
        play->bottomLinePosition = {0, -8, 0};
        for (float x : LaneX) {
            // Added in the order of LaneX, so that the index is the lane here too.
            play->defaulBoxPos.push_back(CreateObject("Lane"));
            play->defaulBoxPos.back()->transform.SetPosition({x, 7.5f, 0});
        }
        play->currentGameActivity = std::make_shared<rvx::FinishedGameActivity>();
        play->defaultBoxSpeed = play->boxSpeed = 6.25f;
        play->focusSwitchInterval = 100;
        play->damageReceivedWhenPressWrongNote = 1;
        play->state.Begin();
        // Runs only now, when the parts above know each other.
        Frame();
    }
    // The input outlives the test, so a finger still held down would reach the next one.
    ~NoteField() override { engine::Input::Get().ReleaseAll(0); }

    /// Creates a note that is so many units above the tap area. `length` is in seconds.
    engine::Ref<rvx::BoxBase> Note(int lane, float above, float length = 0, bool isOpponent = false)
    {
        // The note isn't taken from a pool, but it is entered in the one that fits its length and
        // keeps a pointer to it, as if it had come from there.
        rvx::GameObjectPool& pool = length > 0 ? play->boxSquareLongPool : play->boxSquarePool;
        engine::Ref<engine::Object> object = engine::CreateObject("Note", play->boxsContainer);
        pool.MarkInUse(object);
        auto note = object->Add<rvx::BoxBase>();
        note->SetInfo(play);
        note->pool = &pool;
        note->boxBaseData = std::make_shared<rvx::BoxBaseData>();
        // Ids count up from 1. The height is converted to the container's space, because Fall
        // moves the container: a note created after a fall still appears exactly `above` units
        // over the line.
        note->initBox(++notes, lane, lane, isOpponent, true, "", lane, length,
                      play->boxsContainer->transform.PointToLocal({LaneX[lane], Line + above, 0}), 0, 0);
        // A long note covers the way it falls in its length: 2 seconds at 6.25 give 12.5 units. A
        // short one has length 0 and gets the default size.
        note->setScaleBox(std::max(length * play->boxSpeed, rvx::GameConfig::DEFAULT_BOX_SIZE));
        return note;
    }

    /// Sends a touch that the next frame handles, and that happened `age` seconds before that frame.
    void Touch(int finger, engine::TouchPhase phase, int lane, double age = 0)
    {
        const engine::Vec3 at = play->mainCamera->WorldToScreen({LaneX[lane], -4, 0});
        // The frame comes one Step later, so Step is added: age 0 is the moment of that frame, and
        // age 0.05 lies about 0.033 seconds before now.
        engine::Input::Get().InjectTouch(finger, phase, {at.x, at.y}, engine::Time::RealNow() + Step - age);
    }
    void Frame(double seconds = Step)
    {
        engine::Input::Get().Update(960, 1);
        play->movement.RefreshNotePositions(); // as a song does when it moves them
        test::Frames(1, seconds);
    }
    void Tap(int lane, double age = 0)
    {
        Touch(1, engine::TouchPhase::Began, lane, age);
        Frame();
        // The release gets a frame of its own, so press and release are never handled together.
        // Only the press can be dated back.
        Touch(1, engine::TouchPhase::Ended, lane);
        Frame();
    }
    /// Lets all notes fall for some seconds.
    void Fall(float seconds)
    {
        for (float left = seconds; left > 0; left -= float(Step)) {
            engine::Transform& notes = play->boxsContainer->transform;
            // Moves the container before the frame, so that the frame already sees the new
            // heights. Each step is about 0.104 units at 6.25.
            notes.SetLocalPosition(notes.LocalPosition() - engine::Vec3{0, play->boxSpeed * float(Step), 0});
            Frame();
        }
    }

    static constexpr double Step = 1 / 60.0;
    engine::Ref<rvx::GameController> play;
    int notes = 0;
};

} // namespace test
