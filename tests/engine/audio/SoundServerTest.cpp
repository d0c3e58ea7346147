/*
 * Tests how the client learns from a PulseAudio server which output this process is heard through.
 * A table of functions stands in for the library: a question puts its answer into a queue, and
 * each iteration of the main loop runs one answer, which calls the client back. Tests change the
 * fake server's streams, sinks or state and then poll the client until it has asked again. The
 * functions find the server through one global pointer, which the fixture sets before any client
 * exists.
 */
#include "engine/audio/SoundServer.h"

#include "engine/base/SteadyClock.h"

#include <deque>
#include <functional>
#include <gtest/gtest.h>
#include <map>
#include <thread>
#include <unistd.h>
#include <vector>

// PulseAudio's headers only declare this type, so the test can define it with a content of its
// own.
struct pa_proplist {
    std::map<std::string, std::string> values;
};

namespace engine {
namespace {

/// Replaces the PulseAudio library and its server. The server answers one question in each iteration of the main loop.
struct FakePulseServer {
    struct Sink {
        std::string name, description, bus;
    };
    std::vector<Sink> sinks;
    std::vector<std::pair<std::string, uint32_t>> streams; ///< process id, index of its sink
    const char* output = "alsa_output.pci";                ///< the server's default sink, null if there is none
    const char* input = "alsa_output.pci.monitor";
    bool isSilent = false; ///< the server doesn't answer questions about itself
    pa_context_state state = PA_CONTEXT_READY;
    // Answers are run by the main loop and not within the question, so the client must cope with a
    // delay as it would with a real server.
    std::deque<std::function<void()>> answers;
    // Counts the questions for the list of streams, not those for a sink or the server.
    int questions = 0;
    int open = 0; ///< connections and main loops that aren't freed yet
};
// The library's functions are plain pointers that can't capture anything, so they reach the server
// through this variable.
FakePulseServer* desk;

// Makes a handle that isn't null. The functions of the fake library ignore the handles they are
// given, so one pointer serves for all types.
template<class T> T* Anything() { return reinterpret_cast<T*>(desk); }

pa_operation* AnswerStreams(pa_context* context, pa_sink_input_info_cb_t tell, void* whom)
{
    ++desk->questions;
    // The streams are read when the answer runs, not when the question is asked. The structures
    // passed to the callback live only during its call, so the client has to copy what it keeps.
    desk->answers.push_back([=] {
        for (const auto& [process, sink] : desk->streams) {
            pa_proplist properties{{{PA_PROP_APPLICATION_PROCESS_ID, process}}};
            pa_sink_input_info info{};
            info.sink = sink;
            info.proplist = &properties;
            tell(context, &info, 0, whom);
        }
        // A null entry with 1 marks the end of the list.
        tell(context, nullptr, 1, whom);
    });
    return Anything<pa_operation>();
}

pa_operation* AnswerSink(pa_context* context, uint32_t index, pa_sink_info_cb_t tell, void* whom)
{
    desk->answers.push_back([=] {
        // A negative value reports an error. Index 99 ends here, as there are four sinks.
        if (index >= desk->sinks.size())
            return tell(context, nullptr, -1, whom);
        const FakePulseServer::Sink& sink = desk->sinks[index];
        pa_proplist properties;
        // Without a bus the property is absent rather than empty, so proplist_gets returns null
        // for it.
        if (!sink.bus.empty())
            properties.values[PA_PROP_DEVICE_BUS] = sink.bus;
        pa_sink_info info{};
        info.name = sink.name.c_str();
        // A sink may lack a description. The tests then expect its technical name as the output's
        // name.
        info.description = sink.description.empty() ? nullptr : sink.description.c_str();
        info.proplist = &properties;
        tell(context, &info, 0, whom);
        tell(context, nullptr, 1, whom);
    });
    return Anything<pa_operation>();
}

pa_operation* AnswerServer(pa_context* context, pa_server_info_cb_t tell, void* whom)
{
    desk->answers.push_back([=] {
        pa_server_info info{};
        info.default_sink_name = desk->output;
        info.default_source_name = desk->input;
        // A silent server uses up the question but never calls back.
        if (!desk->isSilent)
            tell(context, &info, whom);
    });
    return Anything<pa_operation>();
}

int RunOnce(pa_mainloop*, int, int*)
{
    // Returning 0 says that there was nothing to do. After a failure, answers stay in the queue
    // unanswered.
    if (desk->answers.empty() || desk->state != PA_CONTEXT_READY)
        return 0;
    // Taken out of the queue before it runs, because the callback may ask the next question, which
    // is appended to the same queue.
    const auto answer = std::move(desk->answers.front());
    desk->answers.pop_front();
    answer();
    return 1;
}

// The functions that create something count it and those that free it count back. The comma
// operator does the counting first and then yields the handle.
constexpr PulseLibrary Library{
    .mainloop_new = [] { return ++desk->open, Anything<pa_mainloop>(); },
    .mainloop_free = [](pa_mainloop*) { --desk->open; },
    .mainloop_get_api = [](pa_mainloop*) { return Anything<pa_mainloop_api>(); },
    .mainloop_iterate = RunOnce,
    .context_new = [](pa_mainloop_api*, const char*) { return ++desk->open, Anything<pa_context>(); },
    .context_connect = [](pa_context*, const char*, pa_context_flags_t, const pa_spawn_api*) { return 0; },
    .context_disconnect = [](pa_context*) {},
    .context_unref = [](pa_context*) { --desk->open; },
    .context_get_state = [](const pa_context*) { return desk->state; },
    .context_get_server_info = AnswerServer,
    .context_get_sink_input_info_list = AnswerStreams,
    .context_get_sink_info_by_index = AnswerSink,
    .operation_unref = [](pa_operation*) {},
    .proplist_gets = [](const pa_proplist* list, const char* key) -> const char* {
        const auto found = list->values.find(key);
        return found == list->values.end() ? nullptr : found->second.c_str();
    },
};

class SoundServerTest : public testing::Test {
protected:
    SoundServerTest() { desk = &server; }
    // The clients live in the test bodies and are gone by now, so whatever is still counted was
    // leaked.
    ~SoundServerTest() override { EXPECT_EQ(server.open, 0); }

