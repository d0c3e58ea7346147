/*
 * Turns each event into a line of JSON and collects the lines in memory until a worker appends
 * them to a file. The public functions build an event with Begin, add their own keys and hand it
 * to the one Sink, which closes it. After Start, a callback in each frame decides whether a write
 * is due. Events recorded before Start simply wait in the same buffer.
 */
#include "engine/app/Analytics.h"

#include "engine/base/Dates.h"
#include "engine/base/Files.h"
#include "engine/base/JsonWriter.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

namespace engine {

namespace {

constexpr size_t MostWaiting = 1 << 20;   ///< bytes; while more are waiting, new events are dropped
constexpr int64_t LongestFile = 16 << 20; ///< bytes; then a new file begins, and the previous one is kept
constexpr double SecondsBetweenWrites = 5;

// The length is checked before appending, so a file may exceed the limit by one batch. If the
// length can't be read, as for a file that doesn't exist yet, nothing is moved.
Outcome Append(const std::string& file, const std::string& lines)
{
    Result<int64_t> length = FileLength(file);
    if (length && *length > LongestFile)
        if (Outcome moved = MoveFile(file, file + ".old"); !moved)
            return moved;
    if (Outcome folder = CreateFolder(file.substr(0, file.rfind('/'))); !folder)
        return folder;
    return AppendFile(file, lines);
}

class Sink {
public:
    static Sink& Get()
    {
        static Sink sink;
        return sink;
    }

    // Expects the object that Begin has opened, with its keys but not yet closed. The limit is
    // tested before adding, so the buffer may exceed it by one event; beyond that, events are
    // dropped without a message.
    void Add(JsonWriter& event)
    {
        event.EndObject();
        if (waiting.size() < MostWaiting)
            waiting += event.Result() + "\n";
    }

    void Start()
    {
        // A second call changes nothing, so the callback is registered only once and events aren't
        // checked twice per frame.
        if (std::exchange(isStarted, true))
            return;
        World::Get().On(Phase::Present, [this] {
            // A job that was never started counts as finished, and `nextWrite` begins at 0, so the
            // first events needn't wait for the interval.
            if (Time::RealNow() >= nextWrite && !waiting.empty() && (!writing || writing.Done()))
                Write();
        });
    }

    // Doesn't check whether an earlier write is still running. Callers must ensure that, or two
    // jobs could append at once and mix up the order: the callback asks Done, and Flush finishes
    // all work first.
    void Write()
    {
        if (!isStarted || waiting.empty())
            return;
        nextWrite = Time::RealNow() + SecondsBetweenWrites;
        std::string file = GetFolders().work + "/analytics.jsonl";
        // Moves the lines into the job and leaves `waiting` empty, so the worker never touches the
        // buffer that new events go to.
        writing = RunInBackground([file, lines = std::exchange(waiting, {})]() -> Outcome {
            Outcome outcome = Append(file, lines);
            if (!outcome)
                LogWarning("analytics: {}", outcome.Message());
            return outcome;
        });
    }

private:
    std::string waiting;
    Job<Done> writing; ///< one at a time, so that the lines keep their order
    double nextWrite = 0;
    bool isStarted = false;
};

// Returns the object still open, so that callers can add keys; Sink::Add ends it.
JsonWriter Begin(std::string_view event)
{
    JsonWriter writer;
    writer.BeginObject().Key("time").Text(UtcNow().Write(DateForm::Utc)).Key("event").Text(event);
    return writer;
}

} // namespace

void Analytics::Start() { Sink::Get().Start(); }

void Analytics::Flush()
{
    // The first call lets a running write finish, so that the remaining lines come after it. The
    // second waits until those are written, too.
    FinishAllWork();
    Sink::Get().Write();
    FinishAllWork();
}

void Analytics::Design(std::string_view id, std::optional<float> value)
{
    JsonWriter event = Begin("design");
    event.Key("id").Text(id);
    // Without a value the key is left out, so a recorded 0 stays distinct from no value.
    if (value)
        event.Key("value").Number(*value);
    Sink::Get().Add(event);
}

void Analytics::Progression(Status status, std::string_view id, std::optional<int> score)
{
    // Indexed by Status, so the names must keep the order of the enum.
    constexpr std::string_view names[] = {"start", "complete", "fail"};
    JsonWriter event = Begin("progression");
    event.Key("status").Text(names[size_t(status)]).Key("id").Text(id);
    if (score)
        event.Key("score").Number(*score);
    Sink::Get().Add(event);
}

void Analytics::Resource(Flow flow, std::string_view currency, float amount, std::string_view itemType,
                         std::string_view itemId)
{
    JsonWriter event = Begin("resource");
    event.Key("flow").Text(flow == Flow::Source ? "source" : "sink").Key("currency").Text(currency);
    event.Key("amount").Number(amount).Key("itemType").Text(itemType).Key("itemId").Text(itemId);
    Sink::Get().Add(event);
}

void Analytics::Ad(std::string_view action, std::string_view type, std::string_view network, std::string_view placement)
{
    JsonWriter event = Begin("ad");
    event.Key("action").Text(action).Key("type").Text(type);
    event.Key("network").Text(network).Key("placement").Text(placement);
    Sink::Get().Add(event);
}

} // namespace engine
