/// Asks the desktop's sound server (PulseAudio, or PipeWire in its place) what this program is heard through.
#pragma once

#include "engine/audio/AudioDevice.h"
#include "engine/audio/PulseLibrary.h"

#include <optional>
#include <string>

namespace engine {

class SoundServer {
public:
    /// Without the library it never knows anything.
    explicit SoundServer(const PulseLibrary* pulse = PulseLibrary::Loaded());
    ~SoundServer();
    SoundServer(const SoundServer&) = delete;
    SoundServer& operator=(const SoundServer&) = delete;

    /// As the server said last; for every frame. Never waits, so it knows nothing at first, and nothing without a
    /// server.
    const OutputInUse& Output();
    /// A server is there, but has no output, or nothing to record from; or it doesn't answer. Waits for a second at
    /// most.
    bool LacksDevices();

private:
    void Ask();
    void Send(pa_operation* question) const;
    std::string_view Property(const pa_proplist* list, const char* key) const;
    static void OnServer(pa_context*, const pa_server_info* server, void* self);
    static void OnStream(pa_context*, const pa_sink_input_info* stream, int end, void* self);
    static void OnSink(pa_context*, const pa_sink_info* sink, int end, void* self);

    const PulseLibrary* pulse;
    const std::string process;
    pa_mainloop* loop = nullptr;
    pa_context* context = nullptr;
    OutputInUse output;
    uint32_t sinkInUse = PA_INVALID_INDEX;
    bool isAsking = false;
    double nextQuestion = 0;
    std::optional<bool> hasDevices;
};

} // namespace engine
