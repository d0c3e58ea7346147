/// Base of data assets: authored records that are shared by path and live as long as somebody holds them.
#pragma once

#include <memory>
#include <string>

namespace engine {

class Describer;

class Asset {
public:
    virtual ~Asset() = default;
    void Describe(Describer&);

    std::string name; ///< the file's name without folder and extension; used as identity
};

template<class T> using AssetRef = std::shared_ptr<T>;

} // namespace engine
