/// Flattens the nested timelines of a figure: makes a node for each layer, symbol and sprite, which stores what it
/// shows in each frame of the main timeline.
#pragma once

#include "engine/object/Managed.h"
#include "game/stage/atlas/AtlasFile.h"

#include <memory>
#include <set>

namespace engine {
class Object;
}

namespace rvx::Animate {

template<class T> using ByFrame = std::map<int, T>;

struct AtlasAnimationData {
    engine::Ref<engine::Object> sceneObject; ///< created by MainAnimation for its preview
    std::string name;
    std::string clippedBy;
    bool isMask = false; ///< lies on a layer that only masks others
    bool isUnderMask = false;
    std::string spriteKind; ///< "atlas" or "bitmap"
    float zDepth = 0;
    int maskBackOrder = 0, layerFrontOrder = 0;
    int symbolDuration = 0;
    // These pointers own nothing
    AtlasAnimationData* clipper = nullptr;   ///< the layer that masks this one
    AtlasAnimationData* layerNode = nullptr; ///< the layer around it
    AtlasAnimationData* parent = nullptr;
    AtlasAnimationData* colourOwner = nullptr; ///< the symbol whose colours reach this one
    std::vector<std::string> children;

    ByFrame<std::string> maskSpriteByFrame, spriteByFrame;
    ByFrame<decomposedMat> transformByFrame;
    ByFrame<Matrix3> matrixByFrame;
    ByFrame<int> sortingOrderByFrame; ///< a smaller one lies nearer to the front
    ByFrame<ColorTransformPair> colourByFrame;
};

struct FlatAnimation {
    std::vector<std::unique_ptr<AtlasAnimationData>> nodes;       ///< the root first
    std::map<std::string, AtlasAnimationData*> LayerStateObjDICT; ///< finished nodes by name
    std::vector<AtlasAnimationData*> order; ///< finished nodes in the order in which they were finished
    std::map<std::string, int> frameLabels, layerResumeFrames;
    std::vector<std::string> FrameLevel; ///< the labels in the order in which they were read
};

class AnimationPreprocessor {
public:
    /// Returns an error if the figure would take too much memory or time, or refers to a symbol or layer that doesn't
    /// exist.
    static engine::Result<FlatAnimation> Run(const ParsedAnimation& parsed);

private:
    using Node = AtlasAnimationData;
    /// The frames in which a symbol is shown, and how many elements are drawn in front of it.
    struct Span {
        int start = 0, duration = 0, counter = 0;
        int End() const { return start + duration; }
    };
    struct Symbol {
        const InstanceProperties& instance;
        const TimeLine& timeline;
        Node* node;
    };

    explicit AnimationPreprocessor(const ParsedAnimation& parsed) : parsed(parsed) {}
    void ProcessMain();
    int ProcessMainLayer(const Layer& layer, Node* root, int counter);
    int ProcessElements(const Frame& frame, Span span, Node* layer, bool isPrefixUnique);

    Node* LayerInitialize(Node* parent, const Layer& layer, Node* colourOwner);
    void AtlasSpriteInitialize(const AtlasSprite& sprite, Span span, const std::string& prefix, Node* parent,
                               float zDepth, bool isBitmap);
    int ProcessSymbolInstance(const Frame& frame, const InstanceProperties& instance, Span span,
                              const std::string& name, Node* layer);
    void FillInstance(Node& node, const InstanceProperties& instance, Span span);
    int ProcessTimeline(const Symbol& symbol, Span span);

    int ProcessRepeating(const Symbol& symbol, Span span);
    int ProcessGraphicPlayOnce(const Symbol& symbol, Span span);
    int ProcessGraphicSingleFrame(const Symbol& symbol, Span span);
    size_t FirstFrame(const Layer& layer, int frame);
    int PlaceFrames(const Layer& layer, Node* node, size_t first, int from, Span span, bool isPrefixUnique,
                    size_t& most);

    Node* Find(const std::string& name) const;
    Node* Make(std::string name, Node* parent);
    void Register(Node* node);
    void Spend(size_t entries, size_t steps = 1);

    const ParsedAnimation& parsed;
    FlatAnimation flat;
    std::set<std::string> open; ///< symbols that are being processed; finds those that contain themselves
    size_t entries = 0, steps = 0;
};

} // namespace rvx::Animate
