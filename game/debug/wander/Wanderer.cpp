#include "game/debug/wander/Wanderer.h"

#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Screen.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/menus/collections/SelectCharacterViewUI.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/notices/ExitGamePopup.h"
#include "game/play/GameController.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

constexpr double Patience = 180; // seconds

/// Converts a point for scripts, which count from the top left of the screen.
Vec2 FromTop(Vec2 point) { return {point.x, float(Screen::Height()) - point.y}; }

bool TakesPresses(const Component& component)
{
    return dynamic_cast<const IPointerClick*>(&component) || dynamic_cast<const IPointerDown*>(&component) ||
           dynamic_cast<const IPointerDrag*>(&component);
}

/// Returns the path of the element without numbers. So all rows of a list have the same kind, because one row is as
/// good as another.
std::string KindOf(const Component& component)
{
    std::string kind = World::Get().ActiveScene() + ": " + component.GetObject().Path();
    std::erase_if(kind, [](char letter) { return letter >= '0' && letter <= '9'; });
    return kind;
}

/// Returns true for the button that quits the program. It must not be pressed.
bool EndsTheProgram(const Component& component)
{
    const Ref<ExitGamePopup> popup = FindFirst<ExitGamePopup>(true);
    return popup && popup->btnYes && component.GetObject().IsBelow(popup->btnYes->GetObject());
}

bool IsSongUnderWay()
{
    const Ref<GameController> play = GameController::THIS;
    return play && play->isPlaying();
}

} // namespace

Wanderer::Wanderer(unsigned seed) : random(seed), lastChange(Time::RealNow()) {}

Drive::Words Wanderer::Next()
{
    lines.clear();
    Say("wait 0.04"); // so that touches have the same time when these lines are run again
    if (!std::exchange(hasBegun, true))
        Begin();
    else if (std::exchange(isStuck, false))
        Say("load Home");
    else
        Act();
    return lines;
}

void Wanderer::LookAround()
{
    targets.clear();
    for (const Ref<Component>& component : FindAll<Component>()) {
        if (!TakesPresses(*component) || !component->GetTransform().Shape() || !Canvas::Of(component->GetObject()))
            continue;
        const Rect rect = component->GetTransform().LocalRect();
        const Vec2 inside{rect.x + rect.width * random.Float(0.1f, 0.9f),
                          rect.y + rect.height * random.Float(0.1f, 0.9f)};
        for (const Vec2 local : {inside, rect.Center()}) {
            const Vec2 point = Canvas::ScreenPoint(component->GetObject(), local);
            const std::vector<Ref<Graphic>> hits = UiHits(point);
            if (hits.empty() || !hits.front()->GetObject().IsBelow(component->GetObject()))
                continue;
            if (!EndsTheProgram(*component))
                targets.push_back({KindOf(*component), component, point});
            break;
        }
    }
    for (const Target& target : targets)
        pressed.try_emplace(target.kind, 0);
}

Outcome Wanderer::CheckProgress()
{
    LookAround();
    std::string now = fmt::format("{} {}", World::Get().ActiveScene(), World::Get().SceneNumber());
    for (const Target& target : targets)
        now += "\n" + target.component->GetObject().Path();
    if (IsSongUnderWay())
        now += fmt::format("\n{:.0f}", GameController::THIS->GetSongPosition() / 10);
    if (now != picture) {
        picture = now;
        lastChange = Time::RealNow();
    }
    if (Time::RealNow() < lastChange + Patience)
        return Done{};
    lastChange = Time::RealNow();
    isStuck = true;
    return Error{
        fmt::format("no press has changed anything for {} s. The scene, and what could be pressed: {}", Patience, now)};
}

std::string Wanderer::Summary() const
{
    const auto count = std::ranges::count_if(pressed, [](const auto& entry) { return entry.second > 0; });
    return fmt::format("pressed {} of {} kinds of things", count, pressed.size());
}

