/// What other subjects do for the songs in lists. Each of them enters itself; rows hide what nobody can do.
#pragma once

#include "engine/object/Routine.h"
#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

class SongUI;

class ISongLeaderboard {
public:
    virtual ~ISongLeaderboard() = default;
    virtual void Show(SongRef song) = 0;

    static inline engine::Ref<ISongLeaderboard> current;
};

class ISongPreview {
public:
    virtual ~ISongPreview() = default;
    virtual void Open(SongRef song) = 0;

    static inline engine::Ref<ISongPreview> current;
};

class ISongOptions {
public:
    virtual ~ISongOptions() = default;
    virtual void Show(SongRef song, GameMode mode) = 0;

    static inline engine::Ref<ISongOptions> current;
};

/// Asks two players who of them sings what, before their song.
class ITwoPlayerChoice {
public:
    virtual ~ITwoPlayerChoice() = default;
    virtual void Show(SongRef song, std::function<void()> play) = 0;

    static inline engine::Ref<ITwoPlayerChoice> current;
};

class IRecordedPlays {
public:
    virtual ~IRecordedPlays() = default;
    virtual void ShowListRecorded(engine::Ref<SongUI> row) = 0;

    static inline engine::Ref<IRecordedPlays> current;
};

} // namespace rvx
