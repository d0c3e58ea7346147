/*
 * Collects input in queues and turns it into one snapshot for each frame. Mouse, fingers and key
 * fingers all pass through InjectTouch into `waiting`, from which TakeTouches fills `touches` and
 * `steps`; keys and text gather in the `next` lists until Update swaps them in. A touch is known
 * by its source number, which FingerOf maps to one of the 20 finger slots while the touch lasts.
 * Fetch should come before Update, because TimeOf measures the age of events from the ticks that
 * Fetch stored.
 */
#include "engine/input/Input.h"

#include "engine/base/Unicode.h"
#include "engine/object/Time.h"
#include "engine/view/Screen.h"

#include <SDL2/SDL.h>
#include <algorithm>

namespace engine {

namespace {

// Sources of keys count down from here. Fingers of the platform have positive numbers.
constexpr int64_t KeySource = -(int64_t(1) << 40);

TouchPhase PhaseOf(const SDL_TouchFingerEvent& finger)
{
    return finger.type == SDL_FINGERDOWN ? TouchPhase::Began
           : finger.type == SDL_FINGERUP ? TouchPhase::Ended
                                         : TouchPhase::Moved;
}

/// Returns the finger's position in points, like that of the mouse. SDL gives it as a fraction of the window.
Vec2 PointOf(const SDL_TouchFingerEvent& finger)
{
    // Stays 0 if the window no longer exists, which puts the finger at the origin.
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(finger.windowID))
        SDL_GetWindowSize(window, &width, &height);
    return {finger.x * float(width), finger.y * float(height)};
}

bool IsAltEnter(const SDL_Keysym& key) { return key.sym == Key::Return && (key.mod & KMOD_ALT); }

/// Returns the key that an American keyboard has at the same place.
int PlaceOf(const SDL_Keysym& key) { return SDL_GetKeyFromName(SDL_GetScancodeName(key.scancode)); }

int KeyOf(const SDL_Keysym& key)
{
    // Codes above Delete without the scancode bit are characters outside ASCII. The Cyrillic
    // letter 0x441 on the C key becomes 'c', while F11 has the bit and keeps its code.
    const bool isForeignLetter = key.sym > Key::Delete && !(key.sym & SDLK_SCANCODE_MASK);
    const int place = isForeignLetter ? PlaceOf(key) : 0;
    return place ? place : key.sym;
}

bool Ends(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }

} // namespace

Input& Input::Get()
{
    static Input input;
    return input;
}

bool Input::Contains(const std::vector<int>& keys, int key)
{
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

const Touch* Input::Find(int finger) const
{
    for (const Touch& touch : touches)
        if (touch.finger == finger)
            return &touch;
    return nullptr;
}

double Input::KnownUntil() const
{
    // A waiting event will still change the touches. If it is now 10.0 and a press from 9.95
    // waits, the touches are complete only up to 9.95.
    double until = Time::RealNow();
    for (const TouchEvent& happening : waiting)
        until = std::min(until, happening.time);
    return until;
}

int Input::KeyFromName(std::string_view name) { return SDL_GetKeyFromName(std::string(name).c_str()); }

std::string Input::LetterAt(int place)
{
    // Goes from the American name to the physical key, and from there to the player's layout: on a
    // French keyboard, 'a' leads to "A", then to the key that types 'q', and returns "Q".
    const std::string american = SDL_GetKeyName(place);
    const SDL_Keycode key = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(american.c_str()));
    return key ? ToUpper(SDL_GetKeyName(key)) : american; // 0 if there is no keyboard
}

void Input::StartTyping(const Rect& place)
{
    SDL_Rect rect{int(place.x), int(place.y), int(place.width), int(place.height)};
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}

void Input::StopTyping()
{
    // Otherwise the unfinished text would remain until the next text event.
    composing.clear();
    SDL_StopTextInput();
}

void Input::InjectTouch(int64_t source, TouchPhase phase, Vec2 position, double time)
{
    waiting.push_back({source, phase, position, time});
    // Sources of keys lie below KeySource and the mouse is -1, so whatever else begins a touch
    // counts as a finger.
    if (phase == TouchPhase::Began)
        usesFingers = source != Mouse && source > KeySource;
}

void Input::InjectKey(int key, bool isDown, double time)
{
    (isDown ? nextDown : nextUp).push_back(key);
    // Here one code serves as both letter and place. ReadKey keeps the two apart.
    PressPlace(key, isDown, time < 0 ? Time::RealNow() : time);
}

void Input::PressPlace(int place, bool isDown, double time)
{
    const int64_t source = KeySource - place;
    // Erased for a press as well, so that a place is listed once even if two presses arrive
    // without a release.
    std::erase(heldPlaces, place);
    if (!isDown)
        return LiftFinger(source, time);
    heldPlaces.push_back(place);
    nextPlacesDown.push_back(place);
    usesFingers = false;
    for (const KeyFinger& finger : keyFingers)
        if (finger.key == place)
            InjectTouch(source, TouchPhase::Began, finger.position, time);
}

