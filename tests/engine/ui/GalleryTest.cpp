/*
 * Loads a gallery of interface pages from a template and tries it in two ways. The first test
 * opens an offscreen display in several sizes, walks through the pages, saves pictures and expects
 * no warnings. The second starts the application and lets a drive file operate the same template.
 * The Gallery component switches the pages and is also the source of a list of 10000 rows, whose
 * views get their texts from their index.
 */
#include "engine/app/Drive.h"
#include "engine/base/BuildFolders.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "tests/engine/base/TestLog.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

class GalleryRow : public CellView {
public:
    void Describe(Describer&);
    void RefreshCellView() override
    {
        // Indices count from 0 but the shown places from 1, so the row with dataIndex 0 reads "1".
        place->SetText(std::to_string(dataIndex + 1));
        title->SetText("Moonlight over Wick Street, take " + std::to_string(dataIndex + 1));
    }
    Ref<Label> title, place;
};
DESCRIBE(GalleryRow)
{
    BASES(CellView)
    FIELDS(title, place)
}

class Gallery : public Component, public ListSource {
public:
    void Describe(Describer&);
    void OnStarted() override { list->SetSource(this); }
    // Leaves just the page with this index active. The index must lie within `pages`, because it
    // also picks the page that is searched for the hopping object. Each call that finds one starts
    // a new jump.
    void ShowPage(int index)
    {
        for (size_t i = 0; i < pages.size(); ++i)
            pages[i]->SetActive(int(i) == index);
        if (Ref<Object> star = pages[size_t(index)]->Find("Hopping"))
            Jump(star, {0, 1}, 1, 1, 0.5f).Loops(-1);
    }

    int GetNumberOfCells(List&) override { return 10000; }
    float GetCellViewSize(List&, int) override { return 150; }
    Ref<CellView> GetCellView(List& from, int data, int) override
    {
        Ref<CellView> view = from.Take(row->Get<CellView>());
        // The view may have shown another row before. Its index must be set before the refresh,
        // which builds both texts from it.
        view->dataIndex = data;
        view->RefreshCellView();
        return view;
    }

    std::vector<Ref<Object>> pages;
    Ref<List> list;
    Ref<Object> row;
};
DESCRIBE(Gallery)
{
    FIELDS(pages, list, row)
    CALLABLE(ShowPage)
}

Package& GalleryFiles()
{
    static Package& package = // never destroyed, because the world keeps its templates until the program ends
        *new Package("gallery", FilesBelow(SourceFolder() + "/tests/data/gallery"), Package::Trust::Ours);
    return package;
}

struct Size {
    int width, height;
};

} // namespace

class GalleryTest : public WorldTest, public testing::WithParamInterface<Size> {};

TEST_P(GalleryTest, EveryPageFitsTheScreen)
{
    LogLines complaints(LogLevel::Warning);
    Resources::SetFolder(ContentFolder());
    auto display =
        std::move(*Display::Open({.width = GetParam().width, .height = GetParam().height, .offscreen = true}));
    Ref<Gallery> gallery = Instantiate(GalleryFiles().Template("Gallery"))->Get<Gallery>();
    auto takePicture = [&](const std::string& page) {
        // The name holds the width but not the height, so the screen sizes of the suite need
        // different widths. Otherwise, one would overwrite the pictures of another.
        const std::string name = "gallery-" + std::to_string(GetParam().width) + "-" + page + ".png";
        EXPECT_TRUE(display->ReadScreen().WritePng(std::string(BuildFolder() + "/") + name));
    };
    for (int page = 0; page < 5; ++page) {
        gallery->ShowPage(page);
        Frames(page == 4 ? 45 : 2);
        takePicture(std::to_string(page));
    }
    gallery->ShowPage(0);
    gallery->GetObject().GetInChildren<Dropdown>()->Open();
    gallery->GetObject().GetInChildren<InputField>()->StartTyping();
    gallery->GetObject().GetInChildren<InputField>()->SetText("Pip of Wick Street, the second of that name");
    Frames(2);
    takePicture("open");
    // Covers all that was logged since `complaints` was created, from the loading of the template
    // to the last picture.
    EXPECT_EQ(complaints.Take(), "");
    // An empty scene replaces the gallery while `display` still exists, since that is destroyed at
    // the end of the test.
    World::Get().SwitchScene("Next", [] {});
    Frames();
}

INSTANTIATE_TEST_SUITE_P(Screens, GalleryTest,
                         testing::Values(Size{540, 960}, Size{1080, 1920}, Size{411, 959}, Size{720, 960},
                                         Size{960, 540}),
                         [](const auto& info) {
                             // GoogleTest allows only letters, digits and underscores in such
                             // names, hence "540x960".
                             return std::to_string(info.param.width) + "x" + std::to_string(info.param.height);
                         });

TEST(Gallery, AnswersToFingersAndKeys)
{
    Resources::SetFolder(ContentFolder());
    Drive::AddCommand("gallery", [](const Drive::Words&) -> Outcome {
        // The template is instantiated inside the callback, so the gallery is created as part of
        // the scene switch and not when the command is registered.
        World::Get().SwitchScene("Gallery", [] { Instantiate(GalleryFiles().Template("Gallery")); });
        return Done{};
    });
    auto drive = Drive::Read(SourceFolder() + "/tests/drives/gallery.drive");
    // The result is dereferenced below, so the test must stop here if the drive could not be read.
    ASSERT_TRUE(drive) << drive.Message();
    auto application = Application::Start(drive->Options());
    ASSERT_TRUE(application) << application.Message();
    EXPECT_EQ(drive->Run(**application), 0);
}
