// Tests the workshop: singers that players build from parts ("lights"), their pictures, and the stage on which they
// sing.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Display.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/modes/maker/AvatarSnapshotCapture.h"
#include "game/modes/maker/CharacterMakerGameController.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <filesystem>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Opens the workshop scene with a clock that moves only when a test asks for frames, so animations
// and music are at the same point in each run. Static helpers look the maker up anew at each call,
// because Open replaces the scene and its objects.
class Workshop : public WorldTest {
protected:
    Workshop()
    {
        Resources::SetFolder(ContentFolder());
        World::Get().SetStepped(true);
        Open();
    }
    // Leaves the scene while the test's folder still exists, because members are destroyed after
    // this body. The frame carries out the switch.
    ~Workshop() override
    {
        World::Get().SetStepped(false);
        World::Get().SwitchScene("Next", [] {});
        Frames();
    }

    static void Open()
    {
        LoadScene("CharacterMaker");
        Frames(3);
    }
    static CharacterMakerGameController& Maker() { return *CharacterMakerGameController::instance; }
    static CharacterMakerController& Figure() { return *Maker().characterMakerController; }

    /// Taps the first part in the list that is shown.
    static void TapFirst()
    {
        // Row 0, cell 0. A tap on the part that is already chosen can take it off again, as with a
        // hat, so this isn't always a choice.
        Maker().scroller->ViewOf(0).As<CharacterPartItemRowUI>()->listCharacterPartItemUIs[0]->OnClick();
    }
    // Makes a whole light as a player would, with the first part of each kind, and checks on the
    // way that the finish button stays hidden until the music is chosen.
    static void Make()
    {
        Maker().OnClickMakeOneMoreCharacter();
        for (int tab = CharacterMakerGameController::TAB_HEAD; tab <= CharacterMakerGameController::TAB_MUSIC; ++tab) {
            EXPECT_FALSE(Maker().btnMakeCharacter->IsActive())
                << "must be hidden before a part was chosen in tab " << tab;
            // Checked before the tap of this round, so the hint is expected while nothing is
            // chosen and must be gone once there is a head.
            EXPECT_EQ(Maker().hint->IsActive(), tab == CharacterMakerGameController::TAB_HEAD);
            Maker().OnSelectTab(tab);
            TapFirst();
        }
        EXPECT_TRUE(Maker().btnMakeCharacter->IsActive());
        Frames(2);
        Maker().OnClickMakeCharacter();
    }
    static std::string Clip() { return Figure().audioSource->Clip() ? Figure().audioSource->Clip()->Name() : ""; }

    // Members are made in this order and before the constructor's body, so the folder exists when
    // the path below is built and when the scene opens.
    TestFolder folder;
    const std::string file = GetFolders().persistent + "/CharacterMakerData.dat";
};

/// The same with a screen, because finishing a light takes a picture of it.
class PaintedWorkshop : public Workshop {
protected:
    // Made after the scene was opened and destroyed before it is left, because the base class is
    // built first and destroyed last.
    std::unique_ptr<Display> display = std::move(*Display::Open({.width = 270, .height = 480, .offscreen = true}));
};

} // namespace

TEST_F(Workshop, OffersPartsThatAreWhole)
{
    size_t offered = 0;
    for (const auto& list : {Maker().listHeads, Maker().listEyes, Maker().listMouths, Maker().listBodys,
                             Maker().listAccessories, Maker().listMusics})
        for (const auto& part : list->listCharacterPartData) {
            ++offered;
            EXPECT_TRUE(part->icon) << part->id;
            // With two equal ids, Find can return only one of the parts, so the check fails for
            // the other.
            EXPECT_EQ(list->Find(part->id), part) << "another part has the same id";
            if (part->type != CharacterPartType::Music) {
                EXPECT_TRUE(Resources::Template("CharacterParts/" + part->id)) << part->id;
                continue;
            }
            EXPECT_FALSE(part->musicLoopData->musicLoops.empty()) << part->id;
            // A music part also brings the dance, and each step must name a clip that the figure's
            // animator knows.
            for (const auto& steps : {part->animationDatas, part->animationDatas2})
                for (const AnimationData& step : steps)
                    EXPECT_TRUE(Figure().animator->controller->FindClip(step.animationName)) << step.animationName;
        }
    // Without this, empty lists would pass the test.
    EXPECT_GE(offered, 36u);
}

