#include "runtime/System.h"
#include <cstdlib>
#include <emscripten.h>
#include <memory>

// Takes the place of std::terminate, which calls itself in many small functions. WebKit's compiler builds such functions into their
// callers, wherever something might be thrown, and took ten seconds more to the title.
extern "C" [[noreturn]] void __wrap__ZSt9terminatev()
{
    std::abort();
}

// UTF-8 that is ours to free; none for null, and where the page has no such function.
EM_JS(char *, CallPage, (const char *code, const char *argument), {
    try {
        const answer = (0, eval)("(" + UTF8ToString(code) + ")")(UTF8ToString(argument));
        if (answer === null || answer === undefined)
            return 0;
        const text = String(answer);
        const size = lengthBytesUTF8(text) + 1;
        const copy = _malloc(size);
        stringToUTF8(text, copy, size);
        return copy;
    } catch (error) {
        return 0;
    }
});
EM_JS(void, OpenTab, (const char *address, const char *name), { open(UTF8ToString(address), UTF8ToString(name), "noopener"); });

EM_JS(bool, IsPageOnline, (), { return navigator.onLine; });

bool System::HasNetwork()
{
    return IsPageOnline();
}

bool System::IsWindows()
{
    return false;
}

bool System::IsPage()
{
    return true;
}

std::string System::Language()
{
    return "en"; // the page knows better
}

void System::OpenAddress(const std::string &address, const std::string &window)
{
    if (address.starts_with("https://") || address.starts_with("http://"))
        OpenTab(address.c_str(), window.c_str());
}

std::optional<std::string> System::AskPage(const std::string &function, const std::string &argument)
{
    const std::unique_ptr<char, decltype(&std::free)> answer(CallPage(function.c_str(), argument.c_str()), std::free);
    return answer ? std::optional<std::string>(answer.get()) : std::nullopt;
}
