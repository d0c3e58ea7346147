/*
 * Walks the main timeline layer by layer and records for each node and frame what is shown, where,
 * and in which drawing order. The elements of a keyframe are sprites, which end the descent, or
 * symbols, whose own timelines are walked in turn. Nodes are looked up by name, so a part that
 * returns in a later keyframe adds frames to its old node. A symbol's colours must be filled in
 * before its contents are visited, since these read them. The work is charged against shared
 * limits, and exceeding one ends the run with an error.
 */
#include "game/stage/atlas/AnimationPreprocessor.h"

#include "engine/base/Log.h"
#include "game/stage/atlas/AtlasMaths.h"

#include <algorithm>
#include <stdexcept>

namespace rvx::Animate {

using namespace engine;

namespace {

/// Limits for a figure. Even a small file can describe one that needs more memory than any machine has.
constexpr size_t MostEntries = 200'000, MostSteps = 10'000'000, DeepestSymbol = 50;

void AddOnce(std::vector<std::string>& names, const std::string& name)
{
    if (std::ranges::find(names, name) == names.end())
        names.push_back(name);
}

/// Makes names unique within one keyframe by appending numbers. Each keyframe starts from the same number, so that its
/// parts get the same names again.
class Names {
public:
    // The number is shared by all names and moves on only when a name is taken: a, a, b become a1,
    // a2, b2.
    std::string Unique(const std::string& name)
    {
        while (!used.insert(name + std::to_string(number)).second)
            ++number;
        return name + std::to_string(number);
    }

private:
    std::set<std::string> used;
    int number = 1;
};

} // namespace

// The nodes live on the heap, so the pointers between them stay valid when the result is moved
// out. A runtime_error from any depth ends up here, and the half-built figure is dropped.
Result<FlatAnimation> AnimationPreprocessor::Run(const ParsedAnimation& parsed)
{
    AnimationPreprocessor work(parsed);
    try {
        work.ProcessMain();
    } catch (const std::runtime_error& error) {
        return Error{error.what()};
    }
    return std::move(work.flat);
}

// Both totals run over the whole figure. Callers charge before they fill in frames, so the
// exception comes before the memory is taken.
void AnimationPreprocessor::Spend(size_t moreEntries, size_t moreSteps)
{
    entries += moreEntries;
    steps += moreSteps;
    if (entries > MostEntries || steps > MostSteps)
        throw std::runtime_error("a figure with too many parts and frames");
}

// Sees only nodes that went through Register, not those still being built.
AnimationPreprocessor::Node* AnimationPreprocessor::Find(const std::string& name) const
{
    auto found = flat.LayerStateObjDICT.find(name);
    return found == flat.LayerStateObjDICT.end() ? nullptr : found->second;
}

AnimationPreprocessor::Node* AnimationPreprocessor::Make(std::string name, Node* parent)
{
    constexpr size_t NameShare = 100; // letters that cost as much as an entry
    // Names contain those of the nodes around them and grow with depth, so long ones cost more:
    // 250 letters count as 1 + 2 = 3 entries.
    Spend(1 + name.size() / NameShare);
    Node* node = flat.nodes.emplace_back(std::make_unique<Node>()).get();
    node->name = std::move(name);
    node->parent = parent;
    return node;
}

void AnimationPreprocessor::Register(Node* node)
{
    // A node may come through here again when a later keyframe shows it; only the first time adds
    // it to the order.
    if (flat.LayerStateObjDICT.insert_or_assign(node->name, node).second)
        flat.order.push_back(node);
}

// The main timeline

void AnimationPreprocessor::ProcessMain()
{
    Node* root = Make(parsed.name, nullptr);
    if (parsed.hasStage)
        root->transformByFrame[0] = parsed.stageInstance;
    root->sortingOrderByFrame[0] = 0;
    int counter = 1;
    // If the first layer has keyframes of 2 and 3 elements, it returns 1 + 5 = 6, and the next
    // layer starts at 7.
    for (const Layer& layer : parsed.MainTimeline.LAYERS)
        counter = ProcessMainLayer(layer, root, counter) + 1;
    Register(root);
}

int AnimationPreprocessor::ProcessMainLayer(const Layer& layer, Node* root, int counter)
{
    Node* node = LayerInitialize(root, layer, root);
    node->sortingOrderByFrame[0] = counter;
    node->layerFrontOrder = -counter;
    // Keyframes are placed one after another by their duration; their index isn't used here.
    int start = 0;
    for (const Frame& frame : layer.Frames) {
        if (!frame.name.empty()) {
            // If a label occurs twice, the map keeps the later start, while FrameLevel lists both.
            flat.frameLabels[frame.name] = start;
            flat.FrameLevel.push_back(frame.name);
        }
        ProcessElements(frame, {start, frame.duration, counter}, node, false);
        counter += int(frame.elements.size());
        start += frame.duration;
    }
    // The counter only grows from layer to layer, so the mask ends up with the back of the
    // rearmost layer it covers. A layer that starts at 4 and has 3 elements gets -4 as its front
    // and gives the mask -7 as its back.
    if (node->clipper)
        node->clipper->maskBackOrder = -counter;
    Register(node);
    return counter;
}

/// Processes the elements from front to back; the last one is in front. Returns the counter after the rearmost one.
int AnimationPreprocessor::ProcessElements(const Frame& frame, Span span, Node* layer, bool isPrefixUnique)
{
    // An empty keyframe costs a step too, so a long run of them still counts towards the limit.
    Spend(0, 1 + frame.elements.size());
    Names names;
    // The test comes before the decrement, so an empty list is harmless to the unsigned index.
    // With 3 sprites and a counter of 5, element 2 gets 5, element 1 gets 6 and element 0 gets 7.
    // An element that shows nothing still takes a number.
    for (size_t i = frame.elements.size(); i-- > 0; ++span.counter) {
        const Element& element = frame.elements[i];
        if (const std::string& sprite = element.sprite.name; !sprite.empty()) {
            // AtlasSpriteInitialize appends the sprite's name once more: on layer L the sprite
            // hand becomes L_hand1hand, or Lhand with the plain prefix.
            const std::string prefix = isPrefixUnique ? names.Unique(layer->name + "_" + sprite) : layer->name;
            AtlasSpriteInitialize(element.sprite, span, prefix, layer, frame.zDepth, false);
        } else if (const InstanceProperties& shown = element.instance; !shown.SYMBOL_name.empty()) {
            const std::string name = names.Unique(layer->name + "_" + shown.SYMBOL_name + shown.Instance_Name);
            // The symbol's timeline may move the counter on, and the elements behind it are
            // numbered from there.
            span.counter = ProcessSymbolInstance(frame, shown, span, name, layer);
            AddOnce(layer->children, name);
        }
    }
    return span.counter;
}

// Nodes

AnimationPreprocessor::Node* AnimationPreprocessor::LayerInitialize(Node* parent, const Layer& layer, Node* colourOwner)
{
    const auto nameOf = [parent](const std::string& name) {
        return parent->name + (name.empty() ? "BlankLayer" : name);
    };
    const std::string name = nameOf(layer.Layer_name);
    Node* node = Find(name);
    // The mask settings are taken only when the node is made; later visits leave them as they are.
    if (!node) {
        // Layers within a mask are masks, too. Layers within a masked layer are masked with it.
        const Node* around = parent->parent;
        // The parent is a symbol or the root, so the node around it is the layer on which that
        // symbol lies, or null on the main timeline.
        node = Make(name, parent);
        node->layerNode = parent->layerNode;
        node->clippedBy = layer.Clipped_by;
        node->isMask = layer.isMask || (around && around->isMask);
        node->isUnderMask = (layer.isClipped && !node->isMask) || (around && around->isUnderMask);
        node->colourOwner = colourOwner;
        // The mask is sought under the same parent and must be registered already. This layer
        // isn't yet, so naming itself as its mask ends in the error, too.
        if (layer.isClipped && !(node->clipper = Find(nameOf(layer.Clipped_by))))
            throw std::runtime_error("the layer " + name + " is masked by one that doesn't stand before it");
    }
    AddOnce(parent->children, name);
    return node;
}

// Serves two cases. A sprite on a layer has that layer as its parent and takes the colours of the
// layer's owner. A bitmap has its symbol's node as its parent, takes the symbol's own colours and
// lies on the symbol's layer.
void AnimationPreprocessor::AtlasSpriteInitialize(const AtlasSprite& sprite, Span span, const std::string& prefix,
                                                  Node* parent, float zDepth, bool isBitmap)
{
    const std::string name = prefix + sprite.name;
    Node* node = Find(name);
    if (!node) {
        node = Make(name, parent);
        node->zDepth = zDepth;
        node->spriteKind = isBitmap ? "bitmap" : "atlas";
        node->clippedBy = parent->clippedBy;
        node->colourOwner = isBitmap ? parent : parent->colourOwner;
        node->layerNode = isBitmap ? parent->layerNode : parent;
    }
    const Node& layer = *node->layerNode;
    const ByFrame<ColorTransformPair>& colours = node->colourOwner->colourByFrame;
    node->isUnderMask |= layer.isUnderMask;
    Spend(size_t(span.duration));
    for (int frame = span.start; frame < span.End(); ++frame) {
        node->transformByFrame[frame] = {sprite.Position, {}, {1, 1, 1}};
        node->sortingOrderByFrame[frame] = span.counter;
        // A frame in which the owner has no colour gets no entry, rather than a neutral one.
        if (auto colour = colours.find(frame); colour != colours.end())
            node->colourByFrame[frame] = colour->second;
        (layer.isMask ? node->maskSpriteByFrame : node->spriteByFrame)[frame] = sprite.name;
    }
    AddOnce(parent->children, name);
    Register(node);
}

int AnimationPreprocessor::ProcessSymbolInstance(const Frame& frame, const InstanceProperties& instance, Span span,
                                                 const std::string& name, Node* layer)
{
    const auto symbol = parsed.symbolTimelines.find(instance.SYMBOL_name);
    const bool isKnown = symbol != parsed.symbolTimelines.end();
    Node* node = Find(name);
    if (!node) {
        node = Make(name, layer);
        node->colourOwner = layer->colourOwner;
        node->layerNode = layer;
        node->clippedBy = layer->clippedBy;
        node->symbolDuration = isKnown ? symbol->second.TimelineDuration : 0;
    }
    FillInstance(*node, instance, span);
    // The bitmap is tested first, so its symbol needn't be in the dictionary.
    if (!instance.bitmap.name.empty()) {
        node->isMask = layer->isMask;
        AtlasSpriteInitialize(instance.bitmap, span, node->name, node, frame.zDepth, true);
    } else if (!isKnown) {
        throw std::runtime_error("there is no symbol \"" + instance.SYMBOL_name + "\"");
    } else if (!open.insert(instance.SYMBOL_name).second) {
        // The insertion failed because this symbol is already open further up. Its node stays, but
        // the descent has to stop here or it would go round in circles.
        LogWarning("The symbol \"{}\" contains itself", instance.SYMBOL_name);
    } else {
        // The open symbols are those on the way down from the main timeline, so their number is
        // the depth: 50 pass, the 51st throws.
        if (open.size() > DeepestSymbol)
            throw std::runtime_error("symbols within symbols without end");
        span.counter = ProcessTimeline({instance, symbol->second, node}, span);
        // Closed again so that the same symbol may appear once more in another place.
        open.erase(instance.SYMBOL_name);
    }
    Register(node);
    return span.counter;
}

// Where the owner has a colour in a frame, it is blended with the instance's own or passed on as
// it is. Where the owner has colours only in other frames, an instance without its own gets no
// entry. If the owner has none at all, like the root, the instance's colour is stored even without
// hasColor, and symbols further in find one.
void AnimationPreprocessor::FillInstance(Node& node, const InstanceProperties& instance, Span span)
{
    const ByFrame<ColorTransformPair>& outer = node.colourOwner->colourByFrame;
    Spend(size_t(span.duration));
    for (int frame = span.start; frame < span.End(); ++frame) {
        node.transformByFrame[frame] = instance.transform;
        node.matrixByFrame[frame] = instance.matrix;
        node.sortingOrderByFrame[frame] = span.counter;
        const auto around = outer.find(frame);
        if (around != outer.end())
            node.colourByFrame[frame] = instance.hasColor ? BlendColor(instance.color, around->second) : around->second;
        else if (instance.hasColor || outer.empty())
            node.colourByFrame[frame] = instance.color;
    }
}

// Nested timelines. All keyframes of a layer start with the same counter. The next layer is drawn behind the keyframe
// that had the most elements so far.

int AnimationPreprocessor::ProcessTimeline(const Symbol& symbol, Span span)
{
    if (symbol.instance.symbolType == SymbolType::MovieClip)
        return ProcessRepeating(symbol, span);
    if (symbol.instance.symbolType == SymbolType::Graphic)
        switch (symbol.instance.loop) {
        case LoopMode::Loop:
            return ProcessRepeating(symbol, span);
        case LoopMode::PlayOnce:
            return ProcessGraphicPlayOnce(symbol, span);
        case LoopMode::SingleFrame:
            return ProcessGraphicSingleFrame(symbol, span);
        case LoopMode::Unknown:
            break;
        }
    // An unknown type or loop mode places nothing, so the counter stays where it was.
    return span.counter;
}

/// Returns the index of the keyframe that is shown in this frame, or 0 if there is none.
size_t AnimationPreprocessor::FirstFrame(const Layer& layer, int frame)
{
    Spend(0, layer.Frames.size());
    const auto found = std::ranges::find_if(layer.Frames, [frame](const Frame& each) { return each.Contains(frame); });
    // An empty layer gives 0 as well, so callers check for that before they use the index.
    return found == layer.Frames.end() ? 0 : size_t(found - layer.Frames.begin());
}

/// Places the keyframes of a layer from `first` on. Skips the part of this keyframe that comes before the frame `from`.
/// Returns the frame in which the last one ends.
int AnimationPreprocessor::PlaceFrames(const Layer& layer, Node* node, size_t first, int from, Span span,
                                       bool isPrefixUnique, size_t& most)
{
    int now = span.start;
    // The first keyframe is handled even if the span is empty, so its nodes exist, just without
    // frames.
    for (size_t i = first; i < layer.Frames.size() && (now < span.End() || i == first); ++i) {
        const Frame& frame = layer.Frames[i];
        // A keyframe at index 4 that lasts 6 frames and is entered at 7 has 4 + 6 - 7 = 3 left.
        const int length = i == first ? frame.index + frame.duration - from : frame.duration;
        // Never below 0, because the duration is later converted to size_t, where a negative one
        // would be huge and exceed the limit.
        const int shown = std::max(std::min(length, span.End() - now), 0);
        ProcessElements(frame, {now, shown, span.counter}, node, isPrefixUnique);
        most = std::max(most, frame.elements.size());
        now += shown;
    }
    return now;
}

/// Repeats the timeline until the span is filled. A movie clip continues where it stopped in the previous keyframe, a
/// graphic starts at its `firstFrame`.
int AnimationPreprocessor::ProcessRepeating(const Symbol& symbol, Span span)
{
    const bool isClip = symbol.instance.symbolType == SymbolType::MovieClip;
    size_t most = 0;
    // Kept aside until the end, so that two layers of the same name read the same old value in the
    // first round.
    std::map<std::string, int> resumes;
    // Each pass is one round. With a span of 0 to 10 and a longest layer of 4 frames, rounds begin
    // at 0, 4 and 8, and the last is cut to 2. The first test gives an empty span one round, too,
    // which makes its nodes.
    for (int at = span.start, reached = at; at == span.start || at < span.End(); at = reached) {
        const bool isFirst = at == span.start;
        for (const Layer& layer : symbol.timeline.LAYERS) {
            Node* node = LayerInitialize(symbol.node, layer, symbol.node);
            const std::string key = symbol.node->name + layer.Layer_name;
            // Later rounds begin at frame 0. In the first, a clip with nothing stored gets 0 from
            // the map, while a graphic subtracts 1 because firstFrame is counted from 1.
            const int from = !isFirst ? 0 : isClip ? flat.layerResumeFrames[key] : symbol.instance.firstFrame - 1;
            if (isFirst)
                node->sortingOrderByFrame[at] = span.counter;
            const int end = PlaceFrames(layer, node, isFirst ? FirstFrame(layer, from) : 0, from,
                                        {at, span.End() - at, span.counter}, !isClip, most);
            // A clip that began at 0 and ended at 10 with a timeline of 4 stores 10 % 4 = 2. The
            // test avoids a division by zero.
            if (isClip)
                resumes[key] = symbol.timeline.TimelineDuration ? end % symbol.timeline.TimelineDuration : 0;
            // The longest layer decides when the next round begins; shorter ones show nothing
            // until then.
            reached = std::max(reached, end);
            span.counter += int(most);
            Register(node);
        }
        if (reached == at)
            break; // it has no frames
    }
    for (const auto& [key, frame] : resumes)
        flat.layerResumeFrames[key] = frame;
    return span.counter;
}

int AnimationPreprocessor::ProcessGraphicPlayOnce(const Symbol& symbol, Span span)
{
    const int from = symbol.instance.firstFrame - 1;
    size_t most = 0;
    for (const Layer& layer : symbol.timeline.LAYERS) {
        Node* node = LayerInitialize(symbol.node, layer, symbol.node);
        // Doesn't refill the span. With firstFrame 3, one keyframe of 5 frames at index 0 and a
        // span of 10, the contents appear for 3 frames and have no entries for the other 7.
        PlaceFrames(layer, node, FirstFrame(layer, from), from, span, true, most);
        span.counter += int(most);
        Register(node);
    }
    return span.counter;
}

int AnimationPreprocessor::ProcessGraphicSingleFrame(const Symbol& symbol, Span span)
{
    size_t most = 0;
    for (const Layer& layer : symbol.timeline.LAYERS) {
        Node* node = LayerInitialize(symbol.node, layer, symbol.node);
        if (!layer.Frames.empty()) {
            const Frame& frame = layer.Frames[FirstFrame(layer, symbol.instance.firstFrame - 1)];
            // The chosen keyframe is held for the entire span, whatever its own duration.
            ProcessElements(frame, span, node, false);
            most = std::max(most, frame.elements.size());
        }
        span.counter += int(most);
        Register(node);
    }
    return span.counter;
}

} // namespace rvx::Animate
