/// Shows a picture from a server on its element, and keeps a copy of the file. Hides the element if the address is
/// empty or there is no picture to show.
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

    /// Shows the picture. `hours` is the time for which a copy is used without asking the server: -1 is the configured
    /// time, 0 always asks. Stops an earlier load.
    void LoadFromUrl(std::string url, std::string localFilePath, int hours = -1);
    engine::Routine LoadFromUrlCoroutine(std::string url, std::string localFilePath, int hours = -1);
    void LoadFromUrlWithoutCache(std::string url) { LoadFromUrl(std::move(url), ""); }
    struct Picture {
        std::string url, localFilePath;
    };
    /// Downloads copies for `LoadFromUrl` in advance, so that a dialog can open with its pictures. At the end, sets the
    /// flag to true if all copies exist.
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
    Wish wish; ///< the requested picture, until it is loaded; nothing is loaded while the element is inactive
    engine::RoutineRef loading;
    std::string shownUrl; ///< address of the visible picture, which stays while it is loaded again
};

} // namespace rvx
