// For drive scripts: `play lamplight-strut hard` starts a song as the song list does, `play tutorial easy StoryMode` as
// the story does. `play my-song.bundle` plays a song that isn't in the song lists yet.
#include "engine/app/Drive.h"
#include "engine/scene/Bundles.h"
#include "engine/scene/Scenes.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/challenges/BaseChallenge.h"

#include <fmt/core.h>

namespace rvx {

using namespace engine;

/// Adds the song of a bundle to the song lists, if it is missing there. Returns its id, which is the name of the
/// bundle.
static Result<std::string> TakeBundle(const std::string& file)
{
    const Result<BundleRef> bundle = Bundles::Open(file);
    if (!bundle)
        return Error{bundle.Message()};
    const std::string id = bundle->lock()->Name();
    SongCatalog& songCatalog = *SongCatalog::ins;
    if (!songCatalog.GetSong(id)) {
        auto song = std::make_shared<Song>(id, "", id, "", true, false, true, true);
        song->isIncludeInBuild = false;
        song->gameType = SongGameType::RVX;
        songCatalog.listAllSongs.push_back(song);
        songCatalog.UpdateListSong();
    }
    if (const SongRef song = songCatalog.GetSong(id))
        AssetDeliveryDownload::Instance().TakeMapBundle(song, bundle->lock());
    return id;
}

/// Selects the first challenge of the road, whatever song is played.
static void TakeChallenge()
{
    const ChallengeRef first = Package::BuiltIn().Load<ChallengeRoadMap>("challenges/RoadMap")->start;
    BaseChallenge::PlayingChallenge = first;
    BaseChallenge::PlayingChallengeAchievement = first->Tasks().front();
}

static Outcome PlaySong(Drive::Words words)
{
    const EnumInfo::Entry* difficulty = EnumOf<Difficulty>().Find(words.size() > 1 ? words[1] : "normal");
    const EnumInfo::Entry* mode = EnumOf<GameMode>().Find(words.size() > 2 ? words[2] : "FreePlay");
    if (words.empty() || words.size() > 3 || !difficulty || !mode)
        return Error{"expected a song; easy, normal, hard or hell; and a mode"};
    if (SongCatalog::ins && words[0].ends_with(".bundle")) {
        const Result<std::string> id = TakeBundle(words[0]);
        if (!id)
            return Error{id.Message()};
        words[0] = *id;
    }
    if (!SongCatalog::ins || !SongCatalog::ins->GetSong(words[0]))
        return Error{fmt::format("there is no song \"{}\"", words[0])};
    ModeChoice::ins->gameDifficultMode = Difficulty(difficulty->value);
    SongRun::ins->StartGame(GameMode(mode->value), words[0], false);
    if (!ModeChoice::ins->Rules().Has(GameModeRules::SellsNoSongs)) // other modes have no list that shows boosts
        BoostEffectState::TakeChosen();
    if (ModeChoice::ins->gameMode == GameMode::Challenge)
        TakeChallenge();
    LoadScene(SongRun::ins->GetSceneGameName());
    return Done{};
}

static const bool hasDriveCommand = Drive::AddCommand("play", PlaySong);

} // namespace rvx
