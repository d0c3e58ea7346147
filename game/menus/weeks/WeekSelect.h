/// The story's screen. Shows the week `Weeks::currentWeek` with its songs, and whether it can be played.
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
    std::vector<engine::Ref<engine::Label>> listTracks; ///< the song names in currentItem
    engine::Ref<engine::Label> currentWeek;             ///< the name of the opponent
    ObjectRef gLockWeek, gStartGame;                    ///< shown for a locked week, for an unlocked one
    engine::Ref<WeekButton> start;                      ///< the start button of an unlocked week
    engine::Ref<SelectMode> difficulty;
    ObjectRef tWeekItemHolder; ///< if null, the default item serves all weeks
    engine::Ref<BPMTick> bPMTick;
    ObjectRef btnDownloadWeek;
    engine::Ref<engine::Graphic> curtain; ///< covers the stage while it is replaced
    /// seconds before the stage is replaced, so that the stages of weeks that are only passed don't appear
    float timeToChange = 1;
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
    void ShowButtons(bool isOpen);
    bool ShowBanner(int week);
    void ShowWeekItem();
    engine::Routine LoadWeekItem();
    void TakeItem(engine::Ref<engine::Object> original);
    void LowerCurtain(bool isDown);

    void UpdateDownloadButton(std::string_view weekId);
    engine::Routine DownloadWeek();
    void OnDownloadedSongData();

    std::string itemWeekId; ///< the week whose item is shown
};

} // namespace rvx
