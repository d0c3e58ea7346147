/*
 * Lets the player choose a language, from a list of names or a small list of flags. Both write the
 * index into SettingController::CurrentLanguage, which is their only link. The list of names
 * refreshes the settings when it closes, while the flags update the texts at once. Both build
 * their entries a single time, and an index must mean the same language in the names, the codes
 * and the flags.
 */
#include "game/menus/settings/LanguageSettingPopup.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameConfig.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/ui/layout/SnapToChild.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LanguageSettingPopup)
{
    FIELDS(tabTemplate, container, tabController)
    RUNTIME(languageTabs, isListBuilt)
    CALLABLE(OnSelectLanguage)
}

DESCRIBE(LanguageSettingPopupSmall)
{
    FIELDS(languageButtonTemplate, listLanguagesContainer, closeListLanguagesButton, container, currentLanguageImage)
    FIELDS(languageImages)
    RUNTIME(selectedIndex)
    CALLABLE(ShowListLanguages, HideListLanguages, OnSelectLanguage)
}

static int Current() { return SettingController::CurrentLanguage; }

// The list of names

void LanguageSettingPopup::BuildLanguageTabs()
{
    // Sets the flag and tests its old value in one step, so a second call adds no further tabs.
    if (std::exchange(isListBuilt, true))
        return;
    for (size_t i = 0; i < GameConfig::LANGUAGES_NAME.size(); ++i) {
        const Ref<TabHeader> tab = Instantiate(tabTemplate, container);
        tab->GetObject().SetActive(true);
        tab->text->SetText(GameConfig::LANGUAGES_NAME[i]);
        // Each handler keeps its own copy of the code, because the loop variable is gone when the
        // click comes.
        tab->Get<Button>()->click.Add(this, [this, tab, code = GameConfig::LANGUAGES_CODE[i]] {
            OnSelectLanguage(code);
            tab->setActive(true);
        });
        tab->setActive(int(i) == Current());
        languageTabs.push_back(tab);
    }
    tabController->Init();
    // An earlier OnEnabled found no tabs and returned at once, so the current language is marked
    // and scrolled to here.
    OnEnabled();
}

void LanguageSettingPopup::OnEnabled()
{
    // The cast turns a negative index into a huge number, so this one test covers both -1 and an
    // index past the end.
    if (size_t(Current()) >= languageTabs.size())
        return;
    const Ref<TabHeader> tab = languageTabs[size_t(Current())];
    tab->setActive(true);
    if (const Ref<ScrollView> list = container->GetInParents<ScrollView>())
        SnapToChild(*list, tab->GetObject());
}

void LanguageSettingPopup::OnSelectLanguage(std::string code)
{
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    // The position in the list is the language index, so the third code gives 2. An unknown code
    // leaves the language as it is.
    if (auto found = std::ranges::find(codes, code); found != codes.end())
        SettingController::CurrentLanguage = int(found - codes.begin());
}

void LanguageSettingPopup::OnDisabled()
{
    if (const Ref<SettingScreen> settings = FindFirst<SettingScreen>())
        settings->OnUpdateLanguageText();
}

// Flags

void LanguageSettingPopupSmall::ShowCurrent()
{
    // Stored even if there is no flag for it; otherwise OnFrame would see a difference on every
    // frame.
    selectedIndex = Current();
    if (size_t(selectedIndex) < languageImages.size())
        currentLanguageImage->SetSprite(languageImages[size_t(selectedIndex)]);
}

/// Follows changes in the settings, which can be open over the same screen.
void LanguageSettingPopupSmall::OnFrame()
{
    if (selectedIndex != Current())
        ShowCurrent();
}

void LanguageSettingPopupSmall::ShowListLanguages()
{
    // A second click on the same button closes the list.
    if (listLanguagesContainer->IsActive())
        return HideListLanguages();
    if (!std::exchange(isListBuilt, true))
        BuildList();
    listLanguagesContainer->SetActive(true);
    closeListLanguagesButton->SetActive(true);
}

void LanguageSettingPopupSmall::BuildList()
{
    // With 12 names but 10 flags, only 10 buttons are made, so no index runs past the images.
    const size_t count = std::min(GameConfig::LANGUAGES_NAME.size(), languageImages.size());
    for (size_t i = 0; i < count; ++i) {
        const Ref<Button> flag = Instantiate(languageButtonTemplate, container);
        flag->GetObject().SetActive(true);
        flag->Get<Image>()->SetSprite(languageImages[i]);
        flag->click.Add(this, [this, index = int(i)] {
            if (index == selectedIndex)
                return HideListLanguages();
            // Set before the language changes, so that OnFrame finds both equal and has nothing to
            // do.
            selectedIndex = index;
            OnSelectLanguage(index);
        });
    }
}

void LanguageSettingPopupSmall::HideListLanguages()
{
    listLanguagesContainer->SetActive(false);
    closeListLanguagesButton->SetActive(false);
}

void LanguageSettingPopupSmall::OnSelectLanguage(int index)
{
    if (size_t(index) >= languageImages.size())
        return;
    SettingController::CurrentLanguage = index;
    currentLanguageImage->SetSprite(languageImages[size_t(index)]);
    HideListLanguages();
    // Runs after CurrentLanguage is set, so the texts are updated for the new language.
    for (const Ref<TextTranslatorUI>& text : FindAll<TextTranslatorUI>(true))
        text->OnUpdateTextLanguage();
}

} // namespace rvx
