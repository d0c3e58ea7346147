/// The testers' panel. In debug mode, a tab in the corner of every screen opens it. There is only one panel, which
/// creates its own elements.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

#include <array>
#include <functional>

namespace rvx {

class DebugPanel : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using ButtonRef = engine::Ref<engine::Button>;
    using LabelRef = engine::Ref<engine::Label>;
    using FieldRef = engine::Ref<engine::InputField>;

    void Describe(engine::Describer&);

    static bool IsAllowed(); ///< debug mode is on, and the configuration allows its tools
    static void Create();    ///< once; later calls do nothing
    static DebugPanel& ins();

    engine::Ref<engine::Canvas> canvas;
    ObjectRef toggleRect; ///< the tab
    ButtonRef toggleButton;
    LabelRef toggleLabel;
    ObjectRef panel;
    bool isOpen = false;
    FieldRef gamePortUrlField, catalogUrlField;
    LabelRef activeGamePortUrlText, activeCatalogUrlText; ///< the addresses that are used now
    std::string catalogUrlAtOpen;
    std::array<ButtonRef, 2> autoPlayButtons, webCacheButtons; ///< off, on

    void Toggle() { SetOpen(!isOpen); }
    void SetOpen(bool open);

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Place {
        float x, y, width, height; ///< from the top left corner; y grows upwards
    };
    using Action = std::function<void()>;

    static inline engine::Ref<DebugPanel> instance;

    void OnGamePortUrlEdited(const std::string& url);
    void ClearGamePortUrl();
    void OnCatalogUrlEdited(const std::string& url);
    void ClearCatalogUrl();
    void RefreshActiveGamePortUrl();
    void RefreshActiveCatalogUrl();
    void SetAutoPlay(bool on);
    void RefreshAutoPlayButtons();
    void SetIgnoreWebCache(bool ignore);
    void RefreshWebCacheButtons();
    static void SetButtonActive(const ButtonRef& button, bool active);
    static void ClearWebCache();
    void OpenConsole();
    void OpenCharacterBuilder();

    // PanelContent.cpp: creates the elements
    void BuildInterface();
    void BuildTab();
    void BuildAddresses();
    void BuildSwitches();
    void BuildTools();
    void PlaceTab();
    LabelRef CreateLabel(ObjectRef parent, const std::string& text, float size, engine::HorizontalAlign alignment,
                         engine::Color color);
    LabelRef AddLine(const Place& place, const std::string& text, float size, engine::Color color);
    ButtonRef CreateButton(const std::string& label, const Place& place, Action action);
    ButtonRef CreateButton(const std::string& label, const Place& place, Action action, engine::Color color);
    void CreateDivider(float y);
    FieldRef CreateInputField(const Place& place, const std::string& placeholder);
    static void PlaceTopLeft(engine::Object& object, const Place& place);
    static void StretchToParent(engine::Object& object, float margin = 0);

    engine::Vec2 lastScreen;
};

} // namespace rvx
