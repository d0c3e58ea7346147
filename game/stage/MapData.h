/// A stage: who sings on it, what a song brings along for it, and what the play takes from it in place of its own
/// things. Stands on the root of the stage's template.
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
    CharacterRef myPlayer, opPlayer, girlFriendPlayer;  ///< only the first must be there
    Characters myPlayers, opPlayers, girlFriendPlayers; ///< all of a side, the ones above too
    bool isAllowChangeCharacter = true;                 ///< the player's chosen characters may take their places
    bool hasCharacterShadow = true;                     ///< of notes that come at once, all but one are sung by shadows
    bool isUseGfSection = false;                        ///< the girlfriend sings notes of her own

    // What the song brings
    engine::AudioClipRef musicInst, musicVoice;
    std::vector<std::shared_ptr<engine::TextAsset>> noteDatas; ///< charts from easy to hell
    std::shared_ptr<engine::TextAsset> voiceData;              ///< what the characters sing with voices of their own
    std::shared_ptr<NoteMappingData> noteMappingData;

    // In beats; -1 is the game's value
    float voiceBpmDeltaBefore = -1; ///< sung notes belong to a note of the song from here
    float voiceBpmDeltaAfter = -1;  ///< to here
    float voiceBpmMaxTime = 2;

    // In place of the play's own things
    engine::Ref<TextScoreBonusEffect> textScoreBonusEffect;
    engine::Ref<ComboTextEffect> comboTextEachTurnEffect;
    ObjectRef tapArea, perfectArea, shortNote, longNote, tapEffect;
    ObjectRef healthBarCustom, timeBarCustom;
    engine::Ref<engine::Animator> animCustomGameOver;
    engine::Ref<IntroData> introAsset;
    engine::AudioClipRef backgroundMusicStart, backgroundMusicEnd;

    // What happens on it
    std::vector<ObjectRef> listStartAnimation, listEndAnimation, listLoseAnimation;
    std::vector<ObjectRef> listTick;              ///< move with the beat
    engine::Ref<IStageSequence> allModLoader;     ///< there are several stages
    engine::Ref<engine::VideoPlayer> videoPlayer; ///< plays with the song
    bool isYoutubeVideoOnly = false;              ///< the linked video's sound isn't used
    std::string youtubeUrl;
    int startYoutubeTime = 0;
    int endYoutubeTime = 0;
    float cameraWidth = -1; ///< -1 is the game's value
    int bpm = 100;

    // How hard it is
    float enemyDamage = 0;              ///< with each note that the opponent hits
    int minHPRemainWhenEnemyDamage = 0; ///< where that damage stops
    int hpReduceWhenPressWrong = 1;
    int maxHealth = 0; ///< 0 is the game's value
    bool isShowOpNote = true;
    MapDataConfig mapDataConfig;
    MapDataConfigV2 mapDataConfigV2;
    std::shared_ptr<Food> food;

    // Found out while it is played
    std::vector<engine::Ref<GameAccuracyHandler>> listGameAccuracyChangeHandlers;
    std::vector<engine::Ref<GameHealthChangeEventHandler>> listGameHealthChangeHandlers;
    CharacterRef currentMyPlayer, currentOpPlayer, currentGirlFriendPlayer; ///< who sang last
    engine::Vec3 defaultVideoPosition;                                      ///< below its parent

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

    /// Those of a side who sing a tag, else its main character. Empty when the side has none.
    Characters GetMyPlayer(std::string_view tag) const;
    Characters GetOpPlayer(std::string_view tag) const;
    Characters GetGirlFriendPlayer(std::string_view tag) const;
    Characters GetPlayer(std::string_view tag) const; ///< all three
    /// Who sings a note.
    Characters GetPlayers(const BoxBaseData& note);
    /// The same characters, with shadows in place of those who can have one.
    Characters GetSubPlayers(const Characters& characters);

    /// The player takes the opponent's part. Nobody moves.
    void SwapCharacter();
    /// Two characters exchange their places on the stage.
    void SwapCharacter(CharacterRef first, CharacterRef second, bool isKeepScale);
    static bool IsValidCharacterFormat(const Character& character);
    /// Puts a character that the player has chosen in the place of one of the stage's.
    void ChangeCharacterInfo(CharacterRef stageCharacter, CharacterRef chosen, CharacterRole role);

    // For events of a song: somebody else comes to the fore
    void ChangeMyPlayerInMap(ObjectRef object);
    void ChangeOpPlayerInMap(ObjectRef object);
    void ChangeGirlfriendInMap(ObjectRef object);

    void ResetVideoPlayerPositionToDefault();
    void DisableAllInGameTextAnimation();

private:
    engine::Ref<SubCharacter> ShadowOf(const CharacterRef& character);
    static bool BringToFore(ObjectRef object, CharacterRef& place, CharacterRef& current);
    /// The stage's character takes on the looks of the chosen one.
    static void Dress(Character& character, Character& chosen);
    void Replace(const CharacterRef& old, const CharacterRef& chosen, CharacterRole role);

    std::unordered_map<std::string, engine::Ref<SubCharacter>> subCharactersHash; ///< by their characters' names
};

} // namespace rvx
