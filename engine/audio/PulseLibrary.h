/// The client library of PulseAudio, which speaks to PipeWire, too. It is loaded by name: where it is missing the
/// program runs all the same.
#pragma once

#include <pulse/pulseaudio.h>

namespace engine {

/// What we call of it, without the "pa_".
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

    static const PulseLibrary* Loaded(); ///< null when the system has none
};

} // namespace engine
