// For drive scripts: somebody who plays with keys. `hands 0` is always in time, `hands 40` always 40 ms late (-40:
// early), `hands 0 60` is up to 60 ms off, `hands 0 0 8` leaves out every eighth note. `hands off` rests. `ears 80`
// plays by ear: 80 ms after a note should be heard, wherever it is seen. `fingers 0` touches the targets instead of
// pressing keys. `lateness 70 90` tells how late the hits were judged on average, in milliseconds.
#include "engine/app/Drive.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "game/data/GameConfig.h"
#include "game/play/field/Movement.h"
#include "game/play/field/Spawning.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/notes/NotesInPlay.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <map>

namespace rvx {

using namespace engine;

namespace {

struct Hands {
    bool arePlaying = false, areByEar = false, areTouching = false;
    double late = 0, scatter = 0; // seconds
    double notesSeenAt = 0;       ///< when they stood where they stand now
    bool wasPlaying = false, goesOn = false;
    int restEvery = 0;

    void OnFrame();

private:
    struct Press {
        size_t lane; ///< of two players the upper one has the second half
        double time, length;
        int note;
    };
    struct Finger {
        int key = 0; ///< 0: it touches the screen
        int64_t touch = 0;
        int note = 0;        ///< the last that it was meant for
        double liftTime = 0; ///< 0: it is up
    };
    struct Move {
        Finger finger;
        size_t lane;
        TouchPhase phase;
        double time;
    };

    void LeaveLanes(double now);
    void LiftFingers(double now);
    void PressLanes(GameController& play, double now);
    void PressLane(const Press& press);
    void Do(const Move& move);
    Vec2 PlaceOnTarget(const Move& move) const;
    Press PressFor(const BoxBase& note, double time) const;
    double DelayFor(const BoxBase& note) const;
    double ArrivalOf(const BoxBase& note) const;

