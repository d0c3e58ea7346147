// Tests leaderboards: what the server stores, and what this device keeps.
#include "engine/app/Device.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/Scores.h"
#include "game/online/CloudApiClient.h"
#include "game/online/GameModeLeaderboards.h"
#include "game/online/PlayPoints.h"
#include "game/online/PlayerPPManager.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/online/Online.h"

#include <filesystem>
#include <map>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// The text must be valid JSON, because the parse result is dereferenced without a check.
template<class T> T Read(std::string_view json)
{
    T record;
    FromJson(*Json::Parse(json), record);
    return record;
}

/// Answers the scores of game modes in the order that the test chooses.
class LateClient : public LeaderboardApiClient {
public:
    void Describe(Describer&);
    // Keeps the success callback under its score and answers nothing yet. The failure callback is
    // dropped, so a request to this client either succeeds through Answer or stays open.
    void PostGameModeScore(const PostGameModeScoreRequest& request, Success<PostGameModeScoreResponse> onSuccess,
                           Failed) override
    {
        posts.emplace(request.score, std::move(onSuccess));
    }
    // Answers with a board of one entry that holds the given score. The score must have been
    // posted before, because the result of the search is used unchecked. The request stays in the
    // list afterwards, so the size of the list counts all requests made, not just the open ones.
    void Answer(int score)
    {
        posts.find(score)->second(
            Read<PostGameModeScoreResponse>(fmt::format(R"({{"topPlayers":[{{"score":{}}}]}})", score)));
    }
    // A multimap, so that a score sent twice adds a second entry and shows up in the count. A
    // plain map would swallow the repetition.
    std::multimap<int, Success<PostGameModeScoreResponse>> posts;
};
DESCRIBE(LateClient) { BASES(LeaderboardApiClient) }

// Gives each test a connected game with leaderboard clients and a known player. The member
// `online` is constructed before the constructor's body runs, so the addresses of the test server
// are already in use when the clients are added.
class BoardsTest : public LevelTest {
protected:
    BoardsTest()
    {
        Ref<Object> services = CreateObject("Services");
        services->Add<LeaderboardApiClient>();
        services->Add<CloudApiClient>();
        Set(Scores::postSongScore, Scores::postSongScore);
        Set(GameConfig::IS_ENABLE_SONG_LEADERBOARD, 1);
        Set(GameConfig::PP_RANKING_ENABLE, 1);
        // The underscore is deliberate: it is also the separator inside entries, so the tests can
        // see where the name is changed for sending ("Al-ice") and where it is kept ("Al_ice").
        Stored().SetPlayerName("Al_ice");
        Stored().SetAvatarId("icons/juno_calm");
    }
    // Takes the settings as a parameter, so that the same code can read the live settings and a
    // second copy loaded from the file.
    static std::vector<PlayPoints> Unsent(const Settings& settings)
    {
        return Read<UnsentPoints>(settings.GetText("pp10_Unsent")).plays;
    }
    static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

    /// Sends a request and returns "yes", "no", or "" if there was no answer.
    template<class T, class F> std::string Ask(F request, T& answer)
    {
        // Answers are appended, not assigned, so a request that calls back twice before the wait
        // ends gives "yesyes" or "yesno" and fails the comparison. On failure `answer` keeps its
        // earlier content.
        std::string told;
        request([&](const T& record) { told += "yes", answer = record; }, [&] { told += "no"; });
        Online::WaitUntil([&] { return !told.empty(); });
        return told;
    }

    Online online;
};

