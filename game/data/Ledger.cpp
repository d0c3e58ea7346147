/*
 * Keeps each count equal to a sum of entries, so that the progress of two devices can be combined
 * entry by entry. WriteLedger turns the difference between a count and its entries into an entry;
 * CountFromLedger goes the other way and overwrites the count with the sum. Changes must therefore
 * be in the ledger before CountFromLedger runs, or they are lost. The remaining functions give
 * older data a ledger, or use the entries to tell whether a reward or a backup is already
 * contained in the progress.
 */
#include "game/data/Ledger.h"

#include "engine/base/Hash.h"
#include "engine/base/Numbers.h"
#include "game/data/GameConfig.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredKey.h"

#include <algorithm>
#include <map>

namespace rvx {

using namespace engine;

namespace {

constexpr std::string_view Coins = "PlayerCoin";

/// Returns true if the setting grows and shrinks, so that two devices' changes add up. Best scores and what is unlocked
/// don't: there the larger value is right.
bool IsCount(std::string_view key)
{
    constexpr std::string_view Beginnings[] = {
        Coins, "num_", "gachaItem_", "ads_song_", "AchievementCounterKey_", "number_time_play_song"};
    // The beginning alone isn't enough: a key that IsInBackup rejects gets no entries.
    return std::ranges::any_of(Beginnings, [key](std::string_view part) { return key.starts_with(part); }) &&
           IsInBackup(key);
}

bool IsEntry(std::string_view key) { return key.starts_with(LedgerPrefix); }

std::string EntryKey(std::string_view source, std::string_view count)
{
    return std::string(StoredKey(LedgerPrefix, source, "/", count));
}

/// The coins that a new player has. They count only once, although each device that starts from the beginning gives
/// them.
std::string FirstCoins() { return EntryKey("first-coins", Coins); }

/// An entry without a count. It lets ContinuesBackup recognise a state of the progress, even if no count has changed.
std::string MarkOf(std::string_view source) { return EntryKey(source, ""); }

/// Returns the sum of all entries of each count.
std::map<std::string, double, std::less<>> Sums(const Settings& progress)
{
    // The sums are double because several int entries together can exceed the range of int.
    std::map<std::string, double, std::less<>> sums;
    for (const std::string& key : progress.Keys())
        if (IsEntry(key))
            sums[std::string(CountOfEntry(key))] += progress.GetInt(key);
    return sums;
}

} // namespace

std::string_view CountOfEntry(std::string_view key)
{
    // The search starts after the prefix, which itself ends with a slash: "ledger/ab/PlayerCoin"
    // gives "PlayerCoin". Without a second slash, npos + 1 is 0 and the whole key is returned. The
    // result is a view into the key's text and must not outlive it.
    return IsEntry(key) ? key.substr(key.find('/', LedgerPrefix.size()) + 1) : key;
}

void WriteLedger(Settings& progress, std::string_view source)
{
    // This must happen before Sums, or the first coins would be recorded again as a change under
    // this source.
    if (progress.Has(Coins) && !progress.Has(FirstCoins()))
        progress.SetInt(FirstCoins(), GameConfig::DEFAULT_PLAYER_COIN);
    auto sums = Sums(progress);
    for (const std::string& key : progress.Keys()) {
        // A count without entries has the sum 0, so its whole value becomes an entry.
        if (!IsCount(key) || progress.GetInt(key) == sums[key])
            continue;
        const std::string entry = EntryKey(source, key);
        // Adds to this source's entry instead of replacing it. If the count is 470 and its entries
        // sum to 250, of which 30 are from this source, the entry becomes 30 + 470 - 250 = 250.
        // After spending, the difference is negative, and the entry may be too.
        progress.SetInt(entry, ToInt(progress.GetInt(entry) + progress.GetInt(key) - sums[key]));
    }
}

void WriteLedger(Settings& progress)
{
    const std::string source = NewUuidDigits().substr(0, 12);
    WriteLedger(progress, source);
    progress.SetInt(MarkOf(source), 1);
}

void AddLedger(Settings& backup)
{
    if (HasLedger(backup) || backup.Keys().empty())
        return;
    // The content is collected before WriteLedger adds keys, so the mark depends only on the
    // backup as it arrived.
    std::string content;
    for (const std::string& key : backup.Keys())
        content += key + "=" + backup.GetText(key, std::to_string(backup.GetInt(key))) + "\n";
    WriteLedger(backup, BeforeLedger);
    backup.SetInt(MarkOf(Sha1Hex(content).substr(0, 12)), 1);
}

void PayBackFirstCoins(Settings& backup, const Settings& progress)
{
    // Keys that end with "/" are the marks. If the progress has none of the backup's marks, it
    // doesn't descend from this backup.
    const bool hasBegunAnew = std::ranges::none_of(
        backup.Keys(), [&](const std::string& key) { return IsEntry(key) && key.ends_with("/") && progress.Has(key); });
    const int first = GameConfig::DEFAULT_PLAYER_COIN, spent = first - progress.GetInt(Coins, first);
    const std::string entry = EntryKey("first-coins-paid-back", Coins);
    // The entry is raised to the larger amount, not added to. With 100 first coins and 30 left, 70
    // were spent, and an earlier 40 becomes 70, not 110. A player with more than the first coins
    // has a negative amount and gets nothing.
    if (HasLedger(backup) && hasBegunAnew && spent > backup.GetInt(entry))
        backup.SetInt(entry, std::min(spent, first));
}

void CountFromLedger(Settings& progress)
{
    // Marks add up under the empty name, which IsCount rejects, so they don't become a setting.
    // Entries of 100 and -150 give 0, not -50.
    for (const auto& [count, sum] : Sums(progress))
        if (IsCount(count))
            progress.SetInt(count, ToInt(std::max(sum, 0.0)));
}

bool WriteReward(std::string_view source, std::string_view count, int amount)
{
    const std::string entry = EntryKey(source, count);
    if (StoredSettings().Has(entry))
        return false;
    // Until the caller has added the amount to the count, WriteLedger must not run: it would take
    // the gap for spending and write a negative entry that cancels the reward.
    StoredSettings().SetInt(entry, amount);
    return true;
}

void TakeBackMoved()
{
    Settings& here = StoredSettings();
    std::vector<std::string> moved = here.Keys();
    std::erase_if(moved, [](const std::string& key) { return !key.starts_with(MovedToBackupPrefix); });
    if (moved.empty())
        return;
    for (const std::string& key : moved) {
        const std::string_view count = std::string_view(key).substr(MovedToBackupPrefix.size());
        // Both amounts contain the first coins, so these are subtracted once: with 100 first
        // coins, 130 here and 180 moved give 210. A missing or unreadable amount of coins counts
        // as the first coins.
        const int first = count == Coins ? GameConfig::DEFAULT_PLAYER_COIN : 0;
        if (IsCount(count))
            here.SetInt(count,
                        ToInt(double(here.GetInt(count, first)) + ParseInt(here.GetText(key)).value_or(first) - first));
        // Without the key, a later call can't add the same amount again.
        here.Erase(key);
    }
    WriteLedger(here, BeforeLedger);
}

bool HasLedger(const Settings& progress) { return std::ranges::any_of(progress.Keys(), IsEntry); }

bool ContinuesBackup(const Settings& progress, const Settings& backup)
{
    // One entry that the progress lacks makes this false. A backup without entries gives true.
    return std::ranges::all_of(backup.Keys(),
                               [&](const std::string& key) { return !IsEntry(key) || progress.Has(key); });
}

} // namespace rvx
