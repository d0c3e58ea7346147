/*
 * Composes the picture of a running song straight from atlas sprites and a table of poses, without
 * any scene objects. AddPlay works in world units and adds the stage, then three figures, then the
 * lanes, while AddDisplay works in pixels. The order numbers are spaced in bands: the stage uses 0
 * to 200, the figures start at 300, 400 and 500, and the lanes start at 900. Movement depends only
 * on `seconds`. Sprites and poses are looked up in the first call and kept in statics, so the
 * atlas and the content folder must be ready by then.
 */
#include "bench/PlayPicture.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/graphics/Atlas.h"
#include "engine/text/TextLayout.h"

#include <cstring>

using namespace engine;

namespace {

Affine Placed(Vec2 place, float degrees = 0, Vec2 scale = {1, 1})
{
    // Scales first, then turns, then moves. The first two numbers are the image of the x axis, the
    // next two that of the y axis: 90 degrees at scale 1 gives 0 1 and -1 0.
    const float c = std::cos(degrees * DegreesToRadians), s = std::sin(degrees * DegreesToRadians);
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, place.x, place.y};
}

/// A picture of the stage maps/street.
struct Layer {
    const char* sprite;
    int order;
    bool isLight = false;
    Vec2 place = {};
    // Uses `sprite`, which must therefore stay declared above it, because members are initialized
    // in the order of their declaration.
    SpriteRef found = Atlas::Shared().Find(std::string("stage/street/") + sprite);
};

const std::vector<Layer>& Street()
{
    static const std::vector<Layer> layers = {{"sky", 0},
                                              {"town", 10},
                                              {"houses", 20},
                                              {"garland", 30},
                                              {"garland-lit", 40, true},
                                              {"ground", 50},
                                              {"deck", 60},
                                              {"riser", 70, false, {0.32f, 0.84f}},
                                              {"deck-lit", 200, true}};
    return layers;
}

struct Part {
    SpriteRef sprite;
    Affine place;
    int order;
};

/// Reads the parts of a singer in its rest pose. In the table, parents stand before their children.
std::vector<Part> ReadFigure(const std::string& name)
{
    std::vector<Part> parts;
    std::map<std::string, Affine> joints;
    const Json cast = *Json::Parse(*ReadFile(ContentFolder() + "/art/cast/poses.json"));
    const Json& table = cast[name]["parts"];
    for (size_t i = 0; i < table.Size(); ++i) {
        const Json& part = table[i];
        // Combines the parent's finished place with the part's own. With a parent at 1 0 turned by
        // 90 degrees, a part at 1 0 ends at 1 1. A parent that isn't in the map yet yields a
        // default Affine, so a child listed too early would lose its parent's place.
        const Affine place = joints[part["parent"].AsText()] *
                             Placed({part["at"][0].AsFloat(), part["at"][1].AsFloat()}, part["turn"].AsFloat());
        // Stored before the sprite is looked up, so that a joint without a picture can still carry
        // children.
        joints[table.KeyAt(i)] = place;
        const std::string sprite = part.Has("sprite") ? part["sprite"].AsText() : table.KeyAt(i);
        if (SpriteRef found = Atlas::Shared().Find("cast/" + name + "/" + sprite))
            parts.push_back({found, place, part["order"].AsInt()});
    }
    return parts;
}

void AddFigure(DrawList& list, const std::vector<Part>& figure, int order, const Affine& place)
{
    // A part's order counts from that of its figure: 3 within 500 becomes 503. From 100 on, a part
    // would reach into the band of the next figure.
    for (const Part& part : figure)
        list.Add({{order + part.order}}, *part.sprite, place * part.place);
}

const char* const Lanes[] = {"left", "down", "up", "right"};

// Centres the four lanes around 0, at -2.04, -0.68, 0.68 and 2.04.
float LaneX(int lane) { return (float(lane) - 1.5f) * 1.36f; }

void AddLanes(DrawList& list, float seconds)
{
    // One flat row of twelve sprites: 0 to 3 are taps, 4 to 7 notes and 8 to 11 long notes, each
    // in the order of Lanes. The offsets 4 and 8 below rely on this.
    static const std::vector<SpriteRef> sprites = [] {
        std::vector<SpriteRef> found;
        for (const char* folder : {"play/tap/", "play/note/", "play/long/"})
            for (const char* lane : Lanes)
                found.push_back(Atlas::Shared().Find(folder + std::string(lane)));
        return found;
    }();
    for (int lane = 0; lane < 4; ++lane)
        list.Add({{900}}, *sprites[size_t(lane)], Placed({LaneX(lane), -3.4f}));
    for (int note = 0; note < 64; ++note) {
        const int lane = note * 7 % 4;
        // Notes rise by 3 units per second and wrap from 4.5 back to -4. Note 10 is at -2.7 at
        // first and at 0.3 after one second.
        const float y = -4 + std::fmod(float(note) * 0.13f + seconds * 3, 8.5f);
        if (note % 8 == 0)
            list.AddStretched({{950}}, *sprites[size_t(8 + lane)], {}, {LaneX(lane) - 0.3f, y, 0.6f, 1.5f});
        list.Add({{1000 + note}}, *sprites[size_t(4 + lane)], Placed({LaneX(lane), y}));
    }
}

} // namespace

void AddPlay(DrawList& list, float seconds)
{
    static const std::vector<Part> bram = ReadFigure("bram"), juno = ReadFigure("juno"), pip = ReadFigure("pip");
    for (const Layer& layer : Street()) {
        // Lights fade from 1 to 0 twice per second; after 0.25 seconds they are at 0.5.
        const float beat = layer.isLight ? 1 - std::fmod(seconds * 2, 1.0f) : 1;
        list.Add({{layer.order}, {1, 1, 1, beat}}, *layer.found, Placed(layer.place));
    }
    // Stretches only the height, between 0.97 and 1.03, about twice per second.
    const float bounce = 1 + 0.03f * std::sin(seconds * 12);
    AddFigure(list, juno, 300, Placed({0.32f, 1}, 0, {0.68f, 0.68f * bounce}));
    AddFigure(list, bram, 400, Placed({-1.42f, 0.1f}, 0, {0.8f, 0.8f * bounce}));
    AddFigure(list, pip, 500, Placed({1.62f, 0}, 0, {0.88f, 0.88f * bounce}));
    AddLanes(list, seconds);
}

void AddDisplay(DrawList& list, Vec2 screen, float seconds)
{
    // The layout is always 1080 units wide, and its height follows the screen's shape. A screen of
    // 1440 x 2560 gives a unit of 1.33 pixels and a top of 1920.
    const float unit = screen.x / 1080;
    const Affine toScreen{unit, 0, 0, unit, 0, 0};
    const float top = screen.y / unit;
    auto art = [](const char* name) -> const Sprite& { return *Atlas::Shared().Find(name); };
    list.AddStretched({}, art("ui/hud/health-frame"), toScreen, {140, top - 200, 800, 64});
    list.AddFilled({}, art("ui/hud/health-fill"), toScreen, {148, top - 192, 784, 48}, {.amount = 0.6f});
    list.AddStretched({}, art("ui/hud/pause"), toScreen, {940, top - 132, 112, 112});
    static TextLayout score;
    char text[80];
    std::snprintf(text, sizeof text, "Score: %d", int(seconds * 1000));
    score.SetText(text);
    score.SetStyle({.size = 44, .outline = 4});
    list.AddGlyphs({}, toScreen, score.Place({140, top - 290, 800, 70}, unit));
}
