/*
 * Gives the storages typed access to the shared stored settings and converts values to and from
 * the text in backups. The plain functions pass straight through and don't call Save. ReadByType
 * and WriteByType can also work on other settings that the caller passes. Both must sort type
 * codes in the same way, or a value would come back from a backup with another type.
 */
#include "game/data/NonVolatineStorage.h"

#include "engine/base/Numbers.h"
#include "game/data/BackupData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void NonVolatineStorage::SetValue(std::string_view key, int value) { StoredSettings().SetInt(key, value); }
void NonVolatineStorage::SetValue(std::string_view key, float value) { StoredSettings().SetFloat(key, value); }
void NonVolatineStorage::SetValue(std::string_view key, std::string_view value)
{
    StoredSettings().SetText(key, value);
}

int NonVolatineStorage::GetValue(std::string_view key, int fallback) { return StoredSettings().GetInt(key, fallback); }
float NonVolatineStorage::GetValue(std::string_view key, float fallback)
{
    return StoredSettings().GetFloat(key, fallback);
}
std::string NonVolatineStorage::GetValue(std::string_view key, std::string_view fallback)
{
    return StoredSettings().GetText(key, fallback);
}

void NonVolatineStorage::DeleteKey(std::string_view key) { StoredSettings().Erase(key); }

// The three sizes share one stored form: all are read with GetInt and written with SetInt.
static bool IsWhole(int typeCode)
{
    return typeCode == TypeCode::Int16 || typeCode == TypeCode::Int32 || typeCode == TypeCode::Int64;
}

std::string NonVolatineStorage::ReadByType(std::string_view key, int typeCode, const Settings& settings)
{
    if (IsWhole(typeCode))
        return std::to_string(settings.GetInt(key));
    // std::to_string would keep only six decimals and turn 0.0000001 into zero.
    if (typeCode == TypeCode::Float)
        return Exact(settings.GetFloat(key));
    return settings.GetText(key);
}

/// Accepts a decimal comma, because some devices write it into backups.
static float ReadAnyFloat(std::string_view text)
{
    std::string number(text);
    // "1,5" becomes 1.5. If there is a point, commas stay as they are, because they can't be the
    // decimal sign then.
    if (number.find('.') == number.npos)
        std::replace(number.begin(), number.end(), ',', '.');
    return ParseFloat(number).value_or(0);
}

void NonVolatineStorage::WriteByType(std::string_view key, std::string_view value, int typeCode, Settings& settings)
{
    // Text that isn't a number is stored as 0, so the key exists afterwards with the requested
    // type. Codes that are neither whole nor Float are treated as text, as in ReadByType.
    if (IsWhole(typeCode))
        settings.SetInt(key, ParseInt(value).value_or(0));
    else if (typeCode == TypeCode::Float)
        settings.SetFloat(key, ReadAnyFloat(value));
    else
        settings.SetText(key, value);
}

} // namespace rvx
