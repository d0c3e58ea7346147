/*
 * Sets up a stage when it is created and started, and answers questions about its settings while a
 * song is played. Settings that aren't positive fall back to the values in GameConfig, so callers
 * should use the getters instead of the raw fields. The film's position is stored on creation and
 * can be restored later, which is why the reset depends on OnCreated having run.
 */
#include "game/stage/MapData.h"

#include "engine/object/Describe.h"
#include "engine/video/VideoPlayer.h"
#include "game/data/GameConfig.h"
#include "game/stage/StageMarks.h"

namespace rvx {

using namespace engine;

DESCRIBE(MapData)
{
    FIELDS(myPlayer, opPlayer, girlFriendPlayer, myPlayers, opPlayers, girlFriendPlayers)
    FIELDS(isAllowChangeCharacter, hasCharacterShadow, isUseGfSection)
    FIELDS(musicInst, musicVoice, noteDatas, voiceData, noteMappingData)
    FIELDS(voiceBpmDeltaBefore, voiceBpmDeltaAfter, voiceBpmMaxTime)
    FIELDS(textScoreBonusEffect, comboTextEachTurnEffect, tapArea, perfectArea, shortNote, longNote, tapEffect)
    FIELDS(healthBarCustom, timeBarCustom, animCustomGameOver, introAsset, backgroundMusicStart, backgroundMusicEnd)
    FIELDS(listStartAnimation, listEndAnimation, listLoseAnimation, listTick, allModLoader, videoPlayer)
    FIELDS(isYoutubeVideoOnly, youtubeUrl, startYoutubeTime, endYoutubeTime, cameraWidth, bpm)
    FIELDS(enemyDamage, minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth, isShowOpNote)
    FIELDS(mapDataConfig, mapDataConfigV2, food)
    RUNTIME(listGameAccuracyChangeHandlers, listGameHealthChangeHandlers, currentMyPlayer, currentOpPlayer)
    RUNTIME(currentGirlFriendPlayer, defaultVideoPosition)
    OPEN_CLASS()
}

/// Stores the position now, because animations before the song move the film before the first frame.
void MapData::OnCreated()
{
    if (videoPlayer)
        defaultVideoPosition = videoPlayer->GetTransform().LocalPosition();
}

void MapData::OnStarted()
{
    // The mapping data is held by a shared pointer and can outlive this stage, so its runtime list
    // is emptied before the play.
    if (noteMappingData)
        noteMappingData->listRuntime.clear();
    listGameAccuracyChangeHandlers = GetObject().AllInChildren<GameAccuracyHandler>(true);
    listGameHealthChangeHandlers = GetObject().AllInChildren<GameHealthChangeEventHandler>(true);
}

float MapData::CameraWidth() const { return cameraWidth > 0 ? cameraWidth : GameConfig::CAMERA_DEFAULT_WIDTH; }

// In beats, not seconds; LevelData::PrepareVoiceData multiplies it by the length of a beat. Zero
// counts as unset, just like -1.
float MapData::VoiceBpmBefore() const
{
    return voiceBpmDeltaBefore > 0 ? voiceBpmDeltaBefore : GameConfig::VOICE_BPM_BEFORE;
}

float MapData::VoiceBpmAfter() const
{
    return voiceBpmDeltaAfter > 0 ? voiceBpmDeltaAfter : GameConfig::VOICE_BPM_AFTER;
}

static bool HasVoice(const Ref<Character>& character) { return character && character->IsVoiceEnabled(); }

// One singer with an enabled voice is enough here, but without voiceData there is nothing to sing.
// A missing opponent counts as having no voice.
bool MapData::HasVoicePlayer() const { return voiceData && (HasVoice(myPlayer) || HasVoice(opPlayer)); }

bool MapData::HasBothVoicePlayer() const { return voiceData && HasVoice(myPlayer) && HasVoice(opPlayer); }

void MapData::ResetVideoPlayerPositionToDefault()
{
    if (videoPlayer)
        videoPlayer->GetTransform().SetLocalPosition(defaultVideoPosition);
}

static void HideTexts(Object& object)
{
    if (!object.IsActiveInTree())
        return;
    // Children come first: once their parent is hidden, they would fail the check for active
    // objects above and keep their own active state. They would then show up again with the
    // parent.
    for (size_t i = 0; i < object.ChildCount(); ++i)
        HideTexts(*object.Child(i));
    if (object.Get<ITextOnStage>())
        object.SetActive(false);
}

void MapData::DisableAllInGameTextAnimation() { HideTexts(GetObject()); }

} // namespace rvx
