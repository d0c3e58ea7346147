/// For this folder only.
#pragma once

namespace engine {

/// Xlib ends the program at the first error that nobody takes, and a driver that is missing causes some. While this
/// lives they are passed over: whoever asked finds out by the answer.
class XErrorsPassedOver {
public:
    XErrorsPassedOver();
    ~XErrorsPassedOver();
    XErrorsPassedOver(const XErrorsPassedOver&) = delete;
    XErrorsPassedOver& operator=(const XErrorsPassedOver&) = delete;

private:
    void* before; ///< who took them
};

} // namespace engine