// An entry packs id, name and picture into one text. The first underscore ends the id, the second
// ends the name, and the rest is the picture, even with more underscores: "dev_Al_av_1" gives
// "dev", "Al" and "av_1". Missing parts are empty.
TEST_F(BoardsTest, EntriesSayWhoseTheyAre)
{
    struct Case {
        const char *key, *id, *name, *avatar;
    };
    for (const auto& [key, id, name, avatar] : {Case{"dev_Al_av_1", "dev", "Al", "av_1"},
                                                {"dev__x", "dev", "", "x"},
                                                {"dev_はると_", "dev", "はると", ""},
                                                {"dev", "dev", "", ""},
                                                {"", "", "", ""}}) {
        // The separate name "no" is a decoy: it must lose against the name inside the playerId,
        // even when that one is empty.
        const auto player = Read<SongLeaderboardPlayer>(R"({"name":"no","playerId":")" + std::string(key) + "\"}");
        EXPECT_EQ(player.PlayerId() + "/" + player.Name() + "/" + player.AvatarId(),
                  std::string(id) + "/" + name + "/" + avatar);
        EXPECT_FALSE(player.IsMainPlayer());
    }
    // An entry counts as the player's own when its id part is the id of this device. The stored
    // "Old" and "pip" are then ignored.
    const auto own = Read<LeaderboardPlayerPP>(R"({"playerId":")" + Device::Id() + R"(_Old_pip"})");
    EXPECT_EQ(own.Name() + own.AvatarId(), "Al_iceicons/juno_calm")
        << "the player's own entry must show the present name and picture";

    // The parts are song, difficulty, maximum score and speed. A plus stands for an underscore in
    // the song's id, since a real one would split it, and a decimal comma is read as a point. Here
    // 2 * 1000 + 344 gives 2344.
    const auto song = Read<LeaderboardSongPP>(R"({"playerId":"my+song_2_344_1,5","score":300})");
    EXPECT_EQ(song.PlayerId() + "/" + song.Speed(), "my_song/1.5");
    EXPECT_EQ(song.GameDifficult() * 1000 + song.MaxScore(), 2344);
    // A part that is missing or not a number falls back to a default: the speed is "1", and
    // difficulty and maximum score add up to 0, which together read "10".
    const auto bare = Read<LeaderboardSongPP>(R"({"playerId":"song_x"})");
    EXPECT_EQ(bare.Speed() + std::to_string(bare.GameDifficult() + bare.MaxScore()), "10");
}

TEST_F(BoardsTest, SongScoresComeBackUnderThePlayersName)
{
    Song song;
    song.id = "a_b";
    PostSongScoreResponse posted;
    GetSongLeaderboardResponse board;
    const auto post = [&](auto yes, auto no) {
        // A million points put the player at the top of the board, which is why the own entry is
        // expected at index 0 below.
        ILeaderboardClient::current->PostSongScore({song, GameMode::FreePlay, 1e6f}, yes, no);
    };
    const auto get = [&](auto yes, auto no) {
        ILeaderboardClient::current->GetSongLeaderboard({song.id, GameMode::FreePlay}, yes, no);
    };
    EXPECT_EQ(Ask(post, posted), "yes");
    EXPECT_EQ(Ask(get, board), "yes");
    // Must stop the test on failure, because the next lines index into the board.
    ASSERT_GT(board.board.size(), 50u);
    EXPECT_TRUE(board.board[0].IsMainPlayer());
    EXPECT_EQ(board.board[0].PlayerInfo()[1], "Al-ice")
        << "underscores separate the parts of an entry, so the name must be sent without them";

    // Both requests must report the failure exactly once for every kind of fault, hence "nono". An
    // answer that merely arrives isn't enough.
    for (const TestServer::Mode fault : Faults) {
        online.server.SetMode(fault);
        EXPECT_EQ(Ask(post, posted) + Ask(get, board), "nono") << "TestServer::Mode " << int(fault);
    }
    // With the leaderboard switched off, the request is dropped silently: neither callback is
    // called and the server sees nothing.
    GameConfig::IS_ENABLE_SONG_LEADERBOARD = 0;
    const int before = online.server.Requests();
    get([](const auto&) { ADD_FAILURE(); }, [] { ADD_FAILURE(); });
    Frames(5);
    EXPECT_EQ(online.server.Requests(), before);
}

