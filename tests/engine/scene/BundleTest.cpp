// Checks what bundles may contain, what stays after a bundle was closed, and which bundles are refused.
#include "engine/graphics/Atlas.h"
#include "engine/scene/Bundles.h"
#include "engine/scene/Preload.h"
#include "engine/scene/Resources.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

#include <atomic>
#include <thread>
#include <zip.h>

using namespace engine;
using namespace test;

namespace {

using Files = std::vector<std::pair<std::string, std::string>>;

// Gives each test a folder for its archives and collects the log. Pack makes bundles as the
// program itself does, whereas Zip can make ones that Pack would never write.
class BundleTest : public WorldTest {
protected:
    /// Writes a valid bundle of these files and returns its path.
    std::string Pack(const Files& files)
    {
        // The files stay in the source folder, so a second Pack in the same test would also
        // contain the files of the first.
        for (const auto& [name, text] : files)
            EXPECT_TRUE(WriteFile(folder / "source/" + name, text));
        Outcome written = WriteArchive(folder / "source", "my-song", folder / "my.bundle");
        EXPECT_TRUE(written) << written.Message();
        return folder / "my.bundle";
    }
    /// Writes an archive of exactly these files, without adding a manifest. Returns its path.
    std::string Zip(const Files& files) const
    {
        const std::string path = folder / "raw.zip";
        zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        // The 0 leaves the text in the caller's hands, and libzip reads it only in zip_close. The
        // files must therefore live until then.
        for (const auto& [name, text] : files)
            zip_file_add(zip, name.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), 0);
        EXPECT_EQ(zip_close(zip), 0);
        return path;
    }

    TestFolder folder;
    LogLines log;
};

// The list is inserted as it is, so callers pass JSON with the quotation marks included.
std::string Manifest(const std::string& files, const std::string& name = "x")
{
    return R"({"format": 1, "name": ")" + name + R"(", "files": [)" + files + "]}";
}

const Files Song{{"maps/my-song.template", "Stage\n    +Guest\n    Lamp\n"}, {"texts/hello.txt", "hi"}};

} // namespace

TEST_F(BundleTest, OpensAndIsSharedAndCloses)
{
    const std::string file = Pack(Song);
    auto opening = Bundles::OpenAsync(file);
    EXPECT_FALSE(opening->IsDone());
    EXPECT_TRUE(opening->Get().expired());
    // Opening goes on in the background, and the request is completed as frames run.
    while (!opening->IsDone())
        Frames();
    // A BundleRef doesn't keep its bundle alive. It has to be locked for each use and expires when
    // the bundle is closed.
    BundleRef bundle = opening->Get();
    ASSERT_FALSE(bundle.expired()) << opening->Problem();
    EXPECT_EQ(bundle.lock()->Name(), "my-song");
    EXPECT_TRUE(bundle.lock()->IsForeign());
    EXPECT_EQ(Bundles::Names(*bundle.lock()), (std::vector<std::string>{"maps/my-song.template", "texts/hello.txt"}));
    EXPECT_EQ(Bundles::OpenAsync(file)->Get().lock(), bundle.lock())
        << "a bundle that is already open must be returned at once";
    EXPECT_EQ(Bundles::Open(file)->lock(), bundle.lock());
    EXPECT_EQ(bundle.lock()->Load<TextAsset>("texts/hello")->text, "hi");

    Ref<Object> stage = bundle.lock()->Template("my-song"); // the last part of its path is enough
    ASSERT_TRUE(stage);
    Ref<Object> copy = Instantiate(stage);
    // The bundle is open, so this request could be answered at once. It is closed before anyone
    // asks, and the request must then end empty and not hand out a closed bundle.
    auto late = Bundles::OpenAsync(file);
    Bundles::Close(bundle, Bundles::Loaded::Lives);
    EXPECT_TRUE(bundle.expired());
    EXPECT_TRUE(late->IsDone() && late->Get().expired()) << "a request must end if its bundle was closed meanwhile";
    EXPECT_TRUE(stage && copy);
    EXPECT_TRUE(Instantiate(stage)->Find("Lamp"));
    // With Lives the template outlasts its bundle, and the test has to destroy it itself.
    DestroyNow(stage);

    bundle = *Bundles::Open(file);
    stage = bundle.lock()->Template("maps/my-song");
    // With Dies the template goes with the bundle, but copies made from it stay.
    Bundles::Close(bundle, Bundles::Loaded::Dies);
    EXPECT_FALSE(stage);
    EXPECT_TRUE(copy);
    EXPECT_EQ(log.Take(), "");
}

