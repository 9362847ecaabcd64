#include "runtime/Clip.h"
#include "runtime/TextLayout.h"
#include <algorithm>
#include <cmath>

void Clip::BeginField(const Words &words)
{
    field = std::make_unique<Field>();
    field->text = words.text;
    field->drawnIn = words.drawnIn;
    field->width = words.box.Width();
    field->height = words.box.Height();
    field->size = words.size;
    field->rgb = words.fill.rgb;
    field->anchor = words.anchor;
    field->bold = words.bold;
    field->italic = words.italic;
    field->wrap = field->lines = true;
}

std::string Clip::FieldText() const
{
    if (!field)
        return {};
    return field->authored ? TextLayout::WordsToShow(field->text, field->drawnIn) : field->text;
}

void Clip::ResizeField(double width, double height)
{
    field->width = width;
    field->height = height;
    FitField();
}

// Every change of a field ends here: a growing one takes the size of its text at once.
void Clip::FitField()
{
    if (field->grows) {
        const TextLayout::Layout &layout = TextLayout::Measure(*this);
        if (!field->wrap)
            field->width = layout.width;
        field->height = layout.height;
    }
    if (field->firstLine > 1)
        field->firstLine = std::min(field->firstLine, LastFirstLine());
    Changed();
}

template <class T> void Clip::ChangeField(T Field::*what, T to)
{
    if (!field || (*field).*what == to)
        return;
    (*field).*what = to;
    FitField();
}

void Clip::SetText(std::string_view text)
{
    if (!field || (field->text == text && !field->authored))
        return;
    field->text = std::string(text);
    field->authored = field->selected = false;
    FitField();
}

void Clip::AppendText(std::string_view text)
{
    SetText(FieldText().append(text));
}

void Clip::SetTextColour(uint32_t rgb)
{
    ChangeField(&Field::rgb, rgb);
}

void Clip::SetTextSize(double size)
{
    ChangeField(&Field::size, size);
}

void Clip::SetTextWrap(bool wrap)
{
    ChangeField(&Field::wrap, wrap);
}

void Clip::SetTextLines(bool several)
{
    ChangeField(&Field::lines, several);
}

void Clip::SetTextGrows(bool grows)
{
    ChangeField(&Field::grows, grows);
}

void Clip::SelectText()
{
    ChangeField(&Field::selected, true);
}

int Clip::LineAt(Point own) const
{
    if (!field || !Rect{0, 0, field->width, field->height}.Contains(own))
        return 0;
    const TextLayout::Layout &layout = TextLayout::Measure(*this);
    double line = field->firstLine + std::floor(own.y / layout.lineHeight);
    return line <= double(layout.lines.size()) ? int(line) : 0;
}

int Clip::LastFirstLine() const
{
    if (!field)
        return 1;
    const TextLayout::Layout &layout = TextLayout::Measure(*this);
    double shown = std::max(std::floor(field->height / layout.lineHeight), 1.0);
    return int(std::max(double(layout.lines.size()) - shown + 1, 1.0));
}

void Clip::SetFirstLine(int line)
{
    ChangeField(&Field::firstLine, std::clamp(line, 1, LastFirstLine()));
}
