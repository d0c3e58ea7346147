/*
 * Replaces Xlib's error handler, which the whole process shares, so these objects must end in
 * reverse order.
 */
#include "engine/graphics/XErrors.h"

#include <X11/Xlib.h>

namespace engine {

IgnoreXErrors::IgnoreXErrors()
    : before(reinterpret_cast<void*>(XSetErrorHandler([](Display*, XErrorEvent*) { return 0; })))
{}

IgnoreXErrors::~IgnoreXErrors() { XSetErrorHandler(reinterpret_cast<XErrorHandler>(before)); }

} // namespace engine
