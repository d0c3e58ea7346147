/// Shows how much of something is done: a bar and a percentage, and the size of the download if there is one.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace rvx {

class ProgressBar : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Slider> slider; ///< from 0 to 1
    engine::Ref<engine::Label> percentLabel;

    float PercentComplete() const { return percentComplete; } ///< 0 to 1
    void SetPercentComplete(float value);
    int TotalDownloadSizeInMB() const { return totalSize; } ///< 0: no size is shown
    void SetTotalDownloadSizeInMB(int value);

    void OnStarted() override;

private:
    void Refresh();

    float percentComplete = 0;
    int totalSize = 0;
};

} // namespace rvx
