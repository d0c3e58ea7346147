/// Only for use in this folder.
#pragma once

namespace engine {

/// Ignores errors of Xlib while this object exists. Xlib ends the program at the first error that isn't handled, and a
/// missing driver causes some. Callers notice the failure by the result of their call.
class IgnoreXErrors {
public:
    IgnoreXErrors();
    ~IgnoreXErrors();
    IgnoreXErrors(const IgnoreXErrors&) = delete;
    IgnoreXErrors& operator=(const IgnoreXErrors&) = delete;

private:
    void* before; ///< the previous error handler
};

} // namespace engine
