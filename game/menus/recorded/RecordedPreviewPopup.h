/// Reads a recording that somebody has shared as a line of text, and opens its song to play it.
#pragma once

#include "engine/ui/InputField.h"

namespace rvx {

struct LoopGameActionTrackingDataWrapper;

class RecordedPreviewPopup : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> recordDataInputField;

    void OnPreview();
    void Paste(); ///< from the clipboard

    void OnEnabled() override { recordDataInputField->SetText(""); }

private:
    static void Open(const LoopGameActionTrackingDataWrapper& recording);
};

} // namespace rvx
