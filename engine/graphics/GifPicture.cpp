/*
 * Turns the bytes of a GIF into complete frames, each packed with LZ4, and unpacks single frames
 * on demand. The reader serves one decoding: it takes the records in file order, lets a graphics
 * extension set `control` for the next image, draws that image over the canvas, stores a packed
 * copy, and then prepares the canvas for the next frame. Stored texels have their bytes in the
 * order red, green, blue, alpha; `Unpack` converts them for the device. All pictures share one
 * count of packed bytes.
 */
#include "engine/graphics/GifPicture.h"

#include "engine/graphics/Gl.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <gif_lib.h>
#include <lz4.h>
#include <string>

namespace engine {

/// Draws the frames one after the other onto a canvas, as the file describes it.
class GifReader {
public:
    // `DGifOpen` already calls `Read` for the header, so `rest` must be set by then and has to
    // stay declared before `gif`.
    explicit GifReader(std::string_view rest) : rest(rest), gif(DGifOpen(this, Read, nullptr)) {}
    ~GifReader() { DGifCloseFile(gif, nullptr); }
    GifReader(const GifReader&) = delete;
    GifReader& operator=(const GifReader&) = delete;

    Result<std::shared_ptr<const GifPicture>> Decode();

private:
    static constexpr int LongestSide = 1024;
    static constexpr size_t MostFrames = 200;
    using Palette = std::array<uint32_t, 256>;

    static int Read(GifFileType* gif, GifByteType* to, int count);
    bool ReadExtension();
    Outcome ReadFrame();
    Palette Colors() const;
    bool Draw(const GifImageDesc& place);
    void DrawRow(const GifImageDesc& place, int row, const Palette& colors);
    void ClearBehind(const GifImageDesc& place);
    float Seconds() const;
    Error Damaged() const;

    std::string_view rest; ///< the bytes that are not read yet
    GifFileType* gif;      ///< null if the file doesn't begin like a GIF
    std::shared_ptr<GifPicture> picture;
    GraphicsControlBlock control = NoControl;
    std::vector<uint32_t> canvas, before; ///< the bottom row first
    std::vector<GifPixelType> line;

    static constexpr GraphicsControlBlock NoControl{DISPOSAL_UNSPECIFIED, false, 0, NO_TRANSPARENT_COLOR};
};

int GifReader::Read(GifFileType* gif, GifByteType* to, int count)
{
    std::string_view& rest = static_cast<GifReader*>(gif->UserData)->rest;
    // With 10 bytes left and 255 wanted, this copies 10 and returns 10, which giflib takes as a
    // failed read.
    const size_t length = std::min(rest.size(), size_t(std::max(count, 0)));
    std::memcpy(to, rest.data(), length);
    rest.remove_prefix(length);
    return int(length);
}

Error GifReader::Damaged() const
{
    const char* reason = gif && gif->Error ? GifErrorString(gif->Error) : nullptr;
    return Error{std::string("a damaged GIF file") + (reason ? std::string(": ") + reason : "")};
}

Result<std::shared_ptr<const GifPicture>> GifReader::Decode()
{
    if (!gif)
        return Error{"no GIF file"};
    const int width = gif->SWidth, height = gif->SHeight;
    // Checked before anything is allocated, so the canvas takes at most 1024 x 1024 x 4 bytes,
    // which is 4 MiB.
    if (width < 1 || height < 1 || width > LongestSide || height > LongestSide)
        return Error{"a GIF of " + std::to_string(width) + " x " + std::to_string(height) + " pixels isn't supported"};
    picture.reset(new GifPicture(width, height));
    canvas.resize(size_t(width) * size_t(height));

    // An unreadable record type ends the loop like the end mark does, and the frames so far are
    // kept. A failure inside an extension or image rejects the whole file.
    for (GifRecordType record; DGifGetRecordType(gif, &record) == GIF_OK && record != TERMINATE_RECORD_TYPE;) {
        if (record == EXTENSION_RECORD_TYPE && !ReadExtension())
            return Damaged();
        if (record != IMAGE_DESC_RECORD_TYPE)
            continue;
        if (Outcome read = ReadFrame(); !read)
            return Error{read.Message()};
    }
    // `Length` reads the last frame, so a picture without frames must not get out.
    if (!picture->FrameCount())
        return Damaged();
    return std::shared_ptr<const GifPicture>(picture); // even if the file lacks its end mark, as some do
}

bool GifReader::ReadExtension()
{
    int code = 0;
    GifByteType* block = nullptr; // its first byte is its length
    if (DGifGetExtension(gif, &code, &block) != GIF_OK)
        return false;
    if (code == GRAPHICS_EXT_FUNC_CODE && block)
        DGifExtensionToGCB(block[0], block + 1, &control); // doesn't change `control` if the length is wrong
    // The remaining blocks are read even if nobody needs them, because the next record begins
    // after the last one.
    while (block)
        if (DGifGetExtensionNext(gif, &block) != GIF_OK)
            return false;
    return true;
}

// The order matters: the canvas is saved before drawing, stored before it is cleared, and
// `control` is reset last, because the colours, the time and the clearing all depend on it.
Outcome GifReader::ReadFrame()
{
    if (picture->FrameCount() == MostFrames)
        return Error{"a GIF of more than " + std::to_string(MostFrames) + " frames isn't supported"};
    if (DGifGetImageDesc(gif) != GIF_OK)
        return Damaged();
    const GifImageDesc place = gif->Image;
    // Only the size is limited here. A frame may still reach over the edge of the picture, so
    // `DrawRow` and `ClearBehind` clip it.
    if (place.Width < 1 || place.Height < 1 || place.Width > LongestSide || place.Height > LongestSide)
        return Damaged();
    if (control.DisposalMode == DISPOSE_PREVIOUS)
        before = canvas;
    if (!Draw(place))
        return Damaged();
    if (Outcome added = picture->Add(canvas, Seconds()); !added)
        return added;
    ClearBehind(place);
    control = NoControl;
    return Done{};
}

/// Returns how long the frame is shown. Times below 0.02 s count as 0.1 s, as in browsers. Authors of GIF files rely on
/// that.
float GifReader::Seconds() const { return control.DelayTime < 2 ? 0.1f : float(control.DelayTime) / 100; }

/// Returns the colours of the current frame. Numbers without a colour are transparent.
GifReader::Palette GifReader::Colors() const
{
    Palette colors{};
    // A frame's own colour table replaces the common one entirely.
    const ColorMapObject* map = gif->Image.ColorMap ? gif->Image.ColorMap : gif->SColorMap;
    const int count = map ? std::min(map->ColorCount, int(colors.size())) : 0;
    for (int i = 0; i < count; ++i)
        if (i != control.TransparentColor) {
            const GifColorType& color = map->Colors[i];
            // Alpha 255 makes even black differ from 0, so `DrawRow` can take 0 as transparent.
            const uint8_t texel[] = {color.Red, color.Green, color.Blue, 255};
            std::memcpy(&colors[size_t(i)], texel, sizeof texel);
        }
    return colors;
}

bool GifReader::Draw(const GifImageDesc& place)
{
    struct Pass {
        int first, step;
    };
    // An interlaced frame of 10 rows arrives as rows 0, 8, then 4, then 2, 6, then 1, 3, 5, 7, 9.
    constexpr Pass interlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}}, plain[] = {{0, 1}};
    const Palette colors = Colors();
    line.resize(size_t(place.Width));
    for (const Pass& pass : place.Interlace ? std::span<const Pass>(interlaced) : std::span<const Pass>(plain))
        for (int row = pass.first; row < place.Height; row += pass.step) {
            // Rows outside the picture must be read too, because the rows are compressed as one
            // stream.
            if (DGifGetLine(gif, line.data(), place.Width) != GIF_OK)
                return false;
            DrawRow(place, row, colors);
        }
    return true;
}

