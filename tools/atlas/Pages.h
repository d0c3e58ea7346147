/// Pictures packed on square pages, and how the pages stand on the disk: `page-NUMBER-LEVEL`, compressed, each level
/// half as fine as the one before, so that a small window loads small pages.
#pragma once

#include "tools/atlas/Picture.h"

#include <functional>
#include <string>
#include <string_view>

constexpr int PageSide = 2048;
constexpr int PageLevels = 4;
constexpr int Gutter = 4; ///< texels around each picture that repeat its edge: one is left on the third level
constexpr int LargestPicture = PageSide - 2 * Gutter;

/// Folders whose pictures are packed together, group after group.
struct Group {
    bool isInner; ///< seen together with the last outer one: fills the gaps on its pages first
    std::vector<std::string> folders;
};
using Groups = std::vector<Group>;
Groups ReadGroups(const std::filesystem::path& file);

/// Sets page, x and y of all; gives the number of pages.
int Pack(std::vector<Picture>& pictures, const Groups& groups);
void WritePages(const std::vector<Picture>& pictures, int pages, const std::filesystem::path& folder);
std::string Index(const std::vector<Picture>& pictures, int pages);

std::string Compressed(const std::vector<uint32_t>& texels);
/// Fills `texels`, which have their number; false when the bytes are damaged.
bool Decompress(std::string_view bytes, std::vector<uint32_t>& texels);
/// All or nothing: through a temporary file.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
/// Calls `work(0)` to `work(count - 1)` on all cores; the first error is thrown here.
void InParallel(int count, const std::function<void(int)>& work);
