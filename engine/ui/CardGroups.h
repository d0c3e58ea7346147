/// Groups of cards that use the width of a wide window. If there is room for only one card in each row, they behave
/// like a VerticalGroup. Stretch the cards (`anchors=top-wide`), so that they take the width that they get.
#pragma once

#include "engine/ui/Layout.h"

#include <vector>

namespace engine {

/// Places cards of the same height in rows, as many side by side as there is room for. If the rows can't be filled
/// evenly, the first ones have fewer and wider cards.
///
///     Content
///         +VerticalGroup  as=CardRows  leastWidth=580  spacing=20  across=[Places]
class CardRows : public VerticalGroup {
public:
    void Describe(Describer&);

    float leastWidth = 500;          ///< smallest width of a card
    std::vector<Ref<Object>> across; ///< cards that get a row of their own

    void Arrange(int axis) override;
    float ContentSize(int axis) const override;

private:
    using Row = std::vector<Object*>;
    std::vector<Row> Rows() const;
    float Height(const Row& row) const;
};

/// Places cards of any height in columns, in their order from the top down and then from left to right. If there is
/// room for several columns, they get about the same height.
class CardColumns : public VerticalGroup {
public:
    void Describe(Describer&);

    float leastWidth = 500; ///< smallest width of a column

    void Arrange(int axis) override;
    float ContentSize(int axis) const override;

private:
    using Column = std::vector<Object*>;
    std::vector<Column> Columns() const;
    float Height(const Column& column) const;
};

} // namespace engine
