#include "engine/graphics/PageStore.h"

#include "engine/graphics/Gl.h"

#include <cstddef>

namespace engine {

namespace {

constexpr int WhiteStrip = 8; ///< texels above and beside the pages, white on the first layer

} // namespace

PageStore::~PageStore() { gl::ReleaseTexture(gl::Context(), device); }

const PageStore::Table& PageStore::Prepare(uint64_t)
{
    if (!device)
        Allocate(1);
    return table;
}

void PageStore::Allocate(int layers)
{
    const int whole = side + WhiteStrip;
    glGenTextures(1, &device);
    glBindTexture(GL_TEXTURE_2D_ARRAY, device);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, whole, whole, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    pageOfLayer.assign(std::size_t(layers), -1);

    const std::vector<uint32_t> white(std::size_t(whole) * WhiteStrip, 0xffffffffu);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, side, 0, whole, WhiteStrip, 1, GL_RGBA, GL_UNSIGNED_BYTE, white.data());
    const float middle = (float(side) + WhiteStrip / 2.0f) / float(whole);
    table[WhitePage] = {middle, middle, 0, 0};
}

} // namespace engine
