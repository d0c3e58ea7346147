#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/ui/Canvas.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

using NewSongsOfferTest = MenuTest;

TEST_F(NewSongsOfferTest, WaitsForTheAnswerToAnotherQuestion)
{
    Make({"a:week1"});
    screen = Instantiate(Resources::Template("ui/Screen"));
    const Ref<Component> list = screen->Get<Canvas>();
    const Ref<CommonPopup> popup = CommonPopup::ins();
    int refreshed = 0;
    popup->Show("", "Buy it?", "Yes", [] { CommonPopup::ins()->Hide(); });
    OfferNewSongs(list, [&] { ++refreshed; });
    Frames(2);
    EXPECT_EQ(popup->messageText->Text(), "Buy it?");
    popup->OnClickButton1();
    EXPECT_EQ(refreshed, 0);
    Frames(2);
    ASSERT_TRUE(popup->IsShown());
    popup->OnClickButton1();
    EXPECT_EQ(refreshed, 1);
    EXPECT_FALSE(popup->IsShown());

    screen->SetActive(false);
    OfferNewSongs(list, [] {});
    Frames(2);
    EXPECT_FALSE(popup->IsShown()) << "nobody looks at a list";
}
