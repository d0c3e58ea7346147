/*
 * Draws lists of quads through OpenGL ES, to the window or to a texture. DrawFrame takes all
 * layers at once and skips the drawing if their fingerprint matches the picture already shown,
 * while BeginFrame followed by calls of Draw works without this check. Both ways lead to DrawView,
 * which sets the target and the viewport, and on to DrawRuns, which uploads a list and makes one
 * draw call for each batch. A view with an effect goes through a texture first. The Device keeps
 * the GL objects and the buffers that are reused from list to list.
 */
#include "engine/graphics/Renderer.h"

#include "engine/graphics/Batches.h"
#include "engine/graphics/Fingerprint.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/PageStore.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/text/GlyphPages.h"

#include <algorithm>
#include <array>
#include <bit>
#include <map>

namespace engine {

namespace {

// The locations 0 to 2 must match the attributes that the Renderer's constructor sets up. The two
// vectors of toClip are the rows for x and y of the transform, in the order that DrawRuns writes
// them.
constexpr const char* VertexCode = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;
uniform vec3 toClip[2];
out vec2 at;
out vec4 color;
void main()
{
    vec3 p = vec3(place, 1.0);
    gl_Position = vec4(dot(toClip[0], p), dot(toClip[1], p), 0.0, 1.0);
    at = uv;
    color = tint;
}
)";

// The software rasteriser draws upright rectangles several times faster if a shader only reads the picture, in high
// precision. It also tries this fast way if colours are only multiplied, but then draws them wrongly. The "max" in Tint
// prevents that.
constexpr const char* FragmentHead = R"(#version 300 es
precision highp float;
precision highp sampler2D;
uniform sampler2D picture;
in vec2 at;
in vec4 color;
out vec4 result;
vec4 Tint() { return max(color, 0.0); }
)";

/// The shaders of pictures without a material.
enum class Paint { Color, Picture, TintedPicture };
// Indexed by Paint, so both must keep the same order.
constexpr const char* PaintCode[] = {"void main() { result = Tint(); }",
                                     "void main() { result = texture(picture, at); }",
                                     "void main() { result = texture(picture, at) * Tint(); }"};

// Builds the fragment shader of a material. The properties and Read are declared before the
// material's own code, so that it can use them. This code must define Shade, which main calls with
// the picture's colour, the tint and the position in the picture.
std::string FragmentCode(const Shader& shader)
{
    std::string code = FragmentHead;
    for (const ShaderProperty& property : shader.properties) {
        // Indexed by the property's kind, so the order must follow ShaderProperty::Kind.
        const char* types[] = {"float ", "vec4 ", "sampler2D "};
        code += std::string("uniform ") + types[int(property.kind)] + property.name + ";\n";
    }
    return code + "vec4 Read(vec2 place) { return texture(picture, place); }\n" + shader.code +
           "\nvoid main() { result = Shade(texture(picture, at), Tint(), at); }\n";
}

struct Program {
    GLuint name = 0;
    GLint toClip = -1;
    std::vector<GLint> properties;
};

