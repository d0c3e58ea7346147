/// Plays a GIF file on the SpriteRenderer of the same object. Begins with the first frame each time the object becomes
/// active, and repeats the file without end.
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

    /// Decodes a file in the background. Files with equal content are decoded and stored only once. If the file is
    /// damaged, a chequered placeholder is shown.
    void Load(const std::string& file);
    /// Removes the file, so that nothing is shown.
    void Clear();
    bool IsLoading() const { return job && !job.Done(); }
    /// Returns why the placeholder is shown, or "" if there is no problem.
    std::string Problem() const;
    float Length() const;                  ///< seconds of one round at speed 1; 0 until the file is decoded
    size_t Frame() const { return frame; } ///< index of the frame that is shown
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
    std::shared_ptr<Texture> texture; ///< null while the player is disabled
    std::vector<uint32_t> texels;
    double time = 0; ///< seconds since the start of the file, at speed 1
    size_t frame = 0;
};

} // namespace engine
