/*
 * Checks parsing, looking up, changing and writing JSON trees, and the separate writer that builds
 * JSON text piece by piece. Most tests parse a short text and compare either the values or the
 * text written back. Refused texts are checked by the place and wording of their message.
 */
#include "engine/base/Json.h"

#include "engine/base/JsonWriter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <limits>

using namespace engine;
using testing::HasSubstr;
using testing::StartsWith;

TEST(Json, KeepsOrderAndExactText)
{
    // The key z before a shows that keys are not sorted. The numbers 1.0 and -1e5 must come back
    // as they were spelled, not reformatted.
    const char* text = R"({"z":1.0,"a":[2,"x\ny",true,null,-1e5],"line\nbreak":{"b":{}}})";
    auto json = Json::Parse(text);
    ASSERT_TRUE(json) << json.Message();
    EXPECT_EQ(json->Write(), text);
    EXPECT_EQ((*json)["z"].Write(), "1.0");
    EXPECT_EQ((*json)["a"][0].Write(), "2");
    EXPECT_EQ((*json)["a"][1].Write(), R"("x\ny")");
    EXPECT_EQ(json->KeyAt(2), "line\nbreak");
}

TEST(Json, AbsentValuesChainOn)
{
    auto json = *Json::Parse(R"({"a":null,"b":3,"c":"text"})");
    // Looking inside null, a number, a text or a missing key gives an absent value that is false,
    // so a whole chain needs just one check at its end.
    for (const char* key : {"a", "b", "c", "none"})
        EXPECT_FALSE(json[key]["deeper"][7]["x"]) << key;
    EXPECT_EQ(json["none"][0].AsInt(), 0);
    EXPECT_EQ(json["none"].AsText(), "");
    // Has asks for the key alone, so a null value counts here although it is false as a value.
    EXPECT_TRUE(json.Has("a"));
    EXPECT_FALSE(json["a"]);
    EXPECT_EQ(json["none"].Write(), "null");
}

TEST(Json, ReadsOneKindAsAnother)
{
    struct Case {
        const char* json;
        int whole;
        float real;
        bool flag;
        const char* text;
    };
    // The text "7" gives the number 7 but the flag false, while the number 7.9 gives true. Lists
    // give the defaults, and 1e20 stops at the largest int.
    const Case cases[] = {
        {"7.9", 7, 7.9f, true, "7.9"},     {"-7.9", -7, -7.9f, true, "-7.9"},
        {R"("7")", 7, 7, false, "7"},      {R"(" 1.5 ")", 1, 1.5f, false, " 1.5 "},
        {R"("x")", 0, 0, false, "x"},      {"true", 1, 1, true, "true"},
        {R"("True")", 0, 0, true, "True"}, {"null", 0, 0, false, ""},
        {"[3]", 0, 0, false, ""},          {"1e20", std::numeric_limits<int>::max(), 1e20f, true, "1e20"},
    };
    for (auto& c : cases) {
        auto json = *Json::Parse(c.json);
        EXPECT_EQ(json.AsInt(), c.whole) << c.json;
        EXPECT_EQ(json.AsFloat(), c.real) << c.json;
        EXPECT_EQ(json.AsBool(), c.flag) << c.json;
        EXPECT_EQ(json.AsText(), c.text) << c.json;
    }
    // This is 2 to the power of 53, plus 1. A double cannot hold it, so a detour through one would
    // end in 992.
    EXPECT_EQ(Json::Parse("9007199254740993")->AsInt64(), 9007199254740993);
}

TEST(Json, HalvesOfCharactersCostNoMoreThanThemselves)
{
    // A lone surrogate becomes U+FFFD and its neighbours stay. With two high halves before a low
    // one, just the first is lost and the second still forms U+1F600. In the last case the
    // backslash itself is escaped, so no surrogate is meant.
    const std::pair<const char*, const char*> cases[] = {
        {R"("a\ud83d")", "a\uFFFD"},      {R"("\ude00b")", "\uFFFDb"}, {R"("\ud83d\ud83d\ude00")", "\uFFFD\U0001F600"},
        {R"("\ud83d\u0041")", "\uFFFDA"}, {R"("\\ud83d")", "\\ud83d"},
    };
    for (auto [text, expected] : cases) {
        auto json = Json::Parse(text);
        ASSERT_TRUE(json) << text << json.Message();
        EXPECT_EQ(json->AsText(), expected) << text;
    }
}

