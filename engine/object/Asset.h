/// Base class of data assets: records from content files. All users of a path share one asset. Its package keeps
/// it until the package is unloaded.
#pragma once

#include <memory>
#include <string>

namespace engine {

class Describer;

class Asset {
public:
    virtual ~Asset() = default;
    void Describe(Describer&);

    std::string name; ///< the file name without folder and extension; identifies the asset
};

template<class T> using AssetRef = std::shared_ptr<T>;

} // namespace engine
