// Plays every sound of the game into a folder.
#include "Pieces.h"
#include <exception>
#include <iostream>

int main(int count, char **arguments)
{
    if (count != 2) {
        std::cerr << "composer FOLDER\n";
        return 1;
    }
    for (const auto &pieces : {Music(), Effects()})
        for (const Piece &piece : pieces)
            try {
                WriteWav(Record(piece), std::string(arguments[1]) + '/' + piece.name + ".wav");
            } catch (const std::exception &mistake) {
                std::cerr << piece.name << ": " << mistake.what() << '\n';
                return 1;
            }
}
