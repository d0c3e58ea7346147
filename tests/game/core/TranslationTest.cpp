/*
 * Checks translation from two sides. The Translation tests swap in a small table and look at
 * lookups, fallbacks, labels and the separate wording for touch. The Translations tests read the
 * real table and hold it against source code, scenes, songs and data, so that a text without a row
 * or with lost placeholders is found before a player sees it. The translator keeps its table once
 * it exists, so it must be destroyed whenever the folder of the table changes.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/scene/Resources.h"
#include "engine/scene/TreeBuilder.h"
#include "engine/text/Font.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/chart/events/EventImport.h"
#include "game/chart/events/LuaEventScriptConverter.h"
#include "game/core/language/ShowTranslated.h"
#include "game/core/language/TextTranslator.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/progress/achievements/AchievementCollection.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <regex>
#include <set>

using namespace engine;
using namespace test;
using namespace rvx;
namespace fs = std::filesystem;

namespace {

// Positions in GameConfig::LANGUAGES_CODE, used both as the current language and as an index into
// lists of translations. They must follow the order of that list.
constexpr int German = 0, English = 1, Japanese = 5;

/// Replaces the game's table of translations with a small one.
class Translation : public WorldTest {
protected:
    void SetUp() override
    {
        // The rows cover the odd cases: an English text that differs from its key, an empty and a
        // null translation, a language left out, and an empty row.
        ASSERT_TRUE(WriteFile(folder / "text/TextTranslator.json", R"({
            "Yes": {"en": "Yes!", "de": "Ja", "ja": ""},
            "No": {"en": "No", "de": "Nein", "ja": null},
            "Click it": {"en": "Click it", "de": "Klick drauf"},
            "fingers:Click it": {"en": "Tap it", "de": "Tipp drauf"},
            "": {}
        })"));
        Resources::SetFolder(folder.path);
        Forget();
    }
    // Puts back what the tests change for the whole program. The body runs before the folder
    // member is destroyed, so resources no longer point there when it goes.
    ~Translation()
    {
        Forget();
        Resources::SetFolder(GetFolders().data);
        GameConfig::SETTING_LANGUAGE_ENABLE = 1;
        SetFontLanguage("en");
        UseFingers(false);
    }
    // Destroys the translators, so the next use creates a new one that reads the table again.
    static void Forget()
    {
        for (auto& translator : FindAll<TextTranslator>())
            DestroyNow(&translator->GetObject());
    }
    static void Use(int language) { SettingController::CurrentLanguage = language; }
    // Plays a complete touch, so no finger stays down. The wording follows the kind of pointer
    // that was used last.
    static void UseFingers(bool fingers)
    {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            Input::Get().InjectTouch(fingers ? 1 : Input::Mouse, phase, {}, 0);
    }

    TestFolder folder;
};

using Table = std::map<std::string, Json>;

Table RealTable()
{
    Result<std::string> file = ReadFile(ContentFolder() + "/text/TextTranslator.json");
    // A key that occurs twice makes reading fail instead of one row silently replacing the other.
    // A missing file is read as empty text, which is no valid JSON and fails the check below.
    Result<Json> json = Json::Parse(file ? *file : "", Json::Duplicates::Refuse);
    EXPECT_TRUE(json) << json.Message();
    Table table;
    for (size_t i = 0; json && i < json->Size(); i++)
        table[json->KeyAt(i)] = (*json)[i];
    return table;
}

/// Returns the letters of the text that no font file contains.
std::string MissingLetters(const std::string& text)
{
    // NextCharacter moves the index on, which is why the loop has no step of its own. Line breaks
    // need no glyph and are left out.
    std::string missing;
    for (size_t i = 0; i < text.size();)
        if (char32_t letter = NextCharacter(text, i);
            letter != '\n' && FindFont("Arial").Find(letter).face == FontGlyph::MissingFace)
            AppendCharacter(missing, letter);
    return missing;
}

/// Returns the placeholders and colour tags of the text. Their order doesn't matter.
std::multiset<std::string> MarksOf(const std::string& text)
{
    // Finds {…}, opening and closing colour tags and ~word~. "{0} <color=red>x</color> ~songName~"
    // has four marks. The pattern is static because building it for each text would be slow.
    static const std::regex mark(R"(\{[^}]*\}|</?color[^>]*>|~\w+~)");
    // A multiset keeps repeated marks, so a translation that drops one of two equal placeholders
    // is noticed.
    std::multiset<std::string> marks;
    for (std::sregex_iterator i(text.begin(), text.end(), mark), end; i != end; ++i)
        marks.insert(i->str());
    return marks;
}

} // namespace

TEST_F(Translation, FallsBackToTheEnglishContent)
{
    TextTranslator& texts = TextTranslator::Instance();
    struct Case {
        int language;
        const char *yes, *no;
    };
    // The Japanese entries are empty or null, so the text that was asked for comes back: "Yes" and
    // not "Yes!" from the English column.
    for (Case c : {Case{English, "Yes!", "No"}, Case{German, "Ja", "Nein"}, Case{Japanese, "Yes", "No"}}) {
        Use(c.language);
        EXPECT_EQ(Translated("Yes"), c.yes);
        EXPECT_EQ(texts.GetCurrentLanguageText("text_3013", "No"), c.no);
        // Keys are compared with their case, and a text without a row is returned unchanged.
        EXPECT_EQ(Translated("yes"), "yes");
    }
    Use(German);
    // For Translated only 0 switches translation off, and -1 counts as on. The lookup by id with
    // an English text stays English for both values, while the lookup with only a key and a
    // language ignores the setting.
    for (int on : {0, -1}) {
        GameConfig::SETTING_LANGUAGE_ENABLE = on;
        EXPECT_EQ(Translated("Yes"), on ? "Ja" : "Yes");
        EXPECT_EQ(texts.GetText("No", "No", "de"), "No");
        EXPECT_EQ(texts.GetText("No", "de"), "Nein");
    }
}

TEST_F(Translation, ChecksTheEnglishTextWhenAskedById)
{
    TextTranslator& texts = TextTranslator::Instance();
    EXPECT_EQ(texts.GetText("No", "No", "de"), "Nein");
    // The row exists but has no Japanese text, so the English one is used.
    EXPECT_EQ(texts.GetText("No", "No", "ja"), "No");
    EXPECT_EQ(texts.GetText("Yes", "Yes", "de"), "Yes")
        << "the text must stay English if the table has another English text for the same id";
    // Without a row for the id the result is empty. The shorter form also gives empty text for an
    // unknown language or a null entry, so its callers have to provide the fallback.
    EXPECT_EQ(texts.GetText("Perhaps", "Perhaps", "de"), "");
    EXPECT_EQ(texts.GetText("Yes", "fr"), "");
    EXPECT_EQ(texts.GetText("No", "ja"), "");
}

TEST_F(Translation, ADamagedTableLeavesTextsEnglish)
{
    LogLines log;
    Forget();
    // The JSON ends after the colon and can't be parsed. The translator has to carry on without a
    // table and log the reason.
    ASSERT_TRUE(WriteFile(folder / "text/TextTranslator.json", "{\"Yes\": "));
    Resources::SetFolder(folder.path);
    Use(German);
    EXPECT_EQ(Translated("Yes"), "Yes");
    EXPECT_NE(log.Take().find("translations can't be read"), std::string::npos);
}

TEST_F(Translation, LabelsFollowTheLanguageAndComeBack)
{
    Ref<Object> object = CreateObject("title");
    // The object is inactive while it is put together, so the translator doesn't wake before the
    // label has its text.
    object->SetActive(false);
    Ref<Label> label = object->Add<Label>();
    label->SetText("No");
    label->font = "Title";
    label->shadow = {2, -2};
    Ref<TextTranslatorUI> translated = object->Add<TextTranslatorUI>();
    Use(German);
    translated->OnUpdateTextLanguage();
    EXPECT_EQ(label->Text(), "No") << "a label must not change before its object was active for the first time";
    object->SetActive(true);
    EXPECT_EQ(label->Text(), "Nein") << "the label must be translated in the first frame that shows it";
    Frames();
    EXPECT_EQ(label->Text(), "Nein");
    EXPECT_EQ(label->font, "Title") << "the font must not depend on the language";
    // The shadow is half of what was set, and only once, although another frame has run since the
    // label woke.
    EXPECT_EQ(label->shadow, Vec2(1, -1));
    Use(English);
    translated->OnUpdateTextLanguage();
    // The way back works only if the first text is kept as the key, because "Nein" has no row.
    EXPECT_EQ(label->Text(), "No");
}

TEST_F(Translation, LabelsThatCodeFillsWaitForTheirKey)
{
    Ref<Object> object = CreateObject("quality");
    Ref<Label> label = object->Add<Label>();
    label->SetText("High");
    Ref<InScriptTextTranslatorUI> translated = object->Add<InScriptTextTranslatorUI>();
    Use(German);
    Frames();
    translated->OnUpdateTextLanguage();
    // This kind doesn't take the label's own text as its key. Until SetOriginText gives it one,
    // updates leave the label alone.
    EXPECT_EQ(label->Text(), "High");
    translated->SetOriginText("Yes");
    translated->OnUpdateTextLanguage();
    EXPECT_EQ(label->Text(), "Ja");
}

TEST_F(Translation, SaysToFingersWhatFingersDo)
{
    Use(German);
    Ref<Object> ofScene = CreateObject("hint"), ofCode = CreateObject("notice"), filled = CreateObject("figures");
    ofScene->SetActive(false);
    ofScene->Add<Label>()->SetText("Click it");
    ofScene->Add<TextTranslatorUI>();
    ShowTranslated(ofCode->Add<Label>(), "Click it");
    filled->Add<Label>()->SetText("Yes");
    filled->Add<TextTranslatorUI>();
    // Code has replaced the translated text, so waking the object again must not bring the
    // translation back.
    filled->Get<Label>()->SetText("7 of 9");
    // Goes to fingers and back again, to show that neither wording sticks.
    for (bool fingers : {false, true, false}) {
        UseFingers(fingers);
        for (const Ref<Object>& object : {ofScene, ofCode, filled}) {
            // Labels choose their wording when their object wakes, so each one is switched off and
            // on after the change of pointer.
            object->SetActive(false);
            object->SetActive(true);
        }
        const char* expected = fingers ? "Tipp drauf" : "Klick drauf";
        EXPECT_EQ(Translated("Click it"), expected);
        // There is no variant for fingers in this row, so the normal one is used for both kinds of
        // pointer.
        EXPECT_EQ(Translated("No"), "Nein");
        EXPECT_EQ(ofScene->Get<Label>()->Text(), expected);
        EXPECT_EQ(ofCode->Get<Label>()->Text(), expected);
        EXPECT_EQ(filled->Get<Label>()->Text(), "7 of 9");
    }
}

TEST(Translations, AreCompleteInAllLanguages)
{
    for (auto& [key, entry] : RealTable()) {
        // Equal sizes, together with the check for empty texts below, rule out both missing and
        // surplus languages.
        EXPECT_EQ(entry.Size(), GameConfig::LANGUAGES_CODE.size()) << key;
        for (const std::string& language : GameConfig::LANGUAGES_CODE) {
            const std::string& text = entry[language].AsText();
            EXPECT_FALSE(text.empty()) << language << " is missing for \"" << key << '"';
            // The key is the English text itself, so it tells which placeholders and colour tags
            // each translation needs.
            EXPECT_EQ(MarksOf(text), MarksOf(key)) << language << ": " << text;
            EXPECT_EQ(MissingLetters(text), "") << language << ": " << text;
        }
    }
}

/// Texts say "click" and "press". Only their variants for touch screens, whose keys begin with "fingers:", say "tap".
/// Some languages use the same word for playing a tune, so their patterns also look at the words beside it.
TEST(Translations, SayTapToNobodyButFingers)
{
    static const std::map<std::string, std::regex> ofFingers = {
        {"en", std::regex(R"(\b([Tt]ap(s|ping)?|TAP|[Ss]wip\w+|[Ff]ingers?|[Tt]humbs?)\b)")},
        {"de", std::regex(R"(\b([Tt]ipp|TIPP|[Ww]isch|Finger|Daumen))")},
        {"es", std::regex(R"(\bToca (a|el|en|donde)\b|TOCA|\btoques?\b|[Dd]esliza|\bdedo)")},
        {"fr", std::regex(R"(\b(Tape|TAPE|[Tt]ouche (pour|au|l'écran)|[Gg]lisse|doigt|pouce)\b)")},
        {"it", std::regex(R"(\b(Tocca|TOCCA|tocc[oh]|[Ss]corri|dito|dita))")},
        {"ja", std::regex("タップ|タッチ|スワイプ")},
        {"ko", std::regex("탭|터치|스와이프")},
        {"pt", std::regex(R"(\bToque (em|n[ao])\b|TOQUE|\btoques?\b|[Dd]eslize|\bdedo)")},
        {"ru", std::regex("Косн|косн|Касан|касан|Смахн|СТУЧИ|Стучи")},
        {"vi", std::regex("Chạm|chạm|CHẠM|Vuốt|vuốt")},
        {"zh-CN", std::regex("觸|向下滑|手指")}};
    const Table table = RealTable();
    for (auto& [key, entry] : table) {
        // The prefix has 8 characters, so substr(8) is the key of the normal row.
        if (key.starts_with("fingers:")) {
            EXPECT_TRUE(table.contains(key.substr(8)))
                << "is never shown, because the table has no row without \"fingers:\": " << key;
            continue;
        }
        // The key is checked too, because players see it whenever a translation is missing.
        EXPECT_FALSE(std::regex_search(key, ofFingers.at("en"))) << "tells players with a mouse to tap: " << key;
        for (auto& [language, words] : ofFingers)
            EXPECT_FALSE(std::regex_search(entry[language].AsText(), words))
                << "tells players with a mouse to tap: " << language << ": " << entry[language].AsText();
    }
    for (auto& file : fs::recursive_directory_iterator(ContentFolder() + "/maps/talk")) {
        if (file.path().extension() != ".txt")
            continue;
        const std::string name = file.path().stem();
        // The language follows the first hyphen, and a name without one is English. Searching from
        // the front keeps "zh-CN" whole: "x-zh-CN" gives "zh-CN". A name with any other hyphen
        // would make the lookup below throw.
        const size_t end = name.find('-');
        const std::regex& words = ofFingers.at(end == std::string::npos ? "en" : name.substr(end + 1));
        std::istringstream lines(*ReadFile(file.path()));
        // Lines for touch screens carry the same prefix as in the table and may use these words.
        for (std::string line; std::getline(lines, line);)
            EXPECT_FALSE(!line.starts_with("fingers:") && std::regex_search(line, words))
                << "tells players with a mouse to tap: " << file.path() << ": " << line;
    }
}

TEST(Translations, HaveARowForEachTextInCode)
{
    Table table = RealTable();
    // The first alternative takes the only argument and the second takes the content after the id.
    // Both allow escaped quotes. Calls with a variable instead of a literal aren't matched, so
    // their texts go unchecked here.
    const std::regex call(R"re((?:Translated|GetCurrentLanguageTextByContentDefault)\(\s*"((?:[^"\\]|\\.)*)"\s*\))re"
                          R"re(|GetCurrentLanguageText\(\s*"[^"]*",\s*"((?:[^"\\]|\\.)*)"\s*\))re");
    const std::regex seam("\"\\s*\n\\s*\""); // joins long texts, which are written as several literals
    for (auto& file : fs::recursive_directory_iterator(SourceFolder() + "/game")) {
        if (file.path().extension() != ".cpp")
            continue;
        std::string source = std::regex_replace(*ReadFile(file.path()), seam, "");
        for (std::sregex_iterator i(source.begin(), source.end(), call), end; i != end; ++i) {
            // Only one of the two groups has matched. Escapes are resolved because the table holds
            // the real characters and not their spelling in C++.
            std::string text = Unescape((*i)[1].matched ? i->str(1) : i->str(2));
            EXPECT_TRUE(table.contains(text))
                << file.path().filename() << ": TextTranslator.json has no row for \"" << text << '"';
        }
    }
}

/// Calls `check` for each root object of each scene and template, with the path of its file.
template<class Check> static void ForEachScreen(Check check)
{
    Package& content = Package::BuiltIn();
    for (const std::string& path : content.Files().List()) {
        if (!path.ends_with(".scene") && !path.ends_with(".template"))
            continue;
        Package::Parsed file = content.ParseFile(path);
        TreeBuilder tree(content, file.node, file.problems);
        tree.Run();
        for (const Ref<Object>& root : tree.Roots())
            check(path, *root);
    }
}

TEST(Translations, HaveARowForEachTranslatedLabel)
{
    Table table = RealTable();
    ForEachScreen([&](const std::string& path, Object& root) {
        for (const Ref<TextTranslatorUI>& translated : root.AllInChildren<TextTranslatorUI>(true)) {
            // OriginText is read right after this call, which is made by hand because the tree is
            // only built here and no frames run.
            translated->OnCreated();
            const std::string& text = translated->OriginText();
            // Labels without a text have nothing to translate and pass.
            EXPECT_TRUE(text.empty() || table.contains(text))
                << path << ": TextTranslator.json has no row for \"" << text << '"';
        }
    });
}

TEST(Translations, ReachTheWordsOnButtons)
{
    Table table = RealTable();
    // These words have rows in the table but may stay untranslated on buttons, so they are taken
    // out of this copy of it.
    for (const char* ofTesters : {"Shooting", "Rate us", "Stage"})
        table.erase(ofTesters);
    ForEachScreen([&](const std::string& path, Object& root) {
        for (const Ref<Button>& button : root.AllInChildren<Button>(true))
            for (const Ref<Label>& label : button->GetObject().AllInChildren<Label>(true))
                EXPECT_TRUE(!table.contains(label->Text()) || label->GetObject().Get<TextTranslatorUI>() ||
                            label->GetObject().Get<InScriptTextTranslatorUI>())
                    << path << ": \"" << label->Text() << "\" has a translation, but its label has no TextTranslatorUI";
    });
}

/// The words in event files are English and are translated with the table. Stages bring their words in all languages.
TEST(Translations, HaveARowForTheWordsOfEventFiles)
{
    const Table table = RealTable();
    // Counts what was checked, so the test can't pass just because no song or lyric was found.
    size_t words = 0;
    for (const fs::directory_entry& song : fs::directory_iterator(ContentFolder() + "/songs")) {
        const std::string path = "songs/" + song.path().filename().string();
        std::vector<NoteEventData> events;
        // The file system needs the extension, but the resource path goes without it. A song may
        // have both files, and then their events are joined.
        if (fs::exists(song.path() / "events.json"))
            events = EventsOfFile(*Resources::Load<TextAsset>(path + "/events"));
        if (fs::exists(song.path() / "script.txt"))
            std::ranges::move(LuaEventScriptConverter({}).Convert(Resources::Load<TextAsset>(path + "/script")->text),
                              std::back_inserter(events));
        for (const NoteEventData& event : events)
            if (event.eventName == "Lyric") {
                words++;
                // Blanks around the words don't belong to the key and are cut off before the
                // lookup.
                EXPECT_TRUE(table.contains(Trim(event.eventData2)))
                    << path << ": TextTranslator.json has no row for " << event.eventData2;
            }
    }
    EXPECT_GT(words, 0u);
}

/// Calls `check` for each record in a node, or in all .asset files, with the path of its file.
template<class Check> static void ForEachRecord(const Node& node, const std::string& path, Check check)
{
    // Visits the node itself, then its fields and children at any depth. The function object is
    // copied on each step down, so a check that counts must refer to a variable outside it.
    check(path, node);
    for (const std::vector<Node>* parts : {&node.fields, &node.children})
        for (const Node& part : *parts)
            ForEachRecord(part, path, check);
}
template<class Check> static void ForEachRecord(Check check)
{
    // Starts the walk at the top node of each .asset file.
    const Package& content = Package::BuiltIn();
    for (const std::string& path : content.Files().List())
        if (path.ends_with(".asset"))
            ForEachRecord(content.ParseFile(path).node, path, check);
}

/// Names need a row in the table, except for those of songs and web games, which are the same in all languages.
/// Sentences may bring their translations with them instead, in the order of the languages.
TEST(Translations, ReachTheTextsOfData)
{
    const Table table = RealTable();
    size_t texts = 0;
    ForEachRecord([&](const std::string& path, const Node& record) {
        for (const std::string member : {"title", "Name", "singer", "weekName", "modName", "eventName",
                                         "eventDescription", "text", "content", "description"}) {
            // Translations stand in a second field with an s added to the name, so "title" goes
            // with "titles".
            const Node *english = record.Field(member), *all = record.Field(member + "s");
            // The placeholder stands for the name of a song, which is not translated.
            if (!english || english->text == "~songName~" || path == "WebGameCatalog.asset")
                continue;
            texts++;
            EXPECT_TRUE(all || table.contains(english->text))
                << path << ": TextTranslator.json has no row for \"" << english->text << '"';
            if (!all)
                continue;
            // Stops this call of the check if the number is wrong, since the next line reads at a
            // fixed position. The walk goes on with the other records.
            ASSERT_EQ(all->fields.size(), GameConfig::LANGUAGES_CODE.size()) << path;
            // The list must follow the order of the languages, and the English entry must repeat
            // the single text, so that the two can't drift apart.
            EXPECT_EQ(all->fields[English].text, english->text) << path;
            for (const Node& text : all->fields) {
                EXPECT_EQ(MarksOf(text.text), MarksOf(english->text)) << path << ": " << text.text;
                EXPECT_EQ(MissingLetters(text.text), "") << path << ": " << text.text;
            }
        }
    });
    // A low count would mean that the walk or the field names no longer fit the data, and the
    // checks above would pass without seeing anything.
    EXPECT_GT(texts, 200u);
}

TEST(Achievements, HaveAnIdOfTheirOwnATitleAndAnIcon)
{
    auto collection = Resources::Load<AchievementCollection>("achievements/AchievementCollection");
    ASSERT_TRUE(collection);
    std::set<std::string> ids;
    for (const AchievementRef& achievement : collection->allAchievements) {
        // insert reports false in its second part if the id is already in the set, so the later of
        // two equal ids fails here.
        EXPECT_TRUE(ids.insert(achievement->id).second) << achievement->id << " is the id of two achievements";
        EXPECT_FALSE(achievement->title.empty() || !achievement->icon) << achievement->id;
    }
}
