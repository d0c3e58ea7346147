/*
 * Starts, queries, stops and cancels recordings through WebGameAudioRecorderService while SDL's
 * disk driver plays a file as the microphone. The helpers turn each reply into one text: JSON on
 * success, or a code and a message on failure. A successful start gives a sessionId, which the
 * later calls pass back. The audio settings are environment variables and the permissions are
 * static, so the fixture sets both up before each test and takes them away afterwards.
 */
#include "engine/audio/AudioClip.h"
#include "engine/base/Hash.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/services/MicrophonePermission.h"
#include "game/webgames/services/WebGameAudioRecorderService.h"
#include "tests/game/webgames/Asking.h"

#include <chrono>
#include <optional>
#include <thread>

using namespace engine;
using namespace rvx;

namespace {

/// Uses a file as the microphone.
class RecorderTest : public test::WorldTest {
protected:
    RecorderTest()
    {
        // Four 'A' bytes, 0x41414141, read as a 32-bit float are about 12.08, far beyond the usual
        // range of -1 to 1. The file holds 192000 such samples, which is 4 seconds of one channel
        // at 48000 Hz.
        EXPECT_TRUE(WriteFile(folder / "sound.raw", std::string(48000 * 4 * 4, 'A'))); // very loud samples of 12.1
        ::setenv("SDL_AUDIODRIVER", "disk", 1);
        ::setenv("SDL_DISKAUDIOFILEIN", (folder / "sound.raw").c_str(), 1);
        // Grants the permission beforehand, so that a start is answered without a question.
        // ThePlayerIsAskedFirst clears this to get the question.
        MicrophonePermission::said = {{"", {.isGranted = true}}};
    }
    ~RecorderTest() override
    {
        ::unsetenv("SDL_AUDIODRIVER");
        ::unsetenv("SDL_DISKAUDIOFILEIN");
        // The map is static and would carry the grant over into the next test.
        MicrophonePermission::said.clear();
    }

    std::string Start(const std::string& payload)
    {
        return test::Ask([&](const Json& p, const BridgeReply& r) { recorder->StartRecording(p, r); }, payload);
    }
    using BySession = void (WebGameAudioRecorderService::*)(const std::string&, const BridgeReply&);
    // These methods take the session ID itself instead of a payload, so the parsed "{}" is
    // ignored.
    std::string Ask(BySession act, const std::string& sessionId)
    {
        return test::Ask([&](const Json&, const BridgeReply& r) { ((*recorder).*act)(sessionId, r); }, "{}");
    }
    std::string Stop(const std::string& sessionId)
    {
        return Ask(&WebGameAudioRecorderService::StopRecording, sessionId);
    }
    // Expects the JSON of a successful start, not an error text such as RECORDER_BUSY.
    static std::string IdOf(const std::string& answer) { return (*Json::Parse(answer))["sessionId"].AsText(); }
    static size_t Files() { return ListFiles(GetFolders().cache).size(); }

    TestFolder folder;
    // Optional, so that a test can replace the recorder with a fresh one by emplace().
    std::optional<WebGameAudioRecorderService> recorder{std::in_place};
};

} // namespace

TEST_F(RecorderTest, RecordsWhatWasAskedFor)
{
    struct Case {
        const char *payload, *answer;
    };
    // An mp3 request falls back to AAC with the default values. The name " ogg " is trimmed and
    // its case ignored, 96000 Hz is lowered to 48000, and 5 channels to 2.
    const Case cases[] = {
        {R"({"audioCodec": "mp3"})",
         R"("audioCodec":"AAC","mimeType":"audio/mp4","fileExtension":".m4a","sampleRate":44100,"bitRate":128000,"channels":1,"maxDurationMs":0})"},
        {R"({"audioCodec": " ogg ", "sampleRate": 96000, "channels": 5, "maxDurationMs": 300})",
         R"("audioCodec":"OGG","mimeType":"audio/ogg","fileExtension":".ogg","sampleRate":48000,"bitRate":128000,"channels":2,"maxDurationMs":300})"},
        {R"({"audioCodec": "OGG", "sampleRate": 8000})", // this sample rate doesn't allow the usual bit rate
         R"("sampleRate":8000,"bitRate":128000,"channels":1,"maxDurationMs":0})"},
    };
    for (const auto& [payload, expected] : cases) {
        const std::string started = Start(payload);
        // Only the end is compared, because the sessionId differs from run to run.
        EXPECT_THAT(started, testing::EndsWith(expected));
        EXPECT_THAT(Start("{}"), StartsWith("RECORDER_BUSY"));
        // Longer than the 300 ms that the second case gives as maxDurationMs. The status must
        // still say that it records, so the limit is reported back but has not ended the
        // recording.
        std::this_thread::sleep_for(std::chrono::milliseconds(700));
        EXPECT_THAT(Ask(&WebGameAudioRecorderService::GetRecordingStatus, IdOf(started)),
                    HasSubstr("\"isRecording\":true"));
        const Json stopped = *Json::Parse(Stop(IdOf(started)));
        const std::optional<std::string> sound = DecodeBase64(stopped["audioBase64"].AsText());
        ASSERT_TRUE(sound);
        // The size counts the bytes of the decoded sound, not the letters of the Base64 text.
        EXPECT_EQ(int(sound->size()), stopped["size"].AsInt());
        EXPECT_GE(stopped["durationMs"].AsInt(), 700);
        EXPECT_THAT(Stop(IdOf(started)), StartsWith("INVALID_SESSION"));
        EXPECT_EQ(Files(), 0);
    }
}

