/// Shows a picture from a server on its element, and keeps a copy. Without an address, or when nothing comes, the
/// element is hidden.
///
///     loader->LoadFromUrl(song->backgroundAssetUrl, CommonUtils::UrlToCachePath(url, ImageLoader::BannerFolder));
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

class ImageLoader : public engine::Component {
public:
    void Describe(engine::Describer&);

    static constexpr const char* BannerFolder = "CloudBannerImage";

    engine::Ref<engine::RawImage> rawImage;
    engine::Ref<engine::Image> image;
    engine::SpriteRef defaultSprite;
    bool isLoading = false;

    /// The copy does for so many hours; -1 is the configured age, 0 always asks. A new load ends the one before.
    void LoadFromUrl(std::string url, std::string localFilePath, int hours = -1);
    engine::Routine LoadFromUrlCoroutine(std::string url, std::string localFilePath, int hours = -1);
    void LoadFromUrlWithoutCache(std::string url) { LoadFromUrl(std::move(url), ""); }
    struct Picture {
        std::string url, localFilePath;
    };
    /// Brings copies for `LoadFromUrl` ahead, so that a window can open with its pictures. Then the flag says whether
    /// all are here.
    static engine::Routine FetchAhead(std::vector<Picture> pictures, std::shared_ptr<bool> areHere);
    void SetBackgroundColor(const engine::Color& color);
    void ResetSprite();

    void OnEnabled() override { Begin(); }
    void OnDisabled() override { isLoading = false; }

private:
    void Begin();
    engine::Routine Load();
    void Hide();
    void Show(const engine::SpriteRef& picture);

    struct Wish {
        std::string url, file;
        int hours = -1;
    };
    Wish wish; ///< until it is fulfilled: out of sight nothing is loaded
    engine::RoutineRef loading;
    std::string shownUrl; ///< whose picture stays while it is loaded anew
};

} // namespace rvx
