/*
 * Runs the loading scene for picture packs until it hands over to the scene that shows them, and
 * checks both the arrival and what a missing pack or picture does. The asset manager is still
 * there after the change of scene, so the fixture has to destroy it at the end of a test.
 */
#include "engine/scene/Scenes.h"
#include "game/menus/packs/AssetPackRows.h"
#include "game/menus/packs/ImageList.h"
#include "game/menus/packs/LoadingSceneTransition.h"
#include "tests/game/content/ContentTest.h"

using namespace engine;
using namespace rvx;

namespace {

class AssetPacks : public test::ContentTest {
protected:
    AssetPacks()
    {
        Folders folders = GetFolders();
        // Replaces the streaming folder alone; the other folders keep their values.
        folders.streaming = ContentFolder() + "/streaming";
        SetFolders(folders);
    }
    ~AssetPacks() override
    {
        if (Ref<Object> manager = FindObject("GameAssetManager"))
            DestroyNow(manager);
    }
};

} // namespace

TEST_F(AssetPacks, ArriveAndAreShown)
{
    LoadScene("LoadingPacks");
    for (int i = 0; i < 100 && World::Get().ActiveScene() != "AssetPacks"; ++i)
        test::Frames();
    ASSERT_EQ(World::Get().ActiveScene(), "AssetPacks");
    test::Frames(2);
    EXPECT_EQ(FindFirst<AssetPackInfoController>()->packStatus, AssetPackStatus::PACKSTATUS_READY);
    const std::vector<Ref<ImageButtonController>> pictures = FindAll<ImageButtonController>();
    ASSERT_EQ(pictures.size(), GameAssetManager::Find()->SpriteAssets.size());
    ASSERT_FALSE(pictures.empty());
    pictures.back()->ImageButtonOnClick();
    EXPECT_EQ(FindFirst<ImageListController>()->currentImage->sprite, pictures.back()->buttonImage->sprite);
}

TEST_F(AssetPacks, AMissingPackEndsWithAnErrorAndAMissingPictureDoesNot)
{
    // First comes a missing picture, which still leads on to AssetPacks, then a missing pack,
    // which stays in LoadingPacks with an error.
    for (bool isPack : {false, true}) {
        LoadScene("LoadingPacks");
        test::Frames(); // the loading begins in the next frame
        // The names have to be replaced after the manager exists but before the loading begins.
        GameAssetManager& manager = *GameAssetManager::Find();
        (isPack ? manager.ondemandAssetPackNameList : manager.discreteAssetNameList) = {"../missing"};
        const Ref<LoadingSceneTransition> loading = FindFirst<LoadingSceneTransition>();
        test::Frames(30);
        EXPECT_EQ(World::Get().ActiveScene(), isPack ? "LoadingPacks" : "AssetPacks");
        if (isPack)
            EXPECT_EQ(loading->currentState, LoadingState::LOADING_ERROR);
    }
}
