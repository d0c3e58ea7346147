/// Keeps a label of a scene in the player's language. The English text that the scene gives it is its key.
///
///     Title
///         +Label  text="Song complete"
///         +TextTranslatorUI
#pragma once

#include "engine/object/Component.h"

#include <string>

namespace engine {
class Label;
class RichLabel;
} // namespace engine

namespace rvx {

class TextTranslatorUI : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnEnabled() override; ///< the player may have gone from the mouse to fingers, or back
    void OnStarted() override { OnUpdateTextLanguage(); }

    engine::Ref<engine::Label> textUI; ///< with neither of the two: the one on the same object
    engine::Ref<engine::RichLabel> tmpUI;

    /// After a change of the language. Does nothing before the component was active for the first time.
    virtual void OnUpdateTextLanguage();
    const std::string& OriginText() const { return originText; } ///< the English text that it looks up
    void SetId(std::string value) { id = std::move(value); }
    const std::string& GetId() const { return id; }

protected:
    void FindLabels();

    std::string id;
    std::string originText; ///< as the scene has it
    bool isCaptured = false;

private:
    void ShowText();
};

/// For labels that code fills: it shows the translation itself and tells which English text that was.
class InScriptTextTranslatorUI : public TextTranslatorUI {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnStarted() override {}
    void SetOriginText(std::string text) { originText = std::move(text); }
};

} // namespace rvx
