// Serves the boards of songs and game modes and the ranking by points. Scores that players post are stored in
// "boards.json" of the server's folder. Most boards also contain invented players, the ranking by points 100,000 of
// them.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "tests/server/TestServer.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <httplib.h>
#include <mutex>
#include <optional>

namespace test {

namespace {

using engine::Json;
using std::string;

// Compared with the header of each request for songs and the ranking, and handed to the game in
// the settings at the end, so both sides agree.
constexpr const char* SongsKey = "5b1d7c0e-94a3-4f6e-8c2b-71e0a9d3f544";
constexpr const char* ModesKey = "c07e52fa-1d88-4b39-a6f4-2e95d8b01c63";

// No name or picture may contain "_", because KeyOf joins them with it and ModeBoard splits the
// key there.
constexpr const char* Names[] = {"Minh Anh", "はると", "Zoë",    "서연",   "Дмитрий", "Chloé", "李娜",
                                 "Jürgen",   "Ines",   "Nguyễn", "Mateus", "Ольга",   "Kenji", "Big Al"};
constexpr const char* Pictures[] = {"icons/pip-calm",    "icons/juno-calm", "icons/bram-calm",
                                    "icons/odette-calm", "icons/gale-calm", "icons/tamsin-calm"};
constexpr const char* Songs[] = {"lamplight-strut", "ferry-tango",    "nine-barrels",   "paper-comets",
                                 "storm-kite",      "glass-elevator", "tin-moon-radio", "salt-lantern"};

// Invented players carry just a number. KeyOf builds their key when a row is written, so a crowd
// of 100,000 needs no texts.
struct Entry {
    string key; ///< the part before the first "_" is the owner's id; "" for invented players
    int value = 0;
    int invented = 0; ///< number of the invented player, from 1; 0 for real ones
};
using Board = std::vector<Entry>;

string InventedName(int number) { return Names[size_t(number) % std::size(Names)]; }
string InventedPicture(int number) { return Pictures[size_t(number) % std::size(Pictures)]; }
// Number 7 gives "crowd-7_Jürgen_icons/juno-calm": 7 % 14 picks the name and 7 % 6 = 1 the
// picture.
string KeyOf(const Entry& entry)
{
    const int number = entry.invented;
    return number ? "crowd-" + std::to_string(number) + "_" + InventedName(number) + "_" + InventedPicture(number)
                  : entry.key;
}
// A key without "_" is its own owner, because substr then takes the whole text.
string OwnerOf(const string& key) { return key.substr(0, key.find('_')); }

// Scores that players have posted

std::mutex lock;

string FileOf(TestServer& server) { return server.Folder() + "/boards.json"; }

// Callers must hold `lock`. A file that is missing or doesn't contain an object counts as no
// boards, and the next post writes a new one.
Json ReadAll(TestServer& server)
{
    const auto text = engine::ReadTextFile(FileOf(server));
    auto boards = Json::Parse(text ? *text : "{}");
    return boards && boards->IsObject() ? *boards : Json::Object();
}

/// Stores an entry. Keeps only the best one of each owner.
void Post(TestServer& server, const string& board, const string& key, int value)
{
    // Held from reading to writing, because of two posts at the same time one would otherwise
    // overwrite the other.
    std::lock_guard guard(lock);
    Json boards = ReadAll(server);
    if (!boards.Has(board))
        boards.Set(board, Json::Object());
    // Refers into `boards`, so the entry set below is part of what is written to the file.
    Json& entries = *boards.Find(board);
    const string owner = OwnerOf(key);
    // An equal score replaces the entry and so brings in a changed name or picture. With 500
    // stored, 500 is taken and 499 is dropped.
    if (entries.Has(owner) && entries[owner]["value"].AsInt() > value)
        return;
    Json entry = Json::Object();
    entry.Set("key", key);
    entry.Set("value", value);
    entries.Set(owner, entry);
    if (auto written = engine::WriteFile(FileOf(server), boards.Write(4)); !written)
        throw std::runtime_error(written.Message());
}

/// Returns the entries of a board, the best first. Adds `crowd` invented players, of whom the best has `most` points.
Board Read(TestServer& server, const string& name, int crowd, int most)
{
    Board board;
    {
        // Covers only the reading of the file, so that posts don't wait until a large crowd is
        // built and sorted.
        std::lock_guard guard(lock);
        const Json boards = ReadAll(server);
        for (const Json& entry : boards[name])
            board.push_back({entry["key"].AsText(), entry["value"].AsInt()});
    }
    // Points fall with the logarithm of the number. With `most` = 6200, player 1 gets 6200, player
    // 1000 gets 3100 and player 100,000 gets 1033. From a million on, nothing would be left.
    for (int i = 1; i <= crowd; ++i)
        board.push_back({"", int(most * (1 - std::log10(i) / 6)), i});
    // Real players were added first, and a stable sort keeps them ahead of invented ones with
    // equal points.
    std::ranges::stable_sort(board, std::greater(), &Entry::value);
    return board;
}

// Answers

Json Row(const Entry& entry, size_t index)
{
    Json row = Json::Object();
    row.Set("playerId", KeyOf(entry));
    row.Set("score", entry.value);
    row.Set("index", int(index) + 1);
    return row;
}

// `end` is exclusive and may lie behind the last entry. The index in a row is the place on the
// whole board, so a part that starts at 7 begins with index 8.
Json Rows(const Board& board, size_t from, size_t end)
{
    Json rows = Json::List();
    for (size_t i = from; i < std::min(end, board.size()); ++i)
        rows.Add(Row(board[i], i));
    return rows;
}

// After false the answer is complete, and the caller only has to return.
bool IsAllowed(const httplib::Request& asked, httplib::Response& answer, const char* key)
{
    if (asked.get_header_value("cloudToken") == key)
        return true;
    answer.status = 403;
    answer.set_content("{\"message\": \"who are you?\"}", "application/json");
    return false;
}

void Answer(httplib::Response& answer, const Json& json) { answer.set_content(json.Write(), "application/json"); }

/// Returns the number of the invented player to whom a board belongs: 7 for "rvx.game_pp10_crowd-7". Such boards list
/// what the player is best at.
std::optional<int> InventedOwner(const string& board)
{
    // The 7 is the length of "_crowd-". The number ends at the first character that isn't a digit.
    const size_t start = board.find("_crowd-");
    return start == board.npos ? std::nullopt : std::optional(std::atoi(board.c_str() + start + 7));
}

// Everything follows from the player's number, so each request gets the same list. For player 7
// the first song has difficulty 3 and most = 120 + 180 + 0 = 300, which gives
// "salt-lantern_3_300_1.5" with 293 points.
Board InventedSongs(int player)
{
    Board songs;
    for (int i = 0; i < int(std::size(Songs)); ++i) {
        const int difficulty = (player + i) % 4, most = 120 + difficulty * 60 + i * 7;
        // "_" separates the parts of the key, so it can't stay in a song's name. The 8 must match
        // the length of `Songs`.
        songs.push_back({engine::Replace(Songs[(player + i) % 8], "_", "+") + "_" + std::to_string(difficulty) + "_" +
                             std::to_string(most) + "_1" + (i % 3 ? "" : ".5"),
                         most - 9 * i - player % 20});
    }
    // For player 7 the values start with 293, 111, 169, so they don't come out in order by
    // themselves.
    std::ranges::stable_sort(songs, std::greater(), &Entry::value);
    return songs;
}

// Needs no sorting: the total lies between 6001 and 9000, far above the other two. Player 7 gets
// 8993.
Board InventedBests(int player)
{
    return {{"TotalPP_", 9000 - player % 3000}, {"MaxPPOfSong_storm-kite", 240}, {"FavoriteSong_ferry-tango", 12}};
}

void AnswerRanking(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    constexpr int Crowd = 100000, Most = 6200;
    const Board all = Read(server, asked.get_param_value("leaderboardKey"), Crowd, Most);
    const string player = asked.get_param_value("deviceId");
    // Invented entries have an empty key, so an id that isn't empty finds only a posted score.
    // Without one, `own` is the size of the board.
    const size_t own = size_t(
        std::ranges::find_if(all, [&](const Entry& entry) { return OwnerOf(entry.key) == player; }) - all.begin());
    const size_t before = size_t(std::atoi(asked.get_param_value("before").c_str()));
    Json json = Json::Object();
    json.Set("board", Rows(all, 0, size_t(std::atoi(asked.get_param_value("top").c_str()))));
    // The smaller number keeps the unsigned difference from wrapping around. With own = 2 and
    // before = 5 the rows start at 0; with own = 10 and before = 3 they are those with index 8 to
    // 11.
    json.Set("playerPosition", own < all.size() ? Rows(all, own - std::min(own, before), own + 1) : Json::List());
    Answer(answer, json);
}

void AnswerBoard(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    if (!IsAllowed(asked, answer, SongsKey))
        return;
    // The ranking shares its path with the boards of songs; only this parameter tells them apart.
    if (asked.has_param("deviceId"))
        return AnswerRanking(server, asked, answer);
    const string name = asked.get_param_value("leaderboardKey");
    const bool isOfSong = name.find("_FreePlay_") != name.npos || name.find("_StoryMode_") != name.npos;
    const std::optional<int> invented = InventedOwner(name);
    // For an invented player, "top" asks for the list of songs, and a request without it gets the
    // summary. Boards that aren't of songs show posted scores only.
    const Board board = !invented                ? Read(server, name, isOfSong ? 60 : 0, 160000)
                        : asked.has_param("top") ? InventedSongs(*invented)
                                                 : InventedBests(*invented);
    Json json = Json::Object();
    json.Set("board", Rows(board, 0, 100));
    Answer(answer, json);
}

void TakePost(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    if (!IsAllowed(asked, answer, SongsKey))
        return;
    const auto post = Json::Parse(asked.body);
    const string board = post ? (*post)["leaderboardKey"].AsText() : "", key = post ? (*post)["userKey"].AsText() : "";
    // A body that can't be parsed leaves both texts empty and ends here, so `post` has a value
    // below.
    if (board.empty() || key.empty()) {
        answer.status = 400;
        return;
    }
    Post(server, board, key, (*post)["value"].AsInt());
    Json json = Json::Object();
    json.Set("code", 0);
    Answer(answer, json);
}

// Boards of game modes, which store the names of players in separate fields

Json ModeBoard(TestServer& server, const string& mode)
{
    const Board board = Read(server, mode, 40, 400000);
    Json players = Json::List();
    for (const Entry& entry : Board(board.begin(), board.begin() + std::min<long>(100, long(board.size())))) {
        // Takes apart what KeyOf or TakeModePost has joined: id, name and picture.
        const std::vector<string> parts = engine::Split(KeyOf(entry), "_");
        Json& player = players.Add(Json::Object());
        player.Set("playerId", parts[0]);
        player.Set("name", parts[1]);
        player.Set("avatarId", parts[2]);
        player.Set("score", entry.value);
    }
    Json json = Json::Object();
    json.Set("topPlayers", players);
    return json;
}

void AnswerMode(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    if (IsAllowed(asked, answer, ModesKey))
        Answer(answer, ModeBoard(server, asked.get_param_value("gameModeName")));
}

void TakeModePost(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    if (!IsAllowed(asked, answer, ModesKey))
        return;
    const auto post = Json::Parse(asked.body);
    if (!post || !(*post)["player"]) {
        answer.status = 400;
        return;
    }
    const Json& player = (*post)["player"];
    const string mode = (*post)["gameModeName"].AsText();
    // Uses the same form of key as the boards of songs, so that Post finds the owner before the
    // first "_" and keeps one entry for each.
    Post(server, mode, player["playerId"].AsText() + "_" + player["name"].AsText() + "_" + player["avatarId"].AsText(),
         (*post)["score"].AsInt());
    // Read again after storing, so the answer already contains the new score.
    Answer(answer, ModeBoard(server, mode));
}

/// Stores a player's picture where the game looks for it: "files/avatars/custom_DEVICE.jpeg".
void TakePicture(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    if (!IsAllowed(asked, answer, ModesKey))
        return;
    const string device = asked.get_file_value("deviceId").content;
    // The id becomes part of a file name. Without "/" and "." it can't lead to another folder.
    // Capital letters are refused too.
    const bool isPlain = !device.empty() && device.find_first_not_of("0123456789abcdef-") == device.npos;
    const string folder = server.Folder() + "/avatars";
    std::filesystem::create_directories(folder);
    if (!isPlain ||
        !engine::WriteFile(folder + "/custom_" + device + ".jpeg", asked.get_file_value("avatar").content)) {
        answer.status = 400;
        return;
    }
    Json json = Json::Object();
    json.Set("code", 0);
    json.Set("message", "custom_" + device);
    Answer(answer, json);
}

// Static initialization runs this, so the paths are registered without a call from elsewhere; the
// value itself isn't needed.
const bool added = TestServer::Add(
    {
        {"GET", "/songLeaderboard/leaderboard", AnswerBoard},
        {"POST", "/songLeaderboard/leaderboard", TakePost},
        {"GET", "/leaderboard/", AnswerMode},
        {"POST", "/leaderboard/player", TakeModePost},
        {"POST", "/userAsset/avatar/file", TakePicture},
    },
    {
        {"SONGBOARDURL", "{server}/songLeaderboard"},
        {"SONGBOARDKEY", SongsKey},
        {"MODEBOARDURL", "{server}/leaderboard"},
        {"MODEBOARDKEY", ModesKey},
        {"AVATARUPURL", "{server}"},
        {"AVATARUPKEY", ModesKey},
        {"AVATARU", "{server}/files/avatars/"},
    });

} // namespace

} // namespace test
