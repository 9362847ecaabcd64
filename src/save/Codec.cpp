/*
 * Turns a runtime value into the text that a saved game holds, and back. EncodeValue and
 * DecodeValue start Encode and Decode with the outer separator "_%"; for the elements of a list
 * both call themselves with "_&", so that an element's own separator is not taken for that of the
 * list. A thing of the game is written as its letter and number, and is looked up again through
 * SavedNames.
 */
#include "save/Codec.h"
#include "model/ClipPaths.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "save/SavedNames.h"
#include <cmath>

static constexpr std::string_view InValue = "_%", InList = "_&", BetweenElements = "_#";

// The ID behind the number of a V or D is not read back: of "V_%5_%x" Decode uses only the leading
// 5. The letter of an object must not be U, N, S, B, M or A, which Decode reads as other kinds.
static std::string EncodeObject(const Object &object, std::string_view separator)
{
    const std::string number = std::to_string(object.Index);
    switch (object.Letter) {
    case Voice::SavedLetter:
        return Text::Join({"V", number, static_cast<const Voice &>(object).ID.Text()}, separator);
    case Dialog::SavedLetter:
        return Text::Join({"D", number, static_cast<const Dialog &>(object).ID.Text()}, separator);
    default:
        return Text::Join({std::string(1, object.Letter), number}, separator);
    }
}

static std::string EncodeClip(const Clip &clip, std::string_view separator)
{
    const std::string path = Engine::DottedPathOfClip(clip);
    // A path of "U" is written as "U_%", so such a clip loads as none.
    return path == "U" ? Text::Join({path, ""}, separator) : Text::Join({"M", path}, separator);
}

static std::string Encode(const Value &value, std::string_view separator)
{
    const auto join = [&](const char *letter, std::string_view what) { return (std::string(letter) += separator) += what; };
    if (value.IsNone())
        return join("U", "");
    if (value.Number())
        return join("N", Text::FromNumber(*value.Number()));
    if (value.Text())
        return join("S", *value.Text());
    if (value.Flag())
        return join("B", *value.Flag() ? "t" : "f");
    if (const Object *object = value.AsObject())
        return EncodeObject(*object, separator);
    if (const Clip *clip = value.AsClip())
        return EncodeClip(*clip, separator);
    if (const Value::List *list = value.Items()) {
        std::vector<std::string> elements;
        // One element that gives "ERROR" spoils the whole list, but a function stays in it as
        // "FUNCTION", which has no separator and so loads as none.
        for (const Value &element : *list)
            if (elements.emplace_back(Encode(element, InList)) == "ERROR")
                return "ERROR";
        return join("A", Text::Join(elements, BetweenElements));
    }
    return value.Callable() ? "FUNCTION" : "ERROR";
}

static Value Decode(std::string_view text, std::string_view separator)
{
    const size_t end = text.find(separator);
    if (end != 1) // every kind has one letter
        return {};
    const std::string_view what = text.substr(end + separator.size());
    switch (text[0]) {
    case 'U':
        return {};
    case 'N':
        return Text::ToNumber(what).value_or(NAN);
    case 'S':
        return what;
    case 'B':
        return what != "f";
    case 'M':
        return Engine::ResolveDottedPath(what);
    case 'A': {
        // A list that holds a single none is "A_%U_&" and so differs from the empty list, "A_%".
        auto list = std::make_shared<Value::List>();
        if (!what.empty() && separator == InValue) // lists hold no lists: a damaged game's would go on without an end
            for (const std::string &element : Text::Split(what, BetweenElements))
                list->push_back(Decode(element, InList));
        return list;
    }
    default:
        Object *object = SavedNames::Find(text[0], Text::LeadingNumber(what).value_or(0));
        return object == Engine::DummyItem ? nullptr : object; // only a damaged game means the placeholder
    }
}

std::string SaveSerializer::EncodeValue(const Value &value)
{
    return Encode(value, InValue);
}

Value SaveSerializer::DecodeValue(std::string_view text)
{
    return Decode(text, InValue);
}
