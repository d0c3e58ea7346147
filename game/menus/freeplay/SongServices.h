/// Interfaces for what other parts of the game do with the songs in lists. Each implementation registers itself as
/// `current`. If there is none, rows hide the button or skip the step.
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

/// Before a song for two players, asks them who sings which part.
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
