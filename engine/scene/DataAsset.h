/// Data assets: records that files describe and others share.
#pragma once

#include <memory>

namespace engine {

class Asset;
class Package;
class Problems;
struct Node;

/// The file holds one line, `Class field=value`, and more fields below it. `asset` is there before its fields are read,
/// since two assets may refer to each other; it stays empty when the class is unknown.
void BuildAsset(Package& package, const Node& file, Problems& problems, std::shared_ptr<Asset>& asset);

} // namespace engine
