/*
 * Reads one title and one sentence for each language, looks up a glyph for every letter in both
 * fonts, and draws the same texts into a picture for the eye. The language is a setting of the
 * fonts that all later lookups share, so it is set before each sample and put back to English at
 * the end. Only missing glyphs or a failed save make the test fail; how the lines look is left to
 * whoever opens the picture.
 */
#include "engine/base/BuildFolders.h"
#include "tests/engine/text/TextPicture.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Sample {
    const char* language;
    const char* title;
    const char* text;
};

const Sample samples[] = {
    {"en", "Perfect! 128", "Pick a song, tap in time and keep the <color=#FFCC33>combo</color> alive."},
    {"vi", "Tuyệt vời! 128", "Chọn một bài hát, gõ đúng nhịp và giữ <color=#FFCC33>chuỗi</color> thật dài nhé."},
    {"ru", "Отлично! 128", "Выбери песню, жми в такт и не прерывай <color=#FFCC33>серию</color>."},
    {"ja", "パーフェクト！", "曲を選んで、リズムに合わせてタップ。<color=#FFCC33>コンボ</color>をつなげよう！"},
    {"ko", "완벽해요! 128", "노래를 고르고 박자에 맞춰 눌러 <color=#FFCC33>콤보</color>를 이어 가세요."},
    {"zh", "完美！128", "选择一首歌，跟着节拍点击，让<color=#FFCC33>连击</color>不断延续。"},
    {"pt", "Perfeição! 128", "Escolha uma canção, toque no ritmo e mantenha a <color=#FFCC33>sequência</color>."},
    {"es", "¡Magnífico! 128", "Elige una canción, toca a tiempo y no rompas la <color=#FFCC33>racha</color>. ¿Listo?"},
    {"fr", "Génial ! 128", "Choisis une chanson, tape en rythme et garde ta <color=#FFCC33>série</color> : ça y est !"},
    {"de", "Großartig! 128",
     "Wähle ein Lied, tippe im Takt und halte die <color=#FFCC33>Serie</color> so lang es geht."},
    {"it", "Perché no? 128", "Scegli una canzone, tocca a tempo e mantieni la <color=#FFCC33>serie</color>. È così!"},
};

} // namespace

/// Checks that the fonts have a glyph for each letter of the samples. Also draws the samples into languages.png in the
/// build folder.
TEST(Languages, AllHaveTheirLetters)
{
    // Eleven rows of 112 units need 1232. The last row starts at 1240 - 10 * 112 = 120, so its
    // boxes end 15 units above the lower edge.
    TextPicture picture(1500, 1250, {0.13f, 0.11f, 0.22f, 1});
    float top = 1240;
    TextLayout layout;
    for (const Sample& sample : samples) {
        SetFontLanguage(sample.language);
        for (const char* font : {"Text", "Title"}) {
            std::vector<MarkedLetter> letters;
            std::vector<MarkupColor> colors;
            // Takes the tags out, so that only letters which are really drawn are looked up. The
            // three signs at the end are checked for each language as well.
            ReadMarkup(std::string(sample.title) + sample.text + "…★♪", letters, colors);
            for (const MarkedLetter& letter : letters)
                EXPECT_NE(FindFont(font).Find(letter.code).face, FontGlyph::MissingFace)
                    << sample.language << " U+" << std::hex << uint32_t(letter.code);
        }

        // Draws a faint box behind the text, which shows where a line leaves its room. The one
        // layout is used again for each text, so text and style are both set before Place().
        auto add = [&](const char* text, const TextStyle& style, Rect box) {
            picture.AddRect(box, {1, 1, 1, 0.05f});
            layout.SetText(text);
            layout.SetStyle(style);
            picture.Add(layout.Place(box, 1));
        };
        TextStyle title{.font = &FindFont("Title"), .size = 52, .color = {1, 1, 1, 1}};
        title.outline = 4;
        title.outlineColor = {0.85f, 0.2f, 0.45f, 1};
        title.shadow = {0, -5};
        title.shadowSoftness = 4;
        add(sample.title, title, {10, top - 105, 440, 95});
        // The four columns cover 10 to 450, 460 to 880, 890 to 1140 and 1150 to 1490 of the 1500
        // units, with the same sentence in three of them.
        add(sample.text, {.size = 26, .horizontal = HorizontalAlign::Left}, {460, top - 105, 420, 95});
        add(sample.text, {.size = 16, .horizontal = HorizontalAlign::Right}, {890, top - 105, 250, 95});
        add(sample.text, {.bestFit = true}, {1150, top - 105, 340, 95});
        top -= 112;
    }
    SetFontLanguage("en");
    EXPECT_TRUE(picture.Save(BuildFolder() + "/languages.png"));
}
