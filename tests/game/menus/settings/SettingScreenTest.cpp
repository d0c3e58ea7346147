/*
 * Drives the settings screen through its handlers and checks three things against each other: the
 * texts and icons on the screen, the values in SettingController and other stores, and the effect
 * on sound, scene or files. Open() makes a fresh project and screen, so a test changes static
 * settings before it if the screen has to start with them, and after it if only a step is tested.
 * Larger tests cover the tap area that is dragged by finger, the list of languages, the debug mode
 * and the deletion of progress. Some static values and hooks outlive a test, so the tests that
 * change them put them back.
 */
#include "game/menus/settings/SettingScreen.h"

#include "engine/audio/SceneSound.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/SettingsCopy.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/content/characters/CustomCharacters.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Weeks.h"
#include "game/menus/settings/AdjustTapAreaPositionController.h"
#include "game/menus/settings/LanguageSettingPopup.h"
#include "game/menus/settings/OptionSwitch.h"
#include "game/online/PlayerPPManager.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/PlayerInfoController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/packages/WebGamePorts.h"
#include "tests/game/menus/MenuTest.h"

#include <SDL2/SDL.h>
#include <optional>

using namespace engine;
using namespace rvx;
using namespace test;
using S = SettingController;

namespace {

class SettingScreenTest : public MenuTest {
protected:
    // Can be called again in the same test, as OnlyWhatDoesSomethingHereCanBeSet does; panel then
    // refers to the newest screen. The three frames let the screen start before a test reads it.
    SettingScreen& Open()
    {
        Make({"a:week1"});
        screen = Instantiate(Resources::Template("ui/Screen"));
        panel = Instantiate(Resources::Template("menu/Settings"), screen)->Get<SettingScreen>();
        panel->Open();
        Frames(3);
        return *panel;
    }

    Ref<SettingScreen> panel;
};

} // namespace

TEST_F(SettingScreenTest, EachSwitchTurnsItsOwnOption)
{
    // Set before Open(), so that at least this switch has to be drawn as off from the start.
    S::IsShowCombo = false;
    std::vector<Ref<OptionSwitch>> boxes = Open().GetObject().AllInChildren<OptionSwitch>(true);
    // A switch without a key names no stored flag, so there is nothing to compare it with.
    std::erase_if(boxes, [](const Ref<OptionSwitch>& box) { return box->key.empty(); });
    ASSERT_FALSE(boxes.empty());
    // Reads the stored flag and not the switch's own isEnable, so that the two can be checked
    // against each other.
    const auto isOn = [](const Ref<OptionSwitch>& box) { return StoredFlag::Find(box->key)->Read(); };
    for (const Ref<OptionSwitch>& box : boxes) {
        ASSERT_TRUE(StoredFlag::Find(box->key)) << box->key;
        EXPECT_EQ(box->isEnable, isOn(box)) << box->key;
        // Two clicks turn the option over and back, so each switch leaves the flags as it found
        // them for the next one.
        for (int i = 0; i < 2; ++i) {
            const bool before = isOn(box);
            box->Get<Button>()->Click();
            EXPECT_NE(isOn(box), before) << box->key;
            // Collects the names of the switches that disagree with their flags, so that one
            // failure shows the whole set. A click that turned a second option, or left its
            // picture behind, would appear here.
            std::string wrong;
            for (const Ref<OptionSwitch>& other : boxes)
                if (other->isEnable != isOn(other) || other->enable->GetObject().IsActive() != isOn(other))
                    wrong += other->Name() + " ";
            EXPECT_EQ(wrong, "") << "these switches show a wrong state after a click on " << box->Name();
        }
    }
    // The loop clicked the sound switch twice, so the volume has to be back at its default. One
    // more click must silence the running AudioManager2 at once and not just change the stored
    // flag.
    AudioManager2& sounds = AudioManager2::Instance();
    EXPECT_EQ(sounds.sfxVolume, AudioManager2::DEFAULT_VOLUME_VALUE);
    (*std::ranges::find(boxes, "isSfxOn", [](const auto& box) { return box->key; }))->Get<Button>()->Click();
    EXPECT_EQ(sounds.sfxVolume, 0.0f);
}