TEST(Json, MistakesNameTheirPlace)
{
    // Columns count from 1 and name where the mistake was noticed: for nul that is the brace
    // behind it, at column 10. A text that ends early names its last character.
    const std::pair<const char*, const char*> cases[] = {
        {"{\n  \"a\": 1,\n}", "line 3, column 1: "}, {"", "line 1, column 1: "},      {"[1, 2", "line 1, column 5: "},
        {"{\"a\": nul}", "line 1, column 10: "},     {"[1] x", "line 1, column 5: "}, {"[1e999]", "line 1, column 7: "},
        {"[\"\xFF\"]", "line 1, column 3: "},
    };
    for (auto [text, place] : cases) {
        auto json = Json::Parse(text);
        ASSERT_FALSE(json) << text;
        EXPECT_THAT(json.Message(), StartsWith(place)) << text;
        EXPECT_THAT(json.Message(), testing::Not(HasSubstr("exception")));
    }
}

TEST(Json, OutsideInputIsBounded)
{
    // Without a limit on depth, a parser that calls itself for each bracket would run out of stack
    // here.
    std::string deep(1'000'000, '[');
    EXPECT_THAT(Json::Parse(deep).Message(), HasSubstr("too deep"));
    std::string many = "[0";
    for (int i = 0; i < 100; i++)
        many += ",0";
    // The list holds 101 zeros in 203 bytes, so it breaks either limit of 100.
    EXPECT_THAT(Json::Parse(many + "]", {}, {.values = 100}).Message(), HasSubstr("too many"));
    EXPECT_THAT(Json::Parse(many + "]", {}, {.bytes = 100}).Message(), HasSubstr("at most 100"));
}

TEST(Json, EqualKeys)
{
    const char* text = "{\"a\": 1,\n \"b\": 2, \"a\": 3}";
    // The later value wins but takes the place of the first, so a stays before b.
    EXPECT_EQ(Json::Parse(text)->Write(), R"({"a":3,"b":2})");
    auto refused = Json::Parse(text, Json::Duplicates::Refuse);
    ASSERT_FALSE(refused);
    EXPECT_THAT(refused.Message(), StartsWith("line 2, column 12: the key \"a\""));
}

TEST(Json, BigObjectsAreFoundAndChanged)
{
    // The copy is taken before the changes and must not see them.
    Json json = Json::Object();
    for (int i = 0; i < 500; i++)
        json.Set("key " + std::to_string(i), i);
    Json copy = json;
    json.Remove("key 3");
    json.Set("key 4", "four");
    EXPECT_FALSE(json.Has("key 3"));
    EXPECT_EQ(json["key 4"].AsText(), "four");
    EXPECT_EQ(json["key 499"].AsInt(), 499);
    EXPECT_EQ(copy["key 3"].AsInt(), 3);
    EXPECT_EQ(copy.Size(), 500u);
}

TEST(Json, BuildsTrees)
{
    Json json;
    // Set turns the empty value into an object and gives access to the stored list, so Add changes
    // the tree itself.
    json.Set("notes", Json::List()).Add(2.12f);
    json.Find("notes")->Add(100.0f);
    // JSON has no infinity, so null is written.
    json.Find("notes")->Add(std::numeric_limits<double>::infinity());
    EXPECT_EQ(json.Write(), R"({"notes":[2.12,100,null]})");
    EXPECT_EQ(json.Find("none"), nullptr);
}

TEST(JsonWriter, FormsAndEscapes)
{
    JsonWriter compact;
    compact.BeginObject()
        .Key("a")
        .Fraction(1)
        .Key("b")
        .BeginList()
        .Fraction(1.5f)
        .Fraction(1e20f)
        .Number(7)
        .EndList()
        .EndObject();
    // Fraction marks a whole value as 1.0, while Number writes a bare 7.
    EXPECT_EQ(compact.Result(), R"({"a":1.0,"b":[1.5,1E+20,7]})");

    JsonWriter indented(2);
    indented.BeginObject().Key("a").BeginList().Null().Bool(true).EndList().Key("e").BeginList().EndList().EndObject();
    EXPECT_EQ(indented.Result(), "{\n  \"a\": [\n    null,\n    true\n  ],\n  \"e\": []\n}");

    std::string out;
    // Control characters below 0x20 are escaped, but 0x7F and the slash are not. The stray byte
    // 0xFF is not UTF-8 and becomes U+FFFD.
    AppendJsonText(out, "\b\f\n\r\t\"\\/\x1F\x7Fé\xFF");
    EXPECT_EQ(out, "\"\\b\\f\\n\\r\\t\\\"\\\\/\\u001F\x7Fé\uFFFD\"");
}
