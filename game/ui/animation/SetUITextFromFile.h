/// Shows a text file line by line, in time with a beat, then destroys its object. A tap leads to the next page. "--"
/// separates lines, and pages if it begins a line. "++" separates wordings of a page, of which one is shown:
///
///     First line--Second line++Another wording--Of the same page
///     --Second page
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Package.h"
#include "engine/ui/Label.h"

#include <vector>

namespace rvx {

class SetUITextFromFile : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> uiText;
    std::shared_ptr<engine::TextAsset> textFile;
    /// Beats that each line stays. After the last number, the first one comes again.
    std::vector<float> textDisplayBeat{3, 1, 2, 1, 1, 2, 1, 1, 1, 1, 1, 1};
    float bpm = 103;

    void OnClick();

    void OnStarted() override;

private:
    engine::Routine RevealPages();
    float BeatsOf(size_t line) const;

    std::vector<std::string> pages;
    size_t pageIndex = 0;
    engine::RoutineRef reveal;
};

} // namespace rvx
