/*
 * Drives the backup and restore popups of the settings screen against a test server. A backup
 * sends the player's progress away and clears it locally, and a restore with the code shown in the
 * popup brings it back. Both finish later than the click, so the tests wait on the server and then
 * look at toasts, buttons and stored data. A reload of the scene is recognised by references to
 * its objects turning empty. Other tests cover a player who has moved on, a popup that is gone and
 * requests that are switched off.
 */
#include "game/menus/settings/BackupPopups.h"

#include "engine/input/Clipboard.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/online/backup/ApplicationBackupClient.h"
#include "game/ui/dialogs/Toast.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class BackupPopupsTest : public MenuTest {
protected:
    BackupPopupsTest()
    {
        Make({"a:week0", "b:week1"});
        // The client sits on an object that survives scene changes, because a request can end
        // after the scene that started it, and success itself reloads the scene.
        Ref<Object> services = CreateObject("Services");
        KeepAcrossScenes(services);
        services->Add<ApplicationBackupClient>();
        Open("Home");
    }

    static bool HasToast(const std::string& text)
    {
        return std::ranges::any_of(FindAll<Toast>(), [&](const Ref<Toast>& toast) {
            return toast->GetObject().GetInChildren<Label>()->Text() == text;
        });
    }
    // Matches the end of the object path, so callers needn't know the parents above the popup.
    // Gives an empty reference if nothing matches; check it before use when the path is new.
    static Ref<Button> Find(std::string_view path)
    {
        for (const Ref<Button>& button : FindAll<Button>(true))
            if (button->GetObject().Path().ends_with(path))
                return button;
        return {};
    }

    // As a member it is built before the constructor body runs, so it already exists when the
    // client is added and the scene opens.
    Online online;
};

TEST_F(BackupPopupsTest, ProgressGoesAndComesBack)
{
    PlayerSettingStorage& player = ApplicationStorageFactory::Instance().PlayerSettingStorage;
    player.SetPlayerName("ann");
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "week0", 1); // finished before week1 existed
    StoredSettings().SetInt("high_score_week-0", 900);                 // as earlier versions named the week
    FindAll<SettingScreen>(true).front()->Open();
    BackupGameDataPopup& backup = *FindAll<BackupGameDataPopup>(true).front();
    backup.Show();
    // A copy, because the popup is destroyed by the reload while the code is needed again for the
    // restore.
    const std::string code = backup.backupDataId->Text();
    EXPECT_EQ(code, player.GetBackupDataId());
    backup.OnCopyIdButtonClicked();
    EXPECT_EQ(Clipboard::Text(), code);

    const Ref<Button> send = Find("Backup/Window/Send");
    EXPECT_FALSE(send->interactable) << "the second press of a double press must not move everything";
    // Show() leaves the button locked for a while; this wait has to outlast that lock, or the
    // click below would come too early.
    Seconds(1.6f);
    // An HTML reply stands for an answer that is no valid result. It must count as a failure and
    // leave the local data alone, which the name check confirms.
    online.server.SetMode(TestServer::Mode::Html);
    send->Click();
    EXPECT_FALSE(send->interactable) << "must not be clickable before the backup has ended";
    EXPECT_TRUE(online.WaitUntil([&] { return send->interactable; }));
    EXPECT_TRUE(HasToast("Failed"));
    EXPECT_EQ(player.GetPlayerName(), "ann");

    online.server.SetMode(TestServer::Mode::Well);
    send->Click();
    // The reference turns empty once its button is destroyed with the old scene. From here on
    // `backup` dangles and must not be used.
    EXPECT_TRUE(online.WaitUntil([&] { return !send; })) << "the scene must be loaded again";
    EXPECT_TRUE(HasToast("Done!"));
    // The progress has moved rather than been copied: the name is gone, and week1, open through
    // the completed week0, is locked again.
    EXPECT_FALSE(player.HasPlayerName());
    EXPECT_TRUE(PlayerDataPrefs::IsWeekUnlocked(GameMode::StoryMode, "week0")) << "the first week must be open again";
    EXPECT_FALSE(PlayerDataPrefs::IsWeekUnlocked(GameMode::StoryMode, "week1"));

    SelectedCharacterResource& singers = SelectedCharacterResource::Instance();
    // Chosen after the backup, so the restore has a newer local value that it must overwrite.
    singers.SetBoyfriend(CharacterResourceLoader::ForBoyfriend(CharacterResource::CreateWithIcon("moss", nullptr)));
    FindAll<SettingScreen>(true).front()->Open();
    RestoreGameDataPopup& restore = *FindAll<RestoreGameDataPopup>(true).front();
    // Held as a reference of its own, since it has to be tested for emptiness after the reload has
    // destroyed the popup.
    const Ref<Button> fetch = restore.restoreButton;
    restore.Show();
    Frames();
    EXPECT_FALSE(fetch->interactable);
    restore.backupDataId->SetText("wrong");
    EXPECT_TRUE(fetch->interactable);
    fetch->Click();
    EXPECT_FALSE(fetch->interactable);
    // A refused code unlocks the button again and keeps the typed text, so the player can correct
    // it.
    EXPECT_TRUE(online.WaitUntil([&] { return fetch->interactable; }));
    EXPECT_TRUE(HasToast("Your data could not be restored. Check the code and your connection, then try again."));
    EXPECT_EQ(restore.backupDataId->Text(), "wrong");
    // The blanks around the code imitate careless pasting and must not spoil the restore.
    restore.backupDataId->SetText(" " + code + " ");
    fetch->Click();
    EXPECT_TRUE(online.WaitUntil([&] { return !fetch; }));
    EXPECT_EQ(player.GetPlayerName(), "ann");
    EXPECT_NE(singers.Boyfriend()->Resource()->id, "moss") << "the restored choice must replace the singer";
    EXPECT_TRUE(PlayerDataPrefs::IsWeekUnlocked(GameMode::StoryMode, "week1"));
    // The score was stored under "week-0" but is read as "week-week0", so finding 900 shows that
    // the old key was carried over to the new one.
    EXPECT_EQ(PlayerDataPrefs::GetHighScore(GameMode::StoryMode, "week-week0"), 900);
}

