/*
 * Runs the workshop screen. Choosing a tab fills the list with rows of parts, and choosing a part
 * changes both the light's record of ids and the figure on show, then stores the record as JSON so
 * that the light can be continued later. Finishing a light takes its picture, appends the record
 * to the stored list and empties the unfinished one. The table `kinds` ties the values of
 * CharacterPartType to tabs, marks, lists and id fields, and the methods index it or loop over it.
 * OnCreated must run before cells are filled, because they reach the screen through `instance`.
 */
#include "game/modes/maker/CharacterMakerGameController.h"

#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/core/GameClock.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredValue.h"
#include "game/levels/SongCatalog.h"
#include "game/modes/maker/AvatarSnapshotCapture.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CharacterMakerGameController)
{
    BASES(SceneController, ListSource)
    FIELDS(scroller, rowTemplate, tabHead, tabEyes, tabMouth, tabBody, tabAccessory, tabMusic)
    FIELDS(iconHeadSelected, iconEyesSelected, iconMouthSelected, iconBodySelected, iconAccessorySelected)
    FIELDS(iconMusicSelected, listHeads, listEyes, listMouths, listBodys, listAccessories, listMusics)
    FIELDS(characterMakerController, mainUI, gameUI, resultUI, listCharacterMakerLoader, mixBeatMap, btnMakeCharacter,
           hint)
    RUNTIME(currentTab, characterMakerData, adActionCount)
    CALLABLE(OnSelectTab, OnClickMakeCharacter, OnClickMakeOneMoreCharacter, OnClickMixBeat, OnClickHomeButton)
    CALLABLE(OnClickBackButton)
}

using Screen = CharacterMakerGameController;

/// The interface of one kind of parts. The kinds have the same numbers as the tabs.
struct PartKind {
    // Pointers to members, so that one constant table works for whichever screen or light they are
    // applied to. FindPart, for example, uses `id` on the light it is given, not on the one being
    // built.
    Screen::TabRef Screen::* tab;
    Screen::ObjectRef Screen::* mark;
    Screen::PartsRef Screen::* parts;
    std::string CharacterMakerData::* id;
    bool isNeeded = true; ///< false for accessories: a light is complete without one
};
// The order must be that of CharacterPartType and of the TAB_ constants, because both are used as
// an index here. A part of type Body has the value 3 and so finds the entry with tabBody.
static constexpr PartKind kinds[] = {
    {&Screen::tabHead, &Screen::iconHeadSelected, &Screen::listHeads, &CharacterMakerData::headId},
    {&Screen::tabEyes, &Screen::iconEyesSelected, &Screen::listEyes, &CharacterMakerData::eyesId},
    {&Screen::tabMouth, &Screen::iconMouthSelected, &Screen::listMouths, &CharacterMakerData::mouthId},
    {&Screen::tabBody, &Screen::iconBodySelected, &Screen::listBodys, &CharacterMakerData::bodyId},
    {&Screen::tabAccessory, &Screen::iconAccessorySelected, &Screen::listAccessories, &CharacterMakerData::accessoryId,
     false},
    {&Screen::tabMusic, &Screen::iconMusicSelected, &Screen::listMusics, &CharacterMakerData::musicId},
};

/// The unfinished light, which players can continue at a later visit.
static constexpr StoredTextValue lightInWork{LightInWorkKey};

void CharacterMakerGameController::OnCreated()
{
    SceneController::OnCreated();
    // The cells of the list and the loader of finished lights find the screen through this.
    instance = this;
}

void CharacterMakerGameController::OnStarted()
{
    SceneController::OnStarted();
    scroller->SetSource(this);
    // The height of the rows depends on the shape of the window and on the size of the list, so a
    // new size needs new rows.
    SizeWatch::Of(scroller->GetObject()).Add(this, [this] { scroller->ReloadKeeping(); });
    if (SongCatalog::ins) // after a song in landscape mode, the loop music would otherwise show its landscape icons
        SongCatalog::ins->SetGameMode(GameMode::FreePlay);
    ScreenReady();
}

