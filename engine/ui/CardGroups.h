/// Columns that use the breadth of a wide screen. Where there is room for one card only, both are a VerticalGroup;
/// their cards are stretched (`anchors=top-wide`), so that they take whatever breadth they get.
#pragma once

#include "engine/ui/Layout.h"

#include <vector>

namespace engine {

/// Cards of one height, as many to a row as there is room for. A row that isn't full comes first, with broader cards.
///
///     Content
///         +VerticalGroup  as=CardRows  leastWidth=580  spacing=20  across=[Places]
class CardRows : public VerticalGroup {
public:
    void Describe(Describer&);

    float leastWidth = 500;          ///< of a card
    std::vector<Ref<Object>> across; ///< have a row of their own

    void Arrange(int axis) override;
    float ContentSize(int axis) const override;

private:
    using Row = std::vector<Object*>;
    std::vector<Row> Rows() const;
    float Height(const Row& row) const;
};

/// Cards of any height, in their order from the top down and then from the left to the right. Where there is room for
/// several columns, these are about equally high.
class CardColumns : public VerticalGroup {
public:
    void Describe(Describer&);

    float leastWidth = 500; ///< of a column

    void Arrange(int axis) override;
    float ContentSize(int axis) const override;

private:
    using Column = std::vector<Object*>;
    std::vector<Column> Columns() const;
    float Height(const Column& column) const;
};

} // namespace engine