/// Sets up the game at the beginning. In more than half of the walks much is unlocked, as for players who have played
/// for long.
void Wanderer::Begin()
{
    Say("seed {}", random.Int(0, 1'000'000));
    Say("config DEBUG_MODE_ENABLE 0"); // the testers' tools would cover buttons
    Say("network {}", Chance(0.7f) ? "on" : "off");
    Say("console dct {:02}/{:02}/2027 {:02}:{:02}:00", random.Int(1, 29), random.Int(1, 13), random.Int(0, 24),
        random.Int(0, 60));
    if (Chance(0.5f))
        BringAdvertisements();
    if (Chance(0.4f))
        return;
    Say("console uw {}", random.Int(0, 12));
    Say("console un {}", random.Int(0, 12));
    Say("console uac");
    Say("console dsc {}", random.Int(0, 100'000));
    for (int kind = 0; kind <= 10; ++kind)
        Say("console duac {}", kind);
    for (const char* kind : {"Boyfriends", "Girlfriends", "Opponents", "Notes", "Maps", "HealthBars", "TouchEffect",
                             "ComboText", "ComboTextEachTurn", "CountDownStartGame"})
        if (Chance(0.5f))
            looksToTry.push_back(kind);
    ModeSelectController::preSubscene = "character";
    Say("load ModeSelect5");
    Say("wait 1.5");
}

/// Switches on advertisements. Players with a network have them, but a game on the stepped clock doesn't.
void Wanderer::BringAdvertisements()
{
    Say("config NTPGCSOADS 0"); // shows advertisements when the player returns, from the first run on
    Say("config NTPGTSHBR 0");  // gives lucky stars to players who left through a banner
    Say("config ISBINGAME {}", random.Int(0, 2));
    Say("config UBANRIG {}", random.Int(0, 2));
    Say("until LocalAds");
    for (const char* format : {"interstitial", "rewardedInterstitial", "appOpen", "banner"})
        if (Chance(0.8f))
            Say("call LocalAds.SwitchOn {}", format);
}

/// Tries on a random look if the dressing room is open, so that later plays look unusual. Returns false if there is
/// nothing to try.
bool Wanderer::TryLook()
{
    if (std::exchange(isTryingLook, false) && FindFirst<CharacterSelect>()) {
        Say("call CharacterSelect.OnPreviewUse");
        return true;
    }
    if (looksToTry.empty() || !FindFirst<SelectCharacterViewUI>())
        return false;
    Say("call SelectCharacterViewUI.OpenList{}", looksToTry.back());
    Say("wait 0.5");
    Say("tap {} {}", random.Int(100, 440), random.Int(650, 900)); // an entry of the list that is visible
    Say("wait 0.3");
    looksToTry.pop_back();
    return isTryingLook = true;
}

void Wanderer::Act()
{
    if (TryLook())
        return;
    if (IsSongUnderWay()) {
        if (std::exchange(play, World::Get().SceneNumber()) != World::Get().SceneNumber())
            PickUpSong();
        if (Chance(devotion))
            return Listen();
    }
    const float idea = random.Float();
    if (const auto fields = FindAll<InputField>(); std::ranges::any_of(fields, &InputField::LooksPressed))
        Type();
    else if (idea < 0.07f)
        PressKey();
    else if (idea < 0.11f)
        Drag(AnyPoint(), AnyPoint());
    else if (idea < 0.15f)
        Say("tap {:.0f} {:.0f}", AnyPoint().x, AnyPoint().y);
    else if (idea < 0.18f)
        Meddle();
    else if (idea < 0.3f && Scroll())
        lines.back() += " # scrolls";
    else if (const Target* target = Choose())
        Press(*target);
    constexpr float pauses[] = {0, 0.05f, 0.2f, 0.4f, 0.4f, 0.7f, 0.7f, 1, 1.5f, 4};
    Say("wait {}", OneOf(pauses));
}

/// Chooses how well the song is played, and how often other things are pressed meanwhile.
void Wanderer::PickUpSong()
{
    devotion = OneOf(std::array{0.99f, 0.97f, 0.9f, 0.6f});
    constexpr const char* skills[] = {"hands 0",        "hands 0", "hands 20 50", "hands 0 90 7",
                                      "hands -60 60 3", "ears 30", "hands off"};
    Say("{}", OneOf(skills));
}

void Wanderer::Listen()
{
    if (Chance(0.1f))
        Say("call GameController.SeekToTime {:.0f}", GameController::THIS->GetSongPosition() + random.Float(5, 40));
    Say("wait {}", random.Int(1, 6));
}

/// Drags a list, so that its lower rows are pressed as often as the first ones. Returns false if there is no list.
bool Wanderer::Scroll()
{
    for (const Target& target : targets)
        if (dynamic_cast<ScrollView*>(target.component.Get())) {
            const Vec2 from = FromTop(target.point), way{0, float(Screen::Height()) * random.Float(-0.7f, 0.5f)};
            Drag(from, from + way);
            return true;
        }
    return false;
}

/// Chooses what to press. Kinds that were pressed less often are preferred. A long list counts as one kind.
const Wanderer::Target* Wanderer::Choose()
{
    std::map<std::string_view, std::vector<const Target*>> kinds;
    for (const Target& target : targets)
        kinds[target.kind].push_back(&target);
    auto weight = [&](std::string_view kind) {
        const float times = float(pressed[std::string(kind)]);
        return std::max(0.02f, 1 / (1 + times * times));
    };
    float sum = 0;
    for (const auto& [kind, rows] : kinds)
        sum += weight(kind);
    float place = random.Float(0, sum);
    for (const auto& [kind, rows] : kinds)
        if ((place -= weight(kind)) <= 0)
            return OneOf(rows);
    return nullptr;
}

void Wanderer::Press(const Target& target)
{
    ++pressed[target.kind];
    const auto [x, y] = FromTop(target.point);
    if (dynamic_cast<IPointerDrag*>(target.component.Get()) && Chance(0.7f))
        return Drag({x, y}, AnyPoint());
    const std::string tap = fmt::format("tap {:.0f} {:.0f} # {}", x, y, target.kind);
    const float manner = random.Float();
    if (manner < 0.04f) {
        Say("touch 1 down {:.0f} {:.0f} # {}", x, y, target.kind);
        Say("wait {}", OneOf(std::array{0.3f, 1.f, 3.f}));
        Say("touch 1 up {:.0f} {:.0f}", x, y);
        return;
    }
    Say("{}", tap);
    if (manner < 0.12f) { // twice, like impatient players
        Say("wait {}", OneOf(std::array{0.02f, 0.1f, 0.3f}));
        Say("{}", tap);
    } else if (manner < 0.16f && !targets.empty()) { // another finger presses something else
        const Target& other = OneOf(targets);
        Say("tap {:.0f} {:.0f} # {}", FromTop(other.point).x, FromTop(other.point).y, other.kind);
    }
}

void Wanderer::Drag(Vec2 from, Vec2 to)
{
    const int steps = random.Int(1, 4);
    Say("touch 1 down {:.0f} {:.0f}", from.x, from.y);
    for (int i = 1; i <= steps; ++i) {
        const Vec2 at = from + (to - from) * (float(i) / float(steps));
        Say("wait 0.02");
        Say("touch 1 move {:.0f} {:.0f}", at.x, at.y);
    }
    Say("wait 0.02");
    Say("touch 1 up {:.0f} {:.0f}", to.x, to.y);
}

void Wanderer::Type()
{
    constexpr const char* letters[] = {"A", "Z", "7", "0", "-", ".", "Space", "Backspace", "Left", "Delete", "/", "'"};
    for (int left = random.Int(0, 12); left > 0; --left)
        Say("key {}", OneOf(letters));
    if (Chance(0.7f))
        Say("key {}", Chance(0.7f) ? "Return" : "Escape");
}

void Wanderer::PressKey()
{
    constexpr const char* keys[] = {"Escape", "Escape", "Escape", "Return", "Space", "D",
                                    "F",      "J",      "K",      "Left",   "Up",    "Tab"};
    Say("key {}", OneOf(keys));
}

/// Changes something around the game: the shape of the window, the active program, the network, files or the date.
void Wanderer::Meddle()
{
    constexpr const char* shapes[] = {"540 960", "540 960", "480 1080", "720 960", "1280 720", "1920 800", "320 480"};
    constexpr const char* files[] = {"cancel", "fail", "nothing", "README.md"};
    switch (random.Int(0, 6)) {
    case 0:
    case 1:
        return Say("size {}", OneOf(shapes));
    case 2:
        Say("leave");
        Say("wait {}", OneOf(std::array{0.1f, 2.f, 60.f}));
        return Say("return");
    case 3:
        return Say("network {}", Chance(0.6f) ? "on" : "off");
    case 4:
        return Say("choose {}", OneOf(files));
    default:
        return Say("console dct {:02}/{:02}/{} {:02}:59:50", random.Int(1, 29), random.Int(1, 13),
                   random.Int(2026, 2029), random.Int(0, 24));
    }
}

Vec2 Wanderer::AnyPoint()
{
    return {random.Float(0, float(Screen::Width())), random.Float(0, float(Screen::Height()))};
}

} // namespace rvx
