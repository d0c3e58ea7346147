/*
 * Lets the player save a file from a game's storage through the system's dialog. ShareStorageFile
 * reads the request, has the storage read the file, and then hands a routine to the runner, which
 * waits for the player and writes the bytes. The page gets its reply at the end of that routine,
 * so the request and the reply travel together in a Share.
 */
#include "game/webgames/services/BridgeFileExportHandler.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/input/Clipboard.h"
#include "engine/input/FileDialog.h"
#include "game/data/GameFeatureConfig.h"
#include "game/webgames/services/NativeFilePickerRunner.h"

namespace rvx {

using namespace engine;

namespace {

struct Share {
    std::string fileName, mimeType, text;
    std::string path, bytes;
    BridgeReply reply;

    void Fail(const std::string& reason) const
    {
        LogError("[KtqBridge] shareStorageFile completion error: {}", reason);
        reply.onError("EXPORT_FAILED", reason);
    }

    // Also used if the player cancels: for the page this is a success with the result "cancelled",
    // not an error.
    void End(const char* result) const
    {
        LogInfo("[KtqBridge] shareStorageFile completion: {}", result);
        reply.onSuccess(BridgeRecord({{"path", path},
                                      {"fileName", fileName},
                                      {"mimeType", mimeType},
                                      {"size", int64_t(bytes.size())},
                                      {"result", result}}));
    }
};

Routine SaveWhereThePlayerSays(Share share)
{
    FileDialog dialog = FileDialog::Save(share.fileName);
    // Looks once per frame whether the dialog has ended, so that the program goes on running
    // meanwhile.
    while (!dialog.HasEnded())
        co_await NextFrame();
    const Result<std::string> place = dialog.Choice();
    if (!place)
        share.Fail(place.Message());
    else if (place->empty())
        share.End("cancelled");
    else if (Outcome written = WriteFile(*place, share.bytes); !written)
        share.Fail(written.Message());
    else {
        if (!share.text.empty())
            Clipboard::SetText(share.text); // not earlier, because the player may cancel
        share.End("done");
    }
}

/// Returns the last part of the path, without dots at its beginning and without line ends. Otherwise, a page could
/// suggest a hidden file that programs run when they start, such as ".bashrc". The dialog's answer ends at a line end,
/// so another file than the shown one would be replaced.
std::string SuggestedName(const std::string& path)
{
    // Without a "/", rfind returns npos, and adding 1 gives 0, so the whole text is the name.
    std::string name = path.substr(path.rfind('/') + 1);
    // Line ends go before the dots. In the other order, "\n.bashrc" would keep its dot.
    std::erase_if(name, [](char c) { return c == '\n' || c == '\r'; });
    // A name of dots only becomes empty, because the end of the text is then the smaller position.
    return name.substr(std::min(name.find_first_not_of('.'), name.size()));
}

std::string TextOr(const Json& value, const char* usual)
{
    const std::string text = ReadText(value).value_or("");
    // A missing or blank text gives the usual one. Other texts are returned with their outer
    // spaces, so the file name is trimmed separately.
    return Trim(text).empty() ? usual : text;
}

} // namespace

bool BridgeFileExportHandler::IsSupported() { return GameFeatureConfig::IsNativeFileExportEnabled(); }

void BridgeFileExportHandler::ShareStorageFile(const Json& payload, const BridgeReply& reply) const
{
    if (!IsSupported())
        return reply.onError("NOT_SUPPORTED", "Native file export is unavailable on this build.");
    Share share{.fileName = SuggestedName(Trim(TextOr(payload["fileName"], "export.bin"))),
                .mimeType = TextOr(payload["mimeType"], "application/octet-stream"),
                .text = TextOr(payload["text"], ""),
                .reply = reply};
    // The lambda must be mutable, because it fills its copy of the share and then moves it away.
    // It can therefore serve only one call.
    auto onRead = [share](const std::string& path, std::string bytes) mutable {
        LogInfo("[KtqBridge] shareStorageFile: sharing, file={} mime={} size={}", share.fileName, share.mimeType,
                bytes.size());
        share.path = path;
        share.bytes = std::move(bytes);
        NativeFilePickerRunner::Instance()->Run(SaveWhereThePlayerSays(std::move(share)));
    };
    // The limit is 32 << 20 = 33554432 bytes, because the whole file is held in memory until the
    // player has chosen.
    storage.ReadFileForExport(payload, MaxBytes, onRead, reply);
}

} // namespace rvx
