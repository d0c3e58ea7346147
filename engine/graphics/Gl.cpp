/*
 * Keeps track of the current OpenGL context and its colour order, collects textures to delete, and
 * builds shader programs. Any thread may add to the list of released textures, but the functions
 * that open or close a context, empty the list or build a program call OpenGL and need the context
 * to be current on their thread.
 */
#include "engine/graphics/Gl.h"

#include "engine/base/Log.h"

#include <GLES2/gl2ext.h>
#include <atomic>
#include <cstring>
#include <mutex>
#include <vector>

namespace engine::gl {

namespace {

unsigned contexts = 0; ///< opened so far
std::atomic<unsigned> current = 0;
std::atomic<GLenum> colorFormat = GL_RGBA;
std::mutex releasedLock;
std::vector<GLuint> released;

GLuint Compile(const char* name, GLenum kind, const char* source)
{
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    char text[1000] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    LogError("shader {} does not compile: {}", name, text);
    glDeleteShader(shader);
    return 0;
}

} // namespace

unsigned Context() { return current; }

void ContextOpened()
{
    // Numbers aren't reused: after context 1 is closed the number is 0, and the next context is 2,
    // so names kept from context 1 no longer match.
    current = ++contexts;
    const char* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const bool takesBlueFirst = extensions && std::strstr(extensions, "GL_EXT_texture_format_BGRA8888");
    colorFormat = takesBlueFirst ? GL_BGRA_EXT : GL_RGBA;
}

void ContextClosing()
{
    current = 0; // first, because textures that are released from now on are deleted with the context
    DeleteReleased();
}

void ReleaseTexture(unsigned context, GLuint name)
{
    // The comparison must happen under the lock. Otherwise a name could be added after
    // `ContextClosing` has emptied the list, and would later delete a texture of the next context.
    std::lock_guard guard(releasedLock);
    if (name && context == Context())
        released.push_back(name);
}

void DeleteReleased()
{
    std::lock_guard guard(releasedLock);
    if (!released.empty())
        glDeleteTextures(GLsizei(released.size()), released.data());
    released.clear();
}

GLenum ColorFormat() { return colorFormat; }

void ToColorFormat(std::span<uint32_t> texels)
{
    // Swaps red and blue and leaves green and alpha: 0xff332211 becomes 0xff112233. A second call
    // would swap them back, so convert texels just once.
    if (colorFormat != GL_RGBA)
        for (uint32_t& texel : texels)
            texel = (texel & 0xff00ff00) | (texel >> 16 & 255) | (texel & 255) << 16;
}

GLuint BuildProgram(const char* name, const char* vertex, const char* fragment)
{
    GLuint vertexShader = Compile(name, GL_VERTEX_SHADER, vertex);
    // Compiled even if the vertex shader failed, so that the errors of both are logged.
    GLuint fragmentShader = Compile(name, GL_FRAGMENT_SHADER, fragment);
    GLuint program = 0;
    if (vertexShader && fragmentShader) {
        program = glCreateProgram();
        glAttachShader(program, vertexShader);
        glAttachShader(program, fragmentShader);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            char text[1000] = "";
            glGetProgramInfoLog(program, sizeof text, nullptr, text);
            LogError("shader {} does not link: {}", name, text);
            glDeleteProgram(program);
            program = 0;
        }
    }
    // A linked program keeps its attached shaders until it is deleted itself, and OpenGL ignores
    // the name 0 of a failed shader.
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    return program;
}

} // namespace engine::gl
