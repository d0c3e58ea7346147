// Adds the skills of the player's singer to the play.
#include "game/content/characters/CharacterResource.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/start/StartUp.h"
#include "game/progress/skills/SkillContainerController.h"
#include "game/stage/MapData.h"

namespace rvx {

using engine::Ref;

void StartUp::AttachSkills()
{
    const auto singer =
        play.mapData->myPlayer
            ? std::dynamic_pointer_cast<const CharacterResource>(play.mapData->myPlayer->characterResource)
            : nullptr;
    if (!singer || !play.skillContainer)
        return;
    SkillContainerController::SkillList skills;
    for (const engine::AssetRef<BaseSkill>& skill : singer->Skills())
        if (auto active = std::dynamic_pointer_cast<ISkill>(skill)) {
            skills.push_back(skill);
            active->SetTargetObject(&play.GetObject());
            if (play.healthBar)
                active->SetTargetObject(&play.healthBar->GetObject());
        }
    // The notes already move before the music starts, but the space bar may still be meant for a conversation.
    play.skillContainer->isSongRunning = [play = Ref<GameController>(&play)] {
        return play && play->isPlaying() && play->timeUntilMusicStart <= 0;
    };
    play.skillContainer->Show(skills, true);
}

} // namespace rvx
