namespace QZ.Core;

/// <summary>The calendar with a reward for each day.</summary>
public readonly record struct DailyCalendarSetting : ICalendarSetting
{
    public CalendarType Type => CalendarType.Daily;
    public string Key => "daily";
}
