/// A singer whose poses are GIF files from a server. Each pose is a child object; showing one hides the one before.
#pragma once

#include "engine/video/GifPlayer.h"
#include "game/content/characters/CharacterGifData.h"
#include "game/stage/characters/Character.h"

#include <functional>

namespace rvx {

class CharacterGif : public Character {
public:
    using TextureRef = std::shared_ptr<engine::Texture>;

    void Describe(engine::Describer&);

    std::shared_ptr<CharacterGifData> characterData;
    bool isLoaded = false; ///< if false, no pose is shown yet
    engine::Ref<engine::GifPlayer> currentPlayer;
    engine::Ref<engine::Object> currentAnimationObject;
    static inline int patience = 12; ///< seconds without any data after which a request fails

    /// Downloads and decodes the poses one after the other. A pose that can't be loaded becomes a placeholder.
    engine::Routine LoadCharacterResource() override;
    /// Downloads all pictures of a character without showing it. Stops if the server doesn't answer.
    static engine::Routine DownloadPictures(std::shared_ptr<CharacterGifData> data);
    /// Loads an icon from its downloaded copy, or else from the server. If this fails, doesn't call `take`.
    static engine::Routine LoadPicture(std::string url, std::function<void(TextureRef)> take);
    static engine::SpriteRef CutIcon(const TextureRef& picture, int index = 0);
    /// Loads the singer again. Must be called after `characterData` was changed.
    void RefreshGif();
    void ClearOldGif();
    void ClearGifPlayer();

    Art GetArt() const override { return Art::Gif; }
    bool HasParameter(std::string_view name) const override { return FindPose(name) != nullptr; }
    bool HasAnimation(std::string_view name) const override { return FindPose(name) != nullptr; }
    /// Shows a pose. If it is already visible, it goes on without a restart.
    void SetTrigger(const std::string& name) override;

    void Sing(int lane) override;
    void SingLongStart(int lane) override;
    void SingLongEnd(int lane) override;
    void MissNote(int lane) override;
    void Tick(int bpm) override;
    void Idle(int bpm) override;
    using Character::PlayAnimationByName;
    void PlayAnimationByName(const std::string& name, float seconds);

    using Character::SetColor;
    void SetColor(const engine::Color& newColor) override;
    void SetSortingOrder(int order) override;

    void OnDestroyed() override { ClearGifPlayer(); }

protected:
    /// Sets the speed of the idle pose, so that one repetition takes danceEveryNumBeats beats.
    void UpdateIdleSpeed(float bpm) override;

private:
    using Self = engine::Ref<CharacterGif>;
    using PartRef = engine::Ref<engine::SpriteRenderer>;

    const GifAnimation* FindPose(std::string_view name) const;
    std::string GetPlayerKey(std::string_view pose) const { return characterData->id + "_" + std::string(pose); }
    PartRef GetOrCreateAnimationRenderer(const std::string& key);
    void ReturnToIdleLater();

    static engine::Routine Load(Self self);
    static engine::Routine DownloadAllGif(Self self);
    static engine::Routine DownloadPose(Self self, GifAnimation pose);
    static engine::Routine DownloadIcons(Self self);
    bool MayAskFor(const std::string& url) const;
    void AddHeldPoses();
    void ApplyData();
    void TakeIcons(const TextureRef& picture);

    engine::Tween next; ///< the delayed return to the idle pose
    bool isServerSilent = false;
    int beatsAlone = 0; ///< beats that were counted outside of a play
};

} // namespace rvx
