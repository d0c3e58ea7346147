/// A singer whose poses are GIF files from a server, each on a child of its own. Showing a pose hides the one before.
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
    bool isLoaded = false; ///< until then it shows nothing
    engine::Ref<engine::GifPlayer> currentPlayer;
    engine::Ref<engine::Object> currentAnimationObject;
    static inline int patience = 12; ///< seconds without a byte, until a server is given up

    /// Fetches and decodes one pose after the other, and ends in every case: a pose that can't be had is a placeholder.
    engine::Routine LoadCharacterResource() override;
    /// All pictures of one that nobody shows. A server that says nothing isn't asked for the rest.
    static engine::Routine DownloadPictures(std::shared_ptr<CharacterGifData> data);
    /// An icon, from this device once it has come. Nothing is taken when it can't be had.
    static engine::Routine LoadPicture(std::string url, std::function<void(TextureRef)> take);
    static engine::SpriteRef CutIcon(const TextureRef& picture, int index = 0);
    /// After `characterData` was changed.
    void RefreshGif();
    void ClearOldGif();
    void ClearGifPlayer();

    Art GetArt() const override { return Art::Gif; }
    bool HasParameter(std::string_view name) const override { return FindPose(name) != nullptr; }
    bool HasAnimation(std::string_view name) const override { return FindPose(name) != nullptr; }
    /// One that shows already goes on.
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
    /// One round of the idle pose takes as many beats as it dances.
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

    engine::Tween next; ///< the way back to the idle pose
    bool isServerSilent = false;
    int beatsAlone = 0; ///< counted while no play counts them
};

} // namespace rvx
