/// Reads and writes charts for the tools that convert them. The game itself reads charts with ChartReader.
#pragma once

#include "engine/base/Result.h"
#include "engine/base/Workers.h"
#include "game/chart/ChartRecords.h"

#include <string>
#include <vector>

namespace rvx {

/// A chart that a tool reads or writes.
struct ChartJsonFileReader {
    std::string song;
    float speed = 0;
    bool needsVoices = false;
    std::string player2; ///< the opponent
    std::string player1;
    std::vector<Note> notes;

    /// Reads a file that has its sections directly below the root. Sets only the song's name and the sections. Returns
    /// an error for files of ChartJsonWriter, because their "song" is an object.
    static engine::Job<ChartJsonFileReader> LoadAsync(std::string path);
};

class ChartJsonWriter {
public:
    explicit ChartJsonWriter(const ChartJsonFileReader& chart) : chart(chart) {}

    /// Replaces the file. If this fails, keeps the old file, logs the reason and returns false.
    bool Write(const std::string& path) const;

private:
    engine::Result<std::string> MakeText() const;

    const ChartJsonFileReader& chart;
};

/// Options for converting a chart from another format.
struct ChartCharacterOptions {
    std::string opponentCharacter = "gf";
    std::string playerCharacter = "bf";
    float speedMultiplier = 1;
    bool separateSongFolder = false;
};

/// Types for arguments of ChartingState, the chart editor. They have no content.
struct ChartWaveformSource {};
struct ChartNoteRef {};

} // namespace rvx
