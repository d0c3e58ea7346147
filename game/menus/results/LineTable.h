/// Shows a text that grows line by line as a table: what stands behind a gap goes to the right edge, and the line's
/// colour becomes its mark. Each new line arrives with the next note of a scale, its number counts up.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/Label.h"

#include <string_view>
#include <vector>

namespace rvx {

class LineTable : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> source; ///< only holds the text
    engine::Ref<engine::Object> row;   ///< template with the children Mark, Name and Value
    std::vector<engine::AudioClipRef> notes;
    float countTime = 0.3f; ///< seconds
    int columns = 1;        ///< each filled from the top
    int linesEach = 5;      ///< of a column, when there are several
    int linesAlone = 8;     ///< of the only column, with larger lines, where the table is high enough for that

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
