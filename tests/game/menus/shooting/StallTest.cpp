/*
 * Tests the stall where guns and weapons are chosen, and the window where two players pick their
 * side. OpenStall() shows both halves of the stall, and the tests press their buttons by calling
 * the handlers. They then compare the marks on the cells and the visible buttons with what
 * PlayerDataPrefs and the stored settings hold. The way to get an item matters: a gun comes with
 * an advertisement, a weapon with an advertisement or coins. The window for two players gets its
 * song and a callback that counts the starts.
 */
#include "engine/base/Settings.h"
#include "game/levels/ComingPlay.h"
#include "game/menus/freeplay/TwoJivlerSongUIDetail.h"
#include "game/menus/shooting/SelectGunController.h"
#include "game/menus/shooting/WeaponSelect.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

class Stall : public MenuTest {
protected:
    void OpenStall()
    {
        Instantiate(Resources::Template("menu/shooting/Stall"));
        guns = FindFirst<SelectGunController>();
        weapons = FindFirst<WeaponSelect>();
        guns->Show();
        weapons->Open();
        Seconds(0.1);
    }
    // Searches anew at each call, so the state read is that of the cell now in the scene. An
    // unknown id throws and so ends the test with its name, where a null would crash.
    WeaponSelectCell& Cell(const std::string& id)
    {
        for (const Ref<WeaponSelectCell>& cell : FindAll<WeaponSelectCell>())
            if (cell->GetId() == id)
                return *cell;
        throw std::runtime_error("no " + id);
    }
    // Joins the names without a gap in the order use, ad, coins. Comparing with a single name
    // therefore also proves that the other two buttons are hidden, as both together would give
    // "adcoins".
    std::string Buttons() const
    {
        std::string shown;
        for (const auto& [button, name] : {std::pair{weapons->gButtonUse, "use"},
                                           {weapons->gButtonUnlockAds, "ad"},
                                           {weapons->gButtonUnlockCoin, "coins"}})
            shown += button->IsActive() ? name : "";
        return shown;
    }

    Ref<SelectGunController> guns;
    Ref<WeaponSelect> weapons;
};

TEST_F(Stall, AGunIsTakenWithAnAdvertisementAndStays)
{
    PlayerDataPrefs::SetCurrentGunId("gun-2");
    ProvideAds(true);
    OpenStall();
    auto shown = [this] { return guns->listGuns[size_t(guns->currentIndex)]->name; };
    EXPECT_EQ(shown(), "gun-2");
    EXPECT_FALSE(guns->btnSelectGun->IsActive());
    guns->NextGun();
    EXPECT_EQ(shown(), "gun-3");
    EXPECT_TRUE(guns->btnSelectGun->IsActive());
    // The guns form a ring: after gun-3 comes gun-1, and one step back leads to gun-3 again.
    guns->NextGun();
    EXPECT_EQ(shown(), "gun-1");
    guns->PrevGun();
    guns->SelectGun();
    EXPECT_EQ(PlayerDataPrefs::currentGunId.Read(), "gun-2") << "must not change before the advertisement was watched";
    WatchAd(16);
    EXPECT_EQ(PlayerDataPrefs::GetCurrentGunId(), "gun-3");
    EXPECT_FALSE(guns->btnSelectGun->IsActive());
}

TEST_F(Stall, WithoutAdvertisementsNothingIsOpened)
{
    ProvideAds(false);
    OpenStall();
    guns->NextGun();
    guns->SelectGun();
    Cell("bell").OnClick();
    EXPECT_EQ(Buttons(), "ad");
    // With no advertisement to show, the request must leave the weapon locked, just as SelectGun()
    // above must leave gun-1 in use.
    weapons->OnPreviewUnlockWithAds();
    Seconds(0.5);
    EXPECT_EQ(PlayerDataPrefs::GetCurrentGunId(), "gun-1");
    EXPECT_TRUE(Cell("bell").isLock);
}

TEST_F(Stall, ATappedWeaponIsTheSelectedOneAndCanBePaidFor)
{
    // Adds the difference, so that the player has exactly 110 coins whatever the start was.
    PlayerDataPrefs::AddPlayerCoin(110 - PlayerDataPrefs::GetPlayerCoin());
    OpenStall();
    EXPECT_TRUE(Cell("mallet").isInUse && Cell("mallet").isSelect);
    EXPECT_EQ(Buttons(), "");
    Cell("umbrella").OnClick();
    EXPECT_TRUE(Cell("umbrella").isSelect && Cell("mallet").isInUse);
    EXPECT_EQ(Buttons(), "use");
    weapons->OnPreviewUse();
    EXPECT_TRUE(Cell("umbrella").isInUse);

    Cell("lantern").OnClick(); // costs 350 coins
    EXPECT_EQ(Buttons(), "coins");
    // 110 coins are less than 350, so the lantern has to stay locked.
    weapons->OnUnlockWithCoin();
    EXPECT_TRUE(Cell("lantern").isLock);
    Cell("feather").OnClick(); // costs 100 coins
    // The second press must not take the price again: 110 - 100 leaves 10. The bought weapon is
    // also put to use and stored without a press on "use".
    for (int press = 0; press < 2; ++press) {
        weapons->OnUnlockWithCoin();
        CommonPopup::ins()->OnClickButton1();
    }
    EXPECT_TRUE(!Cell("feather").isLock && Cell("feather").isInUse);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 10);
    EXPECT_EQ(StoredSettings().GetText("InUseWeapon"), "feather");
}

TEST_F(Stall, TwoPlayersChooseOrLetLuckDecide)
{
    Make({"strut:one"});
    Instantiate(Resources::Template("menu/TwoPlayerChoice"));
    TwoJivlerSongUIDetail& choice = *FindFirst<TwoJivlerSongUIDetail>();
    int plays = 0;
    // Chosen before Show(), to see that the window takes over the earlier choice instead of
    // resetting it.
    choice.SelectCharacter2();
    ITwoPlayerChoice::current->Show(std::make_shared<Song>(), [&plays] { ++plays; });
    EXPECT_FALSE(ComingPlay::ins->isSelectPlayer1) << "must begin with the last choice";
    Frames();
    EXPECT_EQ(choice.container->Find("Window/Keys")->Get<Label>()->Text(),
              "Player 1: A S D F, player 2: H J K L or arrows");
    choice.SelectRandomCharacter();
    Seconds(0.05);
    // The draw is still running after 0.05 seconds. Until it ends, neither a choice nor a start
    // may get through. After 4 seconds both work again.
    const bool isFirst = ComingPlay::ins->isSelectPlayer1;
    choice.SelectCharacter2();
    choice.PlaySong();
    EXPECT_EQ(ComingPlay::ins->isSelectPlayer1, isFirst);
    EXPECT_EQ(plays, 0) << "must not start while a random player is being drawn";
    Seconds(4);
    choice.SelectCharacter1();
    EXPECT_TRUE(ComingPlay::ins->isSelectPlayer1);
    choice.PlaySong();
    EXPECT_EQ(plays, 1);
}
