/// Charts as the tools write and read them. Plays read them with ChartReader.
#pragma once

#include "engine/base/Result.h"
#include "engine/base/Workers.h"
#include "game/chart/ChartRecords.h"

#include <string>
#include <vector>

namespace rvx {

/// A chart in the hands of a tool.
struct ChartJsonFileReader {
    std::string song;
    float speed = 0;
    bool needsVoices = false;
    std::string player2; ///< the opponent
    std::string player1;
    std::vector<Note> notes;

    /// Reads a flat file, with the sections directly below its root: what the writer makes has one level more. Only
    /// the song's name and the sections are taken.
    static engine::Job<ChartJsonFileReader> LoadAsync(std::string path);
};

class ChartJsonWriter {
public:
    explicit ChartJsonWriter(const ChartJsonFileReader& chart) : chart(chart) {}

    /// Replaces the file, or leaves it as it is, says in the log why, and returns false.
    bool Write(const std::string& path) const;

private:
    engine::Result<std::string> MakeText() const;

    const ChartJsonFileReader& chart;
};

/// What a converter makes of a chart from elsewhere.
struct ChartCharacterOptions {
    std::string opponentCharacter = "gf";
    std::string playerCharacter = "bf";
    float speedMultiplier = 1;
    bool separateSongFolder = false;
};

/// Arguments of the chart editor, which carry nothing.
struct ChartWaveformSource {};
struct ChartNoteRef {};

} // namespace rvx