TEST_F(BundleTest, ItsPicturesWinOverOurs)
{
    const std::string name = "ui/app-icon";
    ASSERT_TRUE(Atlas::Shared().Find(name));
    const std::vector<std::byte> png = Bitmap(3, 2).EncodePng();
    // The picture has 3 x 2 pixels, but its description says 30 x 20. The size below therefore
    // shows that the description in the bundle was read.
    const std::string file = Pack({{name + ".png", {reinterpret_cast<const char*>(png.data()), png.size()}},
                                   {name + ".sprite.json", R"({"size": [30, 20], "kept": [0, 0, 30, 20]})"}});
    BundleRef bundle = *Bundles::Open(file);
    EXPECT_EQ(bundle.lock()->Load<Sprite>(name)->size, (Vec2{30, 20}));
    // A name the bundle doesn't have is looked up among the program's own pictures.
    EXPECT_EQ(bundle.lock()->Load<Sprite>("ui/panel/base"), Atlas::Shared().Find("ui/panel/base"));
    // Loading without the bundle still gives the program's own picture, even while the bundle is
    // open.
    EXPECT_EQ(Resources::Load<Sprite>(name), Atlas::Shared().Find(name));
    Bundles::Close(bundle, Bundles::Loaded::Dies);
}

TEST_F(BundleTest, WhatIsNotSoundIsRefusedAsAWhole)
{
    const std::string entry = "a.txt", listed = R"("a.txt")";
    // Gives a path of eleven parts, which is refused for its depth, as each part is harmless.
    std::string deep = "a";
    for (int i = 0; i < 10; ++i)
        deep += "/a";
    // Each entry pairs an archive with the beginning of the expected message. The last one holds a
    // file of 128 MiB and one byte.
    struct {
        Files files;
        const char* problem;
    } cases[] = {
        {{{entry, "x"}}, "\"bundle.json\" is missing"},
        {{{"bundle.json", "{"}}, ""},
        {{{"bundle.json", R"({"format": 2, "name": "x"})"}}, "the manifest has no valid name, or an unknown format"},
        {{{"bundle.json", Manifest("", "../x")}}, "the manifest has no valid name, or an unknown format"},
        {{{"bundle.json", Manifest(listed)}}, "\"a.txt\" is missing"},
        {{{"bundle.json", Manifest(listed + "," + listed)}, {entry, "x"}},
         "a file is listed twice, or the files are too large together"},
        {{{"bundle.json", Manifest(R"("../a.txt")")}, {"../a.txt", "x"}}, "a file has a path that isn't allowed"},
        {{{"bundle.json", Manifest(R"("/etc/a")")}, {"/etc/a", "x"}}, "a file has a path that isn't allowed"},
        {{{"bundle.json", Manifest('"' + deep + '"')}, {deep, "x"}}, "a file has a path that isn't allowed"},
        {{{"bundle.json", Manifest(listed)}, {entry, std::string((128 << 20) + 1, 'x')}}, "\"a.txt\" is too large"},
    };
    for (const auto& [files, problem] : cases) {
        Result<BundleRef> bundle = Bundles::Open(Zip(files));
        ASSERT_FALSE(bundle) << problem;
        EXPECT_TRUE(bundle.Message().starts_with(problem)) << bundle.Message();
    }
    EXPECT_FALSE(Bundles::Open(folder / "missing"));

    const std::string good = *ReadFile(Pack({{"noise.ogg", "0123456789"}}));
    std::string flipped = good;
    // The text can be found only because this file is stored uncompressed. The archive keeps its
    // structure, but the content no longer fits its checksum.
    flipped[good.find("0123456789")] = 'x';
    // Half an archive, one with a changed byte, and a web page in place of a bundle. Each must end
    // the request with a problem and no bundle.
    for (const std::string& bytes : {good.substr(0, good.size() / 2), flipped, std::string("<!DOCTYPE html>")}) {
        ASSERT_TRUE(WriteFile(folder / "bad.bundle", bytes));
        auto opening = Bundles::OpenAsync(folder / "bad.bundle");
        while (!opening->IsDone())
            Frames();
        EXPECT_TRUE(opening->Get().expired());
        EXPECT_NE(opening->Problem(), "");
    }
}

TEST_F(BundleTest, ClosingWaitsForItsOwnWorkOnly)
{
    // Atomic, because the worker threads read it while the test writes it.
    std::atomic<bool> isReleased = false;
    std::vector<Job<Done>> others;
    for (int i = 0; i < 8; ++i) // more jobs than there are worker threads
        others.push_back(RunInBackground([&]() -> Outcome {
            while (!isReleased)
                std::this_thread::yield();
            return Done{};
        }));
    BundleRef bundle = *Bundles::Open(Pack(Song));
    // All workers are busy with the jobs above, so this request can't be finished by them before
    // the bundle is closed.
    auto request = bundle.lock()->LoadAsync<Object>("maps/my-song");
    Bundles::Close(bundle, Bundles::Loaded::Dies);
    EXPECT_TRUE(request->IsDone()) << "closing a bundle must end its requests";
    EXPECT_FALSE(request->Get());
    // Shows that Close didn't wait for the other jobs, which are still held up.
    EXPECT_FALSE(others[0].Done());
    // Must come before FinishAllWork, which would otherwise wait forever. The jobs refer to this
    // local variable, so they have to end before the test returns.
    isReleased = true;
    FinishAllWork();
}
