/// Puts all lights that the player has built on the stage of the loop music, each with an icon and a character.
#pragma once

#include "engine/object/Routine.h"
#include "game/modes/loops/LoopCharacterIcon.h"
#include "game/modes/maker/CharacterMakerController.h"

#include <functional>

namespace rvx {

class ListCharacterMakerLoader : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< parent of the icons; the characters become children of the loader
    engine::Ref<LoopCharacterIcon> loopCharacterIconTemplate;
    engine::Ref<engine::Object> freePlace; ///< template for the places of future lights
    int places = 0;                        ///< minimum number of places, including those of lights
    engine::Ref<CharacterMakerController> characterMakerControllerTemplate;
    std::vector<engine::Ref<engine::Object>> loadedCharacters, loadedIcons, loadedPlaces;

    /// Takes a few frames, then calls `onComplete`. If `isDestroyOld` is true, first removes what earlier calls have
    /// created.
    void LoadListCharacterMaker(bool isDestroyOld, std::function<void()> onComplete = {});

private:
    engine::Routine LoadRoutine(bool isDestroyOld, std::function<void()> onComplete);
    void DestroyLoaded();
    void AddCharacter(const CharacterMakerData& made);
};

} // namespace rvx
