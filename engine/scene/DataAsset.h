/// Reads data assets: records with a file of their own, which several objects can share.
#pragma once

#include <memory>

namespace engine {

class Asset;
class FieldReader;
class Package;
class Problems;
struct Node;

/// Implemented by data assets that have a notation of their own. Reads the lines below the first one.
class ReadsLines {
public:
    virtual ~ReadsLines() = default;
    virtual void ReadLines(const Node& file, FieldReader& reader) = 0;
};

/// Reads a file with one line, `Class field=value`, and more fields below it. Sets `asset` before its fields are read,
/// because two assets may refer to each other. Leaves it empty if the class is unknown or can't be used.
void BuildAsset(Package& package, const Node& file, Problems& problems, std::shared_ptr<Asset>& asset);

} // namespace engine
