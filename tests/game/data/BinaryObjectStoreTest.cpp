/*
 * Tests a store that keeps described objects in binary files, one file per name. Records go
 * through Save and Load and are compared field by field, including references that are shared or
 * circular. Further tests fix the exact bytes, the file names and the refusal of names or types
 * that can't be stored. The last one cuts the file at each length and changes each byte, since
 * loading has to cope with whatever it finds.
 */
#include "game/data/BinaryObjectStore.h"

#include "engine/base/Files.h"
#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace rvx;

namespace {

enum class Move { Click = 1, Mute, Finish };
DESCRIBE_ENUM(Move, Click, Mute, Finish)

struct Step {
    void Describe(Describer&);
    Move move = Move::Click;
    float time = 0;
    int slot = 0;
    bool isOn = false;
    int64_t stamp = 0;
    std::string name;
    std::optional<std::string> note;
    std::shared_ptr<Step> next;
    std::vector<int> lanes;
    int cached = 0;
};
DESCRIBE(Step)
{
    // What is listed as RUNTIME isn't saved: Full sets cached to 9, and it is 0 after loading.
    FIELDS(move, time, slot, isOn, stamp, name, note, next, lanes)
    RUNTIME(cached)
}

/// A record that must not be loaded from a file with Steps, although it has a field of the same name.
struct Other {
    void Describe(Describer&);
    int slot = 0;
};
DESCRIBE(Other) { FIELDS(slot) }

struct HoldsAnObject {
    void Describe(Describer&);
    Ref<Object> object;
};
DESCRIBE(HoldsAnObject) { FIELDS(object) }

class ObjectStore : public testing::Test {
protected:
    static Step Full()
    {
        // Nearly all values differ from the defaults, so a field that gets lost shows up. The
        // stamp needs more than 32 bits, and the note is an empty text, which must stay different
        // from no note.
        Step step{Move::Finish, 1.25f, -7, true, int64_t(-5) << 40, "Pip \xC3\xA9", "", nullptr, {3, -1, 2}, 9};
        step.next = std::make_shared<Step>(Step{Move::Mute, 2});
        // The circle keeps its own reference count above zero, so a test that calls Full has to
        // reset next->next before it ends.
        step.next->next = step.next; // refers to itself
        return step;
    }

    TestFolder folder;
    BinaryObjectStore& store = BinaryObjectStore::Instance();
    const std::string file = GetFolders().persistent + "/steps.dat";
};

} // namespace

TEST_F(ObjectStore, GivesBackWhatItKeeps)
{
    const Step one = Full();
    // Both copies of one point to the same next record, and the default Step between them has no
    // note.
    std::vector<Step> steps{one, {}, one};
    ASSERT_TRUE(store.Save(steps, "steps"));
    std::optional<std::vector<Step>> read = store.Load<std::vector<Step>>("steps");
    ASSERT_TRUE(read);
    ASSERT_EQ(read->size(), 3u);
    const Step& first = (*read)[0];
    EXPECT_EQ(first.move, Move::Finish);
    EXPECT_EQ(first.time, 1.25f);
    EXPECT_EQ(first.slot, -7);
    EXPECT_TRUE(first.isOn);
    EXPECT_EQ(first.stamp, one.stamp);
    EXPECT_EQ(first.name, one.name);
    EXPECT_EQ(first.note, "");
    EXPECT_EQ(first.lanes, one.lanes);
    EXPECT_EQ(first.cached, 0);
    EXPECT_EQ((*read)[1].note, std::nullopt);
    ASSERT_TRUE(first.next);
    EXPECT_EQ(first.next->move, Move::Mute);
    EXPECT_EQ(first.next, (*read)[2].next) << "a record that two others refer to must be loaded once";
    EXPECT_EQ(first.next, first.next->next);
    // The saved and the loaded records have separate circles. The loop copies the Steps, but a
    // copy shares its next record with the original, so the reset reaches both.
    for (const Step& step : {one, first})
        step.next->next = nullptr; // breaks the circle of references, or the memory is never freed

    // A shorter list replaces the longer one in the same file.
    ASSERT_TRUE(store.Save(std::vector<Step>(1), "steps"));
    EXPECT_EQ(store.Load<std::vector<Step>>("steps")->size(), 1u);
    EXPECT_EQ(ListFiles(GetFolders().persistent).size(), 1u) << "no partly written file may be left behind";
}

