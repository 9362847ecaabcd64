#pragma once
#include "runtime/Clip.h"
#include <cairo.h>
#include <functional>
#include <string>

// Puts drawings on a Cairo canvas, just as they are: what is painted, and when, is the painter's business.
namespace Brush {
enum class Ink
{
    Own,
    Solid // for masks: all that is drawn counts in full, however faint
};
void Paint(cairo_t *canvas, const Picture &picture, Ink ink = Ink::Own);
void PaintField(cairo_t *canvas, const Clip &textField);

// Lays on what was painted since the last cairo_push_group: as one, or only where the mask paints something.
void PopFaint(cairo_t *canvas, double opacity);
void PopMasked(cairo_t *canvas, const std::function<void()> &paintMask);

// Puts a glow round all that a picture shows, under it. The scale is that of the picture against the stage.
void AddGlow(cairo_surface_t *picture, const Clip::Glow &glow, double scale);

// The boxes beyond which nothing is painted.
Rect Reach(const Picture &picture);
Rect ReachOfField(const Clip &textField);
Rect Pixels(const Matrix &toPixels, const Rect &box); // whole ones, with a margin for soft edges

std::string WordsIn(const Picture &picture); // as shown now: they tell when the language has changed
}