TEST_F(BoardsTest, OfAHundredThousandTheBestAndThePlacesAboveTheOwnAreTold)
{
    // Nobody listens for the answer to this post, so the test can't know when the server has
    // stored it. It therefore repeats the query below until the player has a position.
    ILeaderboardClient::current->PostTotalPP(PostTotalPPRequest(1100), {}, {});
    GetTotalPPLeaderboardResponse ranking;
    const auto get = [&](auto yes, auto no) { ILeaderboardClient::current->GetTotalPPLeaderboard({}, yes, no); };
    Online::WaitUntil([&] { return Ask(get, ranking) == "yes" && !ranking.playerPosition.empty(); });
    EXPECT_EQ(ranking.board.size(), 100u);
    // The positions hold the two places above the player and then the player, so the first index
    // plus 2 equals the last. The own place is far outside the 100 entries of the board.
    ASSERT_EQ(ranking.playerPosition.size(), 3u);
    EXPECT_TRUE(ranking.playerPosition[2].IsMainPlayer());
    EXPECT_GT(ranking.playerPosition[2].Index(), 80000);
    EXPECT_EQ(ranking.playerPosition[0].Index() + 2, ranking.playerPosition[2].Index());

    // The services are pointed at plain files, so this file becomes the answer. It is valid JSON,
    // which means that the failure must come from the missing board and not from parsing.
    std::filesystem::create_directories(online.folder / "songLeaderboard");
    ASSERT_TRUE(WriteFile(online.folder / "songLeaderboard/leaderboard", R"({"message":"busy"})"));
    online.Connect(online.server.Address() + "/files");
    EXPECT_EQ(Ask(get, ranking), "no") << "an answer without a board must be a failure, not an empty board";
}

TEST_F(BoardsTest, AScoreCountsAsPostedWhenTheBoardHasTakenIt)
{
    GameModeLeaderboardService board(GameMode::FreePlayNoteUp);
    std::string told;
    // Returns the number of players on the board, "no" for a failure, or an empty text if no
    // callback was called. With `isSent` false it also checks that the server got no request.
    const auto post = [&](int score, bool isSent = true) {
        told.clear();
        const int before = online.server.Requests();
        board.PostScore(
            score, [&](const auto& players) { told = std::to_string(players.size()); }, [&] { told = "no"; });
        if (isSent) {
            Online::WaitUntil([&] { return !told.empty(); });
        } else {
            // Waits in real time before counting, because a request sent by mistake would need a
            // moment to reach the server.
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            Frames(5);
            EXPECT_EQ(online.server.Requests(), before);
        }
        return told;
    };
    // The same score is posted again after each fault. A failed post must not be remembered as the
    // best score, or the later attempts would be held back as not better.
    for (const TestServer::Mode fault : Faults) {
        online.server.SetMode(fault);
        EXPECT_EQ(post(500), "no") << "TestServer::Mode " << int(fault);
        EXPECT_TRUE(board.Board().empty());
    }
    online.server.SetMode(TestServer::Mode::Well);
    EXPECT_EQ(post(500), "41");
    EXPECT_EQ(board.Board().back().Score(), 500);
    EXPECT_EQ(board.Board().back().Name(), "Al_ice");
    EXPECT_EQ(post(400, false), "") << "must not be sent, because the server has a better score";
    EXPECT_EQ(post(0, false), "");

    // The second post comes while the first is still open. It must join that request and not start
    // another, yet both callbacks must be told, in the order of the calls.
    const int before = online.server.Requests();
    std::string heard;
    for (const char* who : {"result ", "board "})
        board.PostScore(600, [&heard, who](const auto&) { heard += who; }, [] { ADD_FAILURE(); });
    EXPECT_TRUE(Online::WaitUntil([&] { return heard == "result board "; })) << heard;
    EXPECT_EQ(online.server.Requests(), before + 1) << "the score must be sent only once";
    const auto none = GameModeLeaderboardRegistry::Instance().GetSource(GameMode::Challenge);
    // The result is checked without waiting, so this source has to answer within the call, with an
    // empty list.
    none->GetLeaderboard([&](const auto& players) { told = "empty" + std::to_string(players.size()); }, {});
    EXPECT_EQ(told, "empty0");
}

