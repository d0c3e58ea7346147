// Fuzzes the readers of engine/base. The first byte of the input chooses the reader.
#include "engine/base/Dates.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Json.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"

#include <cstdlib>

using namespace engine;

namespace {

// Aborts in every build, so that the fuzzer sees a broken rule as a crash. An assert would vanish
// with NDEBUG.
void Expect(bool condition)
{
    if (!condition)
        std::abort();
}

void ReadSettings(std::string_view text)
{
    Settings settings, again;
    settings.Read(text);
    // Whatever was read from the text, the written form must be read back with a result of 0.
    Expect(again.Read(settings.Write()) == 0);
}

void ReadTree(std::string_view text)
{
    auto json = Json::Parse(text);
    if (!json)
        return;
    // Indentation must not change the content, so both trees are compared in the same default
    // form.
    for (int indent : {0, 2}) {
        auto again = Json::Parse(json->Write(indent));
        Expect(again && again->Write() == json->Write());
    }
}

void ReadDate(std::string_view text)
{
    if (auto date = DateTime::Parse(text))
        Expect(DateTime::Read(date->Write(DateForm::Utc), DateForm::Utc) == date);
    // Here the text just has to be survived in each form, so the results are dropped.
    for (auto form : {DateForm::Event, DateForm::DayFirst, DateForm::Utc})
        DateTime::Read(text, form);
}

void ReadNumbers(std::string_view text)
{
    // The exact text of a number must give the same number again. NaN would fail too, since it
    // doesn't equal itself.
    if (auto value = ParseFloat(text))
        Expect(ParseFloatStrict(Exact(*value)) == value);
    ParseDoubleStrict(text);
    ParseInt(text);
    // The input is the pattern here, with arguments of several kinds to fit or not.
    Format(text, 1234567, -0.05f, "text", 99.95);
}

void ReadAddress(std::string_view text)
{
    if (auto uri = Uri::Parse(text)) {
        // The written address may differ from the input, but writing it again must change nothing.
        auto again = Uri::Parse(uri->Text());
        Expect(again && again->Text() == uri->Text());
        uri->Resolve(text.substr(text.size() / 2));
    }
    if (auto path = JoinInside("/root/x", text))
        Expect(IsInside("/root/x", *path));
}

void ReadText(std::string_view text)
{
    DecodeText(text);
    DecodeBase64(text);
    Unescape(text);
    Trim(text);
    EqualsIgnoreCase(text, ToUpper(text));
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    constexpr void (*readers[])(std::string_view) = {ReadSettings, ReadTree,    ReadDate,
                                                     ReadNumbers,  ReadAddress, ReadText};
    // A first byte of 8 chooses 8 % 6 = 2, which is ReadDate. Empty input has no such byte.
    if (size > 0)
        readers[data[0] % std::size(readers)]({reinterpret_cast<const char*>(data) + 1, size - 1});
    return 0;
}
