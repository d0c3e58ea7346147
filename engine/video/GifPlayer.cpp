/*
 * Loads a GIF in the background and shows its frames on the object's SpriteRenderer. Load replaces
 * the job, and OnFrame waits for it, advances the time and unpacks a frame only when it changes.
 * The texture is created when first needed and freed when the player is disabled, while the job
 * keeps the decoded file for the next activation.
 */
#include "engine/video/GifPlayer.h"

#include "engine/base/Hash.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/view/SpriteRenderer.h"

#include <cmath>
#include <map>

namespace engine {

DESCRIBE(GifPlayer)
{
    FIELDS(speed)
    RUNTIME(time, frame)
}

/// Starts decoding a file, or returns the work for an equal file if that is still in use. So singers of the same kind,
/// and poses with the same file, share its pictures.
static Job<std::shared_ptr<const GifPicture>> Decode(const std::string& file)
{
    using Decoding = Job<std::shared_ptr<const GifPicture>>;
    static std::map<std::string, std::weak_ptr<Decoding::State>> known;
    // Forgets files that nobody uses any more, so the map doesn't grow with each file ever loaded.
    std::erase_if(known, [](const auto& each) { return each.second.expired(); });
    std::weak_ptr<Decoding::State>& state = known[Sha1Hex(file)];
    if (std::shared_ptr<Decoding::State> present = state.lock())
        return Decoding(present);
    Decoding decoding = RunInBackground([file] { return GifPicture::Decode(file); });
    // Only a weak reference is stored, so the map itself never keeps pictures in memory.
    state = decoding.GetState();
    return decoding;
}

void GifPlayer::Load(const std::string& file)
{
    Clear();
    job = Decode(file);
}

void GifPlayer::Clear()
{
    job = {};
    OnDisabled();
}

std::string GifPlayer::Problem() const { return job.Done() && !job.Get() ? job.Get().Message() : ""; }

float GifPlayer::Length() const
{
    const Picture picture = GetPicture();
    return picture ? picture->Length() : 0;
}

void GifPlayer::Restart()
{
    time = 0;
    frame = 0;
    if (const Picture picture = GetPicture())
        ShowFrame(*picture);
}

void GifPlayer::OnFrame()
{
    const Picture picture = GetPicture();
    if (!picture) {
        // The texture check makes the placeholder only once, not in each frame.
        if (job.Done() && !texture)
            ShowPlaceholder();
        return;
    }
    // In a file of 2 s, 1.9 s plus 0.2 s wraps to 0.1 s. A negative speed counts as 0.
    time = std::fmod(time + Time::Delta() * std::max(speed, 0.0f), picture->Length());
    const size_t before = frame;
    // A time before the start of the current frame means that a new round has begun, so the search
    // starts over. Otherwise it continues from the current frame.
    if (time < (frame ? picture->EndOf(frame - 1) : 0))
        frame = 0;
    while (frame + 1 < picture->FrameCount() && time >= picture->EndOf(frame))
        ++frame;
    // Without a texture, the frame must be shown even if its index is unchanged, as after loading.
    if (frame != before || !texture)
        ShowFrame(*picture);
}

/// Frees the texture, so that invisible poses use no graphics memory.
void GifPlayer::OnDisabled()
{
    // Without a texture, this player has set no sprite, so the renderer's sprite is left alone.
    if (const Ref<SpriteRenderer> target = Get<SpriteRenderer>(); target && texture)
        target->sprite = nullptr;
    texture = nullptr;
    texels = {};
}

void GifPlayer::ShowFrame(const GifPicture& picture)
{
    const Ref<SpriteRenderer> target = Get<SpriteRenderer>();
    if (!target)
        return;
    if (!texture) {
        texture = Texture::Moving(picture.Width(), picture.Height(), Name());
        target->sprite = MakeSprite(texture);
    }
    picture.Unpack(frame, texels);
    texture->ShowNext(texels);
}

void GifPlayer::ShowPlaceholder()
{
    texture = Texture::FromBytes({}, Name());
    if (const Ref<SpriteRenderer> target = Get<SpriteRenderer>())
        target->sprite = MakeSprite(texture);
}

} // namespace engine
