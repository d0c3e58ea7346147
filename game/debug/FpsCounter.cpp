/*
 * Shows the version and frame rate in a text that is renewed at intervals, not in each frame. In
 * debug mode, it adds memory figures and the song that was current at the start. OnFrame reads the
 * memory first, because MakeText only formats the stored figures.
 */
#include "game/debug/FpsCounter.h"

#include "engine/app/Device.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"

namespace rvx {

using namespace engine;

DESCRIBE(FpsCounter)
{
    BASES(IFpsCounter)
    FIELDS(_fpsText, _hudRefreshRate)
    RUNTIME(availMem, UseMem)
}

void FpsCounter::OnStarted()
{
    ShowFPS(SettingController::IsShowFPSStatus());
    if (PlayerDataPrefs::isDebugMode && SongCatalog::ins)
        _currentSong = SongCatalog::ins->GetCurrentSong();
}

void FpsCounter::ShowFPS(bool isShown)
{
    _isShown = isShown;
    // Hides the text's object, while _isShown also spares OnFrame the work of making texts that
    // nobody sees.
    _fpsText->GetObject().SetActive(isShown);
}

void FpsCounter::OnFrame()
{
    // Unscaled time keeps the display running when the game's time is slowed or stopped.
    if (!_isShown || Time::UnscaledNow() <= _nextRefreshTime)
        return;
    if (PlayerDataPrefs::isDebugMode)
        ReadMemoryInfo();
    _fpsText->SetText(MakeText());
    _nextRefreshTime = float(Time::UnscaledNow()) + _hudRefreshRate;
}

void FpsCounter::ReadMemoryInfo()
{
    constexpr int64_t MiB = 1 << 20;
    const Device::Memory memory = Device::ReadMemory();
    availMem = memory.available / MiB;
    // Both terms are in MiB: with 8000 in total and 3000 available, 5000 are in use.
    UseMem = memory.total / MiB - availMem;
}

/// Returns the address of the song's files without the name of the server.
static std::string AssetPath(const Song& song)
{
    constexpr std::string_view host = ".com/";
    const std::string url = song.AssetUrl();
    const size_t found = url.find(host);
    // In "host.com/songs/a", the match is at 4, so the result starts at 4 + 5 = 9: "songs/a".
    // Without a match, the first four characters are skipped.
    const size_t start = found == url.npos ? host.size() - 1 : found + host.size();
    // substr throws if the start lies beyond the end, which a text of fewer than four characters
    // would cause.
    return start < url.size() ? url.substr(start) : "";
}

std::string FpsCounter::MakeText() const
{
    // The rate comes from the latest frame alone, not from an average: 0.016 s gives 62. A
    // duration of 0 shows 0 instead of dividing by it.
    const float duration = Time::UnscaledDelta();
    const bool isWide = ModeChoice::ins && ModeChoice::ins->IsPCMode();
    std::string text = "v" + GameConfig::GAME_VERSION_STR + (isWide ? "\nFPS: " : " FPS: ") +
                       std::to_string(duration > 0 ? int(1 / duration) : 0);
    if (!PlayerDataPrefs::isDebugMode)
        return text;
    text += "\nAvaiableMem: " + std::to_string(availMem) + "MB\nUseMem: " + std::to_string(UseMem) + "MB";
    if (_currentSong)
        text += "\n" + _currentSong->songName + "\n" + AssetPath(*_currentSong);
    return text;
}

} // namespace rvx
