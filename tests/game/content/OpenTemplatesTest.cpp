/*
 * Checks which of the game's templates and objects downloaded content may refer to. Each case puts
 * one line into a template of a foreign bundle, builds it and compares the log with the expected
 * complaint. Refused references are logged and don't stop the template from being made.
 */
#include "engine/scene/Resources.h"
#include "game/stage/MapData.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

class OpenTemplates : public WorldTest {};

TEST_F(OpenTemplates, BundlesDontReachTheOthersNorChangeAny)
{
    // The text breaks off inside the list of open folders because the log is searched for a part,
    // so folders added after maps don't break the test.
    const std::string closed = "isn't open to downloaded content, only those in cast, maps, ";
    const std::string apart = "calls in downloaded content reach only its own objects, not ";
    const struct {
        std::string line, problem;
    } cases[] = {
        {"+LogicTrigger  OnStart=[/play/Play:Object.SetActive(no)]", apart + "\"/play/Play\""},
        {"+LogicTrigger  OnStart=[/maps/street/Sky:Object.SetActive(no)]", apart + "\"/maps/street/Sky\""},
        {"List  from=/menu/looks/List", "the template \"/menu/looks/List\" " + closed},
        {"List  from=/mapsmenu", "the template \"/mapsmenu\" " + closed},
        {"List  from=/maps/../menu/looks/List", "no template \"/maps/../menu/looks/List\""},
        {"+MapData  tapArea=/play/Play", "the template \"/play/Play\" " + closed},
        {"+MapData  tapArea=/play/TapArea", ""},
        {"Street  from=/maps/street", ""},
    };
    for (const auto& [line, problem] : cases) {
        // Must exist before the bundle is made, so that complaints from reading and from building
        // are both caught.
        LogLines log;
        Package bundle = MakePackage({{"song.template", "Song\n    " + line + "\n"}}, Package::Trust::Foreign);
        const Ref<Object> song = bundle.Template("song");
        const std::string lines = log.Take();
        // Without an expected problem the log must be empty; otherwise other lines may stand
        // beside the complaint.
        EXPECT_TRUE(problem.empty() ? lines.empty() : lines.find(problem) != lines.npos) << line << "\n" << lines;
        // The tap area is open to bundles, but the map must get a copy of its own, not the game's
        // template.
        if (const Ref<rvx::MapData> map = song->Get<rvx::MapData>(); map && map->tapArea)
            EXPECT_NE(map->tapArea, Resources::Template("play/TapArea"))
                << "a bundle must not be able to change the template of the game";
    }
}
