#include "engine/base/Log.h"
#include "engine/scene/Resources.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/SomethingWentWrong.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/dialogs/UiUtil.h"
#include "game/ui/loading/AlphaLoading.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/ui/loading/SmallLoadingUI.h"
#include "game/ui/scenes/SceneController.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

struct Look {
    int width, height;
    const char* language;
};

void ChooseLanguage(const std::string& code)
{
    const std::vector<std::string>& codes = GameConfig::LANGUAGES_CODE;
    SettingController::CurrentLanguage = int(std::find(codes.begin(), codes.end(), code) - codes.begin());
}

} // namespace

class OverlayPictures : public WorldTest, public testing::WithParamInterface<Look> {};

/// Leaves a picture of each overlay in the build folder, for the eye.
TEST_P(OverlayPictures, NothingIsMissing)
{
    const Look look = GetParam();
    std::string complaints;
    SetLogListener([&](LogLevel level, std::string_view text) {
        if (level != LogLevel::Info)
            complaints += std::string(text) + "\n";
    });
    Resources::SetFolder(RVX_CONTENT_DIR);
    auto display = std::move(*Display::Open({.width = look.width, .height = look.height, .offscreen = true}));
    ChooseLanguage(look.language);
    display->draws = false;
    auto takePicture = [&](const std::string& name) {
        display->draws = true;
        Frames();
        display->draws = false;
        const std::string file = "overlay-" + std::to_string(look.width) + "-" + look.language + "-" + name + ".png";
        EXPECT_TRUE(display->ReadScreen().WritePng(std::string(RVX_BUILD_DIR "/") + file));
    };
    Ref<Object> screen = Instantiate(Resources::Template("ui/Screen"));

    SceneLoading::Instance()->StartLoading();
    Frames(30);
    takePicture("loading");
    SceneLoading::Instance()->ShowCustomLoadingTextWithSkipButton(Translated("Loading Song Data"), [] {}, true);
    Frames(630);
    takePicture("loading-skip");
    SceneLoading::Instance()->OnClickSkip();
    Frames(5);
    takePicture("loading-end");
    Frames(20);

    SceneLoadingIcon::Instance()->StartLoading();
    Frames(20);
    takePicture("icons-coming");
    Frames(20);
    takePicture("icons");
    SceneLoadingIcon::Instance()->EndLoading();
    Frames(30);

    CommonPopup& popup = *CommonPopup::ins();
    PlayerDataPrefs::SetCountryCode("VN");
    SceneController::DownloadSongFailPopup("storm-kite");
    Frames(20);
    takePicture("popup-three");
    popup.SetIcon({});
    UiUtil::NoticeAndOpenStore();
    Frames(2);
    takePicture("popup-two");
    popup.Show(Translated("Get More Coins"), Translated("Not enough coin!"), Translated("OK"), {},
               Translated("Contact Us"), {}, Translated("Use VPN"), {}, Translated("CANCEL"), {});
    Frames(2);
    takePicture("popup-four");
    popup.Hide();
    Frames(2);

    ToastManager::Instance().showToast(Translated("Not enough coin!"));
    Frames(30);
    takePicture("toast");
    ToastManager::Instance().showToast(Translated("No ads or network is not available, please try again later"));
    Frames(30);
    takePicture("toast-long");
    Frames(150);
    SmallLoadingUI::Instance()->ShowLoading(true);
    Frames(10);
    takePicture("small");
    SmallLoadingUI::Instance()->HideLoading();
    AlphaLoading::Instance()->StartLoading(0.5f);
    Frames(20);
    takePicture("alpha");
    AlphaLoading::Instance()->EndLoading(0);
    Frames(3);

    Ref<Object> notice = Instantiate(Resources::Template("ui/Notice"), screen);
    notice->Get<SomethingWentWrong>()->ShowWarning(
        Translated("Could not load the leaderboard, please try again later!"));
    Frames(20);
    takePicture("notice");
    SetLogListener(nullptr);
    EXPECT_EQ(complaints, "");
}

INSTANTIATE_TEST_SUITE_P(Screens, OverlayPictures,
                         testing::Values(Look{540, 960, "en"}, Look{411, 959, "vi"}, Look{720, 960, "ru"},
                                         Look{960, 540, "ja"}),
                         [](const auto& info) { return std::string(info.param.language); });
