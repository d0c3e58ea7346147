/// Touches, keys and typed text, as one snapshot for each frame. The mouse is one touch; keys that press lanes, drive
/// scripts and tests inject theirs through the same door.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct SDL_KeyboardEvent;

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger = 0; ///< 0..19, small and reused
    TouchPhase phase = TouchPhase::Began;
    Vec2 position;   ///< pixels of the screen, from its bottom left
    double time = 0; ///< when it happened, on the clock of Time::RealNow
    int key = 0;     ///< that is this finger; 0: none
};

/// Numbers of the keys that have no letter; letters are their small code, 'a' = 97. On a keyboard without Latin letters
/// a key has the one of its place: there, too, Ctrl+C is 'c'.
namespace Key {
constexpr int Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127;
constexpr int Right = 0x4000004f, Left = 0x40000050, Down = 0x40000051, Up = 0x40000052;
constexpr int Home = 0x4000004a, End = 0x4000004d;
constexpr int F11 = 0x40000044; ///< full screen. Alt+Enter is this key, too
constexpr int LeftControl = 0x400000e0, RightControl = 0x400000e4;
constexpr int LeftShift = 0x400000e1, RightShift = 0x400000e5;
} // namespace Key

class Input {
public:
    static constexpr int Fingers = 20;

    static Input& Get();

    /// In platform order. A touch that ended is still listed in its last frame.
    const std::vector<Touch>& Touches() const { return touches; }
    /// All that they did since the last frame, in its order: a finger may have been in several places.
    const std::vector<Touch>& Steps() const { return steps; }
    const Touch* Find(int finger) const;
    /// Up to here the touches tell all. After a long frame the rest follows in the next ones.
    double KnownUntil() const;

    Vec2 MousePosition() const { return mouse; }
    bool MouseHeld() const { return mouseHeld; }
    float WheelSteps() const { return wheel; }

    bool WentDown(int key) const { return Contains(down, key); }
    /// The same for the key that an American keyboard has at this place: one that presses a lane, whatever its letter.
    bool WentDownAt(int place) const { return Contains(placesDown, place); }
    /// For whoever acts on a key: in this frame it went down for nobody else.
    void UseUp(int key)
    {
        std::erase(down, key);
        std::erase(repeated, key);
    }
    /// Went down, or goes on as a letter does while its key is held.
    bool WasStruck(int key) const { return Contains(down, key) || Contains(repeated, key); }
    bool IsHeld(int key) const { return Contains(held, key); }
    bool WentUp(int key) const { return Contains(up, key); }
    /// All that changed since the last frame.
    const std::vector<int>& KeysDown() const { return down; }
    const std::vector<int>& KeysUp() const { return up; }
    const std::vector<int>& KeysRepeated() const { return repeated; }
    /// A finger, or any key, also one that somebody has used up.
    bool SomethingWentDown() const;
    /// What was used last is a finger, neither keys nor the mouse: whether a text says "tap", and a hint shows a hand.
    bool UsesFingers() const { return usesFingers; }
    /// "D", "Escape", "Left" ...; 0 when there is no such key.
    static int KeyFromName(std::string_view name);
    /// What is printed on the key that an American keyboard has at this place.
    static std::string LetterAt(int place);

    /// UTF-8 that was typed since the last frame, and what the input method still shows as unfinished.
    const std::string& Typed() const { return typed; }
    const std::string& Composing() const { return composing; }
    void StartTyping(const Rect& place);
    void StopTyping();

    static constexpr int64_t Mouse = -1;
    /// Adds a touch as if a finger did it, or the mouse. `source` tells them apart: any number that nobody else uses.
    void InjectTouch(int64_t source, TouchPhase phase, Vec2 position, double time);
    /// `time` as for touches; now, when it is left out.
    void InjectKey(int key, bool isDown, double time = -1);
    void InjectRepeat(int key) { nextRepeated.push_back(key); }
    void InjectText(std::string_view text);

    /// A key that is a finger too: it touches this place while it is held, at its own time like any other. One that is
    /// held already when it becomes a finger touches in the next frame. Fingers lie side by side: it counts where the
    /// key lies on an American keyboard, not which letter it has.
    struct KeyFinger {
        int key;
        Vec2 position;
    };
    std::vector<KeyFinger> keyFingers; ///< whoever sets them takes them back

    /// Takes what has happened from the system. Not all systems tell when it did: then it was now. The last call before
    /// a frame stands for the moment at which the clocks of the frame are read.
    void Fetch();
    /// Takes the snapshot of a frame. `height` and `pixelsPerPoint` are those of the window.
    void Update(int height, float pixelsPerPoint);
    /// Ends all touches and lets go of all keys: the window lost them.
    void ReleaseAll(double time);

private:
    struct Happening {
        int64_t source;
        TouchPhase phase;
        Vec2 position;
        double time;
    };

    static bool Contains(const std::vector<int>& keys, int key);
    void ReadEvents(int height, float pixelsPerPoint);
    void ReadKey(const SDL_KeyboardEvent& event);
    double TimeOf(uint32_t ticks) const;
    void PressPlace(int place, bool isDown, double time);
    void TakeTouches();
    void LiftFinger(int64_t source, double time);
    void TouchWithHeldKeys();
    int FingerOf(int64_t source);
    bool Take(const Happening& happening);

    std::vector<Touch> touches, steps;
    std::vector<Happening> waiting; ///< a finger does one thing in a frame; the next one and all behind it wait
    int64_t sources[Fingers] = {};
    bool used[Fingers] = {};

    Vec2 mouse;
    bool mouseHeld = false, usesFingers = false, anyKeyWentDown = false;
    float wheel = 0;
    std::vector<int> down, repeated, held, up, nextDown, nextRepeated, nextUp;
    std::vector<int> heldPlaces, placesDown, nextPlacesDown; ///< keys as fingers see them
    uint32_t fetchedAt = 0;                                  ///< ticks of SDL
    std::string typed, nextTyped, composing;
};

} // namespace engine
