using System.Globalization;

namespace Tarsel.Utils;

/// <summary>What the game runs on.</summary>
public static class TarselDeviceInfo
{
    const string kUnknown = "UNKNOWN";

    public static string DeviceId => Device.Id;
    public static string DeviceName => Device.Model;
    public static string DeviceType => "PC";
    public static string OperatingSystemVersion => Device.System;

    public static string Platform =>
        System.OperatingSystem.IsWindows() ? "PC_Client" : System.OperatingSystem.IsMacOS() ? "MAC_CLIENT" : kUnknown;

    public static string OperatingSystem =>
        System.OperatingSystem.IsWindows() ? "WINDOWS" : System.OperatingSystem.IsMacOS() ? "OSX" : kUnknown;

    public static string CurrentLanguageCode() => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
    public static string GetLocale() => $"{CurrentLanguageCode()}_ZZ";

    /// <summary>Whole hours from UTC, such as "+05" or "-3".</summary>
    public static string GetCurrentTimezoneOffset()
    {
        var hours = (int)TimeZoneInfo.Local.GetUtcOffset(Clock.Utc).TotalHours;
        return hours < 0 ? hours.ToString("D2", CultureInfo.InvariantCulture) : $"+{hours:D2}";
    }
}
