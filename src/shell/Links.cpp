/*
 * Builds the addresses of the outside pages and hands them to the system. Open is the one way out:
 * it encodes the place, adds the rest as it stands and does nothing for an empty place. So free
 * text in a query has to pass through InQuery first. HideDeadLinks takes away the buttons whose
 * places are empty.
 */
#include "shell/Links.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "text/Languages.h"
#include <cstdio>

// "7.seas.2" to "A7.seas.A2": the store takes no parts that are numbers.
static std::string StoreAppId(const std::string &id)
{
    auto parts = Text::Split(id, ".");
    // Only parts made wholly of digits change, so "7b" stays, and an empty part stays empty.
    for (std::string &part : parts)
        if (!part.empty() && part.find_first_not_of("0123456789") == part.npos)
            part.insert(0, "A");
    return Text::Join(parts, ".");
}

static std::string Encode(std::string_view text, std::string_view plainSigns)
{
    std::string result;
    for (const unsigned char byte : text) {
        const bool plain = (byte >= '0' && byte <= '9') || (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') ||
                           plainSigns.find(char(byte)) != plainSigns.npos;
        // Four chars hold a percent sign, two hex digits and the closing zero. The encoding goes
        // by bytes: "é" in UTF-8 becomes %C3%A9.
        char code[4] = {char(byte)};
        if (!plain)
            std::snprintf(code, sizeof code, "%%%02X", byte);
        result += code;
    }
    return result;
}

static std::string InQuery(std::string_view text)
{
    // A blank passes Encode as it is and then turns into a plus; a plus in the text is already %2B
    // by then, so the two stay apart.
    return Text::ReplaceAll(Encode(text, "-._~ "), " ", "+");
}

static void Open(const std::string &place, const std::string &rest = "", const char *scheme = "https://",
                 const char *window = "_blank")
{
    if (!place.empty())
        System::OpenAddress(scheme + Encode(place, "-._~/:@") + rest, window);
}

void Engine::OpenGamePage(const std::string &language)
{
    // Picking the language already in use opens nothing.
    if (!Main::IsAppBuild && language != Main::Language)
        Open(language == "Spanish" ? GamePageEs : GamePage, "_" + LanguageCode(language) + ".html", "https://", "_parent");
}

static std::string InLanguage()
{
    return "hl=" + Engine::LanguageCode(Main::Language);
}

void Engine::OpenStoreAppPage()
{
    // The prefix is not run through StoreAppId: "app." and "brambleton" give id=app.brambleton.
    Open(StoreHost, "/store/apps/details?id=" + InQuery(StoreIdPrefix + StoreAppId(ApplicationId)) + "&" + InLanguage());
}

void Engine::OpenMoreGamesPage()
{
    if (!Main::IsAppBuild)
        OpenPublisherSite();
    else if (!Main::PublisherName.empty())
        Open(StoreHost, "/store/apps/developer?id=" + InQuery(Main::PublisherName) + "&" + InLanguage());
}

void Engine::OpenPublisherSite()
{
    Open(SiteHost, "", "http://");
}

void Engine::OpenPrivacyPolicy()
{
    Open(SiteHost, Main::Language == "Spanish" ? "/politica-de-privacidad/" : "/privacypolicy/");
}

void Engine::OpenFacebookPage()
{
    Open(FacebookPage);
}

void Engine::OpenTikTokPage()
{
    ExternalLinkOpened = true;
    Open(TikTokPage);
}

void Engine::OpenInstagramPage()
{
    Open(InstagramPage, "/?" + InLanguage());
}

void Engine::HideDeadLinks(const Clip &screen)
{
    auto hide = [&](const std::string &place, std::initializer_list<std::string_view> buttons) {
        if (place.empty())
            screen.ShowChildren(buttons, false);
    };
    hide(StoreHost, {"mcRate", "mcRateIntro"});
    hide(Main::IsAppBuild ? StoreHost : SiteHost, {"mcMoreGames"}); // a page has no store
    // In an app OpenMoreGamesPage needs the publisher's name as well as the store, so either one
    // missing hides the button.
    if (Main::IsAppBuild)
        hide(Main::PublisherName, {"mcMoreGames"});
    hide(SiteHost, {"mcSiteButton", "mcQuillmoor", "mcPrivacyButton"});
    hide(FacebookPage, {"mcFacebook", "mcFacebookIntro", "mcBotonFacebook"});
    hide(TikTokPage, {"mcTikTok"});
    hide(InstagramPage, {"mcInstagram", "mcInstagramIntro", "mcBotonInstagram"});
}
