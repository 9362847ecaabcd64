#pragma once
#include <string>

// Parts of the addresses of shop, web site and social pages.
namespace Engine {
inline std::string ApplicationId, SiteDomainSuffix, UrlLanguageCode;
inline bool ExternalLinkOpened = false;
}
