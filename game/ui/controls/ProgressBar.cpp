/*
 * Keeps a fraction and a download size, and rewrites both the bar and the label whenever one of
 * them is set.
 */
#include "game/ui/controls/ProgressBar.h"

#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"

#include <fmt/format.h>

namespace rvx {

DESCRIBE(ProgressBar)
{
    FIELDS(slider, percentLabel)
    CALLABLE(SetPercentComplete, SetTotalDownloadSizeInMB)
}

void ProgressBar::SetPercentComplete(float value)
{
    percentComplete = value;
    Refresh();
}

void ProgressBar::SetTotalDownloadSizeInMB(int value)
{
    totalSize = value;
    Refresh();
}

void ProgressBar::OnStarted()
{
    // Starting resets both values, so anything set before is lost.
    totalSize = 0;
    SetPercentComplete(0);
}

void ProgressBar::Refresh()
{
    slider->SetValue(percentComplete);
    // A fraction of 0.256 is formatted as 25.6%.
    std::string text = TextUtil::InLanguage(fmt::format("{:.1f}%", percentComplete * 100));
    if (totalSize != 0)
        text += fmt::format(" - {}MB", totalSize);
    percentLabel->SetText(text);
}

} // namespace rvx
