// For drive scripts: simulates a player who uses keys. `hands 0` is always in time, `hands 40` always 40 ms late (-40:
// early), `hands 0 60` is up to 60 ms off, `hands 0 0 8` leaves out every eighth note. `hands off` stops playing. `ears
// 80` plays by ear: it presses 80 ms after a note should be heard, wherever the note is seen. `fingers 0` touches the
// targets instead of pressing keys. `lateness` starts to measure how late the hits are. `lateness 70 90` fails if they
// weren't 70 to 90 ms late on average.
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
    double notesSeenAt = 0;       ///< time at which the notes were at their present positions
    bool wasPlaying = false, goesOn = false;
    int restEvery = 0;

    void OnFrame();

private:
    struct Press {
        size_t lane; ///< with two players, the upper one has the second half
        double time, length;
        int note;
    };
    struct Finger {
        int key = 0; ///< 0 if it touches the screen
        int64_t touch = 0;
        int note = 0;        ///< the last note that it was meant for
        double liftTime = 0; ///< 0 if it isn't pressed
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
    std::map<int, bool> isAwaited; ///< by number of the note: true if its press is still to come
    std::array<Finger, 2 * GameController::LaneCount> fingers;
    int64_t lastTouch = 1000; ///< touches from other sources have smaller numbers
};

std::string KeyOf(size_t lane)
{
    constexpr size_t Lanes = GameController::LaneCount;
    for (const Ref<LaneKeys>& keys : FindAll<LaneKeys>())
        if (keys->isOpponent == (lane >= Lanes))
            return keys->keys[lane % Lanes];
    return LaneKeys().keys[lane % Lanes];
}

/// Runs before the input is read. Presses that became due since the last frame get their own times, like those of a
/// keyboard.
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

/// Returns a random position on the target, which moves a little all the time, like a real finger.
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

/// Lifts all fingers when another play begins, so that they don't press its lanes.
void Hands::LeaveLanes(double now)
{
    isAwaited.clear();
    for (Finger& finger : fingers)
        finger.liftTime = std::min(finger.liftTime, now);
}

/// Spawns the notes that are due. Players who know the song keep playing during a long frame, so notes that come and go
/// within it are needed, too.
static void BringNotes(GameController& play)
{
    if (!play.isPlaying() || play.currentTimeMusic <= GameController::timeWaitBeforStart)
        return;
    play.movement.UpdateSpawnHorizon();
    play.spawning.SpawnNotes();
}

/// Presses once for each note, whichever note this hits: if two notes of a lane are close together, it may be the other
/// one.
void Hands::PressLanes(GameController& play, double now)
{
    constexpr double JustNow = 0.034; // seconds
    std::vector<Press> due;
    BringNotes(play);
    AnyNote(play, [&](const BoxBase& note) {
        if ((note.isOpponent && !play.isTwoJivlerMode) || !note.IsMustTouch() || note.Hurts())
            return false;
        const double time = ArrivalOf(note) + DelayFor(note);
        const bool isStillToCome =
            !play.isPlaying() && note.DistanceBeyondTapArea() < 0; // a hint is shown before the note arrives
        // The music only begins at the start of a frame. Before that, players have nothing to play to.
        const bool waitsForMusic =
            play.timeUntilMusicStart > 0 && time > notesSeenAt + double(play.timeUntilMusicStart) + JustNow;
        if (isStillToCome || waitsForMusic)
            return false;
        const bool isOpen = !note.isTouched || note.CanWaitForFinger();
        bool& awaited = isAwaited.try_emplace(note.boxID, isOpen).first->second;
        const bool wasPressedInVain =
            goesOn && !note.isTouched && notesSeenAt - time < JustNow; // the song has just continued after a stop
        if (time > now || wasPressedInVain)
            awaited |= isOpen; // also if the song has jumped back
        if (time <= now && std::exchange(awaited, false) && (restEvery == 0 || note.boxID % restEvery != 0))
            due.push_back(PressFor(note, time));
        return false;
    });
    std::ranges::stable_sort(due, {}, &Press::time);
    for (const Press& press : due)
        PressLane(press);
}

/// Returns when the note reaches the tap area. If playing by ear, returns when it is heard.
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

/// Presses a lane. A finger that touches the screen stays for a while, and slides to the next note if that is in the
/// lane beside it.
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

/// Returns how late the note is pressed. The random part is always the same for the same note.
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

/// Without limits, starts to count the hits of the running play. With two limits, checks the average lateness of the
/// hits since then.
Outcome CheckLateness(const Drive::Words& words)
{
    static double sum = 0;
    static int hits = 0;
    const Ref<GameController> play = GameController::THIS;
    if (!play)
        return Error{"no song is being played"};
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
    return isBetween ? Outcome(Done{}) : Error{fmt::format("{} hits, {:.1f} ms late on average", hits, mean)};
}

const bool hasDriveCommands = Drive::AddCommand("hands", UseHands) && Drive::AddCommand("ears", UseEars) &&
                              Drive::AddCommand("fingers", UseFingers) && Drive::AddCommand("lateness", CheckLateness);

} // namespace

} // namespace rvx
