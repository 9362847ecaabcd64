// Plays every sound of the game into a folder, with a list of their lengths; or only the one that is named.
#include "Pieces.h"
#include <cstdio>
#include <exception>

int main(int count, char **arguments)
{
    if (count != 2 && count != 3) {
        std::fputs("composer FOLDER [SOUND]\n", stderr);
        return 1;
    }
    const std::string folder = arguments[1], wanted = count == 3 ? arguments[2] : "";
    std::FILE *lengths = wanted.empty() ? std::fopen((folder + "/lengths.tsv").c_str(), "w") : nullptr;
    for (const auto &pieces : {Music(), Effects()})
        for (const Piece &piece : pieces) {
            if (!wanted.empty() && piece.name != wanted)
                continue;
            try {
                const Recording recording = Record(piece);
                WriteWav(recording, folder + '/' + piece.name + ".wav");
                if (lengths)
                    std::fprintf(lengths, "%s\t%g\n", piece.name.c_str(), double(recording.left.size()) * 1000 / Rate);
            } catch (const std::exception &mistake) {
                std::fprintf(stderr, "%s: %s\n", piece.name.c_str(), mistake.what());
                return 1;
            }
        }
}
