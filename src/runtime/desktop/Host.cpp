#include "runtime/System.h"
#include "runtime/Text.h"
#include <cstdlib>
#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Pictures as large as the window come and go all the time. Memory that is given back to the system comes empty and page by page,
// which takes longer than painting on it.
[[maybe_unused]] static const bool keepsMemory = mallopt(M_MMAP_THRESHOLD, 32 << 20) && mallopt(M_TRIM_THRESHOLD, 1 << 30);

bool System::IsWindows()
{
    return false;
}

bool System::IsPage()
{
    return false;
}

// Some connection of this machine leads elsewhere.
bool System::HasNetwork()
{
    ifaddrs *all = nullptr;
    if (getifaddrs(&all) != 0)
        return true;
    bool found = false;
    for (const ifaddrs *each = all; each; each = each->ifa_next) {
        const bool hasAddress = each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
        found = found || (hasAddress && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK));
    }
    freeifaddrs(all);
    return found;
}

static std::string givenLanguage;

std::string System::Language()
{
    if (!givenLanguage.empty())
        return givenLanguage;
    for (const char *variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char *value = std::getenv(variable);
        if (!value || !*value)
            continue;
        const std::string_view locale = value; // such as "pt_BR.UTF-8", "de@euro" or "C"
        const auto code = locale.substr(0, locale.find_first_of("_.@"));
        return code.size() == 2 ? Text::Lower(code) : "en";
    }
    return "en";
}

void System::UseLanguage(const std::string &code)
{
    givenLanguage = code;
}

static bool addressesClosed = false;

void System::OpenAddress(const std::string &address, const std::string &)
{
    if (addressesClosed || !(address.starts_with("https://") || address.starts_with("http://")))
        return;
    std::string program = "xdg-open", argument = address;
    char *const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) == 0)
        std::thread([child] { waitpid(child, nullptr, 0); }).detach(); // some browsers keep it busy until they are closed
}

void System::KeepAddressesClosed()
{
    addressesClosed = true;
}

std::optional<std::string> System::AskPage(const std::string &, const std::string &)
{
    return std::nullopt;
}