TEST_F(BackupPopupsTest, WhoIsOnTheWayToASongIsNotCalledBack)
{
    PlayerDataPrefs::SetPlayerCoin(7);
    const Ref<Button> send = Find("Backup/Window/Send");
    send->Click();
    // Starts while the backup is still under way, so its success arrives during a load and must
    // not trigger the usual reload.
    SceneLoading::Instance()->StartLoading();
    EXPECT_TRUE(online.WaitUntil([&] { return HasToast("Done!"); }));
    // Gives a wrongly started reload time to show itself before the button is checked.
    Frames(3);
    EXPECT_TRUE(send) << "the screen must stay, because the player is waiting for a song";
    EXPECT_TRUE(send->interactable);
    // The loading state is reached through a shared instance, so it is ended here instead of being
    // left running.
    SceneLoading::Instance()->EndLoading();
}

TEST_F(BackupPopupsTest, WhoeverHasGoneOnSeesWhatIsLeft)
{
    const Ref<SettingScreen> settings = FindAll<SettingScreen>(true).front();
    const Ref<Button> send = Find("Backup/Window/Send");
    send->Click();
    // The popup disappears in the middle of the request, so the reload can't depend on it still
    // being there.
    DestroyNow(&FindAll<BackupGameDataPopup>(true).front()->GetObject());
    EXPECT_TRUE(online.WaitUntil([&] { return !settings; }))
        << "the menu must be loaded again, because the progress was moved to the server";
}

TEST_F(BackupPopupsTest, NobodyWaitsForWhatIsSwitchedOff)
{
    GameConfig::IS_CALL_API_REQUEST = 0;
    const Ref<Button> send = Find("Backup/Window/Send");
    send->Click();
    // Checked without waiting: with requests off, the failure has to be reported within the click
    // itself, and the button must not stay locked for an answer that never comes.
    EXPECT_TRUE(send->interactable);
    EXPECT_TRUE(HasToast("Failed"));
}

} // namespace
