/*
 * Tests the forms for an e-mail address and for feedback in three situations: without a server,
 * with a Service that answers as the test wants, and with the real UserApiService against a test
 * server that fails in several ways. OpenSupport() builds the screen, and the tests fill in the
 * forms and send them. A form may close only after the server has accepted what was sent; until
 * then the text has to stay. Service writes each request to Notes(), and TakeNotes() shows what
 * was sent since the last look.
 */
#include "game/menus/support/CustomerSupportController.h"
#include "game/online/UserApiService.h"
#include "game/ui/dialogs/Toast.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class SupportTest : public MenuTest {
protected:
    // Can be called again after the earlier screen was destroyed. The controller belongs to the
    // scene, so the reference is valid as long as the screen exists.
    CustomerSupportController& OpenSupport()
    {
        Make({"a:week0"});
        screen = Instantiate(Resources::Template("ui/Screen"));
        Ref<Object> support = Instantiate(Resources::Template("menu/support/Support"), screen);
        Frames(2);
        return *support->Get<CustomerSupportController>();
    }
    /// Returns the text of the newest toast, or "" if there is none.
    static std::string TextOfNewestToast()
    {
        const std::vector<Ref<Toast>> toasts = FindAll<Toast>();
        return toasts.empty() ? "" : toasts.back()->GetObject().GetInChildren<Label>()->Text();
    }
};

// Takes the place of the server through IUserApiService::current. It has to be set there before
// the forms send anything.
struct Service : Managed, IUserApiService {
    void FollowUs(const FollowUsRequest& request, OnSuccess<FollowUsResponse> onSuccess, OnFailed) override
    {
        // Noted before the answer, so refused requests count as well.
        Notes().push_back(request.email);
        FollowUsResponse answer;
        answer.success = accepts;
        Answer([onSuccess, answer] { onSuccess(answer); });
    }
    void Subscribe(OnSuccess<GeneralResponse>, OnFailed) override {}
    void Unsubscribe(OnSuccess<GeneralResponse>, OnFailed) override {}
    void GetUserInformation(OnSuccess<GetUserInformationResponse> onSuccess, OnFailed onFailed) override
    {
        // Nothing is answered here. The test calls known when it wants the address to arrive, and
        // can look at the form before that.
        known = std::move(onSuccess);
        unknown = std::move(onFailed);
    }
    void SendFeedback(const SendFeedbackRequest& request, OnSuccess<SendFeedbackResponse> onSuccess, OnFailed) override
    {
        // Text and type in one note, such as "Ouch:1" for the text "Ouch" with type 1.
        Notes().push_back(request.feedback.Content() + ":" + std::to_string(request.feedback.Type()));
        SendFeedbackResponse answer;
        answer.success = accepts;
        answer.message = "Too long";
        Answer([onSuccess, answer] { onSuccess(answer); });
    }
    // Answers at once, inside the call that sent the request, or keeps the answer until the test
    // calls it. The second way leaves time for another press.
    void Answer(std::function<void()> answer)
    {
        if (isSlow)
            answers.push_back(std::move(answer));
        else
            answer();
    }
    // With accepts false the server is reached but refuses, which is different from a failed
    // request: OnSuccess is called with success false.
    bool accepts = false, isSlow = false;
    std::vector<std::function<void()>> answers; ///< of a slow server
    OnSuccess<GetUserInformationResponse> known;
    OnFailed unknown;
};

TEST_F(SupportTest, WithoutAServerNothingIsLost)
{
    CustomerSupportController& support = OpenSupport();
    support.ShowFeedbackScreen();
    Frames(2);
    SubmitFeedbackUI& form = *support.submitFeedbackUI;
    ASSERT_TRUE(form.GetObject().IsActive());
    EXPECT_TRUE(form.noServerNotice->IsActive()) << "players must know that there is no server before they write";
    EXPECT_FALSE(form.sendButton->IsRunning());
    // The address is checked before the message, and the message before the server. An address
    // needs a dot after the @ and no space at its end, while capitals are fine. Only the last case
    // passes both checks and gets as far as the missing server.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"ann@wick", "Hello", "Please enter a correct email address!"},
        {"ann@wick.town ", "Hello", "Please enter a correct email address!"},
        {"ANN@wick.town", "", "Please write a message!"},
        {"ANN@wick.town", "Hello", "There is no server yet that could take it. Your text stays here."}};
    for (const auto& [email, words, told] : cases) {
        form.emailInput->SetText(email);
        form.feedbackInput->SetText(words);
        form.OnSubmitFeedback();
        EXPECT_EQ(TextOfNewestToast(), told);
        // Lets the toast disappear, so that the next case can't read the text of this one.
        Seconds(5);
    }
    EXPECT_TRUE(form.GetObject().IsActive());
    EXPECT_EQ(form.feedbackInput->Text(), "Hello");

    DestroyNow(screen); // as when the player starts a song
    // The text must outlive the destroyed screen, so the new form has to get it from somewhere
    // other than the old input fields.
    SubmitFeedbackUI& later = *OpenSupport().submitFeedbackUI;
    later.Show({});
    EXPECT_EQ(later.feedbackInput->Text(), "Hello");
    EXPECT_EQ(later.emailInput->Text(), "ANN@wick.town");
}

