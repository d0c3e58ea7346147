// For drive scripts: somebody who plays with keys. `hands 0` is always in time, `hands 40` always 40 ms late (-40:
// early), `hands 0 60` is up to 60 ms off, `hands 0 0 8` leaves out every eighth note. `hands off` rests. `ears 80`
// plays by ear: 80 ms after a note should be heard, wherever it is seen. `lateness 70 90` tells how late the hits were
// judged on average, in milliseconds.
#include "engine/app/Drive.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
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
    bool arePlaying = false, areByEar = false;
    double late = 0, scatter = 0; // seconds
    double notesSeenAt = 0;       ///< when they stood where they stand now
    bool wasPlaying = false, goesOn = false;
    int restEvery = 0;

    void OnFrame();

private:
    struct Press {
        size_t lane; ///< of two players the upper one has the second half
        double time, length;
    };
    struct Move {
        int key;
        bool isDown;
        double time;
    };
    struct HeldKey {
        int key = 0;
        double liftTime = 0; ///< 0: it is up
    };

    void LeaveKeys(double now);
    void LiftKeys(double now);
    void PressKeys(GameController& play, double now);
    void PressKey(const Press& press);
    Press PressFor(const BoxBase& note, double time) const;
    double DelayFor(const BoxBase& note) const;
    double ArrivalOf(const BoxBase& note) const;

    Ref<GameController> lastPlay;
    std::vector<Move> moves;       ///< since the last frame
    std::map<int, bool> isAwaited; ///< notes, by number: whether their press is still to come
    std::array<HeldKey, 2 * GameController::LaneCount> heldKeys;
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
        LeaveKeys(now);
    lastPlay = play;
    if (play && (play->isPlaying() || wasPlaying))
        notesSeenAt = now - Time::UnscaledDelta();
    goesOn = play && play->isPlaying() && !wasPlaying;
    wasPlaying = play && play->isPlaying();
    if (arePlaying && play && play->TakesTouches())
        PressKeys(*play, now);
    LiftKeys(now);
    std::ranges::stable_sort(moves, {}, &Move::time);
    for (const Move& move : moves)
        Input::Get().InjectKey(move.key, move.isDown, move.time);
}

/// A key that was pressed for one play must not lie on a lane of the next.
void Hands::LeaveKeys(double now)
{
    isAwaited.clear();
    for (HeldKey& held : heldKeys)
        held.liftTime = std::min(held.liftTime, now);
}

/// One press for each note, whichever note it then hits: with two of a lane close together it may be the other one.
void Hands::PressKeys(GameController& play, double now)
{
    constexpr double JustNow = 0.05; // seconds
    std::vector<Press> due;
    AnyNote(play, [&](const BoxBase& note) {
        if ((note.isOpponent && !play.isTwoJivlerMode) || !note.IsMustTouch() || note.Hurts())
            return false;
        const bool isStillToCome = !play.isPlaying() && note.WayOfLine() < 0; // somebody talks first
        if (isStillToCome)
            return false;
        const bool isOpen = !note.isTouched || note.CanWaitForFinger();
        bool& awaited = isAwaited.try_emplace(note.boxID, isOpen).first->second;
        const double time = ArrivalOf(note) + DelayFor(note);
        const bool wasPressedInVain = goesOn && !note.isTouched && now - time < JustNow; // the song just stood still
        if (time > now || wasPressedInVain)
            awaited |= isOpen; // also when the song was taken back
        if (time <= now && std::exchange(awaited, false) && (restEvery == 0 || note.boxID % restEvery != 0))
            due.push_back(PressFor(note, time));
        return false;
    });
    std::ranges::stable_sort(due, {}, &Press::time);
    for (const Press& press : due)
        PressKey(press);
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
    const float way = note.boxPosition.y - play.GetPerfectAreaPosition(note.isNoteDownToUp).y;
    const double speed = play.boxSpeed * play.gameSpeed * (note.isNoteDownToUp ? -1 : 1);
    return notesSeenAt + way / speed;
}

void Hands::LiftKeys(double now)
{
    for (HeldKey& held : heldKeys)
        if (held.liftTime > 0 && held.liftTime <= now) {
            moves.push_back({held.key, false, held.liftTime});
            held.liftTime = 0;
        }
}

Hands::Press Hands::PressFor(const BoxBase& note, double time) const
{
    constexpr double ShortPress = 0.05; // seconds
    const GameController& play = *GameController::THIS;
    const bool isUpper = play.isTwoJivlerMode && note.isNoteDownToUp;
    return {size_t(note.lane & 3) + (isUpper ? GameController::LaneCount : 0), time,
            std::max<double>(ShortPress, note.lengthNote / play.gameSpeed)};
}

void Hands::PressKey(const Press& press)
{
    HeldKey& held = heldKeys[press.lane];
    if (held.liftTime > 0)
        moves.push_back({held.key, false, std::min(held.liftTime, press.time)});
    held = {Input::KeyFromName(KeyOf(press.lane)), press.time + press.length};
    moves.push_back({held.key, true, press.time});
}

/// Always the same for the same note.
double Hands::DelayFor(const BoxBase& note) const
{
    return late + (scatter > 0 ? Random(unsigned(note.boxID)).Float(-1, 1) * scatter : 0);
}

Hands hands;

Outcome UseHands(const Drive::Words& words)
{
    [[maybe_unused]] static const bool isListening = [] {
        World::Get().On(Phase::Input, [] { hands.OnFrame(); }, -1);
        return true;
    }();
    auto number = [&](size_t i) { return i < words.size() ? ParseFloat(words[i]).value_or(0) : 0; };
    hands.areByEar = false;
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
            const float above = note->boxPosition.y - playing.GetPerfectAreaPosition(note->isNoteDownToUp).y;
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
                              Drive::AddCommand("lateness", CheckLateness);

} // namespace

} // namespace rvx
