/// Other songs' music and stages, to play any song with.
#pragma once

#include "game/chart/Song.h"
#include "game/menus/collections/CharacterSelect.h"

namespace rvx {

class SongItemList : public CharacterSelect {
public:
    void Describe(engine::Describer&);

protected:
    /// One for what belongs to the song itself, then one for each other song.
    static Items ItemsOf(std::string_view defaultId, std::string_view defaultName, std::string_view defaultText,
                         std::string_view text, bool (*isOffered)(const Song&));
    engine::Routine UseCellRoutine(SelectionItem item) override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    /// Ends in every case.
    static engine::Routine Fetch(SongRef song);
};

class ListSongSelectController : public SongItemList {
public:
    void Describe(engine::Describer&);

protected:
    Items MakeItems() override;
    std::string_view GuideText() const override;
};

class MapSelect : public SongItemList {
public:
    void Describe(engine::Describer&);

    ObjectRef buttonPreview;

    /// Puts the stage itself behind everything. Its button goes then; after a failure it can be pressed again.
    void PreviewMap(float delay);

protected:
    Items MakeItems() override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;

private:
    engine::Routine PreviewRoutine(SelectionItem item, float delay);

    engine::RoutineRef previewRoutine;
};

} // namespace rvx
