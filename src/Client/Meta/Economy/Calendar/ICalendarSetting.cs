namespace QZ.Core;

/// <summary>Type of a login calendar, and its key in the backend.</summary>
public interface ICalendarSetting
{
    CalendarType Type { get; }
    string Key { get; }
}
