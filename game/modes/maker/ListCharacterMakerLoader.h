/// Brings all lights that the player has made to the stage of the loop music: an icon and a figure for each.
#pragma once

#include "engine/object/Routine.h"
#include "game/modes/loops/LoopCharacterIcon.h"
#include "game/modes/maker/CharacterMakerController.h"

#include <functional>

namespace rvx {

class ListCharacterMakerLoader : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> container; ///< of the icons; the figures come below the loader itself
    engine::Ref<LoopCharacterIcon> loopCharacterIconTemplate;
    engine::Ref<engine::Object> freePlace; ///< template of what stands where the next lights will
    int places = 0;                        ///< at least so many with the lights
    engine::Ref<CharacterMakerController> characterMakerControllerTemplate;
    std::vector<engine::Ref<engine::Object>> loadedCharacters, loadedIcons, loadedPlaces;

    /// Ends a few frames later. `isDestroyOld` takes away what an earlier call has made.
    void LoadListCharacterMaker(bool isDestroyOld, std::function<void()> onComplete = {});

private:
    engine::Routine LoadRoutine(bool isDestroyOld, std::function<void()> onComplete);
    void DestroyLoaded();
    void AddCharacter(const CharacterMakerData& made);
};

} // namespace rvx
