// Tests the tool that edits singers made of GIF files: its text, its form and its files must agree.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/content/characters/CustomCharacters.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/modes/maker/builder/CharacterBuilderView.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace ::test;
using testing::ElementsAre;

namespace {

// Opens the builder scene for each test with the sample singer loaded and no stored choice of
// singer. Tests work on three copies of a definition: the object that the figure uses, the JSON
// text and the saved file. They change one and check when the others follow.
class Builder : public WorldTest {
protected:
    Builder()
    {
        Resources::SetFolder(ContentFolder());
        // These settings must be erased before the scene loads, or the view would begin with a
        // singer that an earlier test stored.
        StoredSettings().Erase("InUseCharacter");
        StoredSettings().Erase("GifBoyfriends");
        LoadScene("CharacterBuilder");
        Frames(2);
        view = FindFirst<CharacterBuilderView>();
    }

    /// Returns the input field of a label in the form. If several labels have this text, `which` chooses one.
    InputField& Field(std::string_view label, int which = 0)
    {
        for (const Ref<Label>& row : view->transformInputFieldHolder->AllInChildren<Label>())
            if (row->Text() == label && which-- == 0)
                if (Ref<InputField> field = row->GetObject().GetInChildren<InputField>())
                    return *field;
        throw std::runtime_error("no field " + std::string(label));
    }
    void Save(const std::string& id)
    {
        // Saving takes the id from this field, so it must be filled before the button is clicked.
        view->inputFieldId->SetText(id);
        view->OnSaveButtonClick();
    }

    TestFolder folder;
    Ref<CharacterBuilderView> view;
};

} // namespace

TEST_F(Builder, TheNextPlayShowsWhatWasSavedLast)
{
    Save("first");
    view->UseThisCharacter();
    auto speed = [] { return SelectedCharacterResource::Instance().Boyfriend()->Resource()->gifCharacterData->speed; };
    EXPECT_EQ(speed(), 1);
    view->character->characterData->speed = 2;
    // A save reads the text and not the object, so the new speed has to be written into the text
    // first.
    view->CharacterDataToJson();
    Save("first");
    // The id is the same as before, so a definition kept in memory from the first save would still
    // say 1.
    EXPECT_EQ(speed(), 2);
}

TEST_F(Builder, SavesUnderTheTypedId)
{
    EXPECT_EQ(view->inputFieldId->Text(), "my-singer") << "must begin with the id of the sample";
    Save("first");
    EXPECT_FALSE(view->character->isLoaded) << "the pictures must be loaded again";
    Save("second");
    // Saving an id again moves it to the end of the list and adds no second entry.
    Save("first");
    EXPECT_THAT(CustomCharacters::Ids(), ElementsAre("second", "first"));
    EXPECT_EQ(CharacterGifData::LoadById("second")->id, "second");

    // None of these may be saved: the first would leave the folder, and the others contain a comma
    // or a space. The list must still hold two ids after them and after the broken text.
    for (const char* bad : {"../outside", "a,b", "a b"})
        Save(bad);
    view->inputFieldData->SetText("{ broken");
    Save("third");
    EXPECT_EQ(CustomCharacters::Ids().size(), 2u);
    EXPECT_EQ(view->character->characterData->animations.size(), 6u)
        << "a definition that can't be read must change nothing";

    // Replaces the broken text with the valid definition before the removal.
    view->CharacterDataToJson();
    view->inputFieldId->SetText("second");
    view->OnRemoveButtonClick();
    EXPECT_THAT(CustomCharacters::Ids(), ElementsAre("first"));
    EXPECT_TRUE(CharacterGifData::LoadById("second")) << "the file of a removed singer must be kept";
}

