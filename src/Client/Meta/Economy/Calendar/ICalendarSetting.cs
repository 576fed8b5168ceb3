namespace QZ.Core;

/// <summary>Which login calendar it is, and the name by which the backend knows it.</summary>
public interface ICalendarSetting
{
    CalendarType Type { get; }
    string Key { get; }
}
