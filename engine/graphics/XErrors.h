/// Only for use in this folder.
#pragma once

namespace engine {

/// Ignores errors of Xlib while this object exists. Xlib ends the program at the first error that isn't handled, and a
/// missing driver causes some. Callers notice the failure by the result of their call.
class XErrorsPassedOver {
public:
    XErrorsPassedOver();
    ~XErrorsPassedOver();
    XErrorsPassedOver(const XErrorsPassedOver&) = delete;
    XErrorsPassedOver& operator=(const XErrorsPassedOver&) = delete;

private:
    void* before; ///< the previous error handler
};

} // namespace engine