bool Input::IsFinger(int key) const { return std::ranges::find(keyFingers, key, &KeyFinger::key) != keyFingers.end(); }

void Input::TouchWithHeldKeys()
{
    for (const KeyFinger& finger : keyFingers) {
        const int64_t source = KeySource - finger.key;
        // A touch that already waits counts too, or the same key would begin a second one.
        auto isOfKey = [source](const TouchEvent& happening) { return happening.source == source; };
        if (Contains(heldPlaces, finger.key) && FingerOf(source) < 0 &&
            std::none_of(waiting.begin(), waiting.end(), isOfKey))
            InjectTouch(source, TouchPhase::Began, finger.position, Time::RealNow());
    }
}

/// Ends the touch where it is. Does nothing if the finger isn't down.
void Input::LiftFinger(int64_t source, double time)
{
    // After a quick press and release, the beginning may still wait and have no finger yet, so its
    // position is taken from the queue.
    auto begun =
        std::find_if(waiting.begin(), waiting.end(), [source](const TouchEvent& h) { return h.source == source; });
    if (begun != waiting.end())
        InjectTouch(source, TouchPhase::Ended, begun->position, time);
    else if (const Touch* touch = Find(FingerOf(source)))
        InjectTouch(source, TouchPhase::Ended, touch->position, time);
}

/// Ignores text while Ctrl is held, because some layouts also send a letter for a command, such as Ctrl+V on a Russian
/// keyboard.
void Input::InjectText(std::string_view text)
{
    if (!Contains(heldPlaces, Key::LeftControl) && !Contains(heldPlaces, Key::RightControl))
        nextTyped += text;
}

void Input::Fetch()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return;
    SDL_PumpEvents();
    fetchedAt = SDL_GetTicks();
}

double Input::TimeOf(uint32_t ticks) const
{
    // The signed difference survives the wrap of the ticks. An event at 980 fetched at 1000
    // happened 0.02 seconds ago; one stamped after the fetch counts as now.
    return Time::RealNow() + std::min(int32_t(ticks - fetchedAt), 0) / 1000.0;
}

void Input::ReadKey(const SDL_KeyboardEvent& event)
{
    const int key = KeyOf(event.keysym);
    // A repeat also arrives as SDL_KEYDOWN, and must not press the place again.
    if (event.repeat)
        return InjectRepeat(key);
    if (event.type == SDL_KEYDOWN && IsAltEnter(event.keysym)) {
        InjectKey(Key::F11, true);
        return InjectKey(Key::F11, false); // released at once, because Enter is the key that goes up later
    }
    const bool isDown = event.type == SDL_KEYDOWN;
    (isDown ? nextDown : nextUp).push_back(key);
    // Lanes go by the place, whereas the lists above hold the letter.
    PressPlace(PlaceOf(event.keysym), isDown, TimeOf(event.timestamp));
}

void Input::ReadEvents(int height, float pixelsPerPoint)
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return;
    auto place = [&](Vec2 point) {
        // SDL counts points from the top, the screen counts pixels from the bottom. With a height
        // of 1600 and 2 pixels per point, (100, 50) becomes (200, 1500).
        return Screen::FromWindow({point.x * pixelsPerPoint, float(height) - point.y * pixelsPerPoint});
    };
    SDL_Event event;
    // Takes only this range of types, so events of the window and the request to quit stay in
    // SDL's queue. Those in the range without a case, such as joystick events, are dropped.
    while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_KEYDOWN, SDL_MULTIGESTURE) > 0) {
        switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            ReadKey(event.key);
            break;
        case SDL_TEXTINPUT:
            InjectText(event.text.text);
            composing.clear();
            break;
        case SDL_TEXTEDITING:
            composing = event.edit.text;
            break;
        case SDL_MOUSEWHEEL:
            wheel += event.wheel.preciseY;
            break;
        case SDL_MOUSEMOTION:
            // SDL also makes mouse events from touches, which would count each finger twice.
            if (event.motion.which == SDL_TOUCH_MOUSEID)
                break;
            mouse = place({float(event.motion.x), float(event.motion.y)});
            if (mouseHeld)
                InjectTouch(Mouse, TouchPhase::Moved, mouse, TimeOf(event.motion.timestamp));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT)
                break;
            mouse = place({float(event.button.x), float(event.button.y)});
            mouseHeld = event.type == SDL_MOUSEBUTTONDOWN;
            InjectTouch(Mouse, mouseHeld ? TouchPhase::Began : TouchPhase::Ended, mouse,
                        TimeOf(event.button.timestamp));
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            // SDL's ids may be 0, but sources of fingers are positive.
            InjectTouch(event.tfinger.fingerId + 1, PhaseOf(event.tfinger), place(PointOf(event.tfinger)),
                        TimeOf(event.tfinger.timestamp));
            break;
        default:
            break;
        }
    }
}

