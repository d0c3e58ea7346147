/*
 * Checks the game's small shared helpers: those that compare values, write texts, build cache
 * paths, pick at random and parse enumerations, and those that change objects in a scene. Pure
 * functions run through tables of cases in plain tests. Helpers that need objects use the
 * SceneHelpers fixture, which brings a world to create objects in and to run frames. The current
 * language is shared by the whole program, so the test that changes it puts it back.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/core/AppUtils.h"
#include "game/core/ChildFinder.h"
#include "game/core/CommonUtils.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/RandomListUtil.h"
#include "game/core/TextUtil.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteKeys.h"
#include "game/data/SettingController.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace test;
using namespace rvx;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// Adds nothing to its base. It exists because GoogleTest wants the tests of one suite to share one
// fixture class.
class SceneHelpers : public WorldTest {};

} // namespace

TEST(CommonUtils, Compares)
{
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    struct Case {
        CompareMode mode;
        const char *plain, *colored;
        bool less, equal, more;
    };
    // The last case is a number that none of the three named modes covers. It must act like
    // EQUALS, both in its symbol and in its comparison.
    for (Case c : {Case{CompareMode::LESS_THAN, "<", "<color=#FF0000><</color>", true, false, false},
                   Case{CompareMode::MORE_THAN, ">", "<color=#FF0000>></color>", false, false, true},
                   Case{CompareMode::EQUALS, "=", "<color=#FF0000>=</color>", false, true, false},
                   Case{CompareMode(7), "=", "<color=#FF0000>=</color>", false, true, false}}) {
        EXPECT_EQ(CommonUtils::OperatorSymbol(c.mode), c.plain);
        EXPECT_EQ(CommonUtils::OperatorSymbol(c.mode, "#FF0000"), c.colored);
        // The three calls put the first value below, at and above 5, once as floats and twice as
        // integers, so each mode is asked for each outcome.
        EXPECT_EQ(CommonUtils::Compare(c.mode, -1, 5), c.less);
        EXPECT_EQ(CommonUtils::Compare(c.mode, 5.0f, 5.0f), c.equal);
        EXPECT_EQ(CommonUtils::Compare(c.mode, 6, 5), c.more);
        // NaN is unequal even to itself, so EQUALS must say false too. Equality worked out as
        // "neither less nor more" would fail here.
        EXPECT_FALSE(CommonUtils::Compare(c.mode, nan, nan));
    }
}

TEST(CommonUtils, WritesTexts)
{
    const char* ordinals[] = {"1st", "2nd", "3rd", "4th"};
    for (int i = 0; i < 4; i++)
        EXPECT_EQ(CommonUtils::OrdinalText(i + 1), ordinals[i]);
    EXPECT_EQ(CommonUtils::OrdinalText(21), "21th");
    // Counting starts at 1, so zero is refused with an exception. The cast to void drops the
    // result on purpose.
    EXPECT_THROW((void)CommonUtils::OrdinalText(0), std::invalid_argument);
    // Letters, digits, underscores and dots stay. The colon, the slashes, the question mark and
    // the é are dropped without a replacement.
    EXPECT_EQ(CommonUtils::SanitizeKey("http://a_b.c/é?1"), "httpa_b.c1");
    // The month comes first: 2 January is written 01/02. Day and month differ in this date so that
    // a swap would show.
    EXPECT_EQ(CommonUtils::DateText(*DateTime::From({2030, 1, 2, 13, 4, 5})), "01/02/2030 13:04:05");
    EXPECT_EQ(CommonUtils::DifficultyText(Difficulty::hell), "-hell");
    EXPECT_EQ(CommonUtils::DifficultyText(Difficulty::normal), "");
    // The description is a text of its own and not the name of the enumerator. Enumerators without
    // one, and numbers outside the enumeration, give an empty text.
    EXPECT_EQ(CommonUtils::GetEnumDescription(RemoteFeatureKey::CHARACTER_BUILDER_ENABLE), "CHARBUILDEN");
    EXPECT_EQ(CommonUtils::GetEnumDescription(CompareMode::EQUALS), "");
    EXPECT_EQ(CommonUtils::GetEnumDescription(CompareMode(9)), "");
}

TEST(CommonUtils, FindsThePathOfACachedPicture)
{
    TestFolder folder;
    LogLines log;
    const std::string root = GetFolders().persistent;
    struct Case {
        const char *url, *folder, *path;
    };
    // In the first case the host becomes lower case, the query and the fragment go, and
    // "a%20(1).png" loses its percent sign, brackets and dot to become "a201png". The double slash
    // arises because the path of the address keeps its own leading slash. Addresses without a host
    // are refused, and so are ".." in the folder or as the host.
    for (Case c :
         {Case{"https://Cdn.Host.com/img/a%20(1).png?v=2#x", "banners", "/banners/cdn.host.com//img/a201png"},
          Case{"https://h/a.png", "banners/7/icon", "/banners/7/icon/h//apng"}, Case{"", "banners", nullptr},
          Case{"img/a.png", "banners", nullptr}, Case{"https://h/a.png", "../../outside", nullptr},
          Case{"https://h/a.png", "banners/../../settings", nullptr}, Case{"https://../a.png", "banners", nullptr}}) {
        std::string path = CommonUtils::UrlToCachePath(c.url, c.folder);
        EXPECT_EQ(path, c.path ? root + c.path : "") << c.url;
        bool isLogged = !log.Take().empty();
        // An empty address is refused silently, while the other refusals must leave a line in the
        // log.
        EXPECT_EQ(isLogged, !c.path && *c.url) << c.url;
        if (c.path)
            EXPECT_TRUE(WriteFile(path, "picture"));
    }
    // The refused cases write no file here, so such a folder could only have been made by
    // UrlToCachePath itself.
    EXPECT_FALSE(FolderExists(folder / "outside"));
}

TEST(TextUtil, FoldsVietnameseLettersOnly)
{
    // A letter may carry two marks, as in ườ or Ự, and still becomes one plain letter of the same
    // case.
    EXPECT_EQ(TextUtil::RemoveDiacritics("Đường PHỐ Ự đêm, ỹ 7!"), "Duong PHO U dem, y 7!");
    // These letters aren't Vietnamese and stay. The last byte is not valid UTF-8 and must pass
    // through unchanged.
    EXPECT_EQ(TextUtil::RemoveDiacritics("façade ñ ü 東 \xff"), "façade ñ ü 東 \xff");
}

TEST(TextUtil, TellsMailAddresses)
{
    // One line break at the end is accepted, as the last address shows; two are refused below.
    for (const char* right : {"a@b.c", "PIP.lamp+1@Mail.Wick-Street.org", "x@1.2\n"})
        EXPECT_TRUE(TextUtil::IsValidEmail(right)) << right;
    // Among the broken rules are a missing side, a domain without a dot, nothing between two dots,
    // a hyphen at the edge of a domain part, blanks and a second @.
    for (const char* wrong : {"", "a", "a@b", "@b.c", "a@", "a..b@c.d", ".a@c.d", "a@b..c", "a@-b.c", "a@b-.c",
                              "a b@c.d", "a@b.c ", "a@b@c.d", "a@b.c\n\n", "é@b.c"})
        EXPECT_FALSE(TextUtil::IsValidEmail(wrong)) << wrong;
}

TEST(TextUtil, WritesTimesNumbersAndNames)
{
    struct Case {
        int seconds;
        const char *clock, *units;
    };
    // The cases sit on both sides of a minute, an hour and a day. With units, parts that are zero
    // are left out except the seconds: 3600 gives "1h 0sec", and 90061 = 86400 + 3600 + 60 + 1
    // gives "1d 1h 1m 1sec".
    for (Case c : {Case{0, "00", "0sec"}, Case{59, "59", "59sec"}, Case{60, "01:00", "1m 0sec"},
                   Case{600, "10:00", "10m 0sec"}, Case{3599, "59:59", "59m 59sec"}, Case{3600, "1:00", "1h 0sec"},
                   Case{3725, "1:02:05", "1h 2m 5sec"}, Case{86399, "23:59:59", "23h 59m 59sec"},
                   Case{86400, "1:00", "1d 0sec"}, Case{90061, "1:1:01:01", "1d 1h 1m 1sec"}}) {
        EXPECT_EQ(TextUtil::FormatSeconds(c.seconds), c.clock);
        EXPECT_EQ(TextUtil::FormatSecondsWithUnits(c.seconds), c.units);
    }
    // Scores are rounded to whole numbers before they are grouped: 1234567.6 goes up to 1,234,568
    // and 999.4 down to 999.
    for (auto [number, text] : {std::pair{1234567.6, "1,234,568"}, {0.0, "0"}, {999.4, "999"}, {-4500.0, "-4,500"}}) {
        EXPECT_EQ(TextUtil::FormatScore(number), text);
    }
    // The é takes two bytes in UTF-8, so changing only the first byte would break it.
    for (auto [text, name] : {std::pair{"robot", "Robot"}, {"élan", "Élan"}, {"", ""}})
        EXPECT_EQ(TextUtil::UppercaseFirstLetter(text), name);
    const int before = SettingController::CurrentLanguage;
    for (auto [code, text] : {std::pair{"de", "-1.234,5%"}, {"fr", "-1\u00A0234,5%"}, {"ja", "-1,234.5%"}}) {
        // CurrentLanguage is a position in LANGUAGES_CODE. A code that isn't in the list would
        // give the size of the list, which is one past the last valid position.
        SettingController::CurrentLanguage =
            int(std::ranges::find(GameConfig::LANGUAGES_CODE, code) - GameConfig::LANGUAGES_CODE.begin());
        // The input is written the English way. German swaps comma and dot, French groups with a
        // no-break space, and Japanese keeps the text.
        EXPECT_EQ(TextUtil::InLanguage("-1,234.5%"), text);
    }
    SettingController::CurrentLanguage = before;
}

TEST(RandomListUtil, TakesDifferentElements)
{
    const std::vector<int> numbers{1, 2, 3, 4};
    // Equal seeds give equal sequences. The second generator must be a separate one, because the
    // first has moved on after its pick.
    Random random(7), same(7);
    std::vector<int> two = RandomListUtil::TakeRandom(numbers, 2, random);
    EXPECT_EQ(two.size(), 2u);
    EXPECT_NE(two[0], two[1]);
    EXPECT_EQ(two, RandomListUtil::TakeRandom(numbers, 2, same));
    // Asking for more than there is gives each element once, in no promised order. Only a negative
    // count is an error.
    EXPECT_THAT(RandomListUtil::TakeRandom(numbers, 20), UnorderedElementsAre(1, 2, 3, 4));
    EXPECT_THROW((void)RandomListUtil::TakeRandom(numbers, -1), std::out_of_range);
}

TEST(AppUtils, ReadsEnumerations)
{
    struct Case {
        const char* text;
        int expected;
    };
    // Names are read without regard to case or outer blanks, and several names are combined:
    // normal is 1 and hard is 2, which makes 3. Numbers are taken even if no name has them.
    // Unknown names and an empty part after a comma lead to the fallback, 1.
    for (Case c : {Case{"hard", 2}, Case{" HARD ", 2}, Case{"2", 2}, Case{"-7", -7}, Case{"normal, hard", 3},
                   Case{"", 1}, Case{"harder", 1}, Case{"hard,", 1}})
        EXPECT_EQ(int(AppUtils::ParseEnum(c.text, Difficulty::normal)), c.expected) << c.text;
}

TEST_F(SceneHelpers, CopyFieldsAndShareWhatTheyReferTo)
{
    Ref<Probe> from = CreateObject("from")->Add<Probe>(), to = CreateObject("to")->Add<Probe>();
    from->number = 5;
    from->friendly = to;
    from->secret = 6;
    AppUtils::CopyPublicFields(*from, *to);
    EXPECT_EQ(to->number, 5);
    // The reference itself is copied and not the object behind it, so the target now refers to
    // itself.
    EXPECT_EQ(to->friendly, to);
    // The field can be reached from C++ here, yet it doesn't count as public for the copy.
    EXPECT_EQ(to->secret, 0);
    EXPECT_EQ(to->Name(), "to");
}

TEST_F(SceneHelpers, CopyTheFieldsOfTheRealClass)
{
    Ref<Button> from = CreateObject("from")->Add<Button>(), to = CreateObject("to")->Add<Button>();
    from->click.calls.resize(2);
    // Both buttons are passed as Control, so the fields must be looked up by the class that the
    // object really has.
    AppUtils::CopyPublicFields<Control>(*from, *to);
    EXPECT_EQ(to->click.calls.size(), 2u);
}

TEST_F(SceneHelpers, FitPicturesByTheirHeight)
{
    struct Case {
        Vec2 sprite, expected;
    };
    // The width stays 200 and the height follows the sprite: 200 * 100 / 400 = 50 and 200 * 400 /
    // 100 = 800. A sprite of width 0 has no usable ratio, so the height stays 70.
    for (Case c : {Case{{400, 100}, {200, 50}}, Case{{100, 400}, {200, 800}}, Case{{0, 100}, {200, 70}}}) {
        Ref<Image> image = CreateObject("image")->Add<Image>();
        image->GetTransform().SetSize({200, 70});
        ImageLayoutUtil::FitHeightToSprite(image);
        EXPECT_EQ(image->GetTransform().Size(), Vec2(200, 70)) << "without a sprite the size must not change";
        image->sprite = std::make_shared<Sprite>(Sprite{"", c.sprite});
        ImageLayoutUtil::FitHeightToSprite(image);
        EXPECT_EQ(image->GetTransform().Size(), c.expected);
    }
}

TEST_F(SceneHelpers, SetLayersButThoseLeftOut)
{
    struct Case {
        const char* topTag;
        bool withList;
        /// The first letters of the layers of the top object, the excluded child, its child and the tagged child.
        const char* layers;
    };
    // An excluded object keeps its layer, but its child is still changed. The tag of a child
    // counts only if a list is passed, while the tag on the top object stops the whole call even
    // without one.
    for (Case c : {Case{"", false, "MMMM"}, Case{"", true, "MDMD"}, Case{"LayerSkip", false, "DDDD"}}) {
        Ref<Object> top = CreateObject("top"), out = CreateObject("out", top), below = CreateObject("below", out),
                    tagged = CreateObject("tagged", top);
        top->tag = c.topTag;
        tagged->tag = "LayerSkip";
        // An inactive object must be reached as well.
        below->SetActive(false);
        ChildFinder::Objects excluded{out};
        ChildFinder::SetLayerRecursively(top, "Map", c.withList ? &excluded : nullptr);
        std::string layers;
        for (auto& object : {top, out, below, tagged})
            layers += object->layer[0];
        EXPECT_EQ(layers, c.layers);
    }
    // An empty reference gives an empty result instead of a new component.
    EXPECT_FALSE(ChildFinder::GetOrAddComponent<Probe>({}));
}

TEST_F(SceneHelpers, DestroyAllChildrenOrThoseOfAKind)
{
    Ref<Object> list = CreateObject("list");
    for (const char* name : {"a", "b", "c"})
        CreateObject(name, list);
    CommonUtils::DestroyChildren(list);
    Frames();
    EXPECT_EQ(list->ChildCount(), 0u);

    Ref<Object> kept = CreateObject("kept", list), hidden = CreateObject("hidden", list),
                row = CreateObject("row", kept);
    hidden->Add<Probe>();
    hidden->SetActive(false);
    row->Add<Probe>();
    // The search goes below the direct children, so row is found inside kept. An inactive object
    // is passed over although it has the component.
    CommonUtils::DestroyChildren<Probe>(list);
    EXPECT_TRUE(kept && hidden);
    EXPECT_FALSE(row);
    CommonUtils::RemoveComponent<Probe>(hidden);
    EXPECT_TRUE(hidden->Components().empty());
}

TEST_F(SceneHelpers, SilenceAButton)
{
    Ref<Object> object = CreateObject("button"), panel = CreateObject("panel");
    Ref<Button> button = object->Add<Button>();
    int clicks = 0;
    button->click.Add([&] { clicks++; });
    // A button holds listeners added by code and calls stored as data. Had this stored call
    // survived, the click would have switched the panel off.
    button->click.calls.push_back({panel, ClassOf<Object>().FindMethod("SetActive", ArgumentKind::Bool), false});
    CommonUtils::ClearClickListeners(button);
    button->Click();
    EXPECT_EQ(clicks, 0);
    EXPECT_TRUE(panel->IsActive());
}
