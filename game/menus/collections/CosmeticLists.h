/// The lists of looks, one for each kind.
#pragma once

#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/menus/collections/CharacterSelect.h"
#include "game/menus/collections/ColorPicker.h"

namespace rvx {

class BaseObjectListController : public CharacterSelect {
public:
    void Describe(engine::Describer&);

    bool isShowAvatarWhenLocked = true; ///< shows a picture of locked items instead of a live preview

protected:
    virtual const IResourceCollection* GetCollection() const { return nullptr; }
    Items MakeItems() override;
    std::string_view GuideText() const override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
};

/// Lists the looks that a service provides.
template<class Service> class CosmeticListController : public BaseObjectListController {
protected:
    const IResourceCollection* GetCollection() const override { return Service::Instance().collection.get(); }
};

struct TouchEffectListController : CosmeticListController<SelectedTouchEffectResource> {
    void Describe(engine::Describer&);
};
struct ComboTextListController : CosmeticListController<SelectedComboTextResource> {
    void Describe(engine::Describer&);
};
struct ComboTextEachTurnListController : CosmeticListController<SelectedComboTextEachTurnResource> {
    void Describe(engine::Describer&);
};
struct CountDownStartGameListController : CosmeticListController<SelectedCountDownStartGameResource> {
    void Describe(engine::Describer&);
};
struct HealthBarListController : CosmeticListController<SelectedHealthBarResource> {
    void Describe(engine::Describer&);
};

/// The list of note themes. Players can change the colours of all themes except the default one.
class ListNoteSelect : public CosmeticListController<SelectedNoteResource> {
public:
    void Describe(engine::Describer&);

    engine::Ref<ColorPicker> colorPicker;

    void OpenColorPicker();
    void CloseColorPicker();

    void OnDisabled() override;

protected:
    std::string_view GuideText() const override;
    engine::Routine LoadPreviewRoutine(SelectionItem item) override;
    void SetupPreview(ObjectRef preview, SelectionItem item) override;
    void OnReselectCell() override { OpenColorPicker(); }

private:
    void TintPreview();

    engine::Ref<NoteThemeData> previewNoteTheme;
};

} // namespace rvx
