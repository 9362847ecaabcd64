#include "runtime/Storage.h"
#include <zlib.h>

std::optional<std::string> Storage::Inflate(std::string_view compressed)
{
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(compressed.data()));
    stream.avail_in = uInt(compressed.size());
    if (inflateInit(&stream) != Z_OK)
        return std::nullopt;
    std::string text;
    int state;
    do {
        char piece[16384];
        stream.next_out = reinterpret_cast<Bytef *>(piece);
        stream.avail_out = sizeof piece;
        state = inflate(&stream, Z_NO_FLUSH);
        text.append(piece, sizeof piece - stream.avail_out);
    } while (state == Z_OK);
    inflateEnd(&stream);
    return state == Z_STREAM_END ? std::optional(std::move(text)) : std::nullopt;
}