/// A virtual game pad that can vibrate.
class ShakingPad {
public:
    // SDL reads the hint when the video subsystem starts, so it has to be set before
    // SDL_InitSubSystem. The offscreen driver needs no display.
    ShakingPad()
    {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen"); // game pads need the video subsystem
        SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
        SDL_VirtualJoystickDesc pad{};
        pad.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        pad.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        pad.naxes = SDL_CONTROLLER_AXIS_MAX;
        pad.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        // SDL takes a virtual pad for one that can rumble if this callback is set. Returning 0
        // reports success.
        pad.Rumble = [](void*, Uint16, Uint16) { return 0; };
        index = SDL_JoystickAttachVirtualEx(&pad);
        EXPECT_GE(index, 0) << SDL_GetError();
    }
    // Detaches the pad, so that code running later does not find one that can vibrate, and gives
    // the choice of the video driver back to SDL.
    ~ShakingPad()
    {
        SDL_JoystickDetachVirtual(index);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    }

private:
    // The device index from SDL, which is needed to detach the pad. It is negative if attaching
    // failed.
    int index;
};

TEST_F(SettingScreenTest, OnlyWhatDoesSomethingHereCanBeSet)
{
    for (const bool isThere : {false, true}) {
        // The pad lives for one round. It must exist before Open(), because the screen is expected
        // to show or hide the vibration row for the devices it finds. The same flag switches the
        // server requests, which decide about the row of the server setting.
        std::optional<ShakingPad> pad;
        if (isThere)
            pad.emplace();
        Set(GameConfig::IS_CALL_API_REQUEST, isThere);
        const SettingScreen& settings = Open();
        EXPECT_EQ(settings.vibration->IsActive(), isThere);
        EXPECT_EQ(settings.txtServerSetting->GetObject().Parent()->IsActive(), isThere);
    }
}

TEST_F(SettingScreenTest, SaysWhenThereIsNoOutput)
{
    SceneSound& sound = SceneSound::Get();
    bool isThere = false;
    // The replacement refers to isThere, a local variable, so the usual function has to be put
    // back before the test ends. In return, changing isThere is enough to make the next
    // OpenDevice() fail or succeed.
    const auto usual = std::exchange(sound.mixer.openOutput, [&](const std::string&, AudioDevice::Fill) {
        struct Output : AudioDevice {
            void Pause(bool) override {}
            bool IsLost() const override { return false; }
        };
        using Opened = Result<std::unique_ptr<AudioDevice>>;
        return isThere ? Opened(std::make_unique<Output>()) : Opened(Error{"no sound output"});
    });
    const SettingScreen& settings = Open();
    EXPECT_FALSE(settings.noOutput->IsActive()) << "must be hidden before the first sound";
    // Failure comes first, so that the second round also proves that the notice disappears again
    // when an output is found.
    for (const bool found : {false, true}) {
        isThere = found;
        EXPECT_EQ(bool(sound.mixer.OpenDevice()), found);
        sound.onOutputChange.Raise(OutputChange::Changed);
        EXPECT_EQ(settings.noOutput->IsActive(), !found);
    }
    sound.mixer.CloseDevice();
    sound.mixer.openOutput = usual;
}