TEST_F(BoardsTest, AnOlderAnswerDoesntReplaceANewerOne)
{
    // This client is added after the one of the fixture and receives the posts from here on.
    const Ref<LateClient> client = CreateObject("Late")->Add<LateClient>();
    GameModeLeaderboardService service(GameMode::FreePlayNoteUp);
    ILeaderboardSource& board = service;
    for (int score : {700, 800})
        board.PostScore(score);
    // The answers arrive out of order. 800 is answered first and fills the board, then 900 is
    // sent, and then the late answer for 700 arrives, which must leave 800 in front.
    client->Answer(800);
    board.PostScore(900);
    client->Answer(700);
    EXPECT_EQ(board.Board().front().Score(), 800);
    board.PostScore(750); // must not be sent, because the server has a better score
    board.PostScore(900); // must not be sent again, because the first request hasn't been answered yet
    // The three requests are 700, 800 and 900.
    EXPECT_EQ(client->posts.size(), 3u);
}

TEST_F(BoardsTest, TheBestSongsMakeTheTotal)
{
    Set(GameConfig::TOP_PP_EACH_PLAYER, 3);
    // A stored list that can't be read counts as empty, so the songs below start from nothing.
    PlayerDataPrefs::SetPlayerPPList("{broken");
    // Zero points are refused even though the list has room.
    EXPECT_FALSE(PlayerPPManager::TryAddSongPP("a", 0));
    for (const auto& [song, pp] : {std::pair("a", 101), {"b", 300}, {"c", 500}})
        EXPECT_TRUE(PlayerPPManager::TryAddSongPP(song, pp));
    // The shares follow the rank, not the order of adding: 500 counts in full, 300 gives 201, and
    // 101 gives 34.34, which becomes 35. The total is 736.
    EXPECT_EQ(PlayerPPManager::GetTotalPP(), 500 + 201 + 35)
        << "must be 100, 67 and 34 percent of the points, rounded up";
    EXPECT_FALSE(PlayerPPManager::TryAddSongPP("d", 101))
        << "must be refused, because it isn't better than the last song of the list";
    // An equal result for a song that is already listed is no improvement either.
    EXPECT_FALSE(PlayerPPManager::TryAddSongPP("b", 300));
    // One point more than the last song is enough: "d" pushes out "a", because the list holds
    // three songs.
    EXPECT_TRUE(PlayerPPManager::TryAddSongPP("d", 102));
    // Replaces the song's own entry of 300 instead of adding a second one, and moves it to the
    // front.
    EXPECT_TRUE(PlayerPPManager::TryAddSongPP("b", 600));
    std::string songs;
    for (const PlayerPPData& song : PlayerPPManager::GetTopSongPPList().listPlayerPP)
        songs += song.songId + std::to_string(song.pp);
    EXPECT_EQ(songs, "b600c500d102");
}

TEST_F(BoardsTest, PlaysWorthPointsReachTheRankings)
{
    // The server fails while the plays are kept, so they have to wait in the unsent list until
    // SendUnsent is called.
    online.server.SetMode(TestServer::Mode::Error);
    PlayPoints::Keep({"my_song", 250, 400, Difficulty::hard, 1.5f});
    PlayPoints::Keep({"poor", 0, 400, Difficulty::easy, 1});
    // The list of all songs also takes the play without points. Only the rankings leave it out, as
    // the single entry from the server shows.
    EXPECT_EQ(PlayerPPManager::GetAllSongPPList().listPlayerPP.size(), 2u);
    ListPlayerPPData points;
    const auto get = [&](auto yes, auto no) { IPlayerInfoClient::current->GetSongPoints("", yes, no); };
    EXPECT_EQ(Ask(get, points), "no");
    online.server.SetMode(TestServer::Mode::Well);
    PlayPoints::SendUnsent();
    Online::WaitUntil([&] { return Ask(get, points) == "yes" && !points.listPlayerPP.empty(); });
    ASSERT_EQ(points.listPlayerPP.size(), 1u);
    EXPECT_EQ(points.listPlayerPP[0].songId, "my_song");
    // The cached entry is in the packed form: underscore turned into plus, then 2 for hard, 400 as
    // the maximum score and the speed.
    EXPECT_NE(PlayerDataPrefs::GetSongPPLeaderboardCache("").find("my+song_2_400_1.5"), std::string::npos);
    // A play may leave the unsent list only after the server has taken it, so this can lag behind
    // the ranking.
    EXPECT_TRUE(Online::WaitUntil([] { return Unsent(StoredSettings()).empty(); }));
}

