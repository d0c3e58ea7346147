/// Plays a GIF file on the SpriteRenderer of the same object: from the first frame each time that the object becomes
/// active, then round and round.
#pragma once

#include "engine/base/Workers.h"
#include "engine/graphics/GifPicture.h"
#include "engine/object/Component.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Texture;

class GifPlayer : public Component {
public:
    void Describe(Describer&);

    float speed = 1;

    /// Decodes in the background; equal files are decoded and kept once. A damaged one shows a chequered placeholder.
    void Load(const std::string& file);
    /// Forgets the file; nothing is shown.
    void Clear();
    bool IsLoading() const { return job && !job.Done(); }
    /// Why there is only a placeholder; "" while all is well.
    std::string Problem() const;
    float Length() const;                  ///< seconds of one round at speed 1; 0 until it is there
    size_t Frame() const { return frame; } ///< that is shown
    void Restart();

    void OnEnabled() override { Restart(); }
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override { Clear(); }

private:
    using Picture = std::shared_ptr<const GifPicture>;

    Picture GetPicture() const { return job.Done() && job.Get() ? *job.Get() : nullptr; }
    void ShowFrame(const GifPicture& picture);
    void ShowPlaceholder();

    Job<Picture> job;
    std::shared_ptr<Texture> texture; ///< only while it is seen
    std::vector<uint32_t> texels;
    double time = 0; ///< of the file
    size_t frame = 0;
};

} // namespace engine
