// Loads the templates, assets and scenes of the program, and the examples in the docs. None of them may log a problem.
#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/TreeBuilder.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

class Content : public WorldTest {
protected:
    ~Content() override { Resources::SetFolder(GetFolders().data); }

    /// Creates the objects of a scene, but runs none of their hooks.
    static void BuildScene(const std::string& file)
    {
        auto [node, problems] = Package::BuiltIn().ParseFile(file);
        TreeBuilder(Package::BuiltIn(), node, problems).Run();
        problems.Log();
    }

    /// Loads everything in the folder and returns how many files there were.
    int LoadAll(const std::string& folder)
    {
        Resources::SetFolder(folder);
        int count = 0;
        for (const std::string& file : Package::BuiltIn().Files().List()) {
            std::string path = file.substr(0, file.rfind('.'));
            if (file.ends_with(".template"))
                EXPECT_TRUE(Resources::Template(path)) << file;
            else if (file.ends_with(".asset"))
                EXPECT_TRUE(Resources::Load<Asset>(path)) << file;
            else if (file.ends_with(".scene"))
                BuildScene(file);
            else
                continue;
            ++count;
        }
        return count;
    }

    LogLines log;
};

} // namespace

TEST_F(Content, LoadsWithoutAWord)
{
    LoadAll(ContentFolder());
    EXPECT_EQ(log.Take(), "");
}

TEST_F(Content, TheExamplesInTheDocsWork)
{
    TestFolder folder;
    Result<std::string> page = ReadFile(SourceFolder() + "/docs/scenes.md");
    ASSERT_TRUE(page);
    const std::string begin = "```\n# content/";
    for (size_t at = page->find(begin); at != std::string::npos; at = page->find(begin, at + 1)) {
        size_t name = at + begin.size(), text = page->find('\n', name);
        std::string path = page->substr(name, text - name);
        ASSERT_TRUE(WriteFile(folder / path, page->substr(text, page->find("```", text) - text)));
    }
    EXPECT_EQ(LoadAll(folder.path), 2);
    EXPECT_EQ(log.Take(), "");

    LoadScene("Result");
    Frames();
    Ref<Object> next = FindObject("Next");
    EXPECT_EQ(next->transform.Size(), (Vec2{420, 130}));
}
