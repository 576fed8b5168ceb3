using System.Globalization;

namespace Tarsel.Utils;

/// <summary>Information about the computer and its operating system.</summary>
public static class TarselDeviceInfo
{
    const string kUnknown = "UNKNOWN", kVendorFile = "/sys/class/dmi/id/sys_vendor";

    static string? _hardwareVersion, _manufacturer;

    public static string DeviceId => Device.Id;
    public static string DeviceName => Device.Model;
    public static string DeviceType => "PC";

    /// <summary>The part of the computer's name from its first digit above 0 on, or the whole name if it has none.</summary>
    public static string HardwareVersion => _hardwareVersion ??= FindHardwareVersion();

    public static string Manufacturer => _manufacturer ??= System.OperatingSystem.IsMacOS() ? "Apple" : ReadVendor();

    public static string OperatingSystemVersion => Device.System;

    public static string Platform => ChooseForSystem(windows: "PC_Client", mac: "MAC_CLIENT");

    public static string OperatingSystem => ChooseForSystem(windows: "WINDOWS", mac: "OSX");

    public static string CurrentLanguageCode() => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;

    /// <summary>The current language and "ZZ", which stands for an unknown country, such as "en_ZZ".</summary>
    public static string GetLocale() => $"{CurrentLanguageCode()}_ZZ";

    /// <summary>Offset from UTC in whole hours, such as "+05" or "-03".</summary>
    public static string GetCurrentTimezoneOffset()
    {
        var hours = (int)TimeZoneInfo.Local.GetUtcOffset(Clock.Utc).TotalHours;
        return hours < 0 ? hours.ToString("D2", CultureInfo.InvariantCulture) : $"+{hours:D2}";
    }

    static string ChooseForSystem(string windows, string mac)
    {
        if (System.OperatingSystem.IsWindows()) return windows;
        return System.OperatingSystem.IsMacOS() ? mac : kUnknown;
    }

    static string FindHardwareVersion()
    {
        int firstDigit = DeviceName.AsSpan().IndexOfAnyInRange('1', '9');
        return firstDigit < 0 ? DeviceName : DeviceName[firstDigit..];
    }

    static string ReadVendor()
    {
        try
        {
            string vendor = File.Exists(kVendorFile) ? File.ReadAllText(kVendorFile).Trim() : "";
            return vendor.Length > 0 ? vendor : kUnknown;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return kUnknown;
        }
    }
}
