/// Data assets: records that files describe and others share.
#pragma once

#include <memory>

namespace engine {

class Asset;
class FieldReader;
class Package;
class Problems;
struct Node;

/// For data assets with a form of their own: reads the lines that stand below the first one.
class ReadsLines {
public:
    virtual ~ReadsLines() = default;
    virtual void ReadLines(const Node& file, FieldReader& reader) = 0;
};

/// The file holds one line, `Class field=value`, and more fields below it. `asset` is there before its fields are read,
/// since two assets may refer to each other; it stays empty when the class is unknown.
void BuildAsset(Package& package, const Node& file, Problems& problems, std::shared_ptr<Asset>& asset);

} // namespace engine