TEST_F(SettingScreenTest, StepsEndOrGoAround)
{
    SettingScreen& settings = Open();
    auto delay = [](const char* output) { return S::GetTimeNoteDelay(output); };

    settings.OnSelectBluetoothDeviceSpeakerSetting();
    // Starts 5 below the upper end, so that the step is cut off at 1000. The other output does the
    // same downwards, from -995 to -1000.
    S::SetTimeNoteDelay(995, "bluetooth");
    settings.OnAddDelayTime();
    EXPECT_EQ(settings.txtDelayTime->Text(), "1000ms");
    settings.OnSelectInternalDeviceSpeakerSetting();
    S::SetTimeNoteDelay(-995, "");
    settings.OnMinusDelayTime();
    // Both delays in one text: "-1000" for the internal speaker and "1000" for bluetooth. The step
    // down on one output must not have touched the other.
    EXPECT_EQ(Text(delay("")) + Text(delay("bluetooth")), "-10001000");
    settings.OnSelectBluetoothDeviceSpeakerSetting();
    SceneSound::Get().onOutputChange.Raise(OutputChange::Changed);
    EXPECT_EQ(settings.txtDelayTime->Text(), "-1000ms")
        << "must show the delay of the output in use, which isn't bluetooth";

    // Sensitivity ends at 10 and at 0.5. Both starts are 0.05 away from an end, so a full step
    // would go past it.
    S::PlayerSensitivity = 9.95f;
    settings.OnAddBrindleePlayerSensitivity();
    EXPECT_EQ(settings.txtBrindlePlayerSensitivity->Text(), "10");
    S::PlayerSensitivity = 0.55f;
    settings.OnMinusBrindlePlayerSensitivity();
    EXPECT_EQ(settings.txtBrindlePlayerSensitivity->Text(), "0.5");

    // The zoom must end at exactly 0 and not at a small negative number.
    S::CommonMapZoom = 0.05f;
    settings.OnPreviousCommonMapZoom();
    EXPECT_EQ(S::CommonMapZoom, 0.0f);

    // The level is already at its top, so a step up must leave it at 10. One step down then gives
    // level 9, which means nine lit bars and a volume of 0.9.
    settings.OnIncreaseVolume();
    EXPECT_EQ(S::VolumeLevel, 10);
    settings.OnDecreaseVolume();
    EXPECT_EQ(std::ranges::count_if(settings.volumeIcons, [](const auto& bar) { return bar->IsActive(); }), 9);
    EXPECT_EQ(S::CurrentVolume, 0.9f);
    settings.OnIncreaseVolume();

    // Going back from language 0 leads to the last one, and the next step leads around to 0 again.
    // The change must also rewrite the other texts of the screen, which is why the quality is
    // read.
    S::CurrentLanguage = 0;
    settings.OnPreviousLanguageIndex();
    EXPECT_EQ(settings.txtLanguageSetting->Text(), "繁體中文");
    settings.OnNextLanguageIndex();
    EXPECT_EQ(settings.txtQualitySetting->Text(), "Normal") << "must be in German";
    // Two steps up end at 0, so the quality goes around after its highest value instead of
    // stopping there.
    settings.OnAddQuality();
    settings.OnAddQuality();
    EXPECT_EQ(S::Quality, 0);
    S::Quality = 2;
    S::ApplyQuality();

    // Taking 1 from the smallest int would overflow, which is undefined in C++. The value
    // therefore has to be brought into range before or instead of the step, and ends at 0.
    S::TapAreaPositionSetting = std::numeric_limits<int>::min(); // as a damaged or foreign file may have it
    settings.OnMinusTapAreaPosition();
    EXPECT_EQ(S::TapAreaPositionSetting, 0);
}

