/// The story's screen: one week with its songs, and whether it can be played. Which one that is stands in the level
/// controller.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/home/SelectMode.h"
#include "game/menus/results/HighScore.h"
#include "game/menus/weeks/WeekButton.h"
#include "game/menus/weeks/WeekSelectItem.h"

namespace rvx {

class WeekSelect : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    static inline engine::Ref<WeekSelect> ins;

    engine::Ref<HighScore> highScore;
    std::vector<engine::Ref<engine::Label>> listTracks; ///< those of the item
    engine::Ref<engine::Label> currentWeek;             ///< whom one meets
    ObjectRef gLockWeek, gStartGame;                    ///< what a locked week offers, and an open one
    engine::Ref<WeekButton> start;                      ///< of the open one
    engine::Ref<SelectMode> difficulty;
    ObjectRef tWeekItemHolder; ///< none: the default item serves all weeks
    engine::Ref<BPMTick> bPMTick;
    ObjectRef btnDownloadWeek;
    engine::Ref<engine::Graphic> curtain; ///< falls while the place changes
    float timeToChange = 1;               ///< seconds: weeks that are only passed are not fetched
    engine::Ref<WeekSelectItem> currentItem, defaultItem;

    void SelectWeek(int week);
    void NextWeek() { Step(1); }
    void PrevWeek() { Step(-1); }
    void DownloadWeekData();

    void OnCreated() override { ins = this; }
    void OnStarted() override;
    void OnEnabled() override { ShowPlayersWeek(); }
    void OnFrame() override;
    void OnDestroyed() override { ins.Reset(); }

private:
    using Songs = std::vector<SongRef>;

    void ShowPlayersWeek();
    void Step(int by);
    bool UpdateWeek();
    bool ShowBanner(int week);
    void ShowWeekItem();
    engine::Routine LoadWeekItem();
    void TakeItem(engine::Ref<engine::Object> original);
    void LowerCurtain(bool isDown);

    void UpdateDownloadButton(std::string_view weekId);
    engine::Routine DownloadWeek();
    void OnDownloadedSongData();

    std::string itemWeekId; ///< whose own item is shown
};

} // namespace rvx
