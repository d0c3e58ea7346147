/// Shows a text that grows line by line as a table. In a line, the part after two or more spaces is the value at the
/// right edge. The line's colour becomes the colour of its mark. Each new line plays the next note of a scale, and its
/// number counts up.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Label.h"

#include <string_view>
#include <vector>

namespace rvx {

class LineTable : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> source; ///< holds the text and isn't drawn itself
    engine::Ref<engine::Object> row;   ///< template with the children Mark, Name and Value
    std::vector<engine::AudioClipRef> notes;
    float countTime = 0.3f; ///< seconds
    int columns = 1;        ///< each filled from the top
    int linesEach = 5;      ///< lines in each column, if there are several
    /// If the table is high enough to show this number of larger lines in one column, it does that instead.
    int linesAlone = 8;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    struct Line {
        std::string name, value;
        engine::Color color;
    };
    static Line Read(std::string_view text);
    void Show(size_t index, const Line& line);
    void Place(engine::Object& place, size_t index) const;
    void PlaceAll() const;

    std::string shown;
    std::vector<engine::Ref<engine::Object>> rows;
    size_t lines = 0;
};

} // namespace rvx