void SetBlend(Blend blend)
{
    if (blend == Blend::Replace) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    // The source factor is 1 because colours are already multiplied by their alpha. A red of 0.5
    // with alpha 0.5 over a red of 0.8 gives 0.5 + 0.8 * 0.5 = 0.9.
    glBlendFunc(GL_ONE, blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

} // namespace

View View::Camera(Vec2 center, float halfHeight, float aspect, float degrees)
{
    // The lower bounds here and for the aspect keep the divisions below from dividing by zero.
    float size = std::max(halfHeight, 1e-6f), c = std::cos(degrees * DegreesToRadians),
          s = std::sin(degrees * DegreesToRadians);
    Affine scale{1 / (size * std::max(aspect, 1e-6f)), 0, 0, 1 / size, 0, 0};
    // Read from right to left: the centre moves to the origin, the world turns against the camera,
    // and the result is scaled to clip space. With a half height of 5, an aspect of 2 and no
    // rotation, a point 10 to the right of the centre and 5 above it lands on (1, 1).
    return {scale * Affine{c, -s, s, c, 0, 0} * Affine{1, 0, 0, 1, -center.x, -center.y}};
}

// Maps 0 to -1 and the full width or height to 1. At a width of 800, x = 400 gives 400 * 2 / 800 -
// 1 = 0.
View View::Pixels(float width, float height) { return {{2 / width, 0, 0, 2 / height, -1, -1}}; }

/// A buffer on the device for data that is new in every frame. It only ever grows, because allocating new memory for
/// each list would cost more than the list itself.
struct StreamBuffer {
    GLuint name = 0;
    size_t size = 0;

    template<class T> void Send(GLenum target, const std::vector<T>& data)
    {
        const size_t bytes = data.size() * sizeof(T);
        glBindBuffer(target, name);
        if (bytes > size) {
            // Rounding up to a power of two makes growth rare: 5000 bytes reserve 8192, and later
            // lists up to that size fit without a new allocation. The buffer keeps its name, so
            // the vertex array stays valid.
            size = std::bit_ceil(bytes);
            glBufferData(target, GLsizeiptr(size), nullptr, GL_STREAM_DRAW);
        }
        glBufferSubData(target, 0, GLsizeiptr(bytes), data.data());
    }
};

struct Renderer::Device {
    GLuint vertexArray = 0, frameBuffer = 0;
    StreamBuffer vertexBuffer, indexBuffer;
    GLuint mipmapped = 0; ///< a sampler that uses mipmaps
    std::array<Program, 3> paints;
    std::map<const Shader*, Program> programs;
    // Keeps each shader in `programs` alive. Otherwise a new shader could get the address of a
    // destroyed one and would be drawn with the wrong program.
    std::vector<std::shared_ptr<const Shader>> heldShaders;
    // Scratch space for one list at a time. Each call of WriteIndices for another list replaces
    // it.
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;
    std::shared_ptr<Texture> effectSource;
    DrawList effectList;
    PageStore store;

    void Build(Program& program, const char* name, const std::string& code);
    const Program& Use(const DrawList::State& state, const Steps& steps);
    const Program& Use(Paint paint);
    const Program& Use(const Material& material);
    void SetProperties(const Program& program, const Material& material);
    void SetTarget(Texture* target);
};

void Renderer::Device::Build(Program& program, const char* name, const std::string& code)
{
    program.name = gl::BuildProgram(name, VertexCode, code.c_str());
    program.toClip = glGetUniformLocation(program.name, "toClip");
}

/// Binds the texture, and sets the blending and the shader for the next draw call.
const Program& Renderer::Device::Use(const DrawList::State& state, const Steps& steps)
{
    glBindTexture(GL_TEXTURE_2D, state.texture ? state.texture->Use() : store.Use(state.page));
    // The sampler overrides the filters of a page. Textures of their own are drawn with sampler 0,
    // which leaves their own settings in force.
    glBindSampler(0, steps.mipmaps && !state.texture ? mipmapped : 0);
    // A material's shader decides about blending by itself; the batch's steps count only without a
    // material.
    SetBlend(state.material ? state.material->GetShader()->blend : steps.blending ? Blend::Normal : Blend::Replace);
    if (state.material)
        return Use(*state.material);
    // Without a texture, the white page means a plain colour, so the shader needn't read a picture
    // at all.
    const bool isPicture = state.texture || state.page != WhitePage;
    return Use(!isPicture ? Paint::Color : steps.tint ? Paint::TintedPicture : Paint::Picture);
}

const Program& Renderer::Device::Use(Paint paint)
{
    const Program& program = paints[size_t(paint)];
    glUseProgram(program.name);
    return program;
}

const Program& Renderer::Device::Use(const Material& material)
{
    const std::shared_ptr<const Shader>& shader = material.GetShader();
    // A program is built when its shader is first drawn. A failed build stays in the map too, so
    // it isn't tried again for every batch.
    auto [found, isNew] = programs.try_emplace(shader.get());
    Program& program = found->second;
    if (isNew) {
        heldShaders.push_back(shader);
        Build(program, shader->name.c_str(), FragmentCode(*shader));
        for (const ShaderProperty& property : shader->properties)
            program.properties.push_back(glGetUniformLocation(program.name, property.name.c_str()));
    }
    // Draws the picture without the material's effect if its shader couldn't be built.
    if (!program.name)
        return Use(Paint::TintedPicture);
    glUseProgram(program.name);
    SetProperties(program, material);
    return program;
}

// Sends the material's values to its program, which must be in use already, because glUniform
// calls affect the current program. Values and properties are matched by index, so the material
// needs a value for each property.
void Renderer::Device::SetProperties(const Program& program, const Material& material)
{
    int unit = 0; // 0 is the picture itself
    for (size_t i = 0; i < program.properties.size(); ++i) {
        const Material::Value& value = material.Values()[i];
        switch (material.GetShader()->properties[i].kind) {
        case ShaderProperty::Kind::Float:
            glUniform1f(program.properties[i], value.color.r);
            break;
        case ShaderProperty::Kind::Color:
            glUniform4f(program.properties[i], value.color.r, value.color.g, value.color.b, value.color.a);
            break;
        case ShaderProperty::Kind::Texture:
            // The location is -1 if the shader's code doesn't use the property. Such a texture
            // takes no unit: if the first of three is unused, the other two get units 1 and 2.
            if (program.properties[i] < 0)
                break;
            ++unit;
            glActiveTexture(GLenum(GL_TEXTURE0 + unit));
            glBindTexture(GL_TEXTURE_2D, value.texture ? value.texture->Use() : 0);
            // Later calls that bind the picture expect unit 0 to be active.
            glActiveTexture(GL_TEXTURE0);
            glUniform1i(program.properties[i], unit);
            break;
        }
    }
}

void Renderer::Device::SetTarget(Texture* target)
{
    if (!target) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return;
    }
    GLuint name = target->Use();
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    // One framebuffer serves all textures; only its attachment changes.
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
}