int Input::FingerOf(int64_t source)
{
    // A freed slot keeps its old source, so `used` has to be checked as well.
    for (int i = 0; i < Fingers; ++i)
        if (used[i] && sources[i] == source)
            return i;
    return -1;
}

/// Returns false if the event has to wait for the next frame.
bool Input::Take(const TouchEvent& happening)
{
    int finger = FingerOf(happening.source);
    if (finger < 0) {
        if (happening.phase != TouchPhase::Began)
            return true; // the rest of a touch whose beginning wasn't seen
        auto free = std::find(std::begin(used), std::end(used), false);
        // With all 20 slots taken the touch is dropped, and so are its later events, since they
        // find no finger.
        if (free == std::end(used))
            return true;
        finger = int(free - used);
        *free = true;
        sources[finger] = happening.source;
        // Reverses the subtraction in PressPlace: KeySource - 97 gives 97 again.
        const int key = happening.source < KeySource ? int(KeySource - happening.source) : 0;
        touches.push_back({finger, TouchPhase::Began, happening.position, happening.time, key});
        steps.push_back(touches.back());
        return true;
    }
    auto touch = std::find_if(touches.begin(), touches.end(), [&](const Touch& t) { return t.finger == finger; });
    // A touch shows one phase per frame. If Began, Moved and Ended arrive together, Began is
    // shown, Moved goes only into `steps`, and Ended waits for the next frame. A new Began after
    // an Ended waits likewise, until the finger is free.
    bool canChange = touch->phase == TouchPhase::Stationary || touch->phase == TouchPhase::Moved;
    const bool isAfterBegin = happening.phase == TouchPhase::Moved && touch->phase == TouchPhase::Began;
    if (!canChange && !isAfterBegin)
        return false;
    if (happening.phase == TouchPhase::Began)
        return true; // already down
    steps.push_back({finger, happening.phase, happening.position, happening.time, touch->key});
    if (canChange)
        *touch = steps.back();
    return true;
}

bool Input::SomethingWentDown() const
{
    // The flag is set in Update, before HideKeyPress can empty `down`.
    return anyKeyWentDown ||
           std::ranges::any_of(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}

void Input::TakeTouches()
{
    // Runs backwards, because erasing moves the later touches forward.
    for (size_t i = touches.size(); i-- > 0;) {
        if (Ends(touches[i].phase)) {
            used[touches[i].finger] = false;
            touches.erase(touches.begin() + long(i));
        } else {
            touches[i].phase = TouchPhase::Stationary;
            // Includes moves that followed a press in the same frame, in which the touch kept its first position.
            for (const Touch& step : steps)
                if (step.finger == touches[i].finger)
                    touches[i].position = step.position;
        }
    }
    // Cleared only now, since the loop above needs the last frame's steps.
    steps.clear();
    // An event that has to wait holds up all later ones, so that the events of all fingers stay in order.
    auto next = waiting.begin();
    while (next != waiting.end() && Take(*next))
        ++next;
    waiting.erase(waiting.begin(), next);
}

void Input::Update(int height, float pixelsPerPoint)
{
    // Reset before ReadEvents, which adds up all wheel events of the frame.
    wheel = 0;
    ReadEvents(height, pixelsPerPoint);
    TakeTouches();

    down.swap(nextDown);
    repeated.swap(nextRepeated);
    up.swap(nextUp);
    nextDown.clear();
    placesDown.swap(nextPlacesDown);
    nextPlacesDown.clear();
    anyKeyWentDown = !down.empty();
    nextRepeated.clear();
    nextUp.clear();
    // Presses are applied before releases, so a key struck briefly between two frames doesn't stay
    // held.
    for (int key : down)
        if (!Contains(held, key))
            held.push_back(key);
    for (int key : up)
        std::erase(held, key);
    // Comes after TakeTouches, so a touch that begins here appears in the next frame.
    TouchWithHeldKeys();
    typed.swap(nextTyped);
    nextTyped.clear();
}

void Input::ReleaseAll(double time)
{
    // Only queues the ends; the touches change in a later Update, which also empties `held` by way
    // of `up`.
    for (const Touch& touch : touches)
        if (!Ends(touch.phase))
            InjectTouch(sources[touch.finger], TouchPhase::Cancelled, touch.position, time);
    nextUp.insert(nextUp.end(), held.begin(), held.end());
    // Otherwise TouchWithHeldKeys would begin the touches of these keys anew.
    heldPlaces.clear();
    mouseHeld = false;
}

void Input::ForgetWaiting(double time)
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_FlushEvents(SDL_KEYDOWN, SDL_MULTIGESTURE);
    // Must come before ReleaseAll, which puts the cancellations into this same queue.
    waiting.clear();
    ReleaseAll(time);
}

} // namespace engine
