#include "runtime/Painter.h"
#include <cairo.h>

bool Painter::SavePng(const Image &image, const std::string &file)
{
    cairo_surface_t *surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char *>(const_cast<uint32_t *>(image.pixels.data())),
                                            CAIRO_FORMAT_ARGB32, image.width, image.height, image.width * 4);
    bool saved = cairo_surface_write_to_png(surface, file.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    return saved;
}
