/// What may have a newer copy on a content server: characters, looks, and the lists of them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

/// One more file that belongs to it.
struct CloudAssetItem {
    void Describe(engine::Describer&);

    static constexpr std::string_view Main_AssetFile = "Main_AssetFile";
    static constexpr std::string_view MainMeta_AssetFile = "MainMeta_AssetFile";

    std::string propertyName;
    std::string downloadUrl;
    std::string assetFilePath;
};

class ICloudAssetResource {
public:
    virtual ~ICloudAssetResource() = default;
    virtual std::string Id() const = 0;
    virtual std::string& CloudAssetUrl() = 0; ///< empty: there is only the copy at hand
    virtual std::vector<CloudAssetItem>& CloudAssetItems() = 0;
};

} // namespace rvx
