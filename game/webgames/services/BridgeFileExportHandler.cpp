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
    while (!dialog.HasEnded())
        co_await NextFrame();
    const Result<std::string> place = dialog.Choice();
    if (!place)
        share.Fail(place.Message());
    else if (place->empty())
        share.End("cancelled");
    else if (Outcome written = WriteFile(*place, share.bytes); !written)
        share.Fail(written.Message());
    else
        share.End("done");
}

std::string TextOr(const Json& value, const char* usual)
{
    const std::string text = ReadText(value).value_or("");
    return Trim(text).empty() ? usual : text;
}

} // namespace

bool BridgeFileExportHandler::IsSupported() { return GameFeatureConfig::IsNativeFileExportEnabled(); }

void BridgeFileExportHandler::ShareStorageFile(const Json& payload, const BridgeReply& reply) const
{
    if (!IsSupported())
        return reply.onError("NOT_SUPPORTED", "Native file export is unavailable on this build.");
    const std::string name = Trim(TextOr(payload["fileName"], "export.bin"));
    Share share{.fileName = name.substr(name.rfind('/') + 1),
                .mimeType = TextOr(payload["mimeType"], "application/octet-stream"),
                .text = TextOr(payload["text"], ""),
                .reply = reply};
    auto onRead = [share](const std::string& path, std::string bytes) mutable {
        LogInfo("[KtqBridge] shareStorageFile: sharing, file={} mime={} size={}", share.fileName, share.mimeType,
                bytes.size());
        share.path = path;
        share.bytes = std::move(bytes);
        if (!share.text.empty())
            Clipboard::SetText(share.text);
        NativeFilePickerRunner::Instance()->Run(SaveWhereThePlayerSays(std::move(share)));
    };
    storage.ReadFileForExport(payload, MaxBytes, onRead, reply);
}

} // namespace rvx
