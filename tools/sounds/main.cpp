// Plays every sound of the game into a folder, with a list of them: name, milliseconds, and the factor that
// gives a loop its level.
#include "Pieces.h"
#include <cstdio>
#include <exception>

int main(int count, char **arguments)
{
    if (count != 2) {
        std::fputs("composer FOLDER\n", stderr);
        return 1;
    }
    const std::string folder = arguments[1];
    std::FILE *list = std::fopen((folder + "/list.tsv").c_str(), "w");
    for (const auto &pieces : {Music(), Effects()})
        for (const Piece &piece : pieces)
            try {
                const auto [recording, factor] = Record(piece);
                WriteWav(recording, folder + '/' + piece.name + ".wav");
                if (list)
                    std::fprintf(list, "%s\t%.9g\t%g\n", piece.name.c_str(), double(recording.left.size()) * 1000 / Rate, factor);
            } catch (const std::exception &mistake) {
                std::fprintf(stderr, "%s: %s\n", piece.name.c_str(), mistake.what());
                return 1;
            }
    if (!list || std::fclose(list) != 0) {
        std::fprintf(stderr, "The list of sounds can't be written into %s\n", folder.c_str());
        return 1;
    }
}
