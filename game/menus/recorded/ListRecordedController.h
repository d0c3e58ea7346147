/// The recordings of one song of the loop music, in a panel over the song list. The player can play, share and delete
/// them.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/menus/freeplay/SongServices.h"

#include <string>
#include <vector>

namespace rvx {

class SongUI;

class RecordedItemUI : public engine::CellView {
public:
    void Describe(engine::Describer&);

    std::string songId, recordedId;
    engine::Ref<engine::Label> titleTxt;

    void SetInfo(const std::string& title, std::string song, std::string recording);
    void OnClickPlay();
    void OnClickShare();
    void OnClickDelete();
};

class ListRecordedController : public engine::Component, public engine::ListSource, public IRecordedPlays {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<ListRecordedController> instance;

    engine::Ref<engine::Object> container;
    engine::Ref<engine::List> scroller;
    engine::Ref<RecordedItemUI> recordedItemPrefab;
    engine::Ref<engine::Label> songNameTxt;
    std::vector<std::string> listRecorded; ///< ids, the oldest first
    engine::Ref<SongUI> currentSongUI;     ///< the row that opened the list; it may show another song by now
    SongRef song;                          ///< the song of these recordings

    void ShowListRecorded(engine::Ref<SongUI> row) override;
    void HideListRecorded();
    void PlaySong();
    void DeleteRecorded(std::string id);

    int GetNumberOfCells(engine::List&) override { return int(listRecorded.size()); }
    float GetCellViewSize(engine::List&, int) override { return 150; }
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override;
};

} // namespace rvx