TEST_F(SettingScreenTest, AnOwnTapAreaIsTheFourthChoice)
{
    SettingScreen& settings = Open();
    std::string seen;
    // Notes the choice shown after each step. The first three steps go around from MEDIUM: HIGH,
    // LOW, MEDIUM. Once 412 is stored as an own position it is the current choice, so four steps
    // give LOW, MEDIUM, HIGH and 412 again.
    auto step = [&] {
        settings.OnAddTapAreaPosition();
        seen += settings.txtTapAreaPositionSetting->Text() + " ";
    };
    for (int i = 0; i < 3; ++i)
        step();
    settings.OnShowCustomTapAreaPositionScreen();
    const Ref<AdjustTapAreaPositionController> adjust = FindFirst<AdjustTapAreaPositionController>();
    EXPECT_NEAR(adjust->tapArea->transform.Position().y, float(Screen::Height()) * 0.21f, 1)
        << "must start at the current position, which is MEDIUM";
    // Moves one finger through the heights, lifts it and returns where the area has come to rest.
    // The touch begins at each height that equals the first one, so a later height must differ
    // from it. Each position gets its own input update and frame, because the area follows the
    // finger frame by frame.
    auto drag = [&](std::initializer_list<float> heights) {
        for (const float height : heights) {
            const bool isFirst = height == *heights.begin();
            Input::Get().InjectTouch(1, isFirst ? TouchPhase::Began : TouchPhase::Moved, {100, height},
                                     Time::RealNow());
            Input::Get().Update(Screen::Height(), 1);
            Frames();
        }
        Input::Get().ReleaseAll(0);
        Input::Get().Update(Screen::Height(), 1);
        return adjust->tapArea->transform.Position().y;
    };
    const float middle = float(Screen::Height()) / 2;
    EXPECT_EQ(drag({300, 20}), 125) << "must stop at the lowest position";
    // The finger first goes past the lower end and then far up, so the area must be able to leave
    // one limit and stop at the other within a single drag.
    EXPECT_EQ(drag({300, 20, 280, middle + 100}), middle - 150) << "must stop at the highest position";
    EXPECT_EQ(drag({middle + 100, 200}), middle - 150) << "a finger that starts on a button must not move the area";
    adjust->OnClickApply();
    settings.OnUpdateCustomTapAreaPosition(412);
    for (int i = 0; i < 4; ++i)
        step();
    EXPECT_EQ(seen, "HIGH LOW MEDIUM LOW MEDIUM HIGH 412 ");

    CreateObject("Eye")->Add<Camera>();
    // The own position 412 is in use here. A banner of height 400 ends below it and changes
    // nothing, while one of 420 would reach over it, so the area has to move up.
    const float chosen = S::TapAreaPosition();
    EXPECT_EQ(S::TapAreaPosition(400), chosen);
    EXPECT_GT(S::TapAreaPosition(420), chosen) << "a banner that appears later must move the area up";
}

TEST_F(SettingScreenTest, TheTapAreaStandsInAChangedWindowWhereItDoesInANewOne)
{
    SettingScreen& settings = Open();
    settings.OnShowCustomTapAreaPositionScreen();
    const Ref<AdjustTapAreaPositionController> adjust = FindFirst<AdjustTapAreaPositionController>();
    Frames(2);
    // The window changes while the adjusting screen is open. The area must keep its share of the
    // height: MEDIUM is 0.21 of it, and 720 * 0.21 = 151.2. Applying stores the whole number 151.
    Screen::Fit(1280, 720);
    Frames(2);
    EXPECT_NEAR(adjust->tapArea->transform.Position().y, 151.2f, 0.01);
    adjust->OnClickApply();
    EXPECT_EQ(S::CustomTapAreaPosition(), 151);
}

TEST_F(SettingScreenTest, ALanguageChosenInTheListReachesAllTextsWhenTheSettingsClose)
{
    SettingScreen& settings = Open();
    // A text on the same screen but outside the settings. It shows whether the rest of the menus
    // is translated, and when.
    const Ref<Object> outside = CreateObject("Outside", screen);
    outside->transform.MakeRect();
    outside->Add<Label>()->SetText("SETTINGS");
    outside->Add<TextTranslatorUI>();
    const Ref<Object> list = settings.GetObject().Find("Languages");
    list->SetActive(true);
    Frames(2);
    const Ref<LanguageSettingPopup> languages = list->Get<LanguageSettingPopup>();
    ASSERT_EQ(languages->languageTabs.size(), 11u);
    languages->languageTabs[2]->Get<Button>()->Click();
    EXPECT_TRUE(languages->languageTabs[2]->active && !languages->languageTabs[1]->active);
    // Closing the list updates the settings themselves, but the text outside stays English until
    // the settings are closed too.
    list->SetActive(false);
    EXPECT_EQ(settings.txtLanguageSetting->Text(), "Español");
    EXPECT_EQ(outside->Get<Label>()->Text(), "SETTINGS");
    settings.Close();
    EXPECT_EQ(outside->Get<Label>()->Text(), "AJUSTES");
}

