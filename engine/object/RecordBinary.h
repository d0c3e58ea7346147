/// Writes described records as binary object graphs in the MS-NRBF format, and reads them, for files that store whole
/// objects. Members are found by name, so old files stay readable when a class gets new members. A record that two
/// fields share is shared again after reading.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Type.h"

#include <string>
#include <string_view>

namespace engine {

/// Writes a record or a list. Fails if it contains something that files can't hold: references to objects, pictures,
/// sounds.
Result<std::string> WriteBinary(const ValueType& type, const void* object);

/// Fails if the bytes are damaged or hold another type. The object may be partly filled then.
Outcome ReadBinary(std::string_view bytes, const ValueType& type, void* object);

} // namespace engine
