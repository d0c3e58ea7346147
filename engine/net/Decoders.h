/// Functions that turn an answer into an object: `SendHttp({.url = address, .decode = AsTexture})`, then
/// `call->Get<Texture>()`.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string_view>

namespace engine {

Result<std::shared_ptr<void>> AsTexture(std::string_view bytes);
Result<std::shared_ptr<void>> AsClip(std::string_view bytes);

} // namespace engine