TEST_F(BoardsTest, ABestSongIsNeverStoredWithoutItsSending)
{
    online.server.SetMode(TestServer::Mode::Error);
    PlayPoints::Keep({"my_song", 250, 400, Difficulty::hard, 1});
    // Worse than the 250 before, so it must change neither the list of bests nor the list of
    // unsent plays.
    PlayPoints::Keep({"my_song", 240, 400, Difficulty::hard, 1});
    // Reads what would be left if the program was killed now.
    const Settings left(GetFolders().settings + "/settings.txt");
    EXPECT_EQ(Read<ListPlayerPPData>(left.GetText("listPlayerPP_pp10")).listPlayerPP.size(), 1u);
    const std::vector<PlayPoints> unsent = Unsent(left);
    ASSERT_EQ(unsent.size(), 1u);
    EXPECT_EQ(unsent[0].pp, 250);
}

TEST_F(BoardsTest, PicturesGoUpAsJpeg)
{
    ApiStatusRecord answer;
    const auto send = [&](std::shared_ptr<Texture> picture) {
        return Ask(
            [&](auto yes, auto no) {
                IPlayerInfoClient::current.As<CloudApiClient>()->UploadAvatar({"me.jpg", picture}, yes, no);
            },
            answer);
    };
    EXPECT_EQ(send(std::make_shared<Texture>(Bitmap(8, 8, {255, 0, 0}))), "yes");
    // The message of the answer is the name under which the server stored the picture, without its
    // ending.
    const auto kept = Bitmap::Read(online.folder / ("avatars/" + answer.message + ".jpeg"));
    ASSERT_TRUE(kept);
    // JPEG is lossy, so red is only required to be strong, not exactly 255.
    EXPECT_GT(kept->At(4, 4).r, 200);
    // A missing picture must still call the failure callback, or the caller would wait forever.
    EXPECT_EQ(send(nullptr), "no");
    online.server.SetMode(TestServer::Mode::Html);
    EXPECT_EQ(send(std::make_shared<Texture>(Bitmap(8, 8))), "no");
}

TEST_F(BoardsTest, PlayersHaveATableOfTheirBests)
{
    std::string told;
    const auto answered = [&](const char* what) { return [&told, what] { told += what; }; };
    const PlayerInfoRowData row(PlayerInfoRowType::FavoriteSong, 7, "ferry-tango");
    IPlayerInfoClient::current->PostPlayerInfo(row, answered("yes "), answered("no "));
    EXPECT_TRUE(Online::WaitUntil([&] { return told == "yes "; }));
    IPlayerInfoClient::current->GetPlayerInfo(
        "",
        [&](const IPlayerInfoClient::Rows& rows) {
            for (const PlayerInfoRowData& each : rows)
                told += each.PlayerId() + std::to_string(each.Score());
        },
        answered("no"));
    // `told` still holds "yes " from the post, so the wait is for a change and not for any text.
    EXPECT_TRUE(Online::WaitUntil([&] { return told != "yes "; }));
    // The row comes back with its type and detail joined by an underscore, followed by the score
    // 7.
    EXPECT_EQ(told, "yes FavoriteSong_ferry-tango7");
}

} // namespace
