/// What is chosen for the coming play. It lives through all scenes.
#pragma once

#include "engine/object/Component.h"
#include "game/data/StoredValue.h"
#include "game/levels/PlayChoices.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

struct Html5GameData;
struct LoopGameActionTrackingDataWrapper;

/// What ends with the play stands in PlayChoices, the rest waits for another choice.
class ComingPlay : public engine::Component, public PlayChoices {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<ComingPlay> ins;

    void ForgetChoices() { static_cast<PlayChoices&>(*this) = {}; }

    /// Ids: the list from which the song was chosen, and through which one goes on. Without one: all of the mode.
    std::vector<std::string> songsInTurn;
    StoredValue<int> tapAreaControlMode{"landscape_control", 1}; ///< how songs are played in a lying window
    bool isSelectPlayer1 = true;
    int currentCharacterIndex = 0;
    float timeStartLoadGame = 0;      ///< real time
    std::string screenId, screenName; ///< where it was started
    std::shared_ptr<Html5GameData> html5GameData;
    std::shared_ptr<LoopGameActionTrackingDataWrapper> previewRecordedData;
};

} // namespace rvx