TEST_F(SettingScreenTest, TheListOfLanguagesOpensAtTheChosenOne)
{
    // A low window, so that the list is longer than its view. The assertion on Hidden() below
    // makes sure that there is something to scroll.
    Screen::Fit(1600, 720);
    Open();
    // The last of the eleven languages, chosen before the list is made. It can't be scrolled to
    // the top, so the view must stand at its end.
    S::CurrentLanguage = 10;
    const Ref<Object> list = Instantiate(Resources::Template("menu/Languages"), screen);
    Frames(2);
    const Ref<LanguageSettingPopup> languages = list->Get<LanguageSettingPopup>();
    const Ref<ScrollView> view = languages->container->GetInParents<ScrollView>();
    ASSERT_GT(view->Hidden().y, 300);
    EXPECT_NEAR(view->Offset().y, view->Hidden().y, 1) << "must show the chosen language at the first opening";
    // The distance between two neighbouring rows, positive because heights count upwards and row 0
    // is above row 1. Language 2 is at the top of the view when two rows are scrolled away.
    const float row = languages->languageTabs[0]->GetTransform().LocalPosition().y -
                      languages->languageTabs[1]->GetTransform().LocalPosition().y;
    const std::pair<int, float> cases[] = {{0, 0}, {2, 2 * row}};
    for (const auto& [language, offset] : cases) {
        // The list finds its place when it is switched on, so it has to be off while the language
        // changes.
        list->SetActive(false);
        S::CurrentLanguage = language;
        list->SetActive(true);
        Frames(2);
        EXPECT_NEAR(view->Offset().y, offset, 1) << "language " << language;
    }
}

TEST_F(SettingScreenTest, FiveTapsOpenWhatTestersNeed)
{
    SettingScreen& settings = Open();
    EXPECT_FALSE(settings.debugSection->IsActive());
    // Four taps must not be enough. The fifth one sets the flag and loads the scene Home.
    for (int i = 0; i < 4; ++i)
        settings.OnClickEnableDebugMode();
    EXPECT_FALSE(PlayerDataPrefs::isDebugMode);
    settings.OnClickEnableDebugMode();
    EXPECT_TRUE(PlayerDataPrefs::isDebugMode);
    Seconds(0.2);
    EXPECT_EQ(Scene(), "Home");
    // Loading the scene has replaced the screen that settings refers to, so the new one is looked
    // up. It is still closed, hence the search that includes inactive objects.
    FindFirst<SettingScreen>(true)->Open();
    Frames(3);
    EXPECT_TRUE(FindFirst<SettingScreen>()->debugSection->IsActive());
    // A static flag, which would otherwise stay on for the tests that follow.
    PlayerDataPrefs::isDebugMode = false;
}

