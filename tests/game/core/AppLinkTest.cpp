/*
 * Checks how links to the app are taken apart and which of them waits to be handled. ParseUrl
 * gives the parts of a link, and the service keeps the newest readable link as pending until
 * somebody consumes it. The service's state is static, so the second test clears it first and
 * removes its listener.
 */
#include "engine/input/Links.h"
#include "game/core/AppLinkService.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

using AppLinkTest = WorldTest;

TEST_F(AppLinkTest, QueriesAreReadLikeWebAddresses)
{
    // The last of equal names wins, a value without a name is dropped, only the first equals sign
    // separates, and a plus stays a plus.
    const std::pair<const char*, std::map<std::string, std::string>> cases[] = {
        {"a=1&a=2", {{"a", "2"}}}, {"=x", {}},
        {"flag", {{"flag", ""}}},  {"k=v=w", {{"k", "v=w"}}},
        {"&&a=1", {{"a", "1"}}},   {"%41=%42", {{"A", "B"}}},
        {"a=x+y", {{"a", "x+y"}}}, {"", {}}};
    for (const auto& [query, values] : cases) {
        const auto payload = AppLinkPayload::ParseUrl("RVX://Play/a%20b?" + std::string(query));
        ASSERT_TRUE(payload) << query;
        EXPECT_EQ(payload->Query, values) << query;
        // The scheme is put in lower case and the path keeps its escapes, while names and values
        // in the query are decoded.
        EXPECT_EQ(payload->Scheme + payload->Path, "rvx/a%20b");
    }
    const auto payload = AppLinkPayload::ParseUrl("rvx://play?a=");
    // "a" is present with an empty value, so its default "x" isn't used. The other two are absent
    // and give "y" and "z".
    EXPECT_EQ(payload->GetQueryValue("a", "x") + payload->GetQueryValue("b", "y") + payload->GetQueryValue("", "z"),
              "yz");
    EXPECT_FALSE(payload->HasQueryKey(""));
}

TEST_F(AppLinkTest, TheNewestLinkWaits)
{
    AppLinkService::ClearPendingPayload();
    LinksToUs::launch = "rvx://first";
    AppLinkService::Instance();
    EXPECT_EQ(AppLinkService::TryGetPendingPayload()->Host, "first");
    const int listener =
        AppLinkService::AppLinkReceived.Add([](const AppLinkPayload& link) { Notes().push_back(link.Host); });
    // The middle text can't be read as a link, so it is neither reported nor put in place of the
    // pending one.
    for (const char* link : {"rvx://second", "no link", "rvx://third"})
        LinksToUs::activated.Raise(link);
    AppLinkService::AppLinkReceived.Remove(listener);
    EXPECT_EQ(TakeNotes(), "second third");
    EXPECT_EQ(AppLinkService::TryConsumePendingPayload()->Host, "third");
    EXPECT_FALSE(AppLinkService::HasPendingPayload());
    // Consuming empties the pending place, but the last link stays readable.
    EXPECT_EQ(AppLinkService::LastPayload()->Host, "third");
}
