/// Computes one number from everything that decides how a frame looks. A frame with the same number as the last one
/// needn't be drawn again, so code never has to report a change. Only for use in this folder.
#pragma once

#include "engine/graphics/Renderer.h"

#include <cstdint>

namespace engine {

class Fingerprint {
public:
    void Add(const View& view, const DrawList& list); ///< the list must be sorted
    void Add(uint64_t number);
    uint64_t Value() const { return value; }

private:
    template<class T> void AddAll(const std::vector<T>& plain);
    void Add(std::initializer_list<float> numbers);
    void Add(const Texture* texture);
    void Add(const Material* material);

    uint64_t value = 1;
};

} // namespace engine
