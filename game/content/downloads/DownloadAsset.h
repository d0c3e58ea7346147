/// Base of elements whose content is downloaded before its first use: one template in a bundle.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"

#include <string>

namespace rvx {

class DownloadAsset : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool isDownloaded = true; ///< scenes say "no" for what has to be fetched
    std::string url, id;      ///< the bundle, and a part of the template's name in it
    engine::Event<> onDownloaded, onFailed, onStartDownload;
    bool isShowFullLoading = false; ///< the loading screen lies over everything meanwhile

    void Download();

    virtual void OnFailed();
    virtual void OnDownloaded(engine::Ref<engine::Object> loaded);

    void OnDisabled() override;

private:
    engine::Routine DownloadRoutine();
    void ShowLoading(bool isShown);

    bool isLoadingShown = false;
};

} // namespace rvx
