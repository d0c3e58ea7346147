/*
 * Turns a JSON list of regions into a playable font and picks the region for a note. Make parses,
 * filters, averages and sorts in that order. FindRegion relies on the result: a list that isn't
 * empty and ascends by key.
 */
#include "game/stage/characters/SoundFontData.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SFZItem)
{
    FIELDS(key, lokey, hikey, pan, loop_mode, pitch_keycenter, region_label, tune, offset, end, loop_start, loop_end)
    FIELDS(sample, lfo06_wave, lfo06_pitch, lfo06_pitch_oncc129, lfo06_pitch_oncc1, lfo06_freq)
    FIELDS(amplitude_oncc11, amplitude_curvecc11)
}

Result<std::shared_ptr<SoundFontData>> SoundFontData::Make(AudioClipRef clip, std::shared_ptr<TextAsset> list)
{
    Result<Json> json = Json::Parse(list->text);
    if (!json)
        return Error{json.Message()};
    if (!json->IsList())
        return Error{"a sound font is a list of regions"};

    auto font = std::make_shared<SoundFontData>();
    std::vector<SFZItem>& items = font->Items;
    for (const Json& region : *json)
        FromJson(region, items.emplace_back());
    std::erase_if(items, [](const SFZItem& item) { return item.key == -1 && item.pitch_keycenter == 0; });
    // One region with a key is enough to drop those that only have pitch_keycenter, so RootKey
    // reads the same field for all that remain.
    if (std::ranges::any_of(items, [](const SFZItem& item) { return item.key != -1; }))
        std::erase_if(items, [](const SFZItem& item) { return item.key == -1; });
    if (items.empty())
        return Error{"a sound font without a region that has a key"};

    int64_t sum = 0;
    for (const SFZItem& item : items)
        sum += item.RootKey();
    // Integer division drops the fraction: roots 60, 64 and 67 give 191 / 3 = 63.
    font->averageKey = int(sum / int64_t(items.size()));
    if (font->averageKey == 0)
        font->averageKey = items.front().RootKey();
    LogInfo("Sfz item count {} average key {}", items.size(), font->averageKey);
    // Stable, so among regions with the same key the first in the list stays first, and FindRegion
    // returns that one.
    std::ranges::stable_sort(items, {}, &SFZItem::key);
    font->SfzClip = std::move(clip);
    font->SfzTextAsset = std::move(list);
    return font;
}

const SFZItem& SoundFontData::FindRegion(int note) const
{
    auto find = [&](auto fits) { return std::ranges::find_if(Items, fits); };
    // An exact key wins over a range, and a range over the next higher key. With keys 60 and 64
    // and no ranges, note 62 gets 64, and note 70, above all keys, gets the last region.
    auto found = find([&](const SFZItem& item) { return item.key == note; });
    if (found == Items.end())
        found = find([&](const SFZItem& item) { return item.lokey <= note && note <= item.hikey; });
    if (found == Items.end())
        found = find([&](const SFZItem& item) { return item.key >= note; });
    return found == Items.end() ? Items.back() : *found;
}

} // namespace rvx
