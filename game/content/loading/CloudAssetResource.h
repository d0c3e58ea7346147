/// The interface of characters, looks and lists that may have a newer copy on a content server.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

/// An additional file of such a resource.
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
    virtual std::string& CloudAssetUrl() = 0; ///< empty: there is no copy on a server
    virtual std::vector<CloudAssetItem>& CloudAssetItems() = 0;
};

} // namespace rvx
