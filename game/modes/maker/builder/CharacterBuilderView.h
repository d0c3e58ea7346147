/// A tool for singers that consist of GIF animations. Shows their definition as text and as a form, with a preview.
#pragma once

#include "engine/scene/Package.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/content/characters/CharacterGif.h"
#include "game/sound/BPMTick.h"

#include <functional>

namespace rvx {

class CharacterBuilderView : public BPMTick {
public:
    using ImageRef = engine::Ref<engine::Image>;

    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> inputFieldId, inputFieldData;
    engine::Ref<engine::Label> statusText;
    engine::Ref<CharacterGif> character; ///< the preview; its definition is being edited
    int animationIndex = 0;
    std::shared_ptr<engine::TextAsset> sampleData; ///< the first definition, if the player uses no such singer
    engine::Ref<engine::Object> tFloor;
    std::vector<engine::SpriteRef> spritesIcon; ///< one for each role
    ImageRef imgIconType, imgIcon, imgIconDie, imgIconFull, imgHealthBarColor;
    /// `inlineFieldTemplate` has an input field as a child
    engine::Ref<engine::Label> labelTemplate, inlineFieldTemplate;
    engine::Ref<engine::InputField> inputFieldTemplate;
    engine::Ref<engine::Toggle> toggleTemplate;
    engine::Ref<engine::Object> transformInputFieldHolder; ///< parent of the rows of the form
    int roleIndex = 0;                                     ///< boyfriend, girlfriend, opponent

    // Buttons
    void OnUpdateButtonClick(); ///< applies the text to the preview
    void OnLoadButtonClick();
    void CharacterDataToJson(); ///< writes the changes of the form to the text
    void LoadListCharacterDataIntoTextField();
    void OnSaveButtonClick();
    void OnRemoveButtonClick();
    void UseThisCharacter();
    void OnSwitchCharacterType();
    void OnLeftButtonClick() { Step(-1); }
    void OnRightButtonClick() { Step(1); }
    void ResetCharacter();
    void RefreshCharacter();

    void OnStarted() override;
    void OnFrame() override;

private:
    using Edit = std::function<void(CharacterGifData&, const std::string&)>;

    void Take(std::shared_ptr<CharacterGifData> data);
    bool TakeText(); ///< returns false and changes nothing if the text is no valid definition
    void ShowStored();
    void Step(int way);
    void PlayAnimation();

    // The form
    void AddLabel(const std::string& text);
    void AddText(const std::string& value, Edit edit);
    void AddNumber(const std::string& label, const std::string& value, engine::InputKind kind, Edit edit);
    template<class T> void AddNumber(const std::string& label, T CharacterGifData::* member);
    void AddColors(const std::string& title, std::vector<int> CharacterGifData::* colors);
    void AddPlace(const std::string& title, std::vector<float> CharacterGifData::* place);
    void AddAnimation(size_t index);
    void Listen(engine::InputField& field, Edit edit);
};

} // namespace rvx
