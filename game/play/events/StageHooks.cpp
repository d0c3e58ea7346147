// Functions of AnimationTool for the stage and its characters.
#include "engine/base/Random.h"
#include "game/data/DebugLog.h"
#include "game/play/events/AnimationTool.h"
#include "game/play/events/HookTools.h"
#include "game/play/events/StageRoles.h"
#include "game/play/music/MusicController.h"

#include <cmath>

namespace rvx {

using namespace engine;

static Ref<MapData> Stage()
{
    // Null both without a play and for a play without a stage, so callers need only one test.
    const Ref<GameController> play = PresentPlay();
    return play ? play->mapData : Ref<MapData>();
}

// Characters

static void ChangeFigure(CharacterRole role, AnimationTool::Controller figure)
{
    const Ref<MapData> stage = Stage();
    // The role is resolved at each call, so the figure goes to the right singer even if the sides
    // are swapped. The singer stays the same and only its animator is replaced.
    const Ref<Character> singer = stage ? (*stage).*StageRole(role).singer : Ref<Character>();
    if (singer)
        singer->ChangeAnimator(std::move(figure));
}

void AnimationTool::ChangeMyPlayer(Controller figure)
{
    DebugLog::Log("Change my player");
    ChangeFigure(CharacterRole::Boyfriend, std::move(figure));
}

void AnimationTool::ChangeOpponentPlayer(Controller figure)
{
    DebugLog::Log("ChangeOpponentPlayer");
    ChangeFigure(CharacterRole::Opponent, std::move(figure));
}

void AnimationTool::ChangeGirlfriendPlayer(Controller figure)
{
    DebugLog::Log("ChangeGirlfriendPlayer");
    ChangeFigure(CharacterRole::Girlfriend, std::move(figure));
}

static void BringToFore(CharacterRole role, Ref<Object> character)
{
    // Gives the role to an object through the function of MapData that StageRole selects. A null
    // character ends here, so a path that leads nowhere leaves the role as it is.
    if (const Ref<MapData> stage = Stage(); stage && character)
        ((*stage).*StageRole(role).change)(character);
}

static Ref<Object> OnStage(const std::string& path)
{
    const Ref<MapData> stage = Stage();
    // The path starts at the object of the stage, not at the object that holds this component.
    return stage ? stage->GetObject().Find(path) : Ref<Object>();
}

void AnimationTool::ChangeMyPlayerInMap(ObjectRef character) { BringToFore(CharacterRole::Boyfriend, character); }
void AnimationTool::ChangeMyPlayerInMap(Text path) { ChangeMyPlayerInMap(OnStage(path)); }
void AnimationTool::ChangeOpPlayerInMap(ObjectRef character) { BringToFore(CharacterRole::Opponent, character); }
void AnimationTool::ChangeOpPlayerInMap(Text path) { ChangeOpPlayerInMap(OnStage(path)); }
void AnimationTool::ChangeGirlFriendInMap(ObjectRef character) { BringToFore(CharacterRole::Girlfriend, character); }

// Replacements for parts of the stage and the play

void AnimationTool::ChangeTapArea(ObjectRef source)
{
    if (source)
        WithPlay([&](GameController& play) { play.ChangeTapArea(source); });
}

void AnimationTool::ChangeTextScoreBonusEffect_48(Ref<TextScoreBonusEffect> effect)
{
    // There is no test for null, so an empty reference clears the effect of the stage.
    if (const Ref<MapData> stage = Stage())
        stage->textScoreBonusEffect = effect;
}

void AnimationTool::ChangeCustomGameOver(Ref<Animator> show)
{
    if (const Ref<MapData> stage = Stage())
        stage->animCustomGameOver = show;
}

/// Does nothing if the player has chosen another song's stage, because its mapping isn't made for the notes of this
/// song.
void AnimationTool::MappingNote(AssetRef<NoteMappingData> mapping)
{
    const Ref<GameController> play = PresentPlay();
    // The new mapping is merged into one that the stage must already have. A stage without its own
    // mapping is left alone.
    if (!play || play->isUseCustomMap || !mapping || !play->mapData || !play->mapData->noteMappingData)
        return;
    play->mapData->noteMappingData->MergeRuntime(*mapping);
    // Must come after the merge, so that the merged mapping is in place when the level is
    // processed again.
    play->musicController->levelData->ProcessData();
}

// Position and rotation of this object

static std::optional<Vec3> PointBetween(const std::string& text)
{
    // The text holds two corners, as in "0,0,0:10,4,0", which gives an x from 0 to 10, a y from 0
    // to 4 and a z of 0. A missing colon gives nothing without a warning, while NumbersIn logs
    // numbers that it can't read.
    const size_t middle = text.find(':');
    if (middle == std::string::npos)
        return {};
    const auto from = NumbersIn<3>(text.substr(0, middle), ","), to = NumbersIn<3>(text.substr(middle + 1), ",");
    if (!from || !to)
        return {};
    // Each axis draws its own random number, so the point can lie anywhere in the box between the
    // corners and not just on the line that joins them. The draws are made in the order x, y, z.
    auto between = [&](size_t axis) { return std::lerp((*from)[axis], (*to)[axis], SharedRandom().Float()); };
    const float x = between(0), y = between(1);
    return Vec3{x, y, between(2)};
}

void AnimationTool::RandomPosition(Text corners)
{
    // A text that can't be read leaves the object where it is.
    if (const std::optional<Vec3> place = PointBetween(corners))
        GetTransform().SetPosition(*place);
}

void AnimationTool::RandomRotation(Text degrees)
{
    // Uses the same format as RandomPosition, with three angles on each side of the colon that
    // vary independently.
    if (const std::optional<Vec3> rotation = PointBetween(degrees))
        GetTransform().SetRotation(*rotation);
}

} // namespace rvx
