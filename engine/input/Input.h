/// Touches, keys and typed text, as one snapshot for each frame. The mouse counts as a touch. Keys that press lanes,
/// drive scripts and tests add their touches with InjectTouch, too.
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
    int finger = 0; ///< 0 to 19, reused by later touches
    TouchPhase phase = TouchPhase::Began;
    Vec2 position;   ///< pixels of the screen, from its bottom left
    double time = 0; ///< when it happened, on the clock of Time::RealNow
    int key = 0;     ///< the key that makes this touch, or 0
};

/// Codes of the keys without a letter. Letters have the code of their lower-case character, 'a' = 97. A key with a
/// letter that isn't in ASCII has the code of its place on an American keyboard, so that Ctrl+C is 'c' on a Russian
/// keyboard, too.
namespace Key {
constexpr int Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127;
constexpr int Right = 0x4000004f, Left = 0x40000050, Down = 0x40000051, Up = 0x40000052;
constexpr int Home = 0x4000004a, End = 0x4000004d;
constexpr int F11 = 0x40000044; ///< full screen. Alt+Enter counts as this key, too
constexpr int LeftControl = 0x400000e0, RightControl = 0x400000e4;
constexpr int LeftShift = 0x400000e1, RightShift = 0x400000e5;
} // namespace Key

class Input {
public:
    static constexpr int Fingers = 20;

    static Input& Get();

    /// Returns the touches in the order in which they began. A touch that has ended is still listed in the frame of its
    /// end.
    const std::vector<Touch>& Touches() const { return touches; }
    /// Returns everything that the touches did since the last frame, in order. A finger may have been in several
    /// places.
    const std::vector<Touch>& Steps() const { return steps; }
    const Touch* Find(int finger) const;
    /// Returns the time up to which the touches are complete. After a long frame, some events only follow in the next
    /// frames.
    double KnownUntil() const;

    Vec2 MousePosition() const { return mouse; }
    bool MouseHeld() const { return mouseHeld; }
    float WheelSteps() const { return wheel; }

    bool WentDown(int key) const { return Contains(down, key); }
    /// Returns true if the key at this place of an American keyboard went down, whatever its letter. For keys that
    /// press lanes.
    bool WentDownAt(int place) const { return Contains(placesDown, place); }
    /// Hides the press of this key from all code that asks for it later in the frame, except with WentDownAt. Called by
    /// code that has reacted to the key.
    void HideKeyPress(int key)
    {
        std::erase(down, key);
        std::erase(repeated, key);
    }
    /// Returns true if the key went down or repeats, as a letter does while its key is held.
    bool WasStruck(int key) const { return Contains(down, key) || Contains(repeated, key); }
    bool IsHeld(int key) const { return Contains(held, key); }
    bool WentUp(int key) const { return Contains(up, key); }
    /// The keys that went down, went up or repeated since the last frame.
    const std::vector<int>& KeysDown() const { return down; }
    const std::vector<int>& KeysUp() const { return up; }
    const std::vector<int>& KeysRepeated() const { return repeated; }
    /// Returns true if a touch began or a key went down, even if HideKeyPress has hidden the key.
    bool SomethingWentDown() const;
    /// Returns true if the last press came from a finger, not from a key or the mouse. Texts then say "tap", and hints
    /// show a hand.
    bool UsesFingers() const { return usesFingers; }
    /// Returns the code of a key by its name, such as "D", "Escape" or "Left", or 0 if there is no such key.
    static int KeyFromName(std::string_view name);
    /// Returns what is printed on the player's key at this place of an American keyboard.
    static std::string LetterAt(int place);

    /// The text that was typed since the last frame, in UTF-8, and the text that the input method still shows as
    /// unfinished.
    const std::string& Typed() const { return typed; }
    const std::string& Composing() const { return composing; }
    void StartTyping(const Rect& place);
    void StopTyping();

    static constexpr int64_t Mouse = -1;
    /// Adds a touch, as if a finger or the mouse had made it. `source` identifies the finger: any number that no other
    /// code uses.
    void InjectTouch(int64_t source, TouchPhase phase, Vec2 position, double time);
    /// `time` is the same as for touches. Without it, the current time is used.
    void InjectKey(int key, bool isDown, double time = -1);
    void InjectRepeat(int key) { nextRepeated.push_back(key); }
    void InjectText(std::string_view text);

    /// A key that also acts as a finger: it touches this position while it is held. If the key is already held when it
    /// is added here, its touch begins within the next two frames. `key` is a place on an American keyboard instead of
    /// a letter, because the player's fingers lie side by side.
    struct KeyFinger {
        int key;
        Vec2 position;
    };
    std::vector<KeyFinger> keyFingers; ///< code that adds keys must remove them again
    bool IsFinger(int key) const;

    /// Fetches new events from the system. If the system doesn't tell when an event happened, it gets the time of this
    /// call. The last call before a frame must come when the clocks of the frame are read, because the times of events
    /// are computed from it.
    void Fetch();
    /// Makes the snapshot for a frame. `height` and `pixelsPerPoint` are those of the window.
    void Update(int height, float pixelsPerPoint);
    /// Ends all touches and releases all keys. Called when the window loses the focus, because it may then miss the
    /// events of their end.
    void ReleaseAll(double time);
    /// Ignores everything that was pressed since the last frame, and releases what is still held.
    void ForgetWaiting(double time);

private:
    struct TouchEvent {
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
    bool Take(const TouchEvent& happening);

    std::vector<Touch> touches, steps;
    std::vector<TouchEvent> waiting; ///< for the next frames, since a touch can only begin or end once in a frame
    int64_t sources[Fingers] = {};
    bool used[Fingers] = {};

    Vec2 mouse;
    bool mouseHeld = false, usesFingers = false, anyKeyWentDown = false;
    float wheel = 0;
    std::vector<int> down, repeated, held, up, nextDown, nextRepeated, nextUp;
    std::vector<int> heldPlaces, placesDown, nextPlacesDown; ///< places on an American keyboard
    uint32_t fetchedAt = 0;                                  ///< in ticks of SDL
    std::string typed, nextTyped, composing;
};

} // namespace engine