void GifReader::DrawRow(const GifImageDesc& place, int row, const Palette& colors)
{
    // Flips the rows: in a picture 100 high, row 0 of a frame with `Top` 10 goes to y = 89. Rows
    // below the picture get a negative y.
    const int y = picture->height - 1 - (place.Top + row);
    if (y < 0)
        return;
    uint32_t* target = canvas.data() + size_t(y) * size_t(picture->width);
    for (int x = place.Left; x < std::min(place.Left + place.Width, picture->width); ++x)
        if (const uint32_t color = colors[line[size_t(x - place.Left)]])
            target[x] = color;
}

void GifReader::ClearBehind(const GifImageDesc& place)
{
    // Swapping avoids a copy. What `before` holds afterwards doesn't matter, because it is
    // overwritten before its next use.
    if (control.DisposalMode == DISPOSE_PREVIOUS)
        canvas.swap(before);
    if (control.DisposalMode != DISPOSE_BACKGROUND)
        return;
    // `left` is clipped as well, so that a frame entirely beyond the right edge gives an empty
    // range and not a reversed one.
    const int left = std::min(place.Left, picture->width), right = std::min(place.Left + place.Width, picture->width);
    for (int row = place.Top; row < std::min(place.Top + place.Height, picture->height); ++row) {
        uint32_t* target = canvas.data() + size_t(picture->height - 1 - row) * size_t(picture->width);
        std::fill(target + left, target + right, 0u);
    }
}

Result<std::shared_ptr<const GifPicture>> GifPicture::Decode(std::string_view file) { return GifReader(file).Decode(); }

// Gives back what `Add` counted, also for a picture whose decoding failed halfway.
GifPicture::~GifPicture()
{
    for (const Frame& frame : frames)
        memoryInUse -= frame.packed.size();
}

Outcome GifPicture::Add(const std::vector<uint32_t>& texels, float seconds)
{
    const int size = int(texels.size() * sizeof(uint32_t));
    std::vector<char> packed(size_t(LZ4_compressBound(size)));
    const int length =
        LZ4_compress_default(reinterpret_cast<const char*>(texels.data()), packed.data(), size, int(packed.size()));
    if (memoryInUse + size_t(length) > memoryLimit)
        return Error{"not enough memory left for this GIF"};
    memoryInUse += size_t(length);
    // Stores end times, not durations: frames of 0.1, 0.1 and 0.05 s end at 0.1, 0.2 and 0.25.
    // Copying `length` bytes drops the spare room of the buffer.
    frames.push_back({(frames.empty() ? 0 : Length()) + seconds, {packed.begin(), packed.begin() + length}});
    return Done{};
}

void GifPicture::Unpack(size_t frame, std::vector<uint32_t>& texels) const
{
    texels.resize(size_t(width) * size_t(height));
    const std::vector<char>& packed = frames[frame].packed;
    LZ4_decompress_safe(packed.data(), reinterpret_cast<char*>(texels.data()), int(packed.size()),
                        int(texels.size() * sizeof(uint32_t)));
    gl::ToColorFormat(texels);
}

} // namespace engine
