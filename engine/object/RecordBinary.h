/// Described records as binary object graphs in the MS-NRBF format, and back: for files that keep whole objects.
/// Members are found by their names, so a class may grow without making its files unreadable. What two places share
/// stays shared.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Type.h"

#include <string>
#include <string_view>

namespace engine {

/// A record or a list. Fails when it holds what has no place in a file: references to objects, pictures, sounds.
Result<std::string> WriteBinary(const ValueType& type, const void* object);

/// Fails for what is damaged or of another type; the object may be filled in part then.
Outcome ReadBinary(std::string_view bytes, const ValueType& type, void* object);

} // namespace engine
