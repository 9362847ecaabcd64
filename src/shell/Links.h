#pragma once
#include <string>

class Clip;

// The pages that the game leads to. Where they are is a setting of each published build; while a place is empty, nothing opens.
namespace Engine {
inline std::string StoreHost, StoreIdPrefix;                // "store.example.org", "app."
inline std::string SiteHost;                                // of the maker
inline std::string FacebookPage, TikTokPage, InstagramPage; // host and path
inline std::string VideoSite = "https://video.invalid";     // its channels stand below /user/
inline std::string GamePage, GamePageEs;                    // host and path of the game's own pages; "_fr.html" follows
inline std::string ApplicationId = "brambleton";            // as the platform knows this program
inline bool ExternalLinkOpened = false;

void OpenGamePage(const std::string &language); // in place of this one, if there is one
void OpenStoreAppPage();                        // where one can rate the game
void OpenMoreGamesPage();
void OpenPublisherSite();
void OpenPrivacyPolicy();
void OpenFacebookPage();
void OpenTikTokPage();
void OpenInstagramPage();

void HideDeadLinks(const Clip &screen); // the buttons of pages that this build doesn't know
}
