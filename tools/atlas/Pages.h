/// Packs pictures on square pages and writes the pages to disk, as compressed files `page-NUMBER-LEVEL`. Each level has
/// half the resolution of the one before, so that a small window loads small pages.
#pragma once

#include "tools/atlas/Picture.h"

#include <functional>
#include <string>
#include <string_view>

constexpr int PageSide = 2048;
constexpr int PageLevels = 4;
/// Width of the border around each picture, in texels. It repeats the picture's edge. On the third level, one texel of
/// it remains.
constexpr int Gutter = 4;
constexpr int LargestPicture = PageSide - 2 * Gutter;

/// A line of pages.txt: folders whose pictures are packed together.
struct Group {
    /// True if the line is indented. Its pictures are seen together with those of the last line that isn't. They first
    /// fill the gaps on the pages of that line.
    bool isInner;
    std::vector<std::string> folders;
};
using Groups = std::vector<Group>;
Groups ReadGroups(const std::filesystem::path& file);

/// Sets page, x and y of all pictures. Returns the number of pages.
int Pack(std::vector<Picture>& pictures, const Groups& groups);
void WritePages(const std::vector<Picture>& pictures, int pages, const std::filesystem::path& folder);
std::string Index(const std::vector<Picture>& pictures, int pages);

std::string Compressed(const std::vector<uint32_t>& texels);
/// Fills `texels`, which must have the right size already. Returns false if the bytes are damaged.
bool Decompress(std::string_view bytes, std::vector<uint32_t>& texels);
/// Writes a temporary file and renames it, so that no incomplete file gets this name.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
/// Calls `work(0)` to `work(count - 1)` on all cores. Then throws the first error, if there was one.
void InParallel(int count, const std::function<void(int)>& work);
