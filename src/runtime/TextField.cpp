#include "runtime/Clip.h"
#include "runtime/TextLayout.h"

void Clip::BeginField(const Words &words)
{
    field = std::make_unique<Field>();
    field->text = words.text;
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
    return field->authored && TextLayout::WordsToShow ? TextLayout::WordsToShow(field->text) : field->text;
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
        const auto &layout =
            TextLayout::Measure(FieldText(), field->size, field->wrap ? field->width : 0, field->bold, field->italic);
        if (!field->wrap)
            field->width = layout.width;
        field->height = layout.height;
    }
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
    field->authored = false;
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
