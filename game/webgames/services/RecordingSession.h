/// One recording for a page: what it asked for, and the file that the microphone fills.
#pragma once

#include "engine/audio/Microphone.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"

#include <memory>
#include <string>

namespace rvx {

/// What pages may ask for, brought into its bounds.
struct RecordingWish {
    std::string audioCodec; ///< "AAC", "AMR" or "OGG"
    int sampleRate, bitRate, channels;
    int maxDurationMs; ///< 0: no limit

    static RecordingWish Read(const engine::Json& payload);
};

struct RecordingSession {
    std::string sessionId;
    std::string filePath;
    std::string audioCodec, mimeType, fileExtension;
    std::unique_ptr<engine::Microphone> recorder;
    bool isRecording = true;
    engine::DateTime start;

    static engine::Result<RecordingSession> Create(const RecordingWish& wish);
    engine::Outcome Stop();
    int DurationMs() const; ///< since the start
};

} // namespace rvx
