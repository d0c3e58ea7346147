/// The client library of PulseAudio, which also works with PipeWire. It is loaded at run time, so that the program also
/// runs on systems without it.
#pragma once

#include <pulse/pulseaudio.h>

namespace engine {

/// The functions that the program uses, without "pa_".
#define PULSE_FUNCTIONS(EACH)                                                                                          \
    EACH(mainloop_new)                                                                                                 \
    EACH(mainloop_free)                                                                                                \
    EACH(mainloop_get_api)                                                                                             \
    EACH(mainloop_iterate)                                                                                             \
    EACH(context_new)                                                                                                  \
    EACH(context_connect)                                                                                              \
    EACH(context_disconnect)                                                                                           \
    EACH(context_unref)                                                                                                \
    EACH(context_get_state)                                                                                            \
    EACH(context_get_server_info)                                                                                      \
    EACH(context_get_sink_input_info_list)                                                                             \
    EACH(context_get_sink_info_by_index)                                                                               \
    EACH(operation_unref)                                                                                              \
    EACH(proplist_gets)

struct PulseLibrary {
#define MEMBER(name) decltype(&pa_##name) name = nullptr;
    PULSE_FUNCTIONS(MEMBER)
#undef MEMBER

    static const PulseLibrary* Loaded(); ///< null if the system doesn't have the library
};

} // namespace engine
