#include "engine/graphics/XErrors.h"

#include <X11/Xlib.h>

namespace engine {

XErrorsPassedOver::XErrorsPassedOver()
    : before(reinterpret_cast<void*>(XSetErrorHandler([](Display*, XErrorEvent*) { return 0; })))
{}

XErrorsPassedOver::~XErrorsPassedOver() { XSetErrorHandler(reinterpret_cast<XErrorHandler>(before)); }

} // namespace engine
