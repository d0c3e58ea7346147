/*
 * Arranges cards side by side, in rows of similar count or in columns of similar height.
 * MostBeside tells how many fit, and if it is only one, both groups hand over to VerticalGroup.
 * ContentSize and Arrange make this same test and use the same Rows or Columns, so that the
 * reported height matches the placement. Nothing is kept between calls. Arrange sets widths and
 * horizontal places for axis 0, heights and vertical places for axis 1.
 */
#include "engine/ui/CardGroups.h"

#include "engine/object/Describe.h"
#include "engine/ui/LayoutElements.h"

#include <algorithm>
#include <limits>

namespace engine {

using namespace layout;

DESCRIBE(CardRows)
{
    BASES(VerticalGroup)
    FIELDS(leastWidth, across)
}
DESCRIBE(CardColumns)
{
    BASES(VerticalGroup)
    FIELDS(leastWidth)
}

namespace {

std::vector<Object*> Elements(const Object& group)
{
    std::vector<Object*> elements;
    ForEachElement(group, [&](Object& child) { elements.push_back(&child); });
    return elements;
}

float InnerWidth(const LayoutGroup& group)
{
    return group.GetTransform().Size().x - group.padding.left - group.padding.right;
}

int MostBeside(const LayoutGroup& group, float leastWidth)
{
    // N cards have only N - 1 gaps, so one spacing is added to the width: with `leastWidth` 580
    // and spacing 20, an inner width of 1180 gives 1200 / 600 = 2 cards, and 1179 gives 1. The
    // result is at least 1, so callers can divide by it.
    return std::max(1, int((InnerWidth(group) + group.spacing) / (leastWidth + group.spacing)));
}

/// Places a card in one of `count` columns that share the width of the group.
void SetColumn(const LayoutGroup& group, Object& card, size_t column, size_t count)
{
    // Three columns in an inner width of 1180 with spacing 20 get (1180 - 40) / 3 = 380 each.
    const float width = (InnerWidth(group) - group.spacing * float(count - 1)) / float(count);
    SetSize(card, 0, width);
    SetPlace(card, 0, group.GetTransform().LocalRect().x, group.padding.left + float(column) * (width + group.spacing));
}

/// Sets a card's height, and its distance from the upper edge.
void SetTop(const LayoutGroup& group, Object& card, float top)
{
    const Rect own = group.GetTransform().LocalRect();
    const float height = WantedSize(card, 1);
    SetSize(card, 1, height);
    // The place counts from the lower edge, but `top` from the upper one: in a group 1000 high, a
    // card of 300 at top 20 is placed at 680.
    SetPlace(card, 1, own.y, own.height - top - height);
}

} // namespace

// Rows

std::vector<CardRows::Row> CardRows::Rows() const
{
    const size_t most = size_t(MostBeside(*this, leastWidth));
    std::vector<Row> rows;
    Row run; // the cards between two that have a row of their own
    const auto endRun = [&] {
        // Rounds up, then spreads the cards evenly: 7 cards with room for 3 make 3 rows, which end
        // at 7 / 3 = 2, 14 / 3 = 4 and 21 / 3 = 7, so they hold 2, 2 and 3 cards. An empty run
        // adds no row.
        const size_t count = (run.size() + most - 1) / most;
        for (size_t i = 0, first = 0; i < count; ++i) {
            const size_t next = run.size() * (i + 1) / count;
            rows.emplace_back(run.begin() + long(first), run.begin() + long(next));
            first = next;
        }
        run.clear();
    };
    for (Object* card : Elements(GetObject())) {
        if (std::ranges::none_of(across, [card](const Ref<Object>& one) { return one.Get() == card; })) {
            run.push_back(card);
            continue;
        }
        endRun();
        rows.push_back({card});
    }
    endRun();
    return rows;
}

float CardRows::Height(const Row& row) const
{
    float height = 0;
    for (const Object* card : row)
        height = std::max(height, WantedSize(*card, 1));
    return height;
}

float CardRows::ContentSize(int axis) const
{
    if (axis == 0 || MostBeside(*this, leastWidth) == 1)
        return VerticalGroup::ContentSize(axis);
    const std::vector<Row> rows = Rows();
    // The count is unsigned, so without the maximum, a group without rows would wrap around to a
    // huge number of gaps.
    float height = padding.top + padding.bottom + spacing * float(std::max<size_t>(rows.size(), 1) - 1);
    for (const Row& row : rows)
        height += Height(row);
    return height;
}

void CardRows::Arrange(int axis)
{
    if (MostBeside(*this, leastWidth) == 1)
        return VerticalGroup::Arrange(axis);
    float top = padding.top;
    for (const Row& row : Rows()) {
        for (size_t i = 0; i < row.size(); ++i)
            axis == 0 ? SetColumn(*this, *row[i], i, row.size()) : SetTop(*this, *row[i], top);
        top += axis == 0 ? 0 : Height(row) + spacing;
    }
}

// Columns

float CardColumns::Height(const Column& column) const
{
    float height = spacing * float(std::max<size_t>(column.size(), 1) - 1);
    for (const Object* card : column)
        height += WantedSize(*card, 1);
    return height;
}

std::vector<CardColumns::Column> CardColumns::Columns() const
{
    const std::vector<Object*> cards = Elements(GetObject());
    const size_t most = size_t(MostBeside(*this, leastWidth));
    // Finds the lowest height at which the cards fit into `most` columns. Each try uses the smallest column height that
    // was too large in the one before.
    for (float limit = 0;;) {
        // Heights 300, 200 and 400 with spacing 20 and room for two columns: limit 0 gives three
        // columns and a `next` of 520, the smaller of 520 and 620. At limit 520, the first two
        // cards share a column and 400 gets the other.
        std::vector<Column> columns;
        float next = std::numeric_limits<float>::max();
        for (Object* card : cards) {
            Column longer = columns.empty() ? Column() : columns.back();
            longer.push_back(card);
            if (!columns.empty() && Height(longer) <= limit) {
                columns.back() = std::move(longer);
                continue;
            }
            if (!columns.empty())
                next = std::min(next, Height(longer));
            columns.push_back({card});
        }
        if (columns.size() <= most)
            return columns;
        // `next` was set, because more than one column means that a card didn't fit, and it is
        // above the old limit. So the limit grows until the cards fit, at the latest in a single
        // column.
        limit = next;
    }
}

float CardColumns::ContentSize(int axis) const
{
    if (axis == 0 || MostBeside(*this, leastWidth) == 1)
        return VerticalGroup::ContentSize(axis);
    float height = 0;
    for (const Column& column : Columns())
        height = std::max(height, Height(column));
    return padding.top + padding.bottom + height;
}

void CardColumns::Arrange(int axis)
{
    if (MostBeside(*this, leastWidth) == 1)
        return VerticalGroup::Arrange(axis);
    const std::vector<Column> columns = Columns();
    // There can be fewer columns than there is room for, if there are few cards. They then share
    // the whole width.
    for (size_t i = 0; i < columns.size(); ++i) {
        float top = padding.top;
        for (Object* card : columns[i]) {
            axis == 0 ? SetColumn(*this, *card, i, columns.size()) : SetTop(*this, *card, top);
            top += WantedSize(*card, 1) + spacing;
        }
    }
}

} // namespace engine
