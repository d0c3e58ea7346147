/// Shows a player's avatar in a list row that is reused for other players. Pictures that players have made can arrive
/// late: until then the default picture is shown. Pictures that were requested for an earlier player of the row are
/// ignored.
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
