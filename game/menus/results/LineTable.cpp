/*
 * Polls the source label late in the frame and turns its lines into rows. OnLateFrame splits a
 * changed text, Read takes a line apart, and Show fills a row and starts its note and count. Rows
 * are hidden when not needed and reused later. With several columns, Place computes positions,
 * again whenever the table changes its size.
 */
#include "game/menus/results/LineTable.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/text/Markup.h"
#include "engine/text/TagColors.h"
#include "engine/ui/SizeWatch.h"
#include "game/menus/results/NumberRunning.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/layout/ScreenHalves.h"

namespace rvx {

using namespace engine;

DESCRIBE(LineTable) { FIELDS(source, row, notes, countTime, columns, linesEach, linesAlone) }

void LineTable::OnCreated()
{
    source->SetEnabled(false);
    SizeWatch::Of(GetObject()).Add(this, [this] { PlaceAll(); });
}

void LineTable::OnLateFrame()
{
    if (source->Text() == shown)
        return;
    shown = source->Text();
    size_t count = 0;
    for (const std::string& line : Split(shown, "\n"))
        if (!line.empty())
            Show(count++, Read(line));
    // Updated after the loop, because Show compares with the previous count to tell new lines from
    // old ones. If the text grows from 2 lines to 3, rows 0 and 1 are left alone and row 2 is
    // filled.
    lines = count;
    for (size_t i = count; i < rows.size(); ++i)
        rows[i]->SetActive(false);
}

// "<color=#FBEF73>Dishes:  12</color>" gives the colour #FBEF73, the name "Dishes" and the value
// "12".
LineTable::Line LineTable::Read(std::string_view text)
{
    constexpr std::string_view Tag = "<color=", End = "</color>";
    Line line{.color = {1, 0.95f, 0.86f, 1}};
    if (text.starts_with(Tag)) {
        // Without a '>', the last character counts as the end, so that remove_prefix can't go past
        // the text.
        const size_t end = std::min(text.find('>'), text.size() - 1);
        if (const std::optional<Color> named = ParseColor(text.substr(Tag.size(), end - Tag.size())))
            line.color = DrawnColor(*named);
        text.remove_prefix(end + 1);
    }
    text = text.substr(0, text.find(End));
    // Spaces at the end must go first, or rfind would take them for the gap and the value would be
    // empty.
    text = text.substr(0, text.find_last_not_of(' ') + 1);
    const size_t gap = text.rfind("  ");
    line.name = Trim(text.substr(0, gap));
    if (gap != text.npos)
        line.value = Trim(text.substr(gap));
    if (line.name.ends_with(':'))
        line.name = Trim(std::string_view(line.name).substr(0, line.name.size() - 1));
    return line;
}

/// Places a line. No layout group does this, so that lines don't move when others are added.
void LineTable::Place(Object& place, size_t index) const
{
    constexpr float Larger = 1.15f;
    RectShape shape = *row->transform.Shape();
    const Rect room = GetTransform().LocalRect();
    const float height = room.height / float(linesAlone);
    // With rows 40 high and linesAlone 8, a table of 400 gives 50 per line. That is at least 46,
    // so one column is used, with the factor 1.25. A table of 320 gives 40 and falls through to
    // the columns.
    if (height >= Larger * shape.sizeDelta.y) {
        const Rect cell{room.x, room.Top() - float(index + 1) * height, room.width, height};
        return FitInto(cell, place, {1, shape.sizeDelta.y}, height / shape.sizeDelta.y);
    }
    const int column = std::min(int(index) / linesEach, columns - 1), line = int(index) - column * linesEach;
    shape.anchorMin.x = float(column) / float(columns);
    shape.anchorMax.x = float(column + 1) / float(columns);
    shape.anchoredPosition.y = -float(line) * shape.sizeDelta.y;
    place.transform.SetShape(shape);
    place.transform.SetLocalScale({1, 1, 1});
}

void LineTable::PlaceAll() const
{
    if (columns > 1)
        for (size_t i = 0; i < rows.size(); ++i)
            Place(*rows[i], i);
}

constexpr float Softness = 0.5f; ///< factor of the volume, so that the notes don't drown the music

void LineTable::Show(size_t index, const Line& line)
{
    if (index < lines && rows[index]->IsActive())
        return;
    if (index == rows.size())
        rows.push_back(Instantiate(row, &GetObject()));
    Object& place = *rows[index];
    if (columns > 1)
        Place(place, index);
    place.SetActive(true);
    place.FindDeep("Mark")->Get<Graphic>()->SetColor(line.color);
    place.FindDeep("Name")->Get<Label>()->SetText(line.name);
    place.FindDeep("Value")->Get<Label>()->SetText(line.value);
    place.FindDeep("Value")->SetActive(!line.value.empty()); // a line without a value has the whole width for its text
    if (std::optional<int> number = ParseInt(line.value))
        place.FindDeep("Value")->Get<NumberRunning>()->startRun(0, *number, countTime);
    if (!notes.empty())
        AudioManager2::Instance().PlaySFX(notes[std::min(index, notes.size() - 1)],
                                          Softness * AudioManager2::sfxVolume);
}

} // namespace rvx