TEST_F(Workshop, ShowsWhatIsChosen)
{
    // Nine parts in rows of four give two full rows and one with the part that is left.
    const CharacterParts nine(9, std::make_shared<CharacterPartData>());
    std::vector<size_t> rows;
    for (const CharacterParts& row : Maker().SplitIntoRows(nine))
        rows.push_back(row.size());
    EXPECT_EQ(rows, (std::vector<size_t>{4, 4, 1}));

    Maker().OnSelectTab(0);
    EXPECT_EQ(Maker().scroller->Count(), 0) << "must be empty until a light is being made";
    Maker().OnClickMakeOneMoreCharacter();
    auto cells = [] { return Maker().scroller->ViewOf(0).As<CharacterPartItemRowUI>()->listCharacterPartItemUIs; };
    cells()[0]->OnClick();
    cells()[1]->OnClick();
    EXPECT_FALSE(cells()[0]->iconSelected->IsActive());
    EXPECT_TRUE(cells()[1]->iconSelected->IsActive());
    // The same cells serve each tab. A mark must follow the part and not the cell, so it goes away
    // here and comes back with the first tab.
    Maker().OnSelectTab(3);
    EXPECT_FALSE(cells()[1]->iconSelected->IsActive()) << "the cell shows another part now";
    Maker().OnSelectTab(0);
    EXPECT_TRUE(cells()[1]->iconSelected->IsActive());
}

TEST_F(Workshop, GoesOnWithALightThatIsNotReady)
{
    // Taps the first hat and tells whether a hat is chosen afterwards: true after the first call,
    // false after the second.
    const auto hat = [] {
        Maker().OnSelectTab(CharacterMakerGameController::TAB_ACCESSORY);
        TapFirst();
        return !Maker().characterMakerData.accessoryId.empty();
    };
    Maker().OnClickMakeOneMoreCharacter();
    TapFirst();
    EXPECT_TRUE(hat());
    // Going home clears the figure, but the choices made so far must be kept for the next visit.
    Maker().OnClickHomeButton();
    EXPECT_FALSE(Figure().headObject);
    // Written out and read again, so the choices below come from the stored settings and not from
    // memory.
    ASSERT_TRUE(StoredSettings().Save());
    ReopenStoredSettings(); // as if the program was restarted
    Open();
    Maker().OnClickMakeOneMoreCharacter();
    EXPECT_TRUE(Figure().headObject && Figure().accessoryObject);
    EXPECT_TRUE(Maker().iconHeadSelected->IsActive());
    EXPECT_FALSE(Maker().hint->IsActive());
    EXPECT_FALSE(hat()) << "a second click must take the hat off";
    EXPECT_FALSE(Figure().accessoryObject || Maker().iconAccessorySelected->IsActive());
}

TEST_F(Workshop, FinishesALightWithoutAHat)
{
    Maker().OnClickMakeOneMoreCharacter();
    // Tab 4 is left out, the one for hats. The other five must be enough.
    for (int tab : {0, 1, 2, 3, 5}) {
        EXPECT_FALSE(Maker().btnMakeCharacter->IsActive()) << "must be hidden before a part was chosen in tab " << tab;
        Maker().OnSelectTab(tab);
        TapFirst();
    }
    EXPECT_TRUE(Maker().btnMakeCharacter->IsActive());
}

TEST_F(Workshop, ItsStageGoesOnGettingReadyAfterAShortVisit)
{
    Maker().OnClickMixBeat();
    // Twelve frames are enough to show the stage but not to start the music, so the player leaves
    // while it is still getting ready.
    Frames(12);
    ASSERT_TRUE(Maker().mixBeatMap->IsActive());
    EXPECT_FALSE(MusicLoopGameController::instance->IsPlaying());
    Maker().OnClickHomeButton();
    // The stage is out of sight during these frames. The interrupted preparation must be taken up
    // at the second visit and not stay stuck.
    Frames(60);
    Maker().OnClickMixBeat();
    Frames(90);
    EXPECT_TRUE(MusicLoopGameController::instance->IsPlaying());
}

TEST_F(Workshop, CountsActionsBetweenAdvertisements)
{
    ASSERT_EQ(GameConfig::NUM_LOOP_CHARACTER_SHOW_ADS, 7);
    // The sum is 2 for the click and 4 for the tabs, which makes 6. The tap is the seventh action,
    // reaches the limit and sets the count back to 0.
    Maker().OnClickMakeOneMoreCharacter(); // two actions
    for (int i = 0; i < 4; ++i)
        Maker().OnSelectTab(0); // counts too, although nothing changes
    EXPECT_EQ(Maker().adActionCount, 6);
    TapFirst();
    EXPECT_EQ(Maker().adActionCount, 0);
}

