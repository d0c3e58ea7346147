/*
 * Turns described structs into JSON with ToJson and back with FromJson, both guided by the fields
 * that Describe lists. The first test fixes the exact text and its way back, the second what is
 * accepted from other writers. FromJson has two levels: the outer result tells whether the text
 * could be read, the inner pointer whether it held an object.
 */
#include "engine/object/RecordJson.h"

#include "engine/base/Json.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

struct Player {
    // Describe is not virtual, so this destructor makes the class polymorphic and lets the real
    // type be found through a Player&.
    virtual ~Player() = default;
    void Describe(Describer&);
    std::string name;
    std::optional<std::string> avatarId;
    int cached = 1;
};
struct Entry : Player {
    void Describe(Describer&);
    float score = 2.12f;
    Mood mood = Mood::Sad;
    bool isBest = false;
    std::vector<Line> lines;
    std::vector<uint8_t> bytes;
    Vec2 at;
    std::shared_ptr<Line> last;
    Ref<Probe> probe;
};
DESCRIBE(Player)
{
    FIELDS(name, avatarId)
    RUNTIME(cached)
}
DESCRIBE(Entry)
{
    BASES(Player)
    FIELDS(score, mood, isBest, lines, bytes, at, last, probe)
}

} // namespace

TEST(RecordJson, WritesStoredFieldsBaseFirst)
{
    Entry entry;
    entry.name = "Pip \"x\"";
    entry.lines.resize(1);
    entry.bytes = {1, 255};
    // The unset avatarId is written as an empty string and the empty pointer as null, while the
    // runtime field and the probe reference are left out.
    const char* text = R"({"name":"Pip \"x\"","avatarId":"","score":2.12,"mood":5,"isBest":false,)"
                       R"("lines":[{"who":"","text":"","seconds":2}],"bytes":[1,255],"at":{"x":0,"y":0},"last":null})";
    EXPECT_EQ(ToJson(entry), text);
    EXPECT_EQ(ToJson(static_cast<Player&>(entry)), text) << "the fields of the object's real class must be written";

    auto again = FromJson<Entry>(text);
    ASSERT_TRUE(again && *again);
    EXPECT_EQ(ToJson(**again), text);
}

TEST(RecordJson, TakesWhatOthersSendLeniently)
{
    auto entry = FromJson<Entry>(R"({"unknown":{},"name":true,"score":"1.5","mood":"Angry","isBest":1,"lines":null,
        "bytes":{},"at":{"y":3},"last":{"seconds":7.5},"cached":9})");
    ASSERT_TRUE(entry && *entry);
    EXPECT_EQ((*entry)->name, "true");
    EXPECT_EQ((*entry)->score, 1.5f);
    EXPECT_EQ((*entry)->mood, Mood::Angry);
    EXPECT_TRUE((*entry)->isBest);
    EXPECT_EQ((*entry)->at, (Vec2{0, 3}));
    EXPECT_EQ((*entry)->last->seconds, 7.5f);
    EXPECT_EQ((*entry)->cached, 1);

    // An unknown number or name must still end as one of the declared moods.
    for (const char* unknown : {R"({"mood":60})", R"({"mood":"Merry"})", R"({"mood":-1})"})
        EXPECT_NE(EnumOf<Mood>().Find(int64_t((*FromJson<Entry>(unknown))->mood)), nullptr) << unknown;

    // Blank text is no error but gives a null pointer; a cut-off object or a list is an error.
    auto none = FromJson<Entry>(" \n");
    EXPECT_TRUE(none && !*none);
    EXPECT_FALSE(FromJson<Entry>("{"));
    EXPECT_FALSE(FromJson<Entry>("[]"));
}