static void ShowAd()
{
    // Without an ads manager nothing is shown and the caller simply goes on.
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
}

void CharacterMakerGameController::CheckAndShowAds()
{
    // Counts before it compares. With a limit of 3, the first two calls return here, and the third
    // shows an ad and starts again from 0.
    if (++adActionCount < GameConfig::NUM_LOOP_CHARACTER_SHOW_ADS)
        return;
    adActionCount = 0;
    ShowAd();
}

void CharacterMakerGameController::ShowPanel(ObjectRef panel)
{
    // Sets all three panels, so it doesn't matter which one was visible before.
    for (const ObjectRef& one : {mainUI, gameUI, resultUI})
        one->SetActive(one == panel);
}

// Choosing parts

void CharacterMakerGameController::SelectTab(int tab, bool force)
{
    // Stands before the early return, so pressing the current tab again also counts towards the
    // next ad.
    CheckAndShowAds();
    // currentTab starts as TAB_HEAD, so without `force` the first request for the head tab would
    // return here and its rows would not be built.
    if (tab == currentTab && !force)
        return;
    currentTab = tab;
    // A number outside the table keeps the old rows, and the loop below then leaves no tab active.
    if (tab >= 0 && size_t(tab) < std::size(kinds))
        partRows = SplitIntoRows((this->*kinds[tab].parts)->listCharacterPartData);
    DebugLog::Log("currentTab: {} -- listCharacterPartData: {}", tab, partRows.size());
    for (size_t i = 0; i < std::size(kinds); ++i)
        (this->*kinds[i].tab)->setActive(int(i) == tab);
    scroller->Reload();
}

std::vector<CharacterParts> CharacterMakerGameController::SplitIntoRows(const CharacterParts& parts) const
{
    std::vector<CharacterParts> rows;
    const size_t width = rowTemplate->listCharacterPartItemUIs.size();
    // With 4 cells in the template and 10 parts, `i` takes the values 0, 4 and 8, and std::min
    // ends the last row at 10, so it holds two parts. A template without cells gives no rows,
    // because a step of 0 would never end the loop.
    for (size_t i = 0; width > 0 && i < parts.size(); i += width)
        rows.emplace_back(parts.begin() + ptrdiff_t(i), parts.begin() + ptrdiff_t(std::min(i + width, parts.size())));
    return rows;
}

/// Returns the height of a row. In a wide window, the list is beside the stage and has room for higher rows.
float CharacterMakerGameController::GetCellViewSize(List& list, int)
{
    constexpr float Least = 150, Most = 230;
    // Needs the prefix `engine::`, because `Screen` alone is the alias for this class. A square
    // window counts as narrow.
    if (engine::Screen::Width() <= engine::Screen::Height())
        return Least;
    const float room = list.GetTransform().Size().y - list.padding.top - list.padding.bottom;
    // Shares the room equally within the limits. With a room of 800, 4 rows get 200 each, 2 rows
    // are held to 230, and 10 rows get 150 each, which is more than fits without scrolling.
    return std::clamp(room / float(partRows.size()), Least, Most);
}

Ref<CellView> CharacterMakerGameController::GetCellView(List& list, int dataIndex, int)
{
    const Ref<CharacterPartItemRowUI> row = list.Take(rowTemplate).As<CharacterPartItemRowUI>();
    // The index counts rows, as GetNumberOfCells does, and not parts.
    row->SetData(partRows[size_t(dataIndex)]);
    return row;
}