TEST_F(Builder, DeletesNothingButPictures)
{
    const std::string folderOfPlayer = GetFolders().persistent;
    ASSERT_TRUE(WriteFile(folderOfPlayer + "/made.dat", "all that was made"));
    const std::string pose = CharacterGifData::PictureFile("https://example.org/pose.gif");
    ASSERT_TRUE(WriteFile(pose, "GIF89a..."));
    // The first two addresses lead to a name that isn't a picture, one of them through a web
    // address. Removing the singer may delete only the stored file of the third.
    for (const char* url : {"made.dat", "https://example.org/made.dat", "https://example.org/pose.gif"})
        view->character->characterData->animations.push_back({"Idle", url});
    view->CharacterDataToJson();
    view->OnRemoveButtonClick();
    EXPECT_THAT(ListFiles(folderOfPlayer), ElementsAre("made.dat"));
    EXPECT_FALSE(FileExists(pose));
}

TEST_F(Builder, EditsInAForm)
{
    view->LoadListCharacterDataIntoTextField();
    Frames();
    // SetText alone doesn't finish an edit, so `ended` is called by hand, as when a player leaves
    // the field.
    auto type = [](InputField& field, const char* text) {
        field.SetText(text);
        field.ended(text);
    };
    type(Field("Green"), "7");
    type(Field("Y"), "-1.5");
    // Text that isn't a number must leave the scale at 1.
    type(Field("Scale"), "no number");
    // There are two labels with this text. The second belongs to the first animation.
    type(Field("Speed", 1), "2");
    const CharacterGifData& data = *view->character->characterData;
    EXPECT_THAT(data.healthbar_colors, ElementsAre(255, 7, 61));
    EXPECT_THAT(data.footPosition, ElementsAre(0, -1.5f));
    EXPECT_EQ(data.scale, 1);
    EXPECT_EQ(data.animations[0].speed, 2);
    EXPECT_EQ(view->inputFieldData->Text().find("-1.5"), std::string::npos)
        << "the text must not change before CharacterDataToJson is called";
    view->CharacterDataToJson();
    EXPECT_NE(view->inputFieldData->Text().find("-1.5"), std::string::npos);

    view->inputFieldData->SetText(R"({"id": "bare"})");
    view->OnUpdateButtonClick();
    // The form still shows fields of the old definition, but the new one has no colours. The edit
    // must be dropped, because there is no second colour to write to.
    type(Field("Green"), "9"); // a field of the definition before
    EXPECT_TRUE(view->character->characterData->healthbar_colors.empty());
    // The form must also be built from a definition that has almost nothing in it.
    view->LoadListCharacterDataIntoTextField();
}

TEST_F(Builder, GoesThroughRolesAndPoses)
{
    view->UseThisCharacter();
    Save("partner");
    // The second role stores its singer under a key of its own and has none yet, so the id is
    // empty.
    view->OnSwitchCharacterType();
    EXPECT_EQ(view->inputFieldId->Text(), "");
    view->UseThisCharacter(); // does nothing without an id
    EXPECT_EQ(StoredSettings().GetText("GF-InUseCharacter"), "");
    view->inputFieldId->SetText("partner");
    view->UseThisCharacter();
    EXPECT_EQ(StoredSettings().GetText("GF-InUseCharacter"), "partner");
    // There are three roles, so two more steps lead from the second one back to the first, which
    // still has the singer chosen at the beginning.
    view->OnSwitchCharacterType();
    view->OnSwitchCharacterType();
    EXPECT_EQ(view->roleIndex, 0);
    EXPECT_EQ(view->inputFieldId->Text(), "my-singer");
    // The first role is shown now, yet the second role's choice must be cleared as well.
    view->ResetCharacter();
    EXPECT_EQ(StoredSettings().GetText("GF-InUseCharacter"), "");

    Frames(5);
    // To the left of pose 0 comes the last one, number 9. The sample defines six poses, so the
    // others were added when it was loaded.
    view->OnLeftButtonClick();
    EXPECT_EQ(view->statusText->Text(), "9.SingLongStart3") << "must include the poses that were added for long notes";
    EXPECT_EQ(view->character->curAnim, "SingLongStart3");
    view->OnRightButtonClick();
    EXPECT_EQ(view->statusText->Text(), "0.Idle");
    EXPECT_EQ(view->character->curAnim, "Idle");
}
