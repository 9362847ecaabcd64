#include "runtime/TextLayout.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <cairo.h>
#include <filesystem>
#include <hb-ot.h>
#include <unordered_map>

namespace {
// The font's own lines leave room for stacked accents that none of our languages has.
constexpr double Ascent = 1, LineHeight = 1.3;

// What a letter has before it. A line that is full ends at the last gap between words, else after a hyphen, else anywhere.
enum class Gap
{
    None,
    Letters,
    Hyphen,
    Words
};

struct Letter
{
    size_t byte; // where its characters begin in the text
    unsigned glyph;
    double x, y;       // where it is drawn
    double begin, end; // the room it takes in the line
    Gap before;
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
    std::string_view name; // at the end of its file's
    hb_font_t *font = nullptr;
    double unit = 1; // of its measures, in a letter's size
};
Cut cuts[] = {{"-Regular"}, {"-Bold"}, {"-Italic"}, {"-BoldItalic"}};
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

bool IsBlank(std::string_view text, size_t byte)
{
    // Those that hold words together are blank too: French has them before "!" and "?".
    std::string_view rest = text.substr(byte);
    return rest.starts_with(' ') || rest.starts_with('\t') || rest.starts_with("\u00a0") || rest.starts_with("\u202f");
}

Gap GapBefore(std::string_view text, size_t byte)
{
    if (byte == 0 || text[byte] == ' ')
        return Gap::Letters;
    const char before = text[byte - 1];
    if (before == ' ' || before == '\t')
        return Gap::Words;
    return before == '-' && byte > 1 && text[byte - 2] != ' ' ? Gap::Hyphen : Gap::Letters;
}

Letters Shape(std::string_view text, const Cut &cut)
{
    static hb_buffer_t *buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size())); // mends broken UTF-8
    hb_buffer_guess_segment_properties(buffer);
    const char *const shapers[] = {"ot", nullptr};
    hb_shape_full(cut.font, buffer, nullptr, 0, shapers);

    Letters letters;
    unsigned count = hb_buffer_get_length(buffer);
    const hb_glyph_info_t *glyphs = hb_buffer_get_glyph_infos(buffer, nullptr);
    const hb_glyph_position_t *places = hb_buffer_get_glyph_positions(buffer, nullptr);
    double pen = 0;
    for (unsigned i = 0; i < count; ++i) {
        size_t byte = glyphs[i].cluster;
        double advance = places[i].x_advance * cut.unit;
        letters.push_back({.byte = byte,
                           .glyph = glyphs[i].codepoint,
                           .x = pen + places[i].x_offset * cut.unit,
                           .y = -places[i].y_offset * cut.unit,
                           .begin = pen,
                           .end = pen + advance,
                           .before = letters.empty() || letters.back().byte != byte ? GapBefore(text, byte) : Gap::None,
                           .blank = IsBlank(text, byte)});
        pen += advance;
    }
    return letters;
}

// Index of the first letter that no longer fits into the line.
size_t EndOfLine(const Letters &letters, size_t first, double room)
{
    Gap best = Gap::None;
    size_t end = first; // after the last of the best gaps
    for (size_t i = first; i < letters.size(); ++i) {
        const Letter &letter = letters[i];
        if (i > first && letter.before != Gap::None && letter.before >= best)
            best = letter.before, end = i;
        if (!letter.blank && letter.end - letters[first].begin > room && end > first)
            return end;
    }
    return letters.size();
}

// A word that would be alone in the last line takes the one before it along, if they are shorter than the line that loses it.
size_t ShareLastWords(const Letters &letters, size_t first, size_t end)
{
    const auto beginsWord = [](const Letter &letter) { return letter.before == Gap::Words; };
    if (end == letters.size() || std::any_of(letters.begin() + long(end) + 1, letters.end(), beginsWord))
        return end;
    size_t word = end - 1;
    while (word > first && !beginsWord(letters[word]))
        --word;
    const double line = letters[end - 1].begin - letters[first].begin, last = letters.back().end - letters[word].begin;
    return word > first && last < line ? word : end;
}

