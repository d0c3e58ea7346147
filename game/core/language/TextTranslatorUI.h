/// Shows a label of a scene in the player's language. The English text in the scene is the key of the translation.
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
    void OnEnabled() override; ///< the player may have changed between mouse and fingers
    void OnStarted() override { OnUpdateTextLanguage(); }

    engine::Ref<engine::Label> textUI; ///< the label to translate; if neither is set, the one on the same object
    engine::Ref<engine::RichLabel> tmpUI;

    /// Translates the label again after a change of the language. Does nothing if the component was never active.
    virtual void OnUpdateTextLanguage();
    const std::string& OriginText() const { return originText; } ///< the English text that is looked up
    void SetId(std::string value) { id = std::move(value); }
    const std::string& GetId() const { return id; }

protected:
    void FindLabels();

    std::string id;
    std::string originText; ///< the text in the scene
    bool isCaptured = false;

private:
    void ShowText();
};

/// For labels whose text is set by code. The code shows the translation itself, and passes the English text to
/// SetOriginText, so that the label can follow a change of the language.
class InScriptTextTranslatorUI : public TextTranslatorUI {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnStarted() override {}
    void SetOriginText(std::string text) { originText = std::move(text); }
};

} // namespace rvx