TEST_F(Workshop, ExchangesPartsOfOneKind)
{
    const CharacterPartData beside = *Maker().listAccessories->Find("friend-candle");
    const CharacterPartData hat = *Maker().listAccessories->Find("hat-crown");
    Figure().AddCharacterPart(beside, true);
    const Ref<Object> first = Figure().accessoryObject;
    // This accessory stands beside the light and has a parent of its own, while a hat goes to the
    // parent for accessories. An exchange must work across the two.
    EXPECT_EQ(first->Parent(), Figure().staticTransform);
    Figure().AddCharacterPart(hat, true);
    // A Ref becomes empty when its object is destroyed, so this shows that the old part is gone
    // and not just hidden.
    EXPECT_FALSE(first);
    EXPECT_EQ(Figure().accessoryObject->Parent(), Figure().accessoryTransform);
    EXPECT_EQ(Figure().accessoryObject->name, "accessory");

    CharacterPartData lost = hat;
    lost.id = "nowhere";
    Figure().AddCharacterPart(lost, true);
    EXPECT_TRUE(Figure().accessoryObject) << "must keep its part if the new one is missing";

    // Changes a part while the light dances. The dance must not change the light's rest pose.
    Figure().AddCharacterPart(*Maker().listMusics->Find("music-beat"), true);
    // An exchange after each 13 frames meets the dance in different positions. If one of them were
    // taken as the rest pose, the scale or rotation below would be off.
    for (int i = 0; i < 5; ++i) {
        Frames(13);
        Figure().AddCharacterPart(hat, true);
    }
    Figure().RestPose();
    const Transform& body = Figure().GetObject().Find("sway")->transform;
    EXPECT_EQ(body.LocalScale(), (Vec3{1, 1, 1}));
    EXPECT_EQ(body.LocalRotation(), Vec3());

    Figure().LoadSpriteRenderer();
    Figure().SetMute(true);
    // A mute light is shown by making its parts half transparent.
    EXPECT_EQ(Figure().accessoryObject->Get<SpriteRenderer>()->color.a, 0.5f);
    Figure().ResetCharacter();
    EXPECT_FALSE(Figure().accessoryObject);
}

TEST_F(Workshop, PlaysTheLoopsOfAPartInTurn)
{
    CharacterPartData music{.id = "m", .type = CharacterPartType::Music};
    music.musicLoopData = std::make_shared<MusicLoopData>();
    // The music plays at pitch 2, so a loop of 9.6 seconds lasts 9.6 / 2 = 4.8 seconds. The clips
    // are 10 seconds long, so the loop time and not the end of a clip must cause the change.
    music.musicLoopData->timeLoop = 9.6f;
    for (const char* name : {"a", "b", "c"})
        music.musicLoopData->musicLoops.push_back(
            AudioClip::FromSamples(name, 48000, 1, std::vector<float>(48000 * 10, 0.1f)));
    // With false the part is put on silently. The same part with true must then start its music.
    Figure().AddCharacterPart(music, false);
    EXPECT_FALSE(Figure().isMusicPlaying);
    Figure().AddCharacterPart(music, true);
    std::string heard;
    for (int round = 0; round < 4; ++round) {
        heard += Clip();
        EXPECT_EQ(Figure().audioSource->Pitch(), 2);
        EXPECT_EQ(Figure().cycleIndex, round);
        // This is 4.9 seconds, just over one loop, so each round crosses one border. cycleIndex
        // keeps counting, and the clip is chosen with its remainder: round 3 of three clips is "a"
        // again.
        Frames(49, 0.1);
    }
    EXPECT_EQ(heard, "abca");

    music.musicLoopData->timeLoop = 0;
    music.musicLoopData->musicLoops.clear();
    Figure().AddCharacterPart(music, true);
    EXPECT_EQ(Clip(), "") << "a part without music must not be an error";
    // A loop time of 0 is replaced by 4.8, so that the change of clips has a length to count with.
    // The test sees it because the loop data is shared and not copied.
    EXPECT_EQ(music.musicLoopData->timeLoop, 4.8f);
    Figure().ResetMusic();
    EXPECT_FALSE(Figure().isMusicPlaying);
}