void AddLines(TextLayout::Layout &layout, std::string_view text, const Letters &letters, double wrapWidth)
{
    size_t first = 0;
    do {
        // A hair more than the width, so that a text fits into the width that was measured for it.
        size_t end = wrapWidth > 0 ? EndOfLine(letters, first, wrapWidth / layout.size + 1e-6) : letters.size();
        end = ShareLastWords(letters, first, end);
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
    for (size_t at = 0; cut.font && size > 0 && at <= text.size();) {
        size_t end = std::min(text.find_first_of("\r\n", at), text.size());
        std::string_view line = text.substr(at, end - at);
        const Letters &letters = shaped.Get(Key(line, {double(bold), double(italic)}), [&] { return Shape(line, cut); });
        AddLines(layout, line, letters, wrapWidth);
        at = end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
    }
    layout.height = double(layout.lines.size()) * layout.lineHeight;
    return layout;
}

bool BreaksBetweenWords(const TextLayout::Layout &layout)
{
    return std::all_of(layout.lines.begin(), layout.lines.end() - 1, [](auto &line) { return line.text.ends_with(' '); });
}
}

std::string TextLayout::Open(const std::string &fontFile)
{
    const std::string_view regular = cuts[0].name;
    const size_t cutName = fontFile.rfind(regular);
    if (cutName == std::string::npos)
        return fontFile + ": the font's file must be named \"...-Regular\", with the other cuts beside it";

    for (Cut &cut : cuts) {
        const std::string file = std::string(fontFile).replace(cutName, regular.size(), cut.name);
        if (!std::filesystem::is_regular_file(file))
            return file + ": the font's file is missing";
        hb_blob_t *content = hb_blob_create_from_file(file.c_str());
        hb_face_t *face = hb_face_create(content, 0);
        const bool whole = hb_face_get_glyph_count(face) > 0;
        hb_font_destroy(cut.font);
        cut.font = hb_font_create(face);
        cut.unit = 1. / hb_face_get_upem(face);
        hb_face_destroy(face);
        hb_blob_destroy(content);
        if (!whole)
            return file + ": the font's file is broken";
    }
    return "";
}

const TextLayout::Layout &TextLayout::Measure(std::string_view text, double size, double wrapWidth, bool bold, bool italic)
{
    return layouts.Get(Key(text, {size, wrapWidth, double(bold), double(italic)}),
                       [&] { return Break(text, size, wrapWidth, bold, italic); });
}

// Draws a letter's outline into the path that it is given.
static hb_draw_funcs_t *Tracer()
{
    static constexpr auto To = [](void *path) { return static_cast<cairo_t *>(path); };
    hb_draw_funcs_t *tracer = hb_draw_funcs_create();
    hb_draw_funcs_set_move_to_func(
        tracer, [](auto, void *path, auto, float x, float y, void *) { cairo_move_to(To(path), x, y); }, nullptr, nullptr);
    hb_draw_funcs_set_line_to_func(
        tracer, [](auto, void *path, auto, float x, float y, void *) { cairo_line_to(To(path), x, y); }, nullptr, nullptr);
    hb_draw_funcs_set_cubic_to_func(
        tracer,
        [](auto, void *path, auto, float x1, float y1, float x2, float y2, float x, float y, void *) {
            cairo_curve_to(To(path), x1, y1, x2, y2, x, y);
        },
        nullptr, nullptr);
    hb_draw_funcs_set_close_path_func(
        tracer, [](auto, void *path, auto, void *) { cairo_close_path(To(path)); }, nullptr, nullptr);
    return tracer;
}

void TextLayout::Trace(cairo_t *path, const Layout &layout, Point topLeft, double width, Words::Anchor anchor)
{
    static hb_draw_funcs_t *const tracer = Tracer();
    const Cut &cut = FindCut(layout.bold, layout.italic);
    double baseline = topLeft.y + layout.ascent, scale = layout.size * cut.unit;
    for (const Line &line : layout.lines) {
        double left = topLeft.x + (width - line.width) * Share(anchor);
        for (const Line::Glyph &glyph : line.glyphs) {
            cairo_save(path);
            cairo_translate(path, left + glyph.x, baseline + glyph.y);
            cairo_scale(path, scale, -scale);
            hb_font_get_glyph_shape(cut.font, glyph.number, tracer, path);
            cairo_restore(path);
        }
        baseline += layout.lineHeight;
    }
}

// Centred lines are made equally long: no last one of a single short word.
const TextLayout::Layout &TextLayout::Measure(const Words &words)
{
    const std::string text = WordsToShow(words.text, words.drawnIn);
    auto In = [&](double width) -> const Layout & { return Measure(text, words.size, width, words.bold, words.italic); };
    double width = words.box.Width();
    const size_t lines = In(width).lines.size();
    if (words.anchor == Words::Anchor::Middle && width > 0 && lines > 1)
        for (double tooNarrow = width / 2; width - tooNarrow > 4;) {
            const double half = (tooNarrow + width) / 2;
            (In(half).lines.size() == lines && BreaksBetweenWords(In(half)) ? width : tooNarrow) = half;
        }
    return In(width);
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
