/*
 * Lists the benchmarks, then forks a child for each and waits for it before the next begins; the
 * exit code is 1 if a child ended badly. Names() lets the library print its list into a string, so
 * a filter on the command line holds there too.
 */
#include "Start.h"
#include <benchmark/benchmark.h>
#include <cstdio>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

// There is one game in a process, and each measure leaves it as it likes: every one runs in a process of its own.

// Nothing but a line for each.
class Lines : public benchmark::ConsoleReporter
{
public:
    Lines() : ConsoleReporter(isatty(STDOUT_FILENO) ? OO_Color : OO_None) {}

private:
    bool ReportContext(const Context &) override
    {
        name_field_width_ = 60;
        return true;
    }
    void PrintHeader(const Run &) override {}
};

static void ListOnly(bool list)
{
    const char *arguments[] = {"bench", list ? "--benchmark_list_tests=true" : "--benchmark_list_tests=false"};
    int count = 2;
    benchmark::Initialize(&count, const_cast<char **>(arguments));
}

static std::vector<std::string> Names()
{
    std::stringstream text;
    Lines lines;
    lines.SetOutputStream(&text);
    ListOnly(true);
    benchmark::RunSpecifiedBenchmarks(&lines);
    // The library keeps its flags for the whole process, so the listing has to be switched off
    // again before anything can run.
    ListOnly(false);
    std::vector<std::string> names;
    for (std::string name; std::getline(text, name);)
        names.push_back(name);
    return names;
}

int main(int count, char **arguments)
{
    // Comes before the library, which would report --start as unknown.
    if (count == 3 && std::string_view(arguments[1]) == "--start")
        return MeasureStart(arguments[2]);
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments))
        return 1;
    // Has to come before Names(), which lists what is registered.
    AddStartMeasures();

    bool failed = false;
    for (const std::string &name : Names()) {
        if (fork() == 0) {
            Lines lines;
            benchmark::RunSpecifiedBenchmarks(&lines, "^" + name + "$");
            // _exit flushes no stdio buffers.
            std::fflush(nullptr);
            _exit(0);
        }
        int end = 0;
        wait(&end);
        // Not 0 after a signal as well as after a failing exit.
        if (end != 0)
            std::fprintf(stderr, "%s ended before its time\n", name.c_str());
        failed = failed || end != 0;
    }
    return failed;
}
