#include "shell/Links.h"
#include "TestFolder.h"
#include "model/Main.h"
#include "runtime/Storage.h"
#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace Engine;

// A browser of ours writes down where it is sent.
TEST(Links, LeadToThePagesOfTheBuild)
{
    const TestFolder folder;
    const std::string opened = folder / "opened", browser = folder / "xdg-open";
    std::ofstream(browser) << "#!/bin/sh\nprintf %s \"$1\" >" << opened << ".part\nmv " << opened << ".part " << opened << '\n';
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.path + ":/usr/bin:/bin").c_str(), 1);

    OpenStoreAppPage(); // a build that knows no places opens nothing
    OpenPublisherSite();
    OpenFacebookPage();
    StoreHost = "store.example.org";
    StoreIdPrefix = "app.";
    ApplicationId = "org.12.7seas&x";
    SiteHost = "example.org";
    InstagramPage = "pictures.example.org/us";
    FacebookPage = "friends.example.org/brambleton";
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
             EXPECT_FALSE(OpenGamePage("Ruso") || OpenGamePage("Spanish"));
             EXPECT_TRUE(OpenGamePage("Frances"));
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
        for (int i = 0; i < 500 && !Storage::Exists(opened); i++)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        EXPECT_EQ(Storage::Read(opened), each.address);
        Storage::Delete(opened);
    }
}
