/// The base class of elements whose content is downloaded before its first use. The content is a template in a bundle.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"

#include <string>

namespace rvx {

class DownloadAsset : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool isDownloaded = true; ///< scenes set this to "no" if the content must be downloaded
    std::string url, id;      ///< the address of the bundle, and a part of the template's name in it
    engine::Event<> onDownloaded, onFailed, onStartDownload;
    bool isShowFullLoading = false; ///< shows the loading screen during the download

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
