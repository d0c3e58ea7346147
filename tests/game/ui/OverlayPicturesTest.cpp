/*
 * Shows the overlays, popups, toasts and notices of the game one after the other and takes a
 * picture of each. There are no expectations in the code, so a run proves that nothing fails on
 * the way, and the pictures are for people. The numbers of frames choose the moment of a picture,
 * either at rest or in the middle of a movement. Each step closes its overlay and waits, so that
 * it isn't seen in the next picture.
 */
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/levels/SceneController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/SomethingWentWrong.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/dialogs/UiUtil.h"
#include "game/ui/loading/AlphaLoading.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/ui/loading/SmallLoadingUI.h"
#include "tests/engine/object/Probe.h"
#include "tests/game/ui/PictureBook.h"

using namespace engine;
using namespace rvx;
using namespace test;

class OverlayPictures : public WorldTest, public testing::WithParamInterface<Look> {};

/// Writes a picture of each overlay to the build folder, to be checked by eye.
TEST_P(OverlayPictures, NothingIsMissing)
{
    // The pictures need the real content of the game, and the folder must be set before the first
    // template is loaded.
    Resources::SetFolder(ContentFolder());
    PictureBook book("overlay", GetParam());
    Ref<Object> screen = Instantiate(Resources::Template("ui/Screen"));

    SceneLoading::Instance()->StartLoading();
    Frames(30);
    book.Take("loading");
    SceneLoading::Instance()->ShowCustomLoadingTextWithSkipButton(Translated("Loading Song Data"), [] {}, true);
    // The skip button comes only after a long wait, so this step takes far more frames than the
    // others.
    Frames(630);
    book.Take("loading-skip");
    SceneLoading::Instance()->OnClickSkip();
    // Catches the overlay while it closes. The 20 frames after the picture let it finish.
    Frames(5);
    book.Take("loading-end");
    Frames(20);

    SceneLoadingIcon::Instance()->StartLoading();
    Frames(20);
    book.Take("icons-coming");
    Frames(20);
    book.Take("icons");
    SceneLoadingIcon::Instance()->EndLoading();
    Frames(30);

    CommonPopup& popup = *CommonPopup::ins();
    PlayerDataPrefs::SetCountryCode("VN");
    SceneController::DownloadSongFailPopup("storm-kite");
    Frames(20);
    book.Take("popup-three");
    // Takes the picture of the last question away, so the next popup is shown without it.
    popup.SetIcon({});
    UiUtil::NoticeAndOpenStore();
    Frames(2);
    book.Take("popup-two");
    // The actions are empty, because only the room for four buttons matters here.
    popup.Show(Translated("Get More Coins"), Translated("Not enough coin!"), Translated("OK"), {},
               Translated("Contact Us"), {}, Translated("Use VPN"), {}, Translated("CANCEL"), {});
    Frames(2);
    book.Take("popup-four");
    popup.Hide();
    Frames(2);

    ToastManager::Instance().showToast(Translated("Not enough coin!"));
    Frames(30);
    book.Take("toast");
    // Comes while the first toast may still be on show, so the picture can also show how the two
    // are stacked.
    ToastManager::Instance().showToast(Translated("No ads or network is not available, please try again later"));
    Frames(30);
    book.Take("toast-long");
    // Lets both toasts disappear before the next picture.
    Frames(150);
    SmallLoadingUI::Instance()->ShowLoading();
    Frames(10);
    book.Take("small");
    SmallLoadingUI::Instance()->HideLoading();
    AlphaLoading::Instance()->StartLoading(0.5f);
    Frames(20);
    book.Take("alpha");
    // A duration of 0 closes the overlay without fading.
    AlphaLoading::Instance()->EndLoading(0);
    Frames(3);

    // The notice is no shared overlay but a part of a screen, so it needs one as its parent.
    Ref<Object> notice = Instantiate(Resources::Template("ui/Notice"), screen);
    notice->Get<SomethingWentWrong>()->ShowWarning(
        Translated("Could not load the leaderboard, please try again later!"));
    Frames(20);
    book.Take("notice");
}

// Runs the test once for each look and names the run after its language. The names must differ and
// consist of letters, digits and underscores, or the test library refuses them.
INSTANTIATE_TEST_SUITE_P(Screens, OverlayPictures, testing::ValuesIn(Looks),
                         [](const auto& info) { return std::string(info.param.language); });
