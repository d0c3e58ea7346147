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
#include <set>

namespace rvx {

using namespace engine;

namespace {

struct Hands {
    bool arePlaying = false, areByEar = false;
    double late = 0, scatter = 0; // seconds
    double notesSeenAt = 0;       ///< when they stood where they stand now
    bool wasPlaying = false;
    int restEvery = 0;

    void OnFrame();

private:
    void LiftKeys(double now);
    void PressKeys(GameController& play, double now);
    void Press(const BoxBase& note, double time);
    double DelayFor(const BoxBase& note) const;
    double ArrivalOf(const BoxBase& note) const;

    struct Move {
        size_t lane;
        bool isDown;
        double time;
    };
    std::vector<Move> moves; ///< since the last frame
    std::set<int> pressed;   ///< notes, by number
    /// 0: the key is up. Of two players the upper one has the second half.
    std::array<double, 2 * GameController::LaneCount> liftTimes{};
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
    if (play && (play->isPlaying() || wasPlaying))
        notesSeenAt = now - Time::UnscaledDelta();
    wasPlaying = play && play->isPlaying();
    if (arePlaying && play && play->TakesTouches())
        PressKeys(*play, now);
    LiftKeys(now);
    std::ranges::stable_sort(moves, {}, &Move::time);
    for (const Move& move : moves)
        Input::Get().InjectKey(Input::KeyFromName(KeyOf(move.lane)), move.isDown, move.time);
}

void Hands::PressKeys(GameController& play, double now)
{
    AnyNote(play, [&](const BoxBase& note) {
        if ((note.isOpponent && !play.isTwoJivlerMode) || !note.IsMustTouch() || note.Hurts())
            return false;
        const bool isStillToCome = !play.isPlaying() && note.WayOfLine() < 0; // somebody talks first
        if (isStillToCome || (note.isTouched && !note.awaitsFinger))
            return false;
        const double due = ArrivalOf(note) + DelayFor(note);
        if (due > now)
            pressed.erase(note.boxID); // also when the song was taken back
        else if (pressed.insert(note.boxID).second && (restEvery == 0 || note.boxID % restEvery != 0))
            Press(note, due);
        return false;
    });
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
    for (size_t lane = 0; lane < liftTimes.size(); ++lane)
        if (double& time = liftTimes[lane]; time > 0 && time <= now) {
            moves.push_back({lane, false, time});
            time = 0;
        }
}

void Hands::Press(const BoxBase& note, double time)
{
    constexpr double ShortPress = 0.05; // seconds
    const bool isUpper = GameController::THIS->isTwoJivlerMode && note.isNoteDownToUp;
    const size_t lane = size_t(note.lane & 3) + (isUpper ? GameController::LaneCount : 0);
    if (liftTimes[lane] > 0)
        moves.push_back({lane, false, std::min(liftTimes[lane], time)});
    moves.push_back({lane, true, time});
    liftTimes[lane] = time + std::max<double>(ShortPress, note.lengthNote / GameController::THIS->gameSpeed);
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