    /// Returns the client's output after the server has answered its next question, or after a second if the client
    /// asks nothing.
    static OutputInUse AskAnew(SoundServer& client)
    {
        OutputInUse output;
        const double end = SteadyNow() + 1;
        // Goes on until the streams were asked for anew and no answer is left in the queue. Output
        // has to be called repeatedly, since the client takes in answers only while it is used.
        for (const int before = desk->questions;
             SteadyNow() < end && (desk->questions == before || !desk->answers.empty());
             std::this_thread::sleep_for(std::chrono::milliseconds(5)))
            output = client.Output();
        return output;
    }

    const std::string us = std::to_string(::getpid());
    // The tests refer to these sinks by index. Sink 1 must count as wireless although it states no
    // bus, and sink 2 states a Bluetooth bus. Sink 3 has neither a bus nor a description.
    FakePulseServer server{.sinks = {{"alsa_output.pci", "Built-in Audio", "pci"},
                                     {"bluez_output.38_18.1", "AB-1000", ""},
                                     {"bluetooth.sink", "Little Buds", "bluetooth"},
                                     {"alsa_output.hdmi", "", ""}}};
};

TEST_F(SoundServerTest, OnlyTheOutputThatWeAreHeardThroughCounts)
{
    const OutputInUse outputs[] = {
        {"Built-in Audio", false}, {"AB-1000", true}, {"Little Buds", true}, {"alsa_output.hdmi", false}};
    for (uint32_t sink = 0; sink < 4; ++sink) {
        // Our stream stands between those of two other processes, so taking simply the first or
        // the last one would give a wrong output.
        server.streams = {{"1", 2}, {us, sink}, {"2", 0}};
        SoundServer client(&Library);
        EXPECT_EQ(client.Output(), OutputInUse{}) << "Output must not wait for the server";
        EXPECT_EQ(AskAnew(client), outputs[sink]);
    }
}

TEST_F(SoundServerTest, FollowsAMoveAndKeepsTheLastAnswerWhileThereIsNone)
{
    server.streams = {{us, 0}};
    // The same client is kept for all steps, because the test is about what it remembers from one
    // answer to the next.
    SoundServer client(&Library);
    EXPECT_FALSE(AskAnew(client).isWireless);
    server.streams = {{us, 1}};
    const OutputInUse headphones{"AB-1000", true};
    EXPECT_EQ(AskAnew(client), headphones);
    server.streams = {{us, PA_INVALID_INDEX}}; // the stream is moving to another sink
    EXPECT_EQ(AskAnew(client), headphones);
    server.streams = {{us, 99}}; // this sink was just removed
    EXPECT_EQ(AskAnew(client), headphones);
    server.state = PA_CONTEXT_FAILED;
    const int asked = server.questions;
    // No question comes any more, so this call lasts its full second, during which the client must
    // keep its last answer.
    EXPECT_EQ(AskAnew(client), headphones);
    EXPECT_EQ(server.questions, asked) << "a failed connection must not be used again";
}

TEST_F(SoundServerTest, NothingIsKnownWithoutTheLibrary)
{
    SoundServer client(nullptr);
    EXPECT_EQ(client.Output(), OutputInUse{});
    EXPECT_FALSE(client.LacksDevices());
}

TEST_F(SoundServerTest, ToldIsAlsoThatThereIsNothingToPlayOn)
{
    // Each check makes a new client, so none can rely on what an earlier one was told.
    EXPECT_FALSE(SoundServer(&Library).LacksDevices());
    server.output = nullptr; // the last output was unplugged, but a camera's microphone is left
    EXPECT_TRUE(SoundServer(&Library).LacksDevices());
    server.output = "usb";
    // A missing default source also counts as having no output, even if a default sink is named.
    server.input = nullptr;
    EXPECT_TRUE(SoundServer(&Library).LacksDevices());
    server.input = "usb.monitor";
    server.isSilent = true;
    EXPECT_TRUE(SoundServer(&Library).LacksDevices())
        << "opening a device would wait forever for a server that doesn't answer";
    // A failed connection must give the opposite result of a silent server, although neither of
    // them answers.
    server.state = PA_CONTEXT_FAILED;
    EXPECT_FALSE(SoundServer(&Library).LacksDevices()) << "without this server, sound may have other outputs";
}

} // namespace
} // namespace engine
