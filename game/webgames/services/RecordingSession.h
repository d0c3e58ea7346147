/// One recording for a page: its settings, and the file into which the microphone records.
#pragma once

#include "engine/audio/Microphone.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"

#include <memory>
#include <string>

namespace rvx {

/// The settings that a page has asked for, limited to what is supported.
struct RecordingSettings {
    std::string audioCodec; ///< "AAC", "AMR" or "OGG"
    int sampleRate, bitRate, channels;
    int maxDurationMs; ///< 0: no limit

    static RecordingSettings Read(const engine::Json& payload);
};

struct RecordingSession {
    std::string sessionId;
    std::string filePath;
    std::string audioCodec, mimeType, fileExtension;
    std::unique_ptr<engine::Microphone> recorder;
    bool isRecording = true;
    engine::DateTime start;

    static engine::Result<RecordingSession> Create(const RecordingSettings& wish);
    engine::Outcome Stop();
    int DurationMs() const; ///< since the start
};

} // namespace rvx