Renderer::Renderer(Window& window) : device(std::make_unique<Device>()), window(window)
{
    for (size_t i = 0; i < device->paints.size(); ++i)
        device->Build(device->paints[i], "Plain", std::string(FragmentHead) + PaintCode[i]);
    glGenVertexArrays(1, &device->vertexArray);
    glGenBuffers(1, &device->vertexBuffer.name);
    glGenBuffers(1, &device->indexBuffer.name);
    glGenFramebuffers(1, &device->frameBuffer);
    glGenSamplers(1, &device->mipmapped);
    glSamplerParameteri(device->mipmapped, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glSamplerParameteri(device->mipmapped, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(device->mipmapped, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // The vertex array must be bound first, because it records the index buffer and the attributes
    // set below. Each attribute also remembers the vertex buffer that is bound at the time of the
    // call.
    glBindVertexArray(device->vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, device->vertexBuffer.name);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, device->indexBuffer.name);
    using Vertex = DrawList::Vertex;
    auto attribute = [](GLuint place, GLint count, GLenum type, bool normalised, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalised, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, u));
    // Normalised, so a byte of 255 reaches the shader as 1.0.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    // Rows of pixels are uploaded without padding, whatever their width.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_DITHER);
}

Renderer::~Renderer()
{
    // The GL context must still be current here. Deleting program 0, which a failed build leaves
    // behind, does nothing.
    for (auto& [shader, program] : device->programs)
        glDeleteProgram(program.name);
    for (Program& program : device->paints)
        glDeleteProgram(program.name);
    glDeleteSamplers(1, &device->mipmapped);
    glDeleteFramebuffers(1, &device->frameBuffer);
    glDeleteBuffers(1, &device->indexBuffer.name);
    glDeleteBuffers(1, &device->vertexBuffer.name);
    glDeleteVertexArrays(1, &device->vertexArray);
}

void Renderer::LoadInBackground() { device->store.loadsInBackground = true; }

// Returns false if the window already shows this picture, and then draws nothing and leaves the
// statistics as they were. The lists are sorted in either case.
bool Renderer::DrawFrame(std::span<Layer> layers, const Color& bars)
{
    device->store.BeginFrame(window.Width(), window.Height());
    const uint64_t wanted = FingerprintOf(layers);
    if (wanted == shown && window.KeepsPicture()) {
        // A skipped frame doesn't ask the store for any page through Use, so the pages of the last
        // picture must be marked in another way.
        device->store.KeepLastPagesInUse();
        return false;
    }
    Clear(bars);
    for (Layer& layer : layers)
        DrawView(layer.view, layer.list);
    // This is the value from before the drawing. If the store's change count rises while the
    // layers are drawn, the next fingerprint differs and the frame is drawn again.
    shown = wanted;
    return true;
}

uint64_t Renderer::FingerprintOf(std::span<Layer> layers)
{
    Fingerprint print;
    // Each side has its own half of the number, so 1280 x 720 and 720 x 1280 differ.
    print.Add(uint64_t(window.Width()) << 32 | uint64_t(window.Height()));
    print.Add(device->store.Changes());
    print.Add(GlyphPages::Shared().Generation());
    for (Layer& layer : layers) {
        layer.list.WriteIndices(device->indices); // also sorts the list
        print.Add(layer.view, layer.list);
    }
    return print.Value();
}

void Renderer::BeginFrame(const Color& bars)
{
    device->store.BeginFrame(window.Width(), window.Height());
    ForgetFrame();
    Clear(bars);
}

void Renderer::Clear(const Color& bars)
{
    statistics = {};
    device->SetTarget(nullptr);
    // DrawView leaves the scissor test on, and glClear would then fill only the area of the last
    // view.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(bars.r, bars.g, bars.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

/// Forgets the last frame, because this call may change the window, or a texture that the next frame shows.
void Renderer::Draw(const View& view, DrawList& list)
{
    ForgetFrame();
    DrawView(view, list);
}

// Draws one view without forgetting the last frame, which is why DrawFrame calls it instead of
// Draw. A viewport without an area stands for the whole target.
void Renderer::DrawView(const View& view, DrawList& list)
{
    Rect area = view.viewport;
    if (area.width <= 0 || area.height <= 0)
        area = view.target ? Rect{0, 0, float(view.target->Width()), float(view.target->Height())}
                           : Rect{0, 0, float(window.Width()), float(window.Height())};
    if (view.effect)
        return DrawWithEffect(view, list, area);

    device->SetTarget(view.target.get());
    const GLint x = GLint(std::lround(area.x)), y = GLint(std::lround(area.y));
    // The edges are rounded, not the size, so that neighbours meet without a gap. A view from 10.4
    // to 30.7 covers pixels 10 to 31, and one that begins at 30.7 starts at 31.
    const GLsizei width = GLsizei(std::lround(area.Right())) - x, height = GLsizei(std::lround(area.Top())) - y;
    glViewport(x, y, width, height);
    // The viewport alone doesn't limit glClear, but the scissor does.
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    // The clear colour is multiplied by its alpha, as the blending expects.
    if (view.clear) {
        glClearColor(view.clear->r * view.clear->a, view.clear->g * view.clear->a, view.clear->b * view.clear->a,
                     view.clear->a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    DrawRuns(view.toClip, list, area);
}

/// Draws the view to a texture first, then draws this texture through the effect to the real target.
void Renderer::DrawWithEffect(const View& view, DrawList& list, const Rect& area)
{
    int width = int(std::lround(area.width)), height = int(std::lround(area.height));
    std::shared_ptr<Texture>& source = device->effectSource;
    // The texture is kept between calls and made anew only when the size changes.
    if (!source || source->Width() != width || source->Height() != height)
        source = Texture::Drawn(width, height, "effect");
    View inner{view.toClip};
    inner.target = source;
    // The texture still holds what was drawn last, so it is cleared even if the view doesn't ask
    // for it.
    inner.clear = view.clear ? *view.clear : Color{0, 0, 0, 0};
    DrawView(inner, list);

    DrawList& whole = device->effectList;
    whole.Clear();
    whole.AddStretched({.material = view.effect}, *MakeSprite(source), {}, {-1, -1, 2, 2});
    // Neither view has an effect of its own, so the recursion ends here. The outer one doesn't
    // clear, and what the target already shows stays beneath the result.
    View outer;
    outer.target = view.target;
    outer.viewport = area;
    DrawView(outer, whole);
}

void Renderer::DrawRuns(const Affine& toClip, DrawList& list, const Rect& area)
{
    if (list.Empty())
        return;
    // Needed even after FingerprintOf, which leaves the indices of the last layer behind.
    list.WriteIndices(device->indices);
    // Clip space is 2 units wide, so half the area's size turns it into pixels: at a width of 800,
    // -1 to 1 becomes -400 to 400.
    SplitIntoBatches(list, Affine{area.width / 2, 0, 0, area.height / 2, 0, 0} * toClip, device->store.PageSide(),
                     device->batches);

    // Must come before the uploads, because binding an index buffer changes the vertex array that
    // is bound.
    glBindVertexArray(device->vertexArray);
    device->vertexBuffer.Send(GL_ARRAY_BUFFER, list.Quads());
    device->indexBuffer.Send(GL_ELEMENT_ARRAY_BUFFER, device->indices);

    const float rows[] = {toClip.a, toClip.c, toClip.tx, toClip.b, toClip.d, toClip.ty};
    size_t drawn = 0;
    for (const Batch& batch : device->batches) {
        const Program& program = device->Use(list.States()[batch.state], batch.steps);
        // Uniforms belong to a program, and each batch may use another one.
        glUniform3fv(program.toClip, 2, rows);
        // The batches follow each other in the index buffer, with six indices for each quad. After
        // 10 quads, the next batch starts at byte 10 * 6 * 4 = 240.
        glDrawElements(GL_TRIANGLES, GLsizei(batch.quadCount * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(drawn * 6 * sizeof(uint32_t)));
        drawn += batch.quadCount;
    }
    statistics.drawCalls += int(device->batches.size());
    statistics.quads += int(list.Quads().size());
    statistics.runs += int(list.Order().size());
}

Bitmap Renderer::Read(Rect pixels) const
{
    device->SetTarget(nullptr);
    if (pixels.width <= 0 || pixels.height <= 0)
        pixels = {0, 0, float(window.Width()), float(window.Height())};
    Bitmap image(int(pixels.width), int(pixels.height));
    glReadPixels(GLint(pixels.x), GLint(pixels.y), image.Width(), image.Height(), GL_RGBA, GL_UNSIGNED_BYTE,
                 image.Pixels().data());
    // A screenshot is opaque, whatever alpha the blending left in the window.
    for (Pixel& pixel : image.Pixels())
        pixel.a = 255;
    return image;
}

Bitmap Renderer::Read(Texture& drawn) const
{
    device->SetTarget(&drawn);
    Bitmap image(drawn.Width(), drawn.Height());
    glReadPixels(0, 0, image.Width(), image.Height(), GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels().data());
    // Drawing leaves premultiplied colours in the texture, and the bitmap gets them with the alpha
    // divided out.
    Unpremultiply(image.Pixels());
    device->SetTarget(nullptr);
    return image;
}

} // namespace engine