void CharacterMakerGameController::OnSelectCharacterPart(Ref<CharacterPartItemUI> cell)
{
    CheckAndShowAds();
    // Removes the mark of the previous cell. If it is the same cell again, its OnClick sets the
    // mark anew after this method, when the choice is settled.
    if (currentSelectedCharacterPartItemUI)
        currentSelectedCharacterPartItemUI->SetSelectedState(false);
    currentSelectedCharacterPartItemUI = cell;
    const CharacterPartData& part = *cell->characterPartData;
    DebugLog::Log("OnSelectCharacterPart characterPartData: {}", part.id);
    const PartKind& kind = kinds[size_t(part.type)];
    // Choosing the worn accessory again takes it off. A second press on a part of another kind
    // goes to the other branch and adds the same part again.
    if (!kind.isNeeded && IsChosen(part)) {
        (characterMakerData.*kind.id).clear();
        characterMakerController->TakeOff(part.type);
    } else {
        // The record and the figure must change together: the stored light is made from the
        // record, but its picture from the figure.
        characterMakerData.*kind.id = part.id;
        characterMakerController->AddCharacterPart(part, true);
    }
    // Stored after each choice, so that OnClickMakeOneMoreCharacter can restore the light at a
    // later visit.
    lightInWork = ToJson(characterMakerData);
    ShowProgress();
}

/// Updates the tabs, the button and the hint for the light that is being built.
void CharacterMakerGameController::ShowProgress()
{
    const auto isChosen = [this](const PartKind& kind) { return !(characterMakerData.*kind.id).empty(); };
    for (const PartKind& kind : kinds)
        (this->*kind.mark)->SetActive(isChosen(kind));
    // The button waits for all needed kinds, while the hint below disappears with the first choice
    // of any kind, even an accessory.
    btnMakeCharacter->SetActive(IsCharacterComplete());
    hint->SetActive(std::ranges::none_of(kinds, isChosen));
    if (!characterMakerData.musicId.empty())
        AudioManager2::Instance().StopBGM(); // two pieces of music would play at once otherwise
}

bool CharacterMakerGameController::IsCharacterComplete() const
{
    // Five ids must be set; a missing accessory is passed over.
    return std::ranges::none_of(
        kinds, [&](const PartKind& kind) { return kind.isNeeded && (characterMakerData.*kind.id).empty(); });
}

bool CharacterMakerGameController::IsChosen(const CharacterPartData& part) const
{
    // Compares with the id of the part's own kind, so parts of different kinds may share an id
    // without both seeming chosen.
    return characterMakerData.*kinds[size_t(part.type)].id == part.id;
}

std::shared_ptr<CharacterPartData> CharacterMakerGameController::FindPart(CharacterPartType type,
                                                                          const CharacterMakerData& made) const
{
    const PartKind& kind = kinds[size_t(type)];
    // A light without a part of this kind is normal and gives null silently. An id that the list
    // doesn't have gives null too, but is logged.
    if ((made.*kind.id).empty())
        return {};
    auto part = (this->*kind.parts)->Find(made.*kind.id);
    if (!part)
        DebugLog::LogWarning("There is no part {} any more", made.*kind.id);
    return part;
}

// Finished lights

static constexpr std::string_view madeCharacters = "CharacterMakerData";

std::vector<CharacterMakerData> CharacterMakerGameController::GetListCharacterMakerData() const
{
    using MadeList = std::vector<CharacterMakerData>;
    // If the store has no value to give, the result is an empty list, so callers can append to it
    // or loop over it without a test.
    return BinaryObjectStore::Instance().Load<MadeList>(madeCharacters).value_or(MadeList{});
}

Outcome CharacterMakerGameController::SaveListCharacterMakerData(const std::vector<CharacterMakerData>& made) const
{
    // Replaces the whole list, so callers must pass the earlier lights as well as the new one.
    return BinaryObjectStore::Instance().Replace(made, madeCharacters);
}

void CharacterMakerGameController::OnClickMakeCharacter()
{
    if (!IsCharacterComplete())
        return;
    DebugLog::Log("Ready to make character");
    // On failure the panel and the unfinished light stay as they are, so the player can press the
    // button again.
    if (Outcome stored = StoreCharacter(); !stored) {
        LogError("The new light could not be saved: {}", stored.Message());
        return ToastManager::Instance().showToast(Translated("Failed"));
    }
    // Emptied after the light is in the stored list. In the opposite order, a failed save would
    // lose the player's work.
    lightInWork = "";
    ShowPanel(resultUI);
    ShowAd();
}

