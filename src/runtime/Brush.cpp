#include "runtime/Brush.h"
#include "runtime/TextLayout.h"
#include <algorithm>
#include <cmath>

namespace {
double Share(uint32_t rgb, int shift)
{
    return (rgb >> shift & 255) / 255.;
}

cairo_matrix_t ToCairo(const Matrix &m)
{
    return {m.a, m.b, m.c, m.d, m.tx, m.ty};
}

// False when it would leave no trace.
bool SetInk(cairo_t *canvas, const Paint &paint, Brush::Ink ink, double opacity = 1)
{
    opacity *= paint.opacity;
    if (paint.kind == Paint::Kind::None)
        return false;
    if (ink == Brush::Ink::Solid) {
        cairo_set_source_rgb(canvas, 0, 0, 0);
        return true;
    }
    if (paint.kind == Paint::Kind::Plain) {
        cairo_set_source_rgba(canvas, Share(paint.rgb, 16), Share(paint.rgb, 8), Share(paint.rgb, 0), opacity);
        return opacity > 0;
    }
    const auto &[place, from, to, radius, stops] = *paint.gradient;
    std::optional<Matrix> toGradient = place.Inverse();
    if (!toGradient)
        return false;
    cairo_pattern_t *gradient = paint.kind == Paint::Kind::Linear
                                    ? cairo_pattern_create_linear(from.x, from.y, to.x, to.y)
                                    : cairo_pattern_create_radial(from.x, from.y, 0, to.x, to.y, radius);
    for (const Paint::Stop &stop : stops)
        cairo_pattern_add_color_stop_rgba(gradient, stop.offset, Share(stop.rgb, 16), Share(stop.rgb, 8), Share(stop.rgb, 0),
                                          stop.opacity * opacity);
    cairo_matrix_t matrix = ToCairo(*toGradient);
    cairo_pattern_set_matrix(gradient, &matrix);
    cairo_set_source(canvas, gradient);
    cairo_pattern_destroy(gradient);
    return true;
}

// How many pixels its colours take at least from one stop to the next.
double ShortestChange(const Paint &paint, const cairo_matrix_t &toPixels)
{
    const Paint::Gradient &gradient = *paint.gradient;
    const Matrix place = Matrix{toPixels.xx, toPixels.yx, toPixels.xy, toPixels.yy, 0, 0} * gradient.place;
    const double narrowest =
        std::abs(place.a * place.d - place.b * place.c) / std::hypot(std::hypot(place.a, place.b), std::hypot(place.c, place.d));
    const double between = std::hypot(gradient.to.x - gradient.from.x, gradient.to.y - gradient.from.y);
    double share = 1;
    for (size_t i = 1; i < gradient.stops.size(); ++i)
        share = std::min(share, gradient.stops[i].offset - gradient.stops[i - 1].offset);
    return share * narrowest * (paint.kind == Paint::Kind::Linear ? between : gradient.radius - between);
}

// Each point of a gradient is dear to work out. For large areas that it covers softly, every fourth in both directions does:
// the canvas, which has the path already, gets these stretched as its ink.
void SpareGradient(cairo_t *canvas, const Paint &paint)
{
    constexpr double step = 4, softly = 24, large = 200 * 200;
    cairo_matrix_t toPixels;
    cairo_get_matrix(canvas, &toPixels);
    if (ShortestChange(paint, toPixels) < softly)
        return;
    cairo_identity_matrix(canvas);
    Rect path, clip;
    cairo_path_extents(canvas, &path.left, &path.top, &path.right, &path.bottom);
    cairo_clip_extents(canvas, &clip.left, &clip.top, &clip.right, &clip.bottom);
    if (path.Width() * path.Height() > large && path.Overlaps(clip)) {
        // The same points for every part of the path that is painted alone, and one more on each side.
        const double left = std::floor(std::max(path.left, clip.left) / step) - 1,
                     top = std::floor(std::max(path.top, clip.top) / step) - 1,
                     right = std::ceil(std::min(path.right, clip.right) / step) + 1,
                     bottom = std::ceil(std::min(path.bottom, clip.bottom) / step) + 1;
        cairo_surface_t *points = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(right - left), int(bottom - top));
        cairo_t *small = cairo_create(points);
        cairo_translate(small, -left, -top);
        cairo_scale(small, 1 / step, 1 / step);
        cairo_transform(small, &toPixels);
        cairo_set_source(small, cairo_get_source(canvas));
        cairo_paint(small);
        cairo_destroy(small);

        cairo_pattern_t *stretched = cairo_pattern_create_for_surface(points);
        const cairo_matrix_t toPoints{1 / step, 0, 0, 1 / step, -left, -top};
        cairo_pattern_set_matrix(stretched, &toPoints);
        cairo_pattern_set_filter(stretched, CAIRO_FILTER_BILINEAR);
        cairo_set_source(canvas, stretched);
        cairo_pattern_destroy(stretched);
        cairo_surface_destroy(points);
    }
    cairo_set_matrix(canvas, &toPixels);
}

