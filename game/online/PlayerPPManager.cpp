/*
 * Computes what songs and plays are worth, and keeps two separate lists of points. SetBestSongPP
 * adds songs to the full list or raises their points, and never removes one. TryAddSongPP limits
 * and sorts the list of the best songs, and GetTotalPP relies on that order for its weights.
 * Neither method touches the other's list, so a new result has to be given to both.
 */
#include "game/online/PlayerPPManager.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/RecordJson.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"

#include <algorithm>
#include <cmath>

namespace rvx {

namespace {

/// Returns 0 if the value is infinite or too large, so that songs without notes are worth nothing.
int RoundUp(float value) { return std::isfinite(value) && std::abs(value) < 2e9f ? int(std::ceil(value)) : 0; }

} // namespace

bool PlayerPPManager::IsPPRankingEnabled()
{
    return GameConfig::PP_RANKING_ENABLE >= 1 && GameConfig::IS_CALL_API_REQUEST > 0;
}

bool PlayerPPManager::IsPPGameMode(GameMode mode) { return mode == GameMode::FreePlay || mode == GameMode::StoryMode; }

float PlayerPPManager::GetMaxPPRatio(Difficulty difficulty)
{
    switch (difficulty) {
    case Difficulty::easy:
        return GameConfig::MAX_PP_RATIO_EASY;
    case Difficulty::normal:
        return GameConfig::MAX_PP_RATIO_NORMAL;
    case Difficulty::hard:
        return GameConfig::MAX_PP_RATIO_HARD;
    // Covers hell and any value that isn't named above.
    default:
        return GameConfig::MAX_PP_RATIO_HELL;
    }
}

// Rankings compare these numbers between devices. So that all devices get the same ones, they are computed in single
// precision and in this order.
int PlayerPPManager::CalculateMaxPP(float length, float speed, float base, float averageNoteGap, float bonus)
{
    // For 90 seconds, speed 1, base 2, a gap of 0.5 and a bonus of 0.25, the sum is 1.5 + 1 + 2 +
    // 2 + 0.25 = 6.75, which gives 67.5 and so 68 points. A gap of 0 makes the sum infinite, and
    // RoundUp turns that into 0.
    float value = length / 60;
    value = value + speed;
    value = value + base;
    value = value + 1 / averageNoteGap;
    value = value + bonus;
    return RoundUp(value * 10);
}

int PlayerPPManager::CalculatePlayPP(float accuracy, int difficultyMaxPP) const
{
    // A combo of 150 out of 200 notes at 90 percent, on a song worth 70, gives 150 * 90 * 70 / 200
    // / 100 = 47.25, so 48 points. Without notes the division gives no finite number, and the
    // result is 0.
    float value = float(maxCombo) * accuracy;
    value = value * float(difficultyMaxPP);
    value = value / float(noteCount);
    value = value / 100;
    return RoundUp(value);
}

std::string PlayerPPManager::AllSongPPKey() { return GameConfig::PP_RANKING_TABLE_KEY + "_AllSongPP"; }

ListPlayerPPData PlayerPPManager::GetAllSongPPList()
{
    return BinaryObjectStore::Instance().Load<ListPlayerPPData>(AllSongPPKey()).value_or(ListPlayerPPData{});
}

engine::Outcome PlayerPPManager::SaveAllSongPPList(const ListPlayerPPData& list)
{
    return BinaryObjectStore::Instance().SaveOrKeep(list, AllSongPPKey());
}

std::optional<PlayerPPData> PlayerPPManager::GetMaxPPSong()
{
    // This list isn't sorted, as SetBestSongPP appends new songs at the end, so all of it has to
    // be searched.
    const ListPlayerPPData songs = GetAllSongPPList();
    const auto best = std::ranges::max_element(songs.listPlayerPP, {}, &PlayerPPData::pp);
    return best == songs.listPlayerPP.end() ? std::nullopt : std::optional(*best);
}

int PlayerPPManager::GetAllSongTotalPP()
{
    double total = 0; // a double, because servers may have sent more than an int can hold
    for (const PlayerPPData& song : GetAllSongPPList().listPlayerPP)
        total += song.pp;
    return engine::ToInt(total);
}

// Keeps the higher points if the song is known, and writes nothing if they are equal or lower. A
// failure to store is only logged, so the caller doesn't learn of it.
void PlayerPPManager::SetBestSongPP(const std::string& songId, int pp)
{
    ListPlayerPPData songs = GetAllSongPPList();
    const auto known = std::ranges::find(songs.listPlayerPP, songId, &PlayerPPData::songId);
    if (known == songs.listPlayerPP.end())
        songs.listPlayerPP.push_back({songId, pp});
    else if (known->pp < pp)
        known->pp = pp;
    else
        return;
    if (engine::Outcome saved = SaveAllSongPPList(songs); !saved)
        engine::LogError("The points of {} aren't stored: {}", songId, saved.Message());
}

// The best songs

ListPlayerPPData PlayerPPManager::GetTopSongPPList()
{
    const auto songs = engine::FromJson<ListPlayerPPData>(PlayerDataPrefs::GetPlayerPPList());
    return songs && *songs ? **songs : ListPlayerPPData();
}

/// Adds a song, or raises its points. If the list is full, a new song replaces the worst one. Returns false if the
/// points aren't high enough.
static bool PutIn(std::vector<PlayerPPData>& songs, const std::string& songId, int pp)
{
    // A song that is already in the list is compared with its own points, even if the list is
    // full. Only an unknown song competes with the worst one, which prevents two entries for the
    // same song.
    auto place = std::ranges::find(songs, songId, &PlayerPPData::songId);
    if (place == songs.end() && int(songs.size()) >= GameConfig::TOP_PP_EACH_PLAYER)
        place = std::ranges::min_element(songs, {}, &PlayerPPData::pp);
    if (place == songs.end() && GameConfig::TOP_PP_EACH_PLAYER < 1)
        return false;
    if (place == songs.end())
        place = songs.insert(place, PlayerPPData());
    if (place->pp >= pp)
        return false;
    *place = {songId, pp};
    return true;
}

bool PlayerPPManager::TryAddSongPP(const std::string& songId, int pp)
{
    if (pp < 1)
        return false;
    ListPlayerPPData songs = GetTopSongPPList();
    if (!PutIn(songs.listPlayerPP, songId, pp))
        return false;
    // Songs with equal points keep their order, so an update doesn't shuffle their weights.
    std::ranges::stable_sort(songs.listPlayerPP, std::greater(), &PlayerPPData::pp);
    PlayerDataPrefs::SetPlayerPPList(engine::ToJson(songs));
    return true;
}

int PlayerPPManager::GetWeightStep()
{
    // A whole number: a limit of 20 gives 5, and a limit of 30 gives 3. Above 100 it is 0, and all
    // songs count fully.
    return GameConfig::TOP_PP_EACH_PLAYER > 0 ? 100 / GameConfig::TOP_PP_EACH_PLAYER : 0;
}

int PlayerPPManager::GetTotalPP()
{
    int total = 0, weight = 100, left = GameConfig::TOP_PP_EACH_PLAYER;
    for (const PlayerPPData& song : GetTopSongPPList().listPlayerPP) {
        // The stored list can be longer than the limit if the limit was lowered, as PutIn doesn't
        // shorten it.
        if (left-- < 1)
            break;
        // Each song is rounded up by itself. With a step of 5, songs of 200 and 101 points add 200
        // and 95.95, rounded up to 96, which makes 296.
        total += RoundUp(float(weight * song.pp) / 100);
        weight -= GetWeightStep();
    }
    return total;
}

} // namespace rvx
