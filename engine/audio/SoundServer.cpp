#include "engine/audio/SoundServer.h"

#include "engine/base/SteadyClock.h"

#include <chrono>
#include <string_view>
#include <thread>
#include <unistd.h>

namespace engine {

/// When the sound moves to another output, PipeWire notifies only the connection that plays it, which belongs to SDL.
/// So this class asks again and again.
constexpr double SecondsBetweenQuestions = 0.5;

SoundServer::SoundServer(const PulseLibrary* pulse) : pulse(pulse), process(std::to_string(::getpid()))
{
    if (!pulse)
        return;
    loop = pulse->mainloop_new();
    context = pulse->context_new(pulse->mainloop_get_api(loop), "RVX");
    pulse->context_connect(context, nullptr, PA_CONTEXT_NOAUTOSPAWN, nullptr);
}

SoundServer::~SoundServer()
{
    if (!pulse)
        return;
    pulse->context_disconnect(context);
    pulse->context_unref(context);
    pulse->mainloop_free(loop);
}

const OutputInUse& SoundServer::Output()
{
    if (!pulse)
        return output;
    pulse->mainloop_iterate(loop, 0, nullptr);
    if (!isAsking && SteadyNow() >= nextQuestion && pulse->context_get_state(context) == PA_CONTEXT_READY)
        Ask();
    return output;
}

bool SoundServer::LacksDevices()
{
    constexpr double Patience = 1;
    bool isAsked = false;
    for (const double end = SteadyNow() + Patience; pulse && !hasDevices && SteadyNow() < end;) {
        const pa_context_state_t state = pulse->context_get_state(context);
        if (!PA_CONTEXT_IS_GOOD(state))
            return false; // without a server, the system may have another way to play sound
        if (state == PA_CONTEXT_READY && !std::exchange(isAsked, true))
            Send(pulse->context_get_server_info(context, OnServer, this));
        if (pulse->mainloop_iterate(loop, 0, nullptr) <= 0)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return pulse && !hasDevices.value_or(false);
}

void SoundServer::Ask()
{
    isAsking = true;
    nextQuestion = SteadyNow() + SecondsBetweenQuestions;
    sinkInUse = PA_INVALID_INDEX;
    Send(pulse->context_get_sink_input_info_list(context, OnStream, this));
}

/// Releases a request that was sent. It is null if the connection has just been lost.
void SoundServer::Send(pa_operation* question) const
{
    if (question)
        pulse->operation_unref(question);
}

std::string_view SoundServer::Property(const pa_proplist* list, const char* key) const
{
    const char* value = pulse->proplist_gets(list, key);
    return value ? value : "";
}

void SoundServer::OnServer(pa_context*, const pa_server_info* server, void* self)
{
    static_cast<SoundServer*>(self)->hasDevices = server && server->default_sink_name && server->default_source_name;
}

/// Called once for each stream of sound that a program plays, and once more at the end of the list.
void SoundServer::OnStream(pa_context* context, const pa_sink_input_info* stream, int end, void* self)
{
    SoundServer& server = *static_cast<SoundServer*>(self);
    if (end == 0) {
        if (server.Property(stream->proplist, PA_PROP_APPLICATION_PROCESS_ID) == server.process)
            server.sinkInUse = stream->sink;
    } else if (server.sinkInUse != PA_INVALID_INDEX) {
        server.Send(server.pulse->context_get_sink_info_by_index(context, server.sinkInUse, OnSink, self));
    } else {
        server.isAsking = false; // the stream is moving to another output: keeps the last answer
    }
}

void SoundServer::OnSink(pa_context*, const pa_sink_info* sink, int end, void* self)
{
    SoundServer& server = *static_cast<SoundServer*>(self);
    if (end != 0) {
        server.isAsking = false;
        return;
    }
    // Old versions of PipeWire report the bus only for the card, not for the sink. But both servers name Bluetooth
    // sinks after the driver.
    const bool isWireless = server.Property(sink->proplist, PA_PROP_DEVICE_BUS) == "bluetooth" ||
                            std::string_view(sink->name).starts_with("bluez_");
    server.output = {sink->description ? sink->description : sink->name, isWireless};
}

} // namespace engine
