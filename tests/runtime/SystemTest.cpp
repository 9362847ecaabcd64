/*
 * These tests cover the desktop's language, events put off until later, repeatable random numbers
 * and the opening of web addresses. System keeps its settings for the whole process, so a language
 * or seed set here outlasts the call that set it.
 */
#include "runtime/System.h"
#include "TestBrowser.h"
#include <gtest/gtest.h>

TEST(System, TakesTheLanguageOfTheDesktop)
{
    const struct
    {
        // The first of the three that is not empty decides: "ru" wins over "fr_FR". Only a
        // two-letter language counts, so "ast_ES" and "C" give "en".
        const char *all, *messages, *lang, *language;
    } cases[] = {{"", "", "es_ES.UTF-8", "es"}, {"", "pt_BR", "de_DE", "pt"}, {"ru", "fr_FR", "de_DE", "ru"}, {"", "", "C", "en"},
                 {"C.UTF-8", "", "", "en"},     {"", "", "ast_ES", "en"},     {"", "", "de@euro", "de"},      {"", "", "", "en"}};
    for (const auto &c : cases) {
        setenv("LC_ALL", c.all, 1);
        setenv("LC_MESSAGES", c.messages, 1);
        setenv("LANG", c.lang, 1);
        EXPECT_EQ(System::Language(), c.language) << c.all << '|' << c.messages << '|' << c.lang;
    }
    System::UseLanguage("it");
    EXPECT_EQ(System::Language(), "it");
}

TEST(System, EventsComeInOrderAndNewOnesLater)
{
    std::string sent;
    System::Later([&] {
        sent += 'a';
        // Added while the waiting ones are sent, so it stays for the next SendWaiting.
        System::Later([&] { sent += 'd'; });
    });
    System::Later([&] { sent += 'b'; });
    System::Later([&] { sent += 'c'; });
    EXPECT_EQ(sent, "");
    System::SendWaiting();
    EXPECT_EQ(sent, "abc");
    System::SendWaiting();
    EXPECT_EQ(sent, "abcd");
}

TEST(System, ASeedRepeatsTheRun)
{
    System::Seed(5);
    const double first = System::Random(), second = System::Random();
    System::Seed(5);
    EXPECT_EQ(System::Random(), first);
    EXPECT_EQ(System::Random(), second);
    EXPECT_NE(first, second);
}

TEST(System, OpensOnlyWebAddressesAndAsOneArgument)
{
    const TestBrowser browser;
    for (const char *refused : {"file:///etc/passwd", "--help", "javascript:alert(1)", "", "httpx://a"})
        System::OpenAddress(refused, "_blank");
    const std::string address = "https://example.org/a b?c=$(touch x)&d='`\";exit";
    System::OpenAddress(address, "_blank");
    // Only the last address arrives, with its spaces, quotes and $( ) untouched by a shell.
    EXPECT_EQ(browser.Given(), "1\n" + address + "\n");
}
