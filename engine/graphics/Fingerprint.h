/// One number for all that decides how a frame looks: what is the same as before needn't be drawn again, and nobody has
/// to say that something has changed. For this folder only.
#pragma once

#include "engine/graphics/Renderer.h"

#include <cstdint>

namespace engine {

class Fingerprint {
public:
    void Add(const View& view, const DrawList& list); ///< sorted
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
