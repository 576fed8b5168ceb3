namespace QZ.Core;

/// <summary>A login calendar and the name by which the backend knows it.</summary>
public sealed record CalendarSetting(CalendarType Type, string Key)
{
    public static readonly CalendarSetting Daily = new(CalendarType.Daily, "daily");
    public static readonly CalendarSetting Hourly = new(CalendarType.Hourly, "hourly");
}
