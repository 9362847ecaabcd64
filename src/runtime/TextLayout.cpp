#include "runtime/TextLayout.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <filesystem>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>
#include <unordered_map>

namespace {
// The font's own lines leave room for stacked accents that none of our languages has.
constexpr double Ascent = 1, LineHeight = 1.3;

// Letters are shaped once, at this size; without hinting every other size is a multiple.
constexpr double ShapedSize = 1024;

struct Letter
{
    size_t byte; // where its characters begin in the text
    unsigned glyph;
    double x, y;        // where it is drawn
    double begin, end;  // the room it takes in the line
    bool startsCluster; // a line may be cut before it when nothing else helps
    bool mayBreak;      // a line may end before it
    bool blank;
};
using Letters = std::vector<Letter>; // of one line of the text, before it is wrapped

// Keeps what was asked for lately: when the young half is full, the old one goes.
template <class Answer> class Kept
{
public:
    explicit Kept(size_t bytes) : limit(bytes) {}
    template <class Make> const Answer &Get(const std::string &key, Make make)
    {
        if (auto found = young.find(key); found != young.end())
            return found->second;
        if (size += key.size() + 100; size > limit) {
            old = std::move(young);
            young.clear();
            size = key.size() + 100;
        }
        if (auto aged = old.extract(key))
            return young.insert(std::move(aged)).position->second;
        return young.emplace(key, make()).first->second;
    }

private:
    std::unordered_map<std::string, Answer> young, old;
    size_t size = 0, limit;
};

struct Cut
{
    PangoLayout *shaper = nullptr;
    cairo_font_face_t *face = nullptr;
};
Cut cuts[4]; // regular, bold, italic, both
Kept<Letters> shaped(1 << 18);
Kept<TextLayout::Layout> layouts(1 << 18);

double Share(Words::Anchor anchor) // of the free room that lies left of a line
{
    return anchor == Words::Anchor::Start ? 0 : anchor == Words::Anchor::Middle ? .5 : 1;
}

const Cut &FindCut(bool bold, bool italic)
{
    return cuts[bold + 2 * italic];
}

std::string Key(std::string_view text, std::initializer_list<double> numbers)
{
    std::string key(reinterpret_cast<const char *>(numbers.begin()), numbers.size() * sizeof(double));
    return key.append(text);
}

Letters Shape(std::string_view text, const Cut &cut)
{
    Letters letters;
    pango_layout_set_text(cut.shaper, text.data(), int(text.size()));
    const PangoLogAttr *characters = pango_layout_get_log_attrs_readonly(cut.shaper, nullptr);
    const char *whole = pango_layout_get_text(cut.shaper); // broken UTF-8 is mended there
    double pen = 0;
    for (GSList *at = pango_layout_get_line_readonly(cut.shaper, 0)->runs; at; at = at->next) {
        const auto *run = static_cast<PangoGlyphItem *>(at->data);
        for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo &glyph = run->glyphs->glyphs[i];
            size_t byte = run->item->offset + run->glyphs->log_clusters[i];
            const PangoLogAttr &character = characters[g_utf8_pointer_to_offset(whole, whole + byte)];
            double unit = PANGO_SCALE * ShapedSize, advance = glyph.geometry.width / unit;
            letters.push_back({.byte = byte,
                               .glyph = glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG ? 0 : glyph.glyph,
                               .x = pen + glyph.geometry.x_offset / unit,
                               .y = glyph.geometry.y_offset / unit,
                               .begin = pen,
                               .end = pen + advance,
                               .startsCluster = letters.empty() || letters.back().byte != byte,
                               .mayBreak = bool(character.is_line_break),
                               .blank = bool(character.is_white)});
            pen += advance;
        }
    }
    return letters;
}

// Index of the first letter that no longer fits into the line.
size_t EndOfLine(const Letters &letters, size_t first, double room)
{
    size_t wordBreak = first, anyBreak = first;
    for (size_t i = first; i < letters.size(); ++i) {
        const Letter &letter = letters[i];
        if (i > first && letter.startsCluster)
            (letter.mayBreak ? wordBreak : anyBreak) = i;
        if (!letter.blank && letter.end - letters[first].begin > room && (wordBreak > first || anyBreak > first))
            return wordBreak > first ? wordBreak : anyBreak;
    }
    return letters.size();
}

void AddLines(TextLayout::Layout &layout, std::string_view text, const Letters &letters, double wrapWidth)
{
    size_t first = 0;
    do {
        // A hair more than the width, so that a text fits into the width that was measured for it.
        size_t end = wrapWidth > 0 ? EndOfLine(letters, first, wrapWidth / layout.size + 1e-6) : letters.size();
        size_t seen = end; // blanks at which a line was broken take no room
        while (end < letters.size() && seen > first && letters[seen - 1].blank)
            --seen;
        TextLayout::Line line;
        if (end > first) {
            size_t from = letters[first].byte, to = end < letters.size() ? letters[end].byte : text.size();
            line.text = text.substr(std::min(from, text.size()), to - from);
        }
        for (size_t i = first; i < seen; ++i)
            line.glyphs.push_back(
                {letters[i].glyph, (letters[i].x - letters[first].begin) * layout.size, letters[i].y * layout.size});
        line.width = seen > first ? (letters[seen - 1].end - letters[first].begin) * layout.size : 0;
        layout.width = std::max(layout.width, line.width);
        layout.lines.push_back(std::move(line));
        first = end;
    } while (first < letters.size());
}

