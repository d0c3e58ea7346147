/*
 * Collects the graphics that are shown on all canvases, from back to front, and checks the texts
 * among them. Whatever comes later in this list lies in front, and the checks for covered texts
 * rely on that order. Places are compared in screen pixels, after masks have cut them. A text gets
 * one fault at most: first its fit is checked, then what lies over it, then its translation.
 */
#include "tests/game/ui/ScreenTexts.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/World.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectMask.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/SettingController.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/achievements/AchievementListController.h"
#include "game/play/talk/Dialog.h"
#include "game/ui/layout/FitToScreen.h"
#include "game/ui/layout/ToWindowEdges.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace test {

using namespace engine;

namespace {

/// Texts that are the same in all languages.
const std::set<std::string, std::less<>> Fixed = {"Bluetooth", "S1", "S2", "Debug mode enabled!"};
// A text that starts with one of these counts as translated, whatever follows.
constexpr std::string_view FixedBeginnings[] = {"version ", "v5."};

struct Shown {
    Graphic* graphic;
    Rect place; ///< its place on the screen; for a text, the place of its letters
};

// Two opposite corners are enough while the element isn't turned by an odd angle. A mirrored
// element swaps them, hence the smaller coordinates and the absolute sizes.
Rect OnScreen(const Object& element, const Rect& local)
{
    const Vec2 a = Canvas::ScreenPoint(element, {local.x, local.y});
    const Vec2 b = Canvas::ScreenPoint(element, {local.x + local.width, local.y + local.height});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

/// Returns the area that all letters of a text need, including those that don't fit.
Rect Letters(const TextElement& text)
{
    TextStyle style;
    // The layout needs the same settings as the text element. If one is left out, the letters are
    // measured at other places than those where they are drawn.
    style.font = &FindFont(text.font);
    style.size = text.size;
    style.horizontal = text.horizontal;
    style.vertical = text.vertical;
    style.lineSpacing = text.lineSpacing;
    style.wrap = text.wrap;
    style.bestFit = text.bestFit;
    style.smallestSize = text.smallestSize;
    style.largestSize = text.largestSize;
    TextLayout layout;
    layout.SetText(text.Text());
    layout.SetStyle(style);
    // The bounds start inside out, so that the first letter sets both. Without letters, high stays
    // below low and the result is an empty rectangle.
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const GlyphQuad& quad : layout.Place(text.GetTransform().LocalRect(), 1)) {
        low = {std::min(low.x, quad.place.x), std::min(low.y, quad.place.y)};
        high = {std::max(high.x, quad.place.Right()), std::max(high.y, quad.place.Top())};
    }
    return high.x < low.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

/// Returns the part of the place that scroll views and other masks leave visible.
Rect Unmasked(const Object& element, Rect place)
{
    for (Ref<RectMask> mask = element.GetInParents<RectMask>(); mask;) {
        place = Intersection(place, OnScreen(mask->GetObject(), mask->GetTransform().LocalRect()));
        // Masks can be nested, and each cuts the place further. The search goes on from the
        // parent, because starting at the mask's own object could find the same mask again and
        // never end.
        const Ref<Object> above = mask->GetObject().Parent();
        mask = above ? above->GetInParents<RectMask>() : nullptr;
    }
    return place;
}

// Compares sizes, not positions, so the part must already be an intersection with the whole. One
// pixel may be missing: of a width of 100, 99 is enough and 98 isn't.
bool IsPartOf(const Rect& part, const Rect& whole)
{
    constexpr float Pixel = 1;
    return part.width >= whole.width - Pixel && part.height >= whole.height - Pixel;
}

/// Returns all visible elements, from back to front.
std::vector<Shown> AllShown()
{
    std::vector<Ref<Canvas>> canvases = FindAll<Canvas>();
    // False sorts before true, so overlay canvases come last, in front of the others. Within each
    // group the sorting order decides, then the place in the tree.
    std::ranges::stable_sort(canvases, {}, [](const Ref<Canvas>& canvas) {
        return std::tuple(canvas->IsOverlay(), canvas->sortingOrder, canvas->TreeOrder());
    });
    std::vector<Shown> all;
    for (const Ref<Canvas>& canvas : canvases)
        for (const Ref<Graphic>& graphic : canvas->GetObject().AllInChildren<Graphic>()) {
            // A canvas inside another one is reached from both. Counting a graphic just for its
            // own canvas keeps it from being listed twice, where it would seem to cover itself.
            // Graphics that are more than half transparent are neither checked nor seen as a
            // cover.
            if (Canvas::Of(graphic->GetObject()) != canvas || !graphic->IsRunning() || !graphic->WasShown() ||
                graphic->color.a < 0.5f)
                continue;
            const auto* text = dynamic_cast<TextElement*>(graphic.Get());
            if (text && text->Text().empty())
                continue;
            const Rect local = text ? Letters(*text) : graphic->GetTransform().LocalRect();
            const Rect whole = OnScreen(graphic->GetObject(), local), seen = Unmasked(graphic->GetObject(), whole);
            // A text that a mask cuts is left out, so lines scrolled halfway out of a list aren't
            // faults. A picture stays in the list with the part that is visible.
            if (seen.width > 0 && seen.height > 0 && (!text || IsPartOf(seen, whole)))
                all.push_back({graphic.Get(), seen});
        }
    return all;
}

// Tells whether a single filled picture hides practically the whole place. For a text of 200 x 40
// pixels, the common area must be more than 190 wide and more than 38 high.
bool Covers(const Shown& front, const Rect& place)
{
    const auto* image = dynamic_cast<const Image*>(front.graphic);
    const Rect common = Intersection(front.place, place);
    return image && !image->hollow && common.width > place.width * 0.95f && common.height > place.height * 0.95f;
}

// Cut and overlapping texts

/// Returns whether the text may be outside the screen. During a song, the screen is only the strip with the lanes, but
/// the window shows what is beside it too.
bool IsBesideScreen(const TextElement& text)
{
    const Object& object = text.GetObject();
    const Ref<rvx::FitToScreen> window = object.GetInParents<rvx::FitToScreen>();
    return object.GetInParents<rvx::ToWindowEdges>() || (window && window->isAsWideAsWindow);
}

std::string FitProblem(const TextElement& text, const Shown& shown)
{
    // The box is compared in the element's own units, the screen further down in pixels. With a
    // text size of 40, letters may reach 10 units past each side of the box.
    const Rect box = text.GetTransform().LocalRect(), letters = Letters(text);
    const float slack = text.size * 0.25f; // letters reach a little beyond their line
    if (letters.x < box.x - slack || letters.Right() > box.Right() + slack || letters.y < box.y - slack ||
        letters.Top() > box.Top() + slack)
        return "doesn't fit its box";
    const Vec2 beside = IsBesideScreen(text) ? Camera::ShownBeside() : Vec2();
    // The free area is added on both sides: with 50 pixels beside a screen 400 wide, texts may lie
    // from -50 to 450.
    const Rect screen{-beside.x, -beside.y, Screen::Size().x + 2 * beside.x, Screen::Size().y + 2 * beside.y};
    return IsPartOf(Intersection(shown.place, screen), shown.place) ? "" : "leaves the screen";
}

/// Returns a problem if another text or a picture covers a part of the text.
std::string OverlapProblem(const std::vector<Shown>& all, size_t index)
{
    constexpr float Touching = 3; // pixels
    // Elements behind the text are passed over, so of two overlapping texts the one at the back is
    // reported.
    for (size_t i = index + 1; i < all.size(); ++i) {
        const Rect common = Intersection(all[i].place, all[index].place);
        const auto* image = dynamic_cast<Image*>(all[i].graphic);
        const bool isThing = dynamic_cast<TextElement*>(all[i].graphic) || (image && !image->hollow);
        if (isThing && common.width > Touching && common.height > Touching)
            return "is covered by " + all[i].graphic->GetObject().Path();
    }
    return "";
}

// Translations

/// Returns whether the text fits the pattern, in which a placeholder like {0} stands for any text.
bool Matches(std::string_view text, std::string_view pattern)
{
    // The pieces between placeholders must occur in the text in their order. For "Level {0} of
    // {1}" and "Level 3 of 10", "Level " is found at 0 and the search goes on at 6, where " of "
    // is found at 7. What stands before the first piece or after the last one isn't checked.
    size_t at = 0;
    while (!pattern.empty()) {
        const size_t open = std::min(pattern.find('{'), pattern.size());
        const size_t found = text.find(pattern.substr(0, open), at);
        if (found == text.npos)
            return false;
        at = found + open;
        const size_t close = pattern.find('}', open);
        pattern = close == pattern.npos ? "" : pattern.substr(close + 1);
    }
    return true;
}

// A word is three Latin letters in a row. In the default locale the bytes of Cyrillic or Japanese
// letters don't count, so texts in these scripts, like numbers and "OK", have no word and pass as
// translated.
bool HasWord(std::string_view text)
{
    int letters = 0;
    for (const char c : text) {
        letters = std::isalpha(static_cast<unsigned char>(c)) ? letters + 1 : 0;
        if (letters == 3)
            return true;
    }
    return false;
}

bool IsName(const std::string& text)
{
    const std::vector<std::string>& languages = rvx::GameConfig::LANGUAGES_NAME;
    const std::string_view backupCode = StoredSettings().ViewText(rvx::PlayerSettingStorage::BackupDataIdKey);
    if (std::ranges::count(languages, text) || text == backupCode)
        return true;
    // A song's title must match as a whole, but for a singer any part of the name is enough. Songs
    // are looked up only while there is a level controller.
    return rvx::LevelController::ins &&
           std::ranges::any_of(rvx::SongCatalog::ins->listAllSongs, [&](const rvx::SongRef& song) {
               // Names of singers, in capitals too; of "Bram & Pip", also one alone.
               return text == song->songName || ToLower(song->singer).find(ToLower(text)) != std::string::npos;
           });
}

bool IsTranslated(const std::string& text)
{
    // The table is read once, at the first call, while the language is looked up anew each time,
    // since tests change it.
    static const Json table = *Json::Parse(*ReadTextFile(ContentFolder() + "/text/TextTranslator.json"));
    const std::string& language = rvx::SettingController::CurrentLanguageCode();
    if (!HasWord(text) || Fixed.contains(text) || IsName(text) ||
        std::ranges::any_of(FixedBeginnings, [&](std::string_view start) { return text.starts_with(start); }))
        return true;
    // Numbers at the end are cut off: "DAY 3" becomes "DAY". The full text is compared as well,
    // for translations that end with a number themselves.
    const std::string words = text.substr(0, text.find_last_not_of(" 0123456789") + 1); // "DAY 3"
    return std::ranges::any_of(table, [&](const Json& row) {
        const std::string& translation = row[language].AsText();
        // A translation without a word is not used as a pattern, because "{0}" alone would match
        // any text.
        const bool hasPlaces = translation.find('{') != translation.npos && HasWord(translation);
        return words == translation || text == translation || (hasPlaces && Matches(text, translation));
    });
}

/// Returns whether each part of the text is translated, because some texts are joined from several ones.
bool ArePartsTranslated(const std::string& text)
{
    return std::ranges::all_of(Split(text, "\n"), [](const std::string& line) {
        return std::ranges::all_of(Split(line, " | "), IsTranslated);
    });
}

} // namespace

std::vector<std::string> FaultyTexts()
{
    const std::vector<Shown> all = AllShown();
    std::vector<std::string> faults;
    for (size_t i = 0; i < all.size(); ++i) {
        const auto* text = dynamic_cast<TextElement*>(all[i].graphic);
        // A text that one picture hides almost completely is no fault, as with a menu behind a
        // panel. If less of it is covered, it goes on to the overlap check.
        const bool isHidden = std::any_of(all.begin() + long(i) + 1, all.end(),
                                          [&](const Shown& front) { return Covers(front, all[i].place); });
        // Conversations are skipped. They have a file for each language, and stay visible behind an open panel.
        if (!text || isHidden || text->GetObject().GetInParents<rvx::Dialog>())
            continue;
        // A text that may be shortened skips the checks against both its box and the screen.
        std::string problem = text->shorten ? "" : FitProblem(*text, all[i]);
        if (problem.empty())
            problem = OverlapProblem(all, i);
        // Texts of achievements aren't looked up in the table, but their fit and overlap are still
        // checked.
        const bool bringsItsLanguages(text->GetObject().GetInParents<rvx::AchievementItemController>());
        if (problem.empty() && !bringsItsLanguages && !IsTranslated(text->Text()) && !ArePartsTranslated(text->Text()))
            problem = "isn't translated";
        if (!problem.empty())
            faults.push_back(fmt::format("\"{}\" {} ({})", text->Text(), problem, text->GetObject().Path()));
    }
    return faults;
}

} // namespace test
