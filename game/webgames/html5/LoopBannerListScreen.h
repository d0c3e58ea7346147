/// A list of web games, each with its own picture. When the player taps a game, its file is downloaded and opened.
#pragma once

#include "engine/scene/Package.h"
#include "engine/ui/Label.h"
#include "game/content/Html5GameData.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/levels/SceneController.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

class LoopBannerListScreen;

class LoopGameBanner : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::shared_ptr<Html5GameData> html5GameData;
    engine::Ref<LoopBannerListScreen> loopBannerListScreen;
    engine::Ref<ImageLoader> imageLoader;
    engine::Ref<engine::Label> text;
    engine::Ref<engine::Object> gDownloaded; ///< shown if the game must still be downloaded

    void SetData(std::shared_ptr<Html5GameData> game);
    engine::Routine LoadImageFromUrl();
    void OnClickBanner();
};

class LoopBannerListScreen : public SceneController {
public:
    using Game = std::shared_ptr<Html5GameData>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Object> loopGameBannerPrefab, loopGameBannerParent;
    std::shared_ptr<engine::TextAsset> html5GameJson; ///< the list; if null, it is loaded from its server
    std::vector<engine::Ref<LoopGameBanner>> bannerViews;

    void SetData(const std::vector<Game>& games);
    void OnClickBanner(Game game);

    void OnStarted() override;

private:
    engine::Routine LoadList();
    engine::Routine LoadImages();
    engine::Routine OpenGame(Game game);

    bool isOpening = false;
};

} // namespace rvx
