using System.Globalization;

namespace Tarsel.Utils;

/// <summary>What the game runs on.</summary>
public static class TarselDeviceInfo
{
    const string kUnknown = "UNKNOWN", kMakerFile = "/sys/class/dmi/id/sys_vendor";

    static string? _hardwareVersion, _manufacturer;

    public static string DeviceId => Device.Id;
    public static string DeviceName => Device.Model;
    public static string DeviceType => "PC";

    /// <summary>The model from its first digit on; all of it when it has none.</summary>
    public static string HardwareVersion => _hardwareVersion ??= DeviceName[Math.Max(0, DeviceName.AsSpan().IndexOfAnyInRange('1', '9'))..];

    public static string Manufacturer => _manufacturer ??= System.OperatingSystem.IsMacOS() ? "Apple" : ReadMaker();

    public static string OperatingSystemVersion => Device.System;

    public static string Platform =>
        System.OperatingSystem.IsWindows() ? "PC_Client" : System.OperatingSystem.IsMacOS() ? "MAC_CLIENT" : kUnknown;

    public static string OperatingSystem =>
        System.OperatingSystem.IsWindows() ? "WINDOWS" : System.OperatingSystem.IsMacOS() ? "OSX" : kUnknown;

    public static string CurrentLanguageCode() => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
    public static string GetLocale() => $"{CurrentLanguageCode()}_ZZ";

    /// <summary>Whole hours from UTC, such as "+05" or "-03".</summary>
    public static string GetCurrentTimezoneOffset()
    {
        var hours = (int)TimeZoneInfo.Local.GetUtcOffset(Clock.Utc).TotalHours;
        return hours < 0 ? hours.ToString("D2", CultureInfo.InvariantCulture) : $"+{hours:D2}";
    }

    static string ReadMaker()
    {
        try
        {
            return File.Exists(kMakerFile) && File.ReadAllText(kMakerFile).Trim() is { Length: > 0 } maker ? maker : kUnknown;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return kUnknown;
        }
    }
}