TEST_F(PaintedWorkshop, KeepsWhatIsMade)
{
    Make();
    EXPECT_TRUE(Maker().resultUI->IsActive());
    Make();
    // The scene is loaded again, so the list can't come from the old maker.
    Open();
    std::vector<CharacterMakerData> made = Maker().GetListCharacterMakerData();
    ASSERT_EQ(made.size(), 2u);
    EXPECT_EQ(made[0].headId, Maker().listHeads->listCharacterPartData[0]->id);

    const Bitmap avatar = *Bitmap::Read(made[0].avatarPath), selected = *Bitmap::Read(made[0].avatarSelectedPath);
    ASSERT_EQ(avatar.Width(), 256);
    // This point is close to a corner, where no part of the light is drawn. The next one lies on
    // the light itself.
    EXPECT_EQ(avatar.At(2, 250).a, 0) << "the background must be transparent";
    const Pixel face = avatar.At(128, 150), darker = selected.At(128, 150);
    EXPECT_EQ(face.a, 255);
    // The selected picture has half of each colour in whole numbers, so 255 becomes 127, and stays
    // opaque.
    EXPECT_EQ(darker, Pixel(face.r / 2, face.g / 2, face.b / 2));

    // A damaged list is kept in a second file beside the new list.
    const std::string whole = *ReadFile(file);
    // Half of the file can't be read as a list. The next light starts a new list with one entry,
    // and the damaged half must survive unchanged beside it.
    ASSERT_TRUE(WriteFile(file, whole.substr(0, whole.size() / 2)));
    Make();
    EXPECT_EQ(Maker().GetListCharacterMakerData().size(), 1u);
    EXPECT_EQ(ReadFile(file + ".bad")->size(), whole.size() / 2);

    // If the pictures can't be stored, the light isn't stored either, and the player can try again.
    std::filesystem::remove_all(GetFolders().persistent + "/avatars");
    // A file with the folder's name keeps the folder from being made, so storing the pictures must
    // fail.
    ASSERT_TRUE(WriteFile(GetFolders().persistent + "/avatars", "in the way"));
    Make();
    // The player stays where the light is made, and the list still has just the light from before.
    EXPECT_TRUE(Maker().gameUI->IsActive());
    EXPECT_EQ(Maker().GetListCharacterMakerData().size(), 1u);
}

TEST_F(PaintedWorkshop, LendsTheCameraForAPicture)
{
    Camera& camera = *Camera::Main();
    // Unusual values, so that a camera that was set back to defaults would be noticed at the end.
    camera.size = 3;
    camera.GetTransform().SetPosition({1, 2, 3});
    auto target = Texture::Drawn(32, 32);
    EXPECT_TRUE(AvatarSnapshotCapture::CaptureToTexture(*CreateObject("Nobody"), camera, target))
        << "must work without parts too";
    EXPECT_TRUE(AvatarSnapshotCapture::CaptureToTexture(Figure().GetObject(), camera, target));
    // Without a display the picture fails. The camera must be given back after a failure just as
    // after a success.
    display.reset();
    EXPECT_FALSE(AvatarSnapshotCapture::CaptureToTexture(Figure().GetObject(), camera, target));
    EXPECT_EQ(camera.target, nullptr);
    EXPECT_EQ(camera.size, 3);
    EXPECT_EQ(camera.clearMode, ClearMode::Nothing);
    EXPECT_EQ(camera.GetTransform().Position(), (Vec3{1, 2, 3}));

    // The folder "missing" doesn't exist yet, so saving fails and there is nothing to load.
    const std::string path = folder.path + "/missing/a.png";
    EXPECT_FALSE(AvatarSnapshotCapture::SavePng(Bitmap(1, 1), path));
    EXPECT_FALSE(AvatarSnapshotCapture::LoadSprite(path));
    ASSERT_TRUE(WriteFile(path, "no picture"));
    // Now the file exists but holds no picture, which must give an empty result too.
    EXPECT_FALSE(AvatarSnapshotCapture::LoadSprite(path));
}

TEST_F(PaintedWorkshop, BringsAllOfThemToTheStage)
{
    Make();
    Make();
    std::vector<CharacterMakerData> made = Maker().GetListCharacterMakerData();
    // Three kinds of outdated data: a part that no longer exists, a picture stored under another
    // folder, and a picture that is gone. The first light must still appear, and the second with
    // what can be found.
    made[0].accessoryId = "no longer on offer";
    made[1].avatarPath = "/an/older/folder/" + std::filesystem::path(made[1].avatarPath).filename().string();
    made[1].avatarSelectedPath = "/gone.png";
    ASSERT_TRUE(Maker().SaveListCharacterMakerData(made));

    // The second visit shows that icons aren't added again and that the light placed during the
    // first visit was taken off the stage.
    for (int visit = 0; visit < 2; ++visit) {
        Maker().OnClickMixBeat();
        Frames(90);
        ASSERT_TRUE(Maker().mixBeatMap->IsActive());
        const auto& icons = MusicLoopGameController::instance->loopCharacterIcons;
        ASSERT_EQ(icons.size(), 2u) << "visit " << visit;
        // The old folder doesn't exist, so the picture has to be found by its file name in the
        // present folder. The other picture has no file there and stays empty.
        EXPECT_TRUE(icons[1]->character->iconDie) << "must find the picture, although the player's folder has moved";
        EXPECT_FALSE(icons[1]->character->icon);
        EXPECT_FALSE(icons[0]->character->GetObject().IsActive());
        icons[0]->OnClick();
        EXPECT_TRUE(icons[0]->character->GetObject().IsActiveInTree());
        EXPECT_EQ(MusicLoopGameController::instance->GetNumCharacterOnSlot(), 1);
        Frames(10);
        Maker().OnClickHomeButton();
        Frames(2);
    }
}
