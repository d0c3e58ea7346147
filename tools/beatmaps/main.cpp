/// Converts beatmaps in the osu! format to a song: beatmap FILE-OR-FOLDER SONG-FOLDER. See docs/beatmaps.md.
#include "tools/beatmaps/SongFolder.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments)
try {
    if (count != 3) {
        std::fprintf(stderr, "usage: beatmap FILE-OR-FOLDER SONG-FOLDER\n");
        return 2;
    }
    std::printf("%s\n", rvx::beatmaps::MakeSongFolder(arguments[1], arguments[2]).c_str());
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "beatmap: %s\n", error.what());
    return 1;
}
