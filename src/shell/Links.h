#pragma once
#include <string>

// Parts of the addresses of shop, web site and social pages.
namespace Engine {
inline std::string ApplicationId, SiteDomainSuffix, UrlLanguageCode;
inline std::string VideoSite = "https://video.invalid"; // its channels stand below /user/
inline bool ExternalLinkOpened = false;
}
