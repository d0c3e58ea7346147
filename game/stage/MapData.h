/// A stage: its singers, the music and notes of its song, and objects that replace those of the play. This component is
/// on the root object of the stage's template.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/motion/Animator.h"
#include "engine/object/Component.h"
#include "engine/scene/Package.h"
#include "game/chart/NoteMappingData.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/Food.h"
#include "game/stage/GameValueChangeEventHandler.h"
#include "game/stage/IntroData.h"
#include "game/stage/MapDataConfig.h"
#include "game/stage/StageMarks.h"
#include "game/stage/TextScoreBonusEffect.h"
#include "game/stage/characters/SubCharacter.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace engine {
class VideoPlayer;
}

namespace rvx {

struct BoxBaseData;

class MapData : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using CharacterRef = engine::Ref<Character>;
    using Characters = std::vector<CharacterRef>;

    void Describe(engine::Describer&);
    void OnCreated() override;
    void OnStarted() override;

    // The cast. "My" is the player's side, "op" the opponent's.
    CharacterRef myPlayer, opPlayer, girlFriendPlayer;  ///< only myPlayer is required
    Characters myPlayers, opPlayers, girlFriendPlayers; ///< all singers of a side, including the one above
    bool isAllowChangeCharacter = true;                 ///< the player's chosen characters may take their places
    bool hasCharacterShadow = true;                     ///< shadows sing all but one of simultaneous notes
    bool isUseGfSection = false;                        ///< the girlfriend sings notes of her own

    // Music and notes of the song
    engine::AudioClipRef musicInst, musicVoice;
    std::vector<std::shared_ptr<engine::TextAsset>> noteDatas; ///< charts from easy to hell
    std::shared_ptr<engine::TextAsset> voiceData;              ///< the notes that characters sing with their own voices
    std::shared_ptr<NoteMappingData> noteMappingData;

    // In beats; -1 means the configured value
    float voiceBpmDeltaBefore = -1; ///< a sung note belongs to a note of the song that is up to this much later,
    float voiceBpmDeltaAfter = -1;  ///< or up to this much earlier
    float voiceBpmMaxTime = 2;

    // Objects that replace those of the play, if they are set
    engine::Ref<TextScoreBonusEffect> textScoreBonusEffect;
    engine::Ref<ComboTextEffect> comboTextEachTurnEffect;
    ObjectRef tapArea, perfectArea, shortNote, longNote, tapEffect;
    ObjectRef healthBarCustom, timeBarCustom;
    engine::Ref<engine::Animator> animCustomGameOver;
    engine::Ref<IntroData> introAsset;
    engine::AudioClipRef backgroundMusicStart, backgroundMusicEnd;

    // Animations, films and the camera
    std::vector<ObjectRef> listStartAnimation, listEndAnimation, listLoseAnimation;
    std::vector<ObjectRef> listTick;              ///< move with the beat
    engine::Ref<IStageSequence> allModLoader;     ///< set if the song has several stages
    engine::Ref<engine::VideoPlayer> videoPlayer; ///< plays with the song
    bool isYoutubeVideoOnly = false;              ///< the linked video's sound isn't used
    std::string youtubeUrl;
    int startYoutubeTime = 0;
    int endYoutubeTime = 0;
    float cameraWidth = -1; ///< -1 is the game's value
    int bpm = 100;

    // Difficulty
    float enemyDamage = 0;              ///< damage for each note that the opponent hits
    int minHPRemainWhenEnemyDamage = 0; ///< this damage never reduces the health below this value
    int hpReduceWhenPressWrong = 1;
    int maxHealth = 0; ///< 0 is the game's value
    bool isShowOpNote = true;
    MapDataConfig mapDataConfig;
    MapDataConfigV2 mapDataConfigV2;
    std::shared_ptr<Food> food;

    // Set during the play
    std::vector<engine::Ref<GameAccuracyHandler>> listGameAccuracyChangeHandlers;
    std::vector<engine::Ref<GameHealthChangeEventHandler>> listGameHealthChangeHandlers;
    CharacterRef currentMyPlayer, currentOpPlayer, currentGirlFriendPlayer; ///< the singers of the last notes
    engine::Vec3 defaultVideoPosition;                                      ///< relative to its parent

    float CameraWidth() const;
    bool HasVoicePlayer() const;
    bool HasBothVoicePlayer() const;
    float DataOffsetTime() const { return noteMappingData ? noteMappingData->dataOffsetTime : 0; } ///< milliseconds
    bool HasHellDifficulty() const { return noteDatas.size() > 3; }
    float VoiceBpmBefore() const;
    float VoiceBpmAfter() const;
    CharacterRef CurrentMyPlayer() const { return currentMyPlayer ? currentMyPlayer : myPlayer; }
    CharacterRef CurrentOpPlayer() const { return currentOpPlayer ? currentOpPlayer : opPlayer; }
    CharacterRef CurrentGirlFriendPlayer() const
    {
        return currentGirlFriendPlayer ? currentGirlFriendPlayer : girlFriendPlayer;
    }

    /// Returns the singers of a side that sing notes with this tag, else its main singer. Empty if the side has none.
    Characters GetMyPlayer(std::string_view tag) const;
    Characters GetOpPlayer(std::string_view tag) const;
    Characters GetGirlFriendPlayer(std::string_view tag) const;
    Characters GetPlayer(std::string_view tag) const; ///< singers of all three sides
    /// Returns the singers of a note, or their shadows. Stores the first one as the current singer of its side.
    Characters GetPlayers(const BoxBaseData& note);
    /// Returns the shadows of these characters. For a character that can't have one, returns the character itself.
    Characters GetSubPlayers(const Characters& characters);

    /// Gives the opponent's part to the player. The characters don't move.
    void SwapCharacter();
    /// Exchanges the places of two characters on the stage.
    void SwapCharacter(CharacterRef first, CharacterRef second, bool isKeepScale);
    static bool IsValidCharacterFormat(const Character& character);
    /// Replaces a character of the stage by one that the player has chosen.
    void ChangeCharacterInfo(CharacterRef stageCharacter, CharacterRef chosen, CharacterRole role);

    // For events of a song: make another character the main singer of its side
    void ChangeMyPlayerInMap(ObjectRef object);
    void ChangeOpPlayerInMap(ObjectRef object);
    void ChangeGirlfriendInMap(ObjectRef object);

    void ResetVideoPlayerPositionToDefault();
    void DisableAllInGameTextAnimation();

private:
    engine::Ref<SubCharacter> ShadowOf(const CharacterRef& character);
    static bool BringToFore(ObjectRef object, CharacterRef& place, CharacterRef& current);
    /// Gives the stage's character the looks of the chosen one.
    static void Dress(Character& character, Character& chosen);
    void Replace(const CharacterRef& old, const CharacterRef& chosen, CharacterRole role);

    std::unordered_map<std::string, engine::Ref<SubCharacter>> subCharactersHash; ///< by their characters' names
};

} // namespace rvx