/// Stops the deletion when it writes the copy of the settings, as if the program was killed there.
TEST_F(SettingScreenTest, ADeletionThatIsInterruptedLooksLikeNoDamage)
{
    SettingScreen& settings = Open();
    PlayerDataPrefs::SetPlayerCoin(7);
    StoredSettings().Save();
    ReopenStoredSettings(); // makes a copy
    // The good copy is put aside, and a folder that isn't empty takes its place. No file can be
    // written there, so the deletion logs a line about the copy, and the listener throws at
    // exactly that point.
    const std::string copy = GetFolders().settings + "/settings.txt.copy";
    ASSERT_TRUE(MoveFile(copy, copy + ".kept"));
    ASSERT_TRUE(CreateFolder(copy + "/in-the-way"));
    SetLogListener([](LogLevel, std::string_view line) {
        if (line.starts_with("the copy of the settings"))
            throw std::runtime_error("killed");
    });
    settings.OnClearData();
    EXPECT_THROW(CommonPopup::ins()->OnClickButton2(), std::runtime_error);
    // The listener has to go before the settings are opened again, because another line about the
    // copy would throw here.
    SetLogListener({});
    // Puts the files into the state that a killed program leaves: the settings are already
    // deleted, but the copy still has the 7 coins. Opening them must not take this for damage and
    // offer the old copy.
    ASSERT_TRUE(DeleteFolder(copy));
    ASSERT_TRUE(MoveFile(copy + ".kept", copy));
    ReopenStoredSettings();
    EXPECT_FALSE(IsSettingsCopyOffered());
}

TEST_F(SettingScreenTest, ProgressIsDeletedOnlyAfterAYes)
{
    SettingScreen& settings = Open();
    PlayerDataPrefs::SetPlayerCoin(7);
    PlayerPPManager::SetBestSongPP("song", 5);
    PlayerInfoController::CountTimePlaySong("song");
    BoostEffectState::IsChosen(BoostItemType::Health) = true;
    ModeChoice::ins->ChooseDifficulty(Difficulty::hard);
    PlayerDataPrefs::SetRecordedList("loops", {"1"});
    CustomCharacters::AddNewCharacter("made");
    const std::string code = ApplicationStorageFactory::Instance().PlayerSettingStorage.GetBackupDataId();
    // "Aa" takes the port first, so "BB" has to keep a later one. If the deletion forgot kept
    // ports, "BB" would fall back to its first choice and the check at the end would fail.
    KeepPort("Aa", PortsOf("Aa").front());
    const int port = PortsOf("BB").front(); // its first choice would be the port of "Aa"
    KeepPort("BB", port);
    settings.OnDecreaseVolume();
    // The deletion loads the scene again, so it needs a file. This one has no settings in it,
    // which is how the last line recognises the reload.
    ASSERT_TRUE(WriteFile(std::filesystem::path(folder.path) / "content/scenes/Test.scene", "Stage\n"));
    // The first round answers no and must leave everything as it was, so the second round starts
    // with the same progress and answers yes.
    for (bool isSure : {false, true}) {
        settings.OnClearData();
        isSure ? CommonPopup::ins()->OnClickButton2() : CommonPopup::ins()->OnClickButton1();
        EXPECT_EQ(StoredSettings().Has("PlayerCoin"), !isSure);
        EXPECT_EQ(PlayerPPManager::GetAllSongTotalPP(), isSure ? 0 : 5);
        EXPECT_EQ(PlayerInfoController::GetNumTimePlaySongData().listPlayerPP.empty(), isSure);
        EXPECT_EQ(BoostEffectState::IsChosen(BoostItemType::Health), !isSure);
        EXPECT_EQ(ModeChoice::ins->gameDifficultMode, isSure ? Difficulty::normal : Difficulty::hard);
        EXPECT_TRUE(Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, 0)) << "the first week must stay open";
        EXPECT_EQ(S::CurrentVolume, isSure ? 1.0f : 0.9f);
    }
    EXPECT_EQ(PlayerDataPrefs::GetRecordedList("loops").size(), 1u) << "recordings of the player must be kept";
    EXPECT_EQ(CustomCharacters::Ids().size(), 1u);
    EXPECT_EQ(ApplicationStorageFactory::Instance().PlayerSettingStorage.GetBackupDataId(), code)
        << "must stay the same, so that an earlier backup can be restored";
    EXPECT_EQ(PortsOf("BB").front(), port) << "a web game must keep its port, because its saves belong to the port";
    Frames(3);
    EXPECT_FALSE(FindFirst<SettingScreen>()) << "the scene must be loaded again";
}