    Ref<GameController> lastPlay;
    std::vector<Move> moves;       ///< since the last frame
    std::map<int, bool> isAwaited; ///< notes, by number: whether their press is still to come
    std::array<Finger, 2 * GameController::LaneCount> fingers;
    int64_t lastTouch = 1000; ///< others have smaller numbers
};

std::string KeyOf(size_t lane)
{
    constexpr size_t Lanes = GameController::LaneCount;
    for (const Ref<LaneKeys>& keys : FindAll<LaneKeys>())
        if (keys->isOpponent == (lane >= Lanes))
            return keys->keys[lane % Lanes];
    return LaneKeys().keys[lane % Lanes];
}

/// Before the input is taken: what has become due since the last frame comes with its own time, as from a keyboard.
void Hands::OnFrame()
{
    const double now = Time::RealNow();
    moves.clear();
    const Ref<GameController> play = GameController::THIS;
    if (play != lastPlay)
        LeaveLanes(now);
    lastPlay = play;
    if (play && (play->isPlaying() || wasPlaying))
        notesSeenAt = now - Time::UnscaledDelta();
    goesOn = play && play->isPlaying() && !wasPlaying;
    wasPlaying = play && play->isPlaying();
    if (arePlaying && play && play->TakesTouches())
        PressLanes(*play, now);
    LiftFingers(now);
    std::ranges::stable_sort(moves, {}, &Move::time);
    for (const Move& move : moves)
        Do(move);
}

void Hands::Do(const Move& move)
{
    if (move.finger.key == 0)
        Input::Get().InjectTouch(move.finger.touch, move.phase, PlaceOnTarget(move), move.time);
    else if (move.phase != TouchPhase::Moved)
        Input::Get().InjectKey(move.finger.key, move.phase == TouchPhase::Began, move.time);
}

/// Somewhere on it, and never still.
Vec2 Hands::PlaceOnTarget(const Move& move) const
{
    constexpr float Reach = BoxBase::SIZE_X / 2;
    if (!GameController::THIS)
        return {};
    GameController& play = *GameController::THIS;
    Random random(~unsigned(move.finger.note));
    const Vec3 off{random.Float(-Reach, Reach) + 0.01f * float(std::sin(move.time * 50)), random.Float(-Reach, Reach),
                   0};
    const Vec3 target = play.GetPressPoint(int(move.lane & 3), move.lane >= GameController::LaneCount);
    return play.mainCamera->WorldToScreen(target + off).XY();
}

/// What was pressed for one play must not lie on a lane of the next.
void Hands::LeaveLanes(double now)
{
    isAwaited.clear();
    for (Finger& finger : fingers)
        finger.liftTime = std::min(finger.liftTime, now);
}

/// Who knows the song plays on while the program hangs: notes that come and go within this frame, too.
static void BringNotes(GameController& play)
{
    if (!play.isPlaying() || play.currentTimeMusic <= GameController::timeWaitBeforStart)
        return;
    play.movement.UpdateSpawnHorizon();
    play.spawning.SpawnNotes();
}

/// One press for each note, whichever note it then hits: with two of a lane close together it may be the other one.
void Hands::PressLanes(GameController& play, double now)
{
    constexpr double JustNow = 0.034; // seconds
    std::vector<Press> due;
    BringNotes(play);
    AnyNote(play, [&](const BoxBase& note) {
        if ((note.isOpponent && !play.isTwoJivlerMode) || !note.IsMustTouch() || note.Hurts())
            return false;
        const bool isStillToCome = !play.isPlaying() && note.WayOfLine() < 0; // somebody talks first
        if (isStillToCome)
            return false;
        const bool isOpen = !note.isTouched || note.CanWaitForFinger();
        bool& awaited = isAwaited.try_emplace(note.boxID, isOpen).first->second;
        const double time = ArrivalOf(note) + DelayFor(note);
        const bool wasPressedInVain =
            goesOn && !note.isTouched && notesSeenAt - time < JustNow; // the song just stood still
        if (time > now || wasPressedInVain)
            awaited |= isOpen; // also when the song was taken back
        if (time <= now && std::exchange(awaited, false) && (restEvery == 0 || note.boxID % restEvery != 0))
            due.push_back(PressFor(note, time));
        return false;
    });
    std::ranges::stable_sort(due, {}, &Press::time);
    for (const Press& press : due)
        PressLane(press);
}

/// When it meets the line, or when it is heard.
double Hands::ArrivalOf(const BoxBase& note) const
{
    GameController& play = *GameController::THIS;
    if (areByEar) {
        const float heard =
            play.GetSongPosition() - GameConfig::DELAY_TIME_PLAY_MUSIC - GameConfig::DELAY_TIME_CUSTOM_DEFAULT;
        return Time::RealNow() + (note.noteStartTime - heard) / play.gameSpeed;
    }
    const float way = note.boxPosition.y - play.GetPerfectAreaPosition(note.isForUpper).y;
    const double speed = play.boxSpeed * play.gameSpeed * (note.isNoteDownToUp ? -1 : 1);
    return notesSeenAt + way / speed;
}

void Hands::LiftFingers(double now)
{
    for (size_t lane = 0; lane < fingers.size(); ++lane) {
        double& liftTime = fingers[lane].liftTime;
        if (liftTime > now)
            moves.push_back({fingers[lane], lane, TouchPhase::Moved, now});
        else if (liftTime > 0)
            moves.push_back({fingers[lane], lane, TouchPhase::Ended, std::exchange(liftTime, 0)});
    }
}

Hands::Press Hands::PressFor(const BoxBase& note, double time) const
{
    constexpr double ShortPress = 0.05; // seconds
    const GameController& play = *GameController::THIS;
    const bool isUpper = play.isTwoJivlerMode && note.isForUpper;
    return {size_t(note.lane & 3) + (isUpper ? GameController::LaneCount : 0), time,
            std::max<double>(ShortPress, note.lengthNote / play.gameSpeed), note.boxID};
}

/// A finger stays for a while, and slides to the next note if that is beside it.
void Hands::PressLane(const Press& press)
{
    const double rest = areTouching ? 0.2 : 0; // seconds
    Finger &finger = fingers[press.lane], &neighbour = fingers[press.lane ^ 1];
    const bool rests = neighbour.liftTime > press.time && neighbour.liftTime - rest < press.time;
    const bool slides = rests && finger.liftTime <= press.time && GameController::THIS->CanSlideToNote();
    if (finger.liftTime > 0)
        moves.push_back({finger, press.lane, TouchPhase::Ended, std::min(finger.liftTime, press.time)});
    if (slides)
        finger = std::exchange(neighbour, {});
    else
        finger = {areTouching ? 0 : Input::KeyFromName(KeyOf(press.lane)), ++lastTouch};
    finger.note = press.note;
    finger.liftTime = press.time + press.length + rest;
    moves.push_back({finger, press.lane, slides ? TouchPhase::Moved : TouchPhase::Began, press.time});
}

/// Always the same for the same note.
double Hands::DelayFor(const BoxBase& note) const
{
    return late + (scatter > 0 ? Random(unsigned(note.boxID)).Float(-1, 1) * scatter : 0);
}

Hands hands;

Outcome UseHands(const Drive::Words& words)
{
    static const auto play = [] { hands.OnFrame(); };
    static const InFrame inFrame(Phase::Input, play, -1);
    auto number = [&](size_t i) { return i < words.size() ? ParseFloat(words[i]).value_or(0) : 0; };
    hands.areByEar = hands.areTouching = false;
    hands.arePlaying = words.empty() || words[0] != "off";
    hands.late = number(0) / 1000;
    hands.scatter = number(1) / 1000;
    hands.restEvery = int(number(2));
    return Done{};
}

Outcome UseEars(const Drive::Words& words)
{
    const Outcome used = UseHands(words);
    hands.areByEar = true;
    return used;
}

Outcome UseFingers(const Drive::Words& words)
{
    const Outcome used = UseHands(words);
    hands.areTouching = true;
    return used;
}

/// Counts the hits of the play that runs, from this command on, until it is asked with two limits.
Outcome CheckLateness(const Drive::Words& words)
{
    static double sum = 0;
    static int hits = 0;
    const Ref<GameController> play = GameController::THIS;
    if (!play)
        return Error{"nothing is played"};
    if (words.size() < 2) {
        sum = hits = 0;
        play->onTouchBox.Add(play, [](Ref<BoxBase> note) {
            if (note->isOpponent)
                return;
            GameController& playing = *GameController::THIS;
            const float above = note->boxPosition.y - playing.GetPerfectAreaPosition(note->isForUpper).y;
            sum += (note->isNoteDownToUp ? above : -above) / playing.boxSpeed * 1000;
            ++hits;
        });
        return Done{};
    }
    const double mean = hits > 0 ? sum / hits : NAN;
    const bool isBetween = mean >= ParseFloat(words[0]).value_or(0) && mean <= ParseFloat(words[1]).value_or(0);
    return isBetween ? Outcome(Done{}) : Error{fmt::format("{} hits, {:.1f} ms late", hits, mean)};
}

const bool hasDriveCommands = Drive::AddCommand("hands", UseHands) && Drive::AddCommand("ears", UseEars) &&
                              Drive::AddCommand("fingers", UseFingers) && Drive::AddCommand("lateness", CheckLateness);

} // namespace

} // namespace rvx
