/*
 * Turns a page's wishes into supported settings, and starts, stops and times one recording. Read
 * has to come first, because Create hands the numbers to the microphone as they are. Create starts
 * recording at once into a new file in the cache folder, and the session it returns owns the
 * recorder. Nothing here deletes the file, so that is left to the holder of the session.
 */
#include "game/webgames/services/RecordingSession.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Unicode.h"
#include "game/webgames/bridge/BridgeReply.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

struct CodecInfo {
    std::string_view name;
    SoundCodec codec;
    const char* fileExtension;
    const char* mimeType;
};

/// The first one is also used for unknown names.
constexpr CodecInfo Codecs[] = {
    {"AAC", SoundCodec::Aac, ".m4a", "audio/mp4"},
    {"AMR", SoundCodec::Amr, ".3gp", "audio/3gpp"},
    {"OGG", SoundCodec::Vorbis, ".ogg", "audio/ogg"},
};

const CodecInfo& FindCodec(std::string_view name)
{
    const auto* found = std::ranges::find(Codecs, name, &CodecInfo::name);
    return found == std::end(Codecs) ? Codecs[0] : *found;
}

} // namespace

RecordingSettings RecordingSettings::Read(const Json& payload)
{
    RecordingSettings wish{};
    // Keeps the name from the table, not the page's text: " ogg " becomes "OGG", and "mp3" becomes
    // "AAC".
    wish.audioCodec = FindCodec(ToUpper(Trim(ReadText(payload["audioCodec"]).value_or("")))).name;
    const bool isAmr = wish.audioCodec == "AMR"; // which has only one quality
    wish.sampleRate = isAmr ? 8000 : std::clamp(ReadInt(payload["sampleRate"]).value_or(44100), 8000, 48000);
    wish.bitRate = isAmr ? 12200 : std::clamp(ReadInt(payload["bitRate"]).value_or(128000), 32000, 320000);
    wish.channels = std::clamp(ReadInt(payload["channels"]).value_or(1), 1, 2);
    // -5 becomes 0 and so means no limit, while 600000 is cut to 300000, which is five minutes.
    wish.maxDurationMs = std::clamp(ReadInt(payload["maxDurationMs"]).value_or(0), 0, 300000);
    return wish;
}

Result<RecordingSession> RecordingSession::Create(const RecordingSettings& wish)
{
    const CodecInfo& codec = FindCodec(wish.audioCodec);
    const std::string path = GetFolders().cache + "/" + NewUuidDigits() + codec.fileExtension;
    if (Outcome made = CreateFolder(GetFolders().cache); !made)
        return Error{made.Message()};
    Result<std::unique_ptr<Microphone>> recorder =
        Microphone::Record(path, {codec.codec, wish.sampleRate, wish.channels, wish.bitRate}, wish.maxDurationMs);
    if (!recorder)
        return Error{recorder.Message()};
    return RecordingSession{.sessionId = NewUuidDigits(),
                            .filePath = path,
                            .audioCodec = wish.audioCodec,
                            .mimeType = codec.mimeType,
                            .fileExtension = codec.fileExtension,
                            .recorder = std::move(*recorder),
                            .start = UtcNow()};
}

Outcome RecordingSession::Stop()
{
    // The flag is cleared before the recorder is asked, so a second call does nothing and reports
    // success.
    if (!std::exchange(isRecording, false))
        return Done{};
    return recorder->Stop();
}

int RecordingSession::DurationMs() const
{
    // Divides by the ticks of one millisecond. If the clock was set back, the negative time
    // becomes 0.
    return int(std::max<int64_t>(0, (UtcNow() - start).ticks / (TimeSpan::Second / 1000)));
}

} // namespace rvx
