// The definition as a form: a row for each field, in the order of the file.
#include "engine/base/Numbers.h"
#include "engine/object/World.h"
#include "game/data/DebugLog.h"
#include "game/modes/maker/builder/CharacterBuilderView.h"

namespace rvx {

using namespace engine;

namespace {

// These overloads for float and int let the AddNumber template choose the text, the kind of input
// and the parser from the type of the field.
std::string Shown(float value) { return Text(value); }
std::string Shown(int value) { return std::to_string(value); }
constexpr InputKind KindOf(float) { return InputKind::Decimal; }
constexpr InputKind KindOf(int) { return InputKind::Integer; }

/// Returns false and leaves the value unchanged if the text is no number.
bool Read(const std::string& text, float& value)
{
    const std::optional<float> number = ParseFloat(text);
    // Assigns the old value to itself if there is no number: with 1.5 stored, the text "abc"
    // leaves 1.5 and the result is false.
    value = number.value_or(value);
    return number.has_value();
}
bool Read(const std::string& text, int& value)
{
    const std::optional<int> number = ParseInt(text);
    value = number.value_or(value);
    return number.has_value();
}

} // namespace

/// Calls `edit` when the player has finished typing, with the definition of that moment. It may have been replaced.
void CharacterBuilderView::Listen(InputField& field, Edit edit)
{
    // The definition may be replaced while the form is open, but it must not be null when a field
    // ends, because it is dereferenced here without a test.
    field.ended.Add(this,
                    [this, edit = std::move(edit)](const std::string& text) { edit(*character->characterData, text); });
}

void CharacterBuilderView::AddLabel(const std::string& text)
{
    Instantiate(labelTemplate, transformInputFieldHolder)->SetText(text);
}

void CharacterBuilderView::AddText(const std::string& value, Edit edit)
{
    const Ref<InputField> field = Instantiate(inputFieldTemplate, transformInputFieldHolder);
    field->SetText(value);
    Listen(*field, std::move(edit));
}

void CharacterBuilderView::AddNumber(const std::string& label, const std::string& value, InputKind kind, Edit edit)
{
    const Ref<Label> row = Instantiate(inlineFieldTemplate, transformInputFieldHolder);
    row->SetText(label);
    // The template must have an InputField among its children, since the row itself is just the
    // label.
    const Ref<InputField> field = row->GetObject().GetInChildren<InputField>(true);
    field->kind = kind;
    field->SetText(value);
    Listen(*field, std::move(edit));
}

template<class T> void CharacterBuilderView::AddNumber(const std::string& label, T CharacterGifData::* member)
{
    // KindOf needs the type alone, so a default value serves as its argument. The result of Read
    // is ignored: a text that is no number leaves the definition unchanged.
    AddNumber(label, Shown(character->characterData.get()->*member), KindOf(T()),
              [member](CharacterGifData& data, const std::string& text) { Read(text, data.*member); });
}

void CharacterBuilderView::AddColors(const std::string& title, std::vector<int> CharacterGifData::* colors)
{
    static const char* const names[] = {"Red", "Green", "Blue"};
    AddLabel(title);
    const std::vector<int>& shown = character->characterData.get()->*colors;
    // The list decides the number of rows. Indexes 0 to 2 are named Red, Green and Blue, and a
    // fourth value would be called Blue as well, but its edits still go to index 3.
    for (size_t i = 0; i < shown.size(); ++i)
        AddNumber(names[std::min<size_t>(i, 2)], Shown(shown[i]), InputKind::Integer,
                  [colors, i](CharacterGifData& data, const std::string& text) {
                      DebugLog::Log("color: {}", text);
                      // The index is tested at the time of the edit, because the definition may by
                      // then be another one with fewer colours.
                      if (i < (data.*colors).size() && Read(text, (data.*colors)[i]))
                          DebugLog::Log("color 2: {} index: {}", text, i);
                  });
}

/// Adds two fields for a position. If the definition has no such position, adds one at 0, 0.
void CharacterBuilderView::AddPlace(const std::string& title, std::vector<float> CharacterGifData::* place)
{
    std::vector<float>& shown = character->characterData.get()->*place;
    // Changes the definition itself and not just the form: an empty list becomes 0, 0, a single 5
    // becomes 5, 0, and values after the second are dropped.
    shown.resize(2);
    AddLabel(title);
    for (size_t i = 0; i < 2; ++i)
        AddNumber(i ? "Y" : "X", Shown(shown[i]), InputKind::Decimal,
                  [place, i](CharacterGifData& data, const std::string& text) {
                      if (i < (data.*place).size())
                          Read(text, (data.*place)[i]);
                  });
}

void CharacterBuilderView::AddAnimation(size_t index)
{
    const GifAnimation& animation = character->characterData->animations[index];
    // Turns a change of one animation into an Edit. It keeps the index and not a reference,
    // because the list of animations may be replaced while the form is open. A row whose animation
    // no longer exists then does nothing.
    auto edit = [index](auto change) -> Edit {
        return [index, change](CharacterGifData& data, const std::string& text) {
            if (index < data.animations.size())
                change(data.animations[index], text);
        };
    };
    // Captures by reference, which is enough because it is used during this call alone. The Edit
    // that it creates outlives the call and therefore holds copies of the index and the member
    // pointer.
    auto add = [&](const char* label, float GifAnimation::* member) {
        AddNumber(label, Shown(animation.*member), InputKind::Decimal,
                  edit([member](GifAnimation& one, const std::string& text) { Read(text, one.*member); }));
    };
    // The name is just a heading here; the fields below change the other values of the animation.
    AddLabel(animation.name);
    AddText(animation.url, edit([](GifAnimation& one, const std::string& text) { one.url = text; }));
    add("Speed", &GifAnimation::speed);
    add("Scale", &GifAnimation::scale);
    add("X Offset", &GifAnimation::xOffset);
    add("Y Offset", &GifAnimation::yOffset);
}

void CharacterBuilderView::LoadListCharacterDataIntoTextField()
{
    // Returns before the old rows are removed, so without a definition the form stays as it was.
    if (!character->characterData)
        return;
    // Counting upwards works as long as Destroy leaves the number and order of the children alone
    // during the loop. If rows vanished at once, the loop would skip some of them.
    for (size_t i = 0; i < transformInputFieldHolder->ChildCount(); ++i)
        if (Ref<Object> row = transformInputFieldHolder->Child(i))
            Destroy(row);

    // Pointers to members and not to the strings, so that an edit writes into the definition that
    // is current when typing ends.
    const std::pair<const char*, std::string CharacterGifData::*> texts[] = {
        {"Id", &CharacterGifData::id},
        {"Health Icon", &CharacterGifData::health_icon_url},
        {"Health Die Icon", &CharacterGifData::health_icon_die_url}};
    for (const auto& [title, member] : texts) {
        AddLabel(title);
        AddText(character->characterData.get()->*member,
                [member](CharacterGifData& data, const std::string& text) { data.*member = text; });
    }
    AddPlace("Foot Position", &CharacterGifData::footPosition);
    const Ref<Toggle> side = Instantiate(toggleTemplate, transformInputFieldHolder);
    side->GetObject().GetInChildren<Label>(true)->SetText("Is Boyfriend");
    side->ShowOn(character->characterData->is_boyfriend);
    // A toggle gives no text, so it doesn't go through Listen, but it too looks up the definition
    // at the moment of the change.
    side->changed.Add(this, [this](bool isOn) { character->characterData->is_boyfriend = isOn; });
    AddColors("Health Bar Colors", &CharacterGifData::healthbar_colors);
    AddColors("Miss Colors", &CharacterGifData::miss_colors);
    AddPlace("Camera Position", &CharacterGifData::camera_position);
    AddNumber("Sing Duration", &CharacterGifData::sing_duration);
    AddNumber("Scale", &CharacterGifData::scale);
    AddNumber("Speed", &CharacterGifData::speed);
    AddNumber("Dance Every Num Beats", &CharacterGifData::danceEveryNumBeats);
    for (size_t i = 0; i < character->characterData->animations.size(); ++i)
        AddAnimation(i);
}

} // namespace rvx
