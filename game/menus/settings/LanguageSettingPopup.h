/// Two ways to choose the language: a list of names over the settings, and a small list of flags for any screen.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/ui/controls/Tabs.h"

#include <string>
#include <vector>

namespace rvx {

/// After this list is closed, the settings are translated at once, and all other screens when the settings close.
class LanguageSettingPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<TabHeader> tabTemplate;
    engine::Ref<engine::Object> container; ///< the parent of the copies
    engine::Ref<TabController> tabController;
    std::vector<engine::Ref<TabHeader>> languageTabs; ///< one for each language
    bool isListBuilt = false;

    void OnSelectLanguage(std::string code);

    void OnEnabled() override;
    void OnStarted() override { BuildLanguageTabs(); }
    void OnDisabled() override;

private:
    void BuildLanguageTabs();
};

/// Translates all screens as soon as a language is chosen.
class LanguageSettingPopupSmall : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Button> languageButtonTemplate; ///< the Image on the same object shows the flag
    engine::Ref<engine::Object> listLanguagesContainer, closeListLanguagesButton, container;
    engine::Ref<engine::Image> currentLanguageImage;
    std::vector<engine::SpriteRef> languageImages; ///< one for each language
    int selectedIndex = 0;

    void ShowListLanguages();
    void HideListLanguages();
    void OnSelectLanguage(int index);

    void OnStarted() override { ShowCurrent(); }
    void OnFrame() override;

private:
    void ShowCurrent();
    void BuildList();

    bool isListBuilt = false;
};

} // namespace rvx
