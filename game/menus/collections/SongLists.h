/// Lists in which players choose the music or the stage of another song, to be used instead of a song's own.
#pragma once

#include "game/chart/Song.h"
#include "game/menus/collections/CharacterSelect.h"

namespace rvx {

class SongItemList : public CharacterSelect {
public:
    void Describe(engine::Describer&);

protected:
    /// Returns an item for the song's own music or stage, then one for each song that `isOffered` accepts.
    static Items ItemsOf(std::string_view defaultId, std::string_view defaultName, std::string_view defaultText,
                         std::string_view text, bool (*isOffered)(const Song&));
    engine::Routine UseCellRoutine(SelectionItem item) override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    /// Downloads the song. Also ends if the download fails.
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

    /// Shows the selected stage behind the interface after `delay` seconds, then hides the preview button. If the stage
    /// can't be loaded, the button stays, so that the player can try again.
    void PreviewMap(float delay);

protected:
    Items MakeItems() override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;

private:
    engine::Routine PreviewRoutine(SelectionItem item, float delay);

    engine::RoutineRef previewRoutine;
};

} // namespace rvx
