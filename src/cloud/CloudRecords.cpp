/*
 * Stores a use date as text such as 2024-03-05T07:08:09Z, padded and without fractions.
 */
#include "cloud/CloudRecords.h"

void CloudUserUseCode::SetUseDate(Ticks date)
{
    const DateTime t = DateTime::FromTicks(date);
    Set("Value2",
        fmt::format(
            "{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", t.year, t.month, t.day, t.hour, t.minute, t.second));
}
