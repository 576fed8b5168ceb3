namespace QZ.Core;

/// <summary>The calendar with one reward for every hour.</summary>
public readonly record struct HourlyCalendarSetting : ICalendarSetting
{
    public CalendarType Type => CalendarType.Hourly;
    public string Key => "hourly";
}
