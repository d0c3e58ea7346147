/*
 * Fills a row with a song's rank, name, difficulty, speed and points, and keeps the song's id for
 * the click. SetInfo sets both the texts and the id, so it must run before OnClick, which passes
 * that id to the screen.
 */
#include "game/menus/rankings/SongPPRankingItemUI.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/menus/rankings/SongPPRankingController.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(SongPPRankingItemUI)
{
    BASES(CellView)
    FIELDS(rankingIndexTxt, songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt)
    CALLABLE(OnClick)
}

static std::string GetDifficultyText(int difficulty)
{
    struct Look {
        const char *color, *text;
    };
    constexpr Look Looks[] = {{"#00FF00", "EASY"}, {"#FFFF00", "NORMAL"}, {"#FF0000", "HARD"}, {"#FF00FF", "HELL"}};
    // 0, 1 and 2 select EASY, NORMAL and HARD. Other values, negative ones included, select HELL,
    // so the index can't leave the table.
    const Look& look = Looks[difficulty >= 0 && difficulty < 3 ? difficulty : 3];
    return Format("<color={0}>{1}</color>", look.color, Translated(look.text));
}

void SongPPRankingItemUI::SetInfo(const LeaderboardSongPP& song, int index, int weight,
                                  Ref<SongPPRankingController> screen)
{
    controller = screen;
    songId = song.PlayerId();
    if (rankingIndexTxt)
        rankingIndexTxt->SetText(std::to_string(index + 1));
    songNameTxt->SetText(song.Name());
    songInfoTxt->SetText(GetDifficultyText(song.GameDifficult()) + " - " + Translated("Speed") + ":x" + song.Speed());
    // Rounded up to whole points: a score of 123 with a weight of 90 gives 110.7, shown as 111.
    const float counted = std::ceil(song.Score() * float(weight) / 100);
    ppTxt->SetText(Format("{0}pp/{1}pp", ToInt(counted), Text(song.Score())));
    // Without a maximum the share is 0, which avoids a division by zero. A score of 123 out of 200
    // gives 61.50.
    const float share = song.MaxScore() > 0 ? song.Score() / float(song.MaxScore()) * 100 : 0;
    completedTxt->SetText(Format("{0}: {1}% PP {2}", Translated("COMPLETE"),
                                 TextUtil::InLanguage(Format("{0:0.00}", share)), Translated("MAX")));
    weightTxt->SetText(Format("{0}: {1}%", Translated("WEIGHT"), weight));
}

void SongPPRankingItemUI::OnClick() { controller->GoToSong(songId); }

} // namespace rvx
