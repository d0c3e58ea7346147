/// The choices for the next play. They are kept when the scene changes.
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

/// The choices in PlayChoices hold for one play only. The fields below keep their values until they are changed.
class ComingPlay : public engine::Component, public PlayChoices {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<ComingPlay> ins;

    void ForgetChoices() { static_cast<PlayChoices&>(*this) = {}; }

    /// Ids of the songs in the list from which the player chose a song. The next song comes from this list. If it is
    /// empty, the next song of the mode follows.
    std::vector<std::string> songsInTurn;
    StoredValue<int> tapAreaControlMode{"landscape_control", 1}; ///< touch controls in landscape, 1 to 4
    bool isSelectPlayer1 = true;
    int currentCharacterIndex = 0;
    float timeStartLoadGame = 0; ///< real time
    /// The target of a banner that was clicked: the id of a mod, week or singer, and the panel that shows it.
    std::string screenId, screenName;
    std::shared_ptr<Html5GameData> html5GameData;
    std::shared_ptr<LoopGameActionTrackingDataWrapper> previewRecordedData;
};

} // namespace rvx
