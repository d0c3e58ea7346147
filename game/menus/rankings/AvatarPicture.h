/// The picture of a player in a row that is used again. Pictures that players have made come late: one that was asked
/// for an earlier player is dropped, and meanwhile nobody else's is seen.
#pragma once

#include "engine/ui/Image.h"

#include <memory>
#include <string>

namespace rvx {

class AvatarPicture {
public:
    void Show(engine::Ref<engine::Image> image, const std::string& avatarId);

private:
    std::shared_ptr<int> request;
};

} // namespace rvx
