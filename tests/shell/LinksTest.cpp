/*
 * Fills in the places of a build, opens each page in a given language and compares the address
 * that reached the browser. A reading is a count and an address, so the expected "1" also proves
 * that each case opened one page and that the calls made before there were places opened none.
 */
#include "shell/Links.h"
#include "TestBrowser.h"
#include "model/Main.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(Links, LeadToThePagesOfTheBuild)
{
    const TestBrowser browser;
    OpenStoreAppPage(); // a build that knows no places opens nothing
    OpenPublisherSite();
    OpenFacebookPage();
    StoreHost = "store.example.org";
    StoreIdPrefix = "app.";
    // The part 12 gets an A in front while 7seas keeps its digit, and the & must come out as %26
    // or it would begin a new parameter.
    ApplicationId = "org.12.7seas&x";
    SiteHost = "example.org";
    InstagramPage = "pictures.example.org/us";
    FacebookPage = "friends.example.org/brambleton";
    // In this path a space becomes %20, while in the publisher's name, a query value, it becomes a
    // plus.
    TikTokPage = "clips.example.org/@a \"b\";touch '$HOME/x'";
    GamePage = "example.org/games/tale";
    Main::PublisherName = "Three Words Ñ";
    const struct
    {
        void (*open)();
        const char *language, *address;
    } cases[] = {
        {OpenStoreAppPage, "Ruso", "https://store.example.org/store/apps/details?id=app.org.A12.7seas%26x&hl=ru"},
        {OpenMoreGamesPage, "Klingon", "https://store.example.org/store/apps/developer?id=Three+Words+%C3%91&hl=en"},
        {OpenPublisherSite, "Ruso", "http://example.org"},
        {[] {
             Main::IsAppBuild = false;
             for (const char *language : {"Ruso", "Spanish", "Frances"}) // the first is this one, the next has none
                 OpenGamePage(language);
             Main::IsAppBuild = true;
         },
         "Ruso", "https://example.org/games/tale_fr.html"},
        {OpenPrivacyPolicy, "Spanish", "https://example.org/politica-de-privacidad/"},
        {OpenPrivacyPolicy, "Aleman", "https://example.org/privacypolicy/"},
        {OpenFacebookPage, "Aleman", "https://friends.example.org/brambleton"},
        {OpenTikTokPage, "Aleman", "https://clips.example.org/@a%20%22b%22%3Btouch%20%27%24HOME/x%27"},
        {OpenInstagramPage, "Aleman", "https://pictures.example.org/us/?hl=de"},
    };
    for (const auto &each : cases) {
        Main::Language = each.language;
        each.open();
        EXPECT_EQ(browser.Given(), std::string("1\n") + each.address + "\n");
    }
}
