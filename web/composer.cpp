// Plays one sound for the page: its name, and the factor that gives a loop its level. What is played by now goes ahead.
#include "Pieces.h"
#include <cstdlib>
#include <emscripten.h>

// Left and right in turn.
EM_JS(void, Send, (const int16_t *samples, size_t count), {
    const stretch = HEAP16.slice(samples >> 1, (samples >> 1) + count);
    postMessage(stretch, [stretch.buffer]);
});

static void Send(const Recording &recording, float factor = 1)
{
    const std::vector<int16_t> samples = ToSamples(recording, factor);
    Send(samples.data(), samples.size());
}

int main(int, char **arguments)
{
    for (const auto &pieces : {Music(), Effects()})
        for (const Piece &piece : pieces) {
            if (piece.name != arguments[1])
                continue;
            if (!piece.isLoop) {
                Send(Record(piece).first);
                continue;
            }
            Performance performance(piece);
            for (Recording stretch = performance.Play(); !stretch.left.empty(); stretch = performance.Play())
                Send(stretch, std::strtof(arguments[2], nullptr));
        }
}
