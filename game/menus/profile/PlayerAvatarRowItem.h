/// Rows of pictures in the dialog in which players choose their avatar.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/List.h"
#include "game/menus/profile/AvatarEntry.h"

namespace rvx {

/// One picture. The chosen one has a yellow border and no button.
class PlayerAvatarItem : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> avatarImg, borderImg;
    engine::Ref<engine::Object> selectButton;

    std::string id;
    AvatarItemType type = AvatarItemType::Normal;

    void SetInfo(const AvatarEntry& entry);
    void SetInfo(const std::string& newId, engine::SpriteRef sprite, bool isSelected, AvatarItemType newType);
    void UpdateState(bool isSelected);
    void OnClickSelectAvatar();
};

class PlayerAvatarRowItem : public engine::CellView {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<PlayerAvatarItem>> playerAvatarItems;
    AvatarGroup avatarGroup;

    void SetData(AvatarGroup group);
    void RefreshCellView() override;
};

} // namespace rvx