void PaintPath(cairo_t *canvas, const Path &path, Brush::Ink ink, double opacity = 1)
{
    cairo_new_path(canvas);
    const Point *p = path.steps->points.data();
    for (const PathSteps::Kind kind : path.steps->kinds) {
        switch (kind) {
        case PathSteps::Kind::Move:
            cairo_move_to(canvas, p->x, p->y);
            ++p;
            break;
        case PathSteps::Kind::Line:
            cairo_line_to(canvas, p->x, p->y);
            ++p;
            break;
        case PathSteps::Kind::Curve:
            cairo_curve_to(canvas, p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
            p += 3;
            break;
        case PathSteps::Kind::Close:
            cairo_close_path(canvas);
            break;
        }
    }
    if (SetInk(canvas, path.fill, ink, opacity)) {
        if (ink == Brush::Ink::Own && path.fill.gradient)
            SpareGradient(canvas, path.fill);
        cairo_set_fill_rule(canvas, path.evenOdd ? CAIRO_FILL_RULE_EVEN_ODD : CAIRO_FILL_RULE_WINDING);
        cairo_fill_preserve(canvas);
    }
    if (path.lineWidth > 0 && SetInk(canvas, path.line, ink, opacity)) {
        static_assert(int(Path::Cap::Square) == CAIRO_LINE_CAP_SQUARE && int(Path::Join::Bevel) == CAIRO_LINE_JOIN_BEVEL);
        cairo_set_line_width(canvas, path.lineWidth);
        cairo_set_line_cap(canvas, cairo_line_cap_t(path.cap));
        cairo_set_line_join(canvas, cairo_line_join_t(path.join));
        cairo_set_miter_limit(canvas, path.miterLimit);
        cairo_set_dash(canvas, path.dashes.data(), int(path.dashes.size()), path.dashOffset);
        cairo_stroke_preserve(canvas);
    }
    cairo_new_path(canvas); // else it would become part of the next clip
}

Rect Grown(const Rect &box, double margin)
{
    return {box.left - margin, box.top - margin, box.right + margin, box.bottom + margin};
}

Point TopLeft(const Words &words, const TextLayout::Layout &layout)
{
    return words.box.IsEmpty() ? Point{words.at.x, words.at.y - layout.ascent} : Point{words.box.left, words.box.top};
}

void PaintPart(cairo_t *canvas, const Picture::Part &part, Brush::Ink ink)
{
    bool faint = part.opacity < 1 && ink == Brush::Ink::Own;
    if ((faint && part.opacity <= 0) || !part.place.Inverse()) // scaled to nothing, it would keep the canvas from painting on
        return;
    const Path *path = part.picture->path.get();
    const bool isFaintPath = faint && path && (path->fill.kind == Paint::Kind::None || path->lineWidth <= 0);
    faint = faint && !isFaintPath; // in one ink it needs no sheet to be faint as one
    cairo_save(canvas);
    cairo_matrix_t place = ToCairo(part.place);
    cairo_transform(canvas, &place);
    if (faint || part.clipPath) {
        // Sheets are as large as what may be painted, so keep that small.
        cairo_get_matrix(canvas, &place);
        Rect pixels = Brush::Pixels({place.xx, place.yx, place.xy, place.yy, place.x0, place.y0}, Brush::Reach(*part.picture));
        cairo_identity_matrix(canvas);
        cairo_rectangle(canvas, pixels.left, pixels.top, pixels.Width(), pixels.Height());
        cairo_clip(canvas);
        cairo_set_matrix(canvas, &place);
    }
    if (faint)
        cairo_push_group(canvas);
    if (part.clipPath)
        cairo_push_group(canvas);
    if (isFaintPath)
        PaintPath(canvas, *path, ink, part.opacity);
    else
        Brush::Paint(canvas, *part.picture, ink);
    if (part.clipPath)
        Brush::PopMasked(canvas, [&] { Brush::Paint(canvas, *part.clipPath, Brush::Ink::Solid); });
    if (faint)
        Brush::PopFaint(canvas, part.opacity);
    cairo_restore(canvas);
}

// Letters may lean out of the room that they take.
Rect Around(const TextLayout::Layout &layout, Rect box)
{
    double side = std::max(layout.width - box.Width(), 0.);
    return Grown({box.left - side, box.top, box.right + side, std::max(box.bottom, box.top + layout.height)}, layout.size * .3);
}

// Each value becomes the mean of those around it in its line.
void Blur(std::vector<uint8_t> &values, int lines, int lineStep, int length, int step, int radius)
{
    std::vector<int> sums(length + 1);
    for (uint8_t *line = values.data(); lines > 0; --lines, line += lineStep) {
        for (int i = 0; i < length; ++i)
            sums[i + 1] = sums[i] + line[i * step];
        for (int i = 0; i < length; ++i)
            line[i * step] = uint8_t((sums[std::min(i + radius + 1, length)] - sums[std::max(i - radius, 0)]) / (2 * radius + 1));
    }
}
}

