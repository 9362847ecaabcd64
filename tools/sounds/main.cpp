// Plays every sound of the game into a folder, with a list of their lengths; or only the one that is named.
#include "Pieces.h"
#include <exception>
#include <fstream>
#include <iostream>

int main(int count, char **arguments)
{
    if (count != 2 && count != 3) {
        std::cerr << "composer FOLDER [SOUND]\n";
        return 1;
    }
    const std::string folder = arguments[1], wanted = count == 3 ? arguments[2] : "";
    std::ofstream lengths;
    if (wanted.empty())
        lengths.open(folder + "/lengths.tsv");
    for (const auto &pieces : {Music(), Effects()})
        for (const Piece &piece : pieces) {
            if (!wanted.empty() && piece.name != wanted)
                continue;
            try {
                const Recording recording = Record(piece);
                WriteWav(recording, folder + '/' + piece.name + ".wav");
                lengths << piece.name << '\t' << double(recording.left.size()) * 1000 / Rate << '\n';
            } catch (const std::exception &mistake) {
                std::cerr << piece.name << ": " << mistake.what() << '\n';
                return 1;
            }
        }
}