TEST_F(SupportTest, TheServerDecides)
{
    Service service;
    IUserApiService::current = &service;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    CustomerSupportController& support = OpenSupport();
    support.ShowSubmitEmailScreen();
    Seconds(0.2);
    SubmitEmailUI& mail = *support.submitEmailUI;
    EXPECT_FALSE(mail.GetObject().IsActive()) << "must wait for the address that the server knows";
    service.known({.email = "ann@wick.town"});
    Seconds(0.2);
    ASSERT_TRUE(mail.GetObject().IsActive());
    EXPECT_FALSE(mail.noServerNotice->IsActive());
    EXPECT_TRUE(mail.sendButton->IsRunning());
    EXPECT_EQ(mail.emailInput->Text(), "ann@wick.town");
    // The field still has the address that the server sent, so there is nothing new to tell it.
    mail.OnSubmitEmail();
    EXPECT_EQ(TakeNotes(), "") << "must not send an address that the server knows";
    mail.emailInput->SetText("ben@wick.town");
    // Sent twice, first refused and then accepted, which gives the two equal notes below.
    mail.OnSubmitEmail();
    EXPECT_TRUE(mail.GetObject().IsActive()) << "must stay open after the server has refused the address";
    service.accepts = true;
    mail.OnSubmitEmail();
    EXPECT_FALSE(mail.GetObject().IsActive());
    EXPECT_EQ(TakeNotes(), "ben@wick.town ben@wick.town");
    // service.known isn't called this time, so the form must open with the address accepted a
    // moment ago. That address now counts as known and isn't sent again, and the feedback form
    // below starts with it too.
    support.ShowSubmitEmailScreen();
    Frames(2);
    mail.OnSubmitEmail();
    EXPECT_EQ(TakeNotes(), "") << "must not send an address that the server knows";

    support.ShowFeedbackScreen();
    Frames(2);
    SubmitFeedbackUI& form = *support.submitFeedbackUI;
    EXPECT_EQ(form.emailInput->Text(), "ben@wick.town");
    // The 1 comes back as the number after the colon in the notes.
    form.feedbackType->SetValue(1);
    form.feedbackInput->SetText("Ouch");
    service.accepts = false;
    form.OnSubmitFeedback();
    EXPECT_EQ(TextOfNewestToast(), "Too long");
    EXPECT_TRUE(form.GetObject().IsActive());
    service.accepts = true;
    form.OnSubmitFeedback();
    EXPECT_FALSE(form.GetObject().IsActive());
    EXPECT_EQ(TakeNotes(), "Ouch:1 Ouch:1");
}

TEST_F(SupportTest, ASecondPressWhileAnAnswerIsAwaitedSendsNothing)
{
    Service service;
    service.isSlow = true;
    IUserApiService::current = &service;
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    CustomerSupportController& support = OpenSupport();
    SubmitEmailUI& mail = *support.submitEmailUI;
    SubmitFeedbackUI& form = *support.submitFeedbackUI;
    // Shown directly, because Service would hold back the answer that the way through the
    // controller waits for.
    mail.Show({});
    form.Show({});
    for (const Ref<InputField>& address : {mail.emailInput, form.emailInput})
        address->SetText("ann@wick.town");
    form.feedbackInput->SetText("Hello");
    for (const auto& [button, sent] : {std::pair(mail.sendButton, "ann@wick.town"), {form.sendButton, "Hello:0"}}) {
        // The refused round comes first: it leaves the form open and the button usable for the
        // accepted round, after which the form closes.
        for (const bool isTaken : {false, true}) {
            service.accepts = isTaken;
            button->OnPointerClick({});
            // This press comes before the answer. If it were sent too, the note would appear
            // twice.
            button->OnPointerClick({});
            EXPECT_EQ(TakeNotes(), sent);
            // The newest answer belongs to the press of this round, as earlier ones stay in the
            // list after they were called.
            service.answers.back()();
            EXPECT_TRUE(button->interactable) << "the button must work again after the answer";
        }
        EXPECT_FALSE(button->IsRunning()) << "the form must close after the server has accepted it";
    }
}

TEST_F(SupportTest, WhatAServerLosesStaysInTheForm)
{
    Online online;
    CreateObject("Services")->Add<UserApiService>();
    CustomerSupportController& support = OpenSupport();
    support.ShowFeedbackScreen();
    SubmitFeedbackUI& form = *support.submitFeedbackUI;
    // The form opens only after the request for the player's address has ended, which takes real
    // time with a test server.
    ASSERT_TRUE(online.WaitUntil([&] { return form.GetObject().IsActive(); }));
    form.emailInput->SetText("ann@wick.town");
    form.feedbackInput->SetText("Hello");
    for (const TestServer::Mode fault : Faults) {
        online.server.SetMode(fault);
        // The wait below ends at the first toast it finds, so one left from the previous fault
        // would end it too early.
        Seconds(5); // until earlier toasts are gone
        form.OnSubmitFeedback();
        EXPECT_TRUE(online.WaitUntil([] { return !TextOfNewestToast().empty(); })) << "TestServer::Mode " << int(fault);
        EXPECT_NE(TextOfNewestToast(), "Success!");
        EXPECT_TRUE(form.GetObject().IsActive());
        EXPECT_EQ(form.feedbackInput->Text(), "Hello");
    }
    // The text isn't typed again: what survived the faults is sent as it stands.
    online.server.SetMode(TestServer::Mode::Well);
    form.OnSubmitFeedback();
    EXPECT_TRUE(online.WaitUntil([&] { return !form.GetObject().IsActive(); }));
    EXPECT_EQ(form.feedbackInput->Text(), "") << "must be empty after the message was sent";
}

} // namespace