void Brush::Paint(cairo_t *canvas, const Picture &picture, Ink ink)
{
    for (const Picture::Part &part : picture.parts)
        PaintPart(canvas, part, ink);
    if (picture.path)
        PaintPath(canvas, *picture.path, ink);
    if (const Words *words = picture.words.get(); words && SetInk(canvas, words->fill, ink)) {
        const TextLayout::Layout &layout = TextLayout::Measure(*words);
        cairo_new_path(canvas);
        TextLayout::Trace(canvas, layout, TopLeft(*words, layout), words->box.Width(), words->anchor);
        cairo_fill(canvas);
    }
}

void Brush::PaintField(cairo_t *canvas, const Clip &textField)
{
    const Clip::Field &field = *textField.TextField();
    TextLayout::Layout layout = TextLayout::Measure(textField);
    layout.lines.erase(layout.lines.begin(), layout.lines.begin() + std::min<size_t>(field.firstLine - 1, layout.lines.size()));
    if (!field.grows) // lines that would begin below the field are not shown
        while (!layout.lines.empty() && double(layout.lines.size() - 1) * layout.lineHeight >= field.height)
            layout.lines.pop_back();
    cairo_new_path(canvas);
    if (field.selected) {
        cairo_rectangle(canvas, 0, 0, field.width, std::min(field.height, double(layout.lines.size()) * layout.lineHeight));
        cairo_set_source_rgb(canvas, .7, .8, 1);
        cairo_fill(canvas);
    }
    TextLayout::Trace(canvas, layout, {}, field.width, field.anchor);
    cairo_set_source_rgb(canvas, Share(field.rgb, 16), Share(field.rgb, 8), Share(field.rgb, 0));
    cairo_fill(canvas);
}

void Brush::PopFaint(cairo_t *canvas, double opacity)
{
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, opacity);
}

void Brush::PopMasked(cairo_t *canvas, const std::function<void()> &paintMask)
{
    cairo_pattern_t *sheet = cairo_pop_group(canvas);
    cairo_push_group_with_content(canvas, CAIRO_CONTENT_ALPHA);
    paintMask();
    cairo_pattern_t *mask = cairo_pop_group(canvas);
    cairo_set_source(canvas, sheet);
    cairo_mask(canvas, mask);
    cairo_pattern_destroy(sheet);
    cairo_pattern_destroy(mask);
}

void Brush::AddGlow(cairo_surface_t *picture, const Clip::Glow &glow, double scale)
{
    cairo_surface_flush(picture);
    int width = cairo_image_surface_get_width(picture), height = cairo_image_surface_get_height(picture);
    int rowLength = cairo_image_surface_get_stride(picture) / 4;
    auto *pixels = reinterpret_cast<uint32_t *>(cairo_image_surface_get_data(picture));

    std::vector<uint8_t> alpha(size_t(width) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            alpha[size_t(y) * width + x] = uint8_t(pixels[size_t(y) * rowLength + x] >> 24);
    for (int pass = 0; pass < glow.quality; ++pass) {
        Blur(alpha, height, width, width, 1, int(std::lround(glow.blurX * scale / 2)));
        Blur(alpha, width, 1, height, width, int(std::lround(glow.blurY * scale / 2)));
    }

    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            uint32_t &pixel = pixels[size_t(y) * rowLength + x];
            double seen =
                std::min(alpha[size_t(y) * width + x] / 255. * glow.strength, 1.) * glow.opacity * (1 - (pixel >> 24) / 255.);
            if (seen <= 0)
                continue;
            auto mix = [&](int shift, double own) { return uint32_t(std::lround((pixel >> shift & 255) + own * seen)) << shift; };
            pixel = mix(24, 255) | mix(16, glow.rgb >> 16 & 255) | mix(8, glow.rgb >> 8 & 255) | mix(0, glow.rgb & 255);
        }
    cairo_surface_mark_dirty(picture);
}

Rect Brush::Reach(const Picture &picture)
{
    Rect reach = Grown(picture.boxWithLines, picture.spikes);
    if (picture.words)
        reach = Around(TextLayout::Measure(*picture.words), TextLayout::Bounds(*picture.words));
    else if (picture.hasWords)
        for (const Picture::Part &part : picture.parts)
            if (part.picture->hasWords)
                reach.Add(part.place.BoxOf(Reach(*part.picture)));
    return reach;
}

Rect Brush::ReachOfField(const Clip &textField)
{
    const Clip::Field &field = *textField.TextField();
    return Around(TextLayout::Measure(textField), {0, 0, field.width, field.height});
}

Rect Brush::Pixels(const Matrix &toPixels, const Rect &box)
{
    Rect pixels = toPixels.BoxOf(box);
    return {std::floor(pixels.left) - 1, std::floor(pixels.top) - 1, std::ceil(pixels.right) + 1, std::ceil(pixels.bottom) + 1};
}

std::string Brush::WordsIn(const Picture &picture)
{
    std::string all;
    if (!picture.hasWords)
        return all;
    if (picture.words)
        return TextLayout::WordsToShow(picture.words->text, picture.words->drawnIn);
    for (const Picture::Part &part : picture.parts)
        all += WordsIn(*part.picture) + '\n';
    return all;
}