static Bitmap Darker(Bitmap image)
{
    // Halves the colours, so that 201 becomes 100, but keeps alpha, so that transparent pixels
    // stay transparent.
    for (Pixel& pixel : image.Pixels())
        pixel = {uint8_t(pixel.r / 2), uint8_t(pixel.g / 2), uint8_t(pixel.b / 2), pixel.a};
    return image;
}

Outcome CharacterMakerGameController::StoreCharacter()
{
    constexpr int Side = 256;
    const std::string folder = GetFolders().persistent + "/avatars/";
    const std::string avatar = folder + std::to_string(GameClock::NowMilliseconds()) + ".png";
    // The clock is read a second time, so the numbers in the two names can differ. Nothing may
    // derive one path from the other; the light stores both.
    const std::string selected = folder + std::to_string(GameClock::NowMilliseconds()) + "_selected.png";

    std::vector<CharacterMakerData> made = GetListCharacterMakerData();
    characterMakerController->RestPose(); // the picture must not show it blinking
    const Result<Bitmap> image = AvatarSnapshotCapture::CaptureAndSave(
        characterMakerController->GetObject(), *Camera::Main(), Texture::Drawn(Side, Side, "avatar"), avatar);
    if (!image)
        return Error{image.Message()};
    // Both pictures are written before the list. If one of them fails, the method returns early
    // and no light is added that refers to a missing picture.
    if (Outcome saved = AvatarSnapshotCapture::SavePng(Darker(*image), selected); !saved)
        return saved;
    characterMakerData.avatarPath = avatar;
    characterMakerData.avatarSelectedPath = selected;
    made.push_back(characterMakerData);
    return SaveListCharacterMakerData(made);
}

// Changing between panels

void CharacterMakerGameController::OnClickMakeOneMoreCharacter()
{
    CheckAndShowAds();
    ShowPanel(gameUI);
    characterMakerData.Clear();
    // `kept` tells whether the text could be read, and `*kept` whether it gave a light. If either
    // fails, the cleared light from above remains.
    if (const auto kept = FromJson<CharacterMakerData>(lightInWork.Read()); kept && *kept)
        characterMakerData = **kept;
    // A stored id may belong to a part that is no longer offered. If it were kept, a light without
    // a visible head could count as complete and be finished.
    for (size_t i = 0; i < std::size(kinds); ++i)
        if (!FindPart(CharacterPartType(i), characterMakerData))
            (characterMakerData.*kinds[i].id).clear();
    characterMakerController->ResetCharacter();
    characterMakerController->MakeCharacterForPreview(characterMakerData);
    // Comes after the light is restored, because the cells ask IsChosen while they are filled. It
    // is forced because the head tab may already be current and still show the marks of the
    // previous light.
    SelectTab(TAB_HEAD, true);
    ShowProgress();
}

void CharacterMakerGameController::OnClickMixBeat()
{
    CheckAndShowAds();
    ShowPanel({});
    characterMakerController->ResetCharacter();
    // Hides the place together with the figure on it; OnClickHomeButton shows it again.
    Spot()->SetActive(false);
    const Ref<MusicLoopGameController> loops = mixBeatMap->GetInChildren<MusicLoopGameController>(true);
    loops->OnRestartAll();
    // Loading takes several frames and replaces the icons. The stage is therefore shown, and its
    // icons collected, in the callback; collected here, they would be those of the previous visit.
    listCharacterMakerLoader->LoadListCharacterMaker(true, [this, loops] {
        mixBeatMap->SetActive(true);
        loops->loopCharacterIcons = mixBeatMap->AllInChildren<LoopCharacterIcon>();
    });
    AudioManager2::Instance().StopBGM();
}

void CharacterMakerGameController::OnClickHomeButton()
{
    ShowPanel(mainUI);
    characterMakerController->ResetCharacter();
    // OnClickMixBeat may have hidden the place, and the next light would be built unseen without
    // this.
    Spot()->SetActive(true);
    mixBeatMap->SetActive(false);
    ShowAd();
}

void CharacterMakerGameController::OnClickBackButton() { LoadScene(SCENE_MODE_SELECT()); }

} // namespace rvx
