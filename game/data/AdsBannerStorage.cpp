/*
 * Counts clicks and views per banner in one JSON text. Both recording methods and
 * GiveBackBannerCounters end in Add, which merges new counts into the stored ones. To send the
 * counters, a caller takes them, which deletes them, and gives them back if that fails; counts
 * made in between are kept.
 */
#include "game/data/AdsBannerStorage.h"

#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/data/Age.h"
#include "game/data/StoredAnswer.h"
#include "game/data/StoredKey.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BannerCounter) { FIELDS(bannerId, clicked, viewed) }
DESCRIBE(BannerCounterCollection) { FIELDS(bannerCounters) }

static constexpr const char* CountersKey = "GetBannerCounters_key";
static constexpr const char* SubmissionKey = "SaveBannerEventSubmittionDate_Key";
static constexpr const char* CacheKey = "AdsBannersCacheKey";

static StoredKey ClickedKey(std::string_view bannerId) { return StoredKey("BannerClickedKey_", bannerId); }

void AdsBannerStorage::MarkBannerClicked(View bannerId)
{
    // This flag has its own key, so it outlasts TakeBannerCounters.
    SetValue(ClickedKey(bannerId), 1);
    Add({{.bannerId = std::string(bannerId), .clicked = 1}});
}

bool AdsBannerStorage::IsBannerClicked(View bannerId) const { return GetValue(ClickedKey(bannerId), 0) > 0; }

void AdsBannerStorage::RecordBannerViews(const Ids& bannerIds)
{
    Counters views;
    // An id that occurs twice yields two entries, and Add counts two views.
    for (const std::string& id : bannerIds)
        views.push_back({.bannerId = id, .viewed = 1});
    Add(views);
}

void AdsBannerStorage::Add(const Counters& counters)
{
    // Once 100 banners are stored, a new one is dropped, but the known ones still count.
    constexpr size_t Most = 100;
    BannerCounterCollection all{GetBannerCounters()};
    for (const BannerCounter& added : counters) {
        auto found = std::ranges::find(all.bannerCounters, added.bannerId, &BannerCounter::bannerId);
        if (found != all.bannerCounters.end()) {
            // The stored value is clamped before the addition, because it comes from a text that
            // may hold any number.
            found->clicked = ClampCounter(found->clicked) + added.clicked;
            found->viewed = ClampCounter(found->viewed) + added.viewed;
        } else if (all.bannerCounters.size() < Most) {
            all.bannerCounters.push_back(added);
        }
    }
    SetValue(CountersKey, ToJson(all, 4));
}

AdsBannerStorage::Counters AdsBannerStorage::GetBannerCounters() const
{
    const auto stored = FromJson<BannerCounterCollection>(GetValue(CountersKey, ""));
    return stored && *stored ? (*stored)->bannerCounters : Counters(); // no counters if the text is damaged
}

AdsBannerStorage::Counters AdsBannerStorage::TakeBannerCounters()
{
    Counters counters = GetBannerCounters();
    DeleteKey(CountersKey);
    return counters;
}

// If 5 views were taken and 2 were recorded since, the banner has 7 afterwards.
void AdsBannerStorage::GiveBackBannerCounters(const Counters& counters) { Add(counters); }

/// A missing or unreadable date counts as "never submitted".
bool AdsBannerStorage::CanSubmitBannerEvents() const
{
    // Exactly 24 hours aren't enough. A date in the future gives infinity, so a clock that was
    // wrong can't block submissions.
    return HoursSince(DateTime::Read(GetValue(SubmissionKey, ""), DateForm::Stamp), UtcNow()) > 24;
}

void AdsBannerStorage::SaveEventSubmissionDate() { SetValue(SubmissionKey, UtcNow().Write(DateForm::Stamp)); }

void AdsBannerStorage::SaveBannerCache(View collection) { StoreAnswer(CacheKey, collection); }
std::string AdsBannerStorage::LoadBannerCache() const { return GetValue(CacheKey, ""); }

} // namespace rvx
