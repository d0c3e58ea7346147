// For drive scripts: somebody who plays with keys. `hands 0` is always in time, `hands 40` always 40 ms late (-40:
// early), `hands 0 60` is up to 60 ms off, `hands 0 0 8` leaves out every eighth note. `hands off` rests.
#include "engine/app/Drive.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/notes/NotesInPlay.h"

#include <algorithm>
#include <set>

namespace rvx {

using namespace engine;

namespace {

struct Hands {
    bool arePlaying = false;
    double late = 0, scatter = 0; // seconds
    int restEvery = 0;

    void OnFrame();

private:
    void LiftKeys(double now);
    void PressKeys(GameController& play, double now);
    void Press(const BoxBase& note, double time);
    double DelayFor(const BoxBase& note) const;

    struct Move {
        size_t lane;
        bool isDown;
        double time;
    };
    std::vector<Move> moves;                                   ///< since the last frame
    std::set<int> pressed;                                     ///< notes, by number
    std::array<double, GameController::LaneCount> liftTimes{}; ///< 0: the key is up
};

const std::string& KeyOf(size_t lane)
{
    static const std::vector<std::string> usual = LaneKeys().keys;
    return usual[lane];
}

/// Before the input is taken: what has become due since the last frame comes with its own time, as from a keyboard.
void Hands::OnFrame()
{
    const double now = Time::RealNow();
    moves.clear();
    const Ref<GameController> play = GameController::THIS;
    if (arePlaying && play && play->isPlaying())
        PressKeys(*play, now);
    LiftKeys(now);
    std::ranges::stable_sort(moves, {}, &Move::time);
    for (const Move& move : moves)
        Input::Get().InjectKey(Input::KeyFromName(KeyOf(move.lane)), move.isDown, move.time);
}

void Hands::PressKeys(GameController& play, double now)
{
    AnyNote(play, [&](const BoxBase& note) {
        if (note.isOpponent || !note.IsMustTouch() || note.Hurts())
            return false;
        const float way = note.boxPosition.y - play.GetPerfectAreaPosition(note.isNoteDownToUp).y;
        const double speed = play.boxSpeed * play.gameSpeed * (note.isNoteDownToUp ? -1 : 1);
        const double due = now - Time::UnscaledDelta() + way / speed + DelayFor(note);
        if (due > now)
            pressed.erase(note.boxID); // also when the song was taken back
        else if (pressed.insert(note.boxID).second && (restEvery == 0 || note.boxID % restEvery != 0))
            Press(note, due);
        return false;
    });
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
    const size_t lane = size_t(note.lane & 3);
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

Outcome UseHands(const Drive::Words& words)
{
    static Hands hands;
    [[maybe_unused]] static const bool isListening = [] {
        World::Get().On(Phase::Input, [] { hands.OnFrame(); }, -1);
        return true;
    }();
    auto number = [&](size_t i) { return i < words.size() ? ParseFloat(words[i]).value_or(0) : 0; };
    hands.arePlaying = words.empty() || words[0] != "off";
    hands.late = number(0) / 1000;
    hands.scatter = number(1) / 1000;
    hands.restEvery = int(number(2));
    return Done{};
}

const bool hasDriveCommand = Drive::AddCommand("hands", UseHands);

} // namespace

} // namespace rvx
