/// Asks the desktop's sound server (PulseAudio or PipeWire) which output plays the sound of this program.
#pragma once

#include "engine/audio/AudioDevice.h"
#include "engine/audio/PulseLibrary.h"

#include <optional>
#include <string>

namespace engine {

class SoundServer {
public:
    /// If `pulse` is null, the output is unknown.
    explicit SoundServer(const PulseLibrary* pulse = PulseLibrary::Loaded());
    ~SoundServer();
    SoundServer(const SoundServer&) = delete;
    SoundServer& operator=(const SoundServer&) = delete;

    /// Returns the output that the server reported last. Doesn't wait, so it can be called in every frame. The name is
    /// empty before the first answer, and if there is no server.
    const OutputInUse& Output();
    /// Returns true if there is a server, but it has no output or no input, or doesn't answer. Waits for at most one
    /// second.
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