TEST_F(ObjectStore, WritesTheFormatThatOthersRead)
{
    using namespace std::string_view_literals;
    // 258 is 256 + 2, so its two low bytes differ and a changed byte order would be noticed.
    ASSERT_TRUE(store.Save(Other{258}, "steps"));
    // The sv suffix keeps the length of the literal. As a plain C string it would end at its first
    // byte, which is zero.
    EXPECT_EQ(*ReadFile(file), "\0\x02\0\0\0\xff\xff\xff\xff\x01\0\0\0\0\0\0\0" // header
                               "\x0c\x01\0\0\0\x03RVX"                          // library
                               "\x05\x02\0\0\0\x05Other\x01\0\0\0\x04slot\0\x08\x01\0\0\0"
                               "\x02\x01\0\0\x0b"sv);
}

TEST_F(ObjectStore, AddressesFilesByTheirNames)
{
    // The ending is added even to a name that already has it, and no name at all differs from an
    // empty one.
    const std::pair<BinaryObjectStore::Name, const char*> cases[] = {
        {std::nullopt, "gamedata.dat"}, {"", ".dat"}, {"a", "a.dat"}, {"a.dat", "a.dat.dat"}};
    for (const auto& [name, expected] : cases) {
        EXPECT_FALSE(store.Load<Other>(name));
        EXPECT_TRUE(store.Delete(name)) << "deleting a missing file must succeed";
        ASSERT_TRUE(store.Save(Other{1}, name));
        EXPECT_TRUE(FileExists(GetFolders().persistent + "/" + expected)) << expected;
        EXPECT_TRUE(store.Delete(name));
        EXPECT_FALSE(store.Load<Other>(name));
    }
    // A name that leads out of the folder is refused for saving and for deleting.
    EXPECT_FALSE(store.Save(Other{}, "../outside"));
    EXPECT_FALSE(store.Delete("../outside"));
    EXPECT_FALSE(store.Save(HoldsAnObject{}, "a"));
}

TEST_F(ObjectStore, TakesNothingThatIsDamagedOrOfAnotherType)
{
    const Step step = Full();
    // The circle isn't needed here. The two list entries still share one record.
    step.next->next = nullptr;
    ASSERT_TRUE(store.Save(std::vector<Step>{step, step}, "steps"));
    // The file holds a list, so asking for a single Step must fail although the element type is
    // right.
    EXPECT_FALSE(store.Load<Step>("steps"));
    EXPECT_FALSE(store.Load<std::vector<Other>>("steps"));
    EXPECT_FALSE(store.Load<std::vector<std::string>>("steps"));
    const std::string whole = *ReadFile(file);
    // Makes sure that the loops below have a file of some length to work on.
    EXPECT_GT(whole.size(), 100u);

    auto load = [&](const std::string& bytes) {
        EXPECT_TRUE(WriteFile(file, bytes));
        return store.Load<std::vector<Step>>("steps").has_value();
    };
    // Bytes after the end of the data are ignored, but one missing byte makes the file invalid.
    EXPECT_TRUE(load(whole + "the tail of something longer"));
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(load(whole.substr(0, length)))
            << "a file that was cut off after " << length << " bytes was accepted";
    for (size_t place = 0; place < whole.size(); ++place)
        for (char bits : {'\x01', '\x80', '\xff'}) {
            // Starts from the whole file again, so exactly one byte differs: in its lowest bit,
            // its highest bit or all eight.
            std::string damaged = whole;
            damaged[place] = char(damaged[place] ^ bits);
            load(damaged); // Must not crash. Some changes only alter a number, so the file may still load.
        }
}