TEST_F(RecorderTest, WhatCannotBeRecordedIsSaid)
{
    // Unlike mp3, amr doesn't fall back to AAC: a codec that is known but has no encoder is an
    // error.
    EXPECT_EQ(Start(R"({"audioCodec": "amr"})"), "RECORDER_FAILED: there is no encoder libopencore_amrnb here");
    ::setenv("SDL_DISKAUDIOFILEIN", "/nowhere", 1);
    EXPECT_THAT(Start("{}"), StartsWith("RECORDER_FAILED: no microphone: "));
    EXPECT_EQ(Files(), 0);
    // Cancelling an unknown session succeeds, whereas stopping one gives INVALID_SESSION.
    EXPECT_THAT(Ask(&WebGameAudioRecorderService::CancelRecording, "x"), HasSubstr("\"cancelled\":true"));
    EXPECT_EQ(Ask(&WebGameAudioRecorderService::CancelRecording, ""), "INVALID_REQUEST: sessionId is required.");
    recorder->Dispose();
    EXPECT_EQ(Start("{}"), "RECORDER_DISPOSED: Audio recorder is no longer available.");
}

TEST_F(RecorderTest, ThePlayerIsAskedFirst)
{
    MicrophonePermission::said.clear();
    std::string answer;
    // Calls the recorder directly, because the reply comes only after a click on the popup. The
    // failure callback keeps the message without its code. The answer is emptied first, so that a
    // text from the previous request can't pass for a new one.
    auto ask = [&] {
        answer.clear();
        recorder->StartRecording({}, {[&](const Json& json) { answer = json.Write(); },
                                      [&](std::string_view, std::string_view message) { answer = message; }});
        test::Frames(3);
    };
    ask();
    ASSERT_TRUE(CommonPopup::ins()->IsShown());
    CommonPopup::ins()->OnClickButton2();
    test::Frames(2);
    EXPECT_EQ(answer, "Microphone permission was denied.");
    ask();
    // A replaced question counts as denied for this request, but not as a second refusal: the next
    // request shows the question again and can still be allowed.
    CommonPopup::ins()->Show("", "something else"); // replaces the question
    test::Frames(2);
    EXPECT_EQ(answer, "Microphone permission was denied.");
    CommonPopup::ins()->Hide();
    ask();
    CommonPopup::ins()->OnClickButton1();
    test::Frames(2);
    EXPECT_THAT(answer, HasSubstr("sessionId"));

    // The recording that was just allowed is still running. A new recorder ends that state, so the
    // next start isn't refused as busy.
    recorder.emplace();
    recorder->SetPage("another");
    ask(); // the player's answer is valid for one page only
    CommonPopup::ins()->OnClickButton2();
    test::Frames(2);
    EXPECT_EQ(answer, "Microphone permission was denied.");
    // The second refusal on the same page makes the denial permanent. From then on the answer
    // comes at once and no popup is shown.
    ask();
    CommonPopup::ins()->OnClickButton2();
    test::Frames(2);
    EXPECT_EQ(answer, "Microphone permission was denied permanently.");
    ask();
    EXPECT_EQ(answer, "Microphone permission was denied permanently.");
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
}