TextLayout::Layout Break(std::string_view text, double size, double wrapWidth, bool bold, bool italic)
{
    TextLayout::Layout layout{
        .lineHeight = size * LineHeight, .ascent = size * Ascent, .size = size, .bold = bold, .italic = italic};
    const Cut &cut = FindCut(bold, italic);
    for (size_t at = 0; cut.shaper && size > 0 && at <= text.size();) {
        size_t end = std::min(text.find_first_of("\r\n", at), text.size());
        std::string_view line = text.substr(at, end - at);
        const Letters &letters = shaped.Get(Key(line, {double(bold), double(italic)}), [&] { return Shape(line, cut); });
        AddLines(layout, line, letters, wrapWidth);
        at = end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
    }
    layout.height = double(layout.lines.size()) * layout.lineHeight;
    return layout;
}
}

std::string TextLayout::Open(const std::string &fontFile)
{
    const std::string regular = "-Regular";
    size_t cutName = fontFile.rfind(regular);
    if (cutName == std::string::npos)
        return fontFile + ": the font's file must be named \"...-Regular\", with the other cuts beside it";

    // A configuration of its own: nothing that the machine prefers may change a measure.
    FcConfig *config = FcConfigCreate();
    for (const char *cut : {"-Regular", "-Bold", "-Italic", "-BoldItalic"}) {
        std::string file = std::string(fontFile).replace(cutName, regular.size(), cut);
        if (!std::filesystem::is_regular_file(file))
            return file + ": the font's file is missing";
        if (!FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8 *>(file.c_str())))
            return file + ": the font's file is broken";
    }
    PangoFontMap *fonts = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(fonts), config);

    cairo_font_options_t *options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    for (bool bold : {false, true})
        for (bool italic : {false, true}) {
            PangoContext *context = pango_font_map_create_context(fonts);
            pango_cairo_context_set_font_options(context, options);
            pango_context_set_round_glyph_positions(context, false);
            pango_context_set_language(context, pango_language_from_string("es"));
            PangoFontDescription *description = pango_font_description_new();
            pango_font_description_set_weight(description, bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
            pango_font_description_set_style(description, italic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
            pango_font_description_set_absolute_size(description, ShapedSize * PANGO_SCALE);

            PangoFont *font = pango_font_map_load_font(fonts, context, description);
            Cut &cut = cuts[bold + 2 * italic];
            cut.face = cairo_scaled_font_get_font_face(pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(font)));
            cut.shaper = pango_layout_new(context);
            pango_layout_set_font_description(cut.shaper, description);
            pango_layout_set_single_paragraph_mode(cut.shaper, true);
            pango_font_description_free(description);
        }
    cairo_font_options_destroy(options);
    return "";
}

const TextLayout::Layout &TextLayout::Measure(std::string_view text, double size, double wrapWidth, bool bold, bool italic)
{
    return layouts.Get(Key(text, {size, wrapWidth, double(bold), double(italic)}),
                       [&] { return Break(text, size, wrapWidth, bold, italic); });
}

void TextLayout::Trace(cairo_t *path, const Layout &layout, Point topLeft, double width, Words::Anchor anchor)
{
    cairo_set_font_face(path, FindCut(layout.bold, layout.italic).face);
    cairo_set_font_size(path, layout.size);
    double baseline = topLeft.y + layout.ascent;
    std::vector<cairo_glyph_t> glyphs;
    for (const Line &line : layout.lines) {
        double left = topLeft.x + (width - line.width) * Share(anchor);
        for (const Line::Glyph &glyph : line.glyphs)
            glyphs.push_back({glyph.number, left + glyph.x, baseline + glyph.y});
        baseline += layout.lineHeight;
    }
    cairo_glyph_path(path, glyphs.data(), int(glyphs.size()));
}

const TextLayout::Layout &TextLayout::Measure(const Words &words)
{
    return Measure(WordsToShow ? WordsToShow(words.text) : words.text, words.size, words.box.Width(), words.bold, words.italic);
}

const TextLayout::Layout &TextLayout::Measure(const Clip &textField)
{
    const Clip::Field &field = *textField.TextField();
    return Measure(textField.FieldText(), field.size, field.wrap ? field.width : 0, field.bold, field.italic);
}

Rect TextLayout::Bounds(const Words &words)
{
    if (!words.box.IsEmpty())
        return words.box;
    const Layout &layout = Measure(words);
    double left = words.at.x - layout.width * Share(words.anchor), top = words.at.y - layout.ascent;
    return {left, top, left + layout.width, top + layout.height};
}
