using System.Globalization;
using Client;

namespace Tarsel.Utils;

/// <summary>Version and build number of the game.</summary>
public static class TarselBuildInfo
{
    static VLVersion? version;

    public static string CurrentVersionStr => Device.Version;
    public static VLVersion Version => version ??= new VLVersion(CurrentVersionStr);

    /// <summary>The version as the number that the item catalogue compares: 1.2.3 becomes 1.23.</summary>
    public static float CurrentVersion => float.Parse(Version.MinVersion, CultureInfo.InvariantCulture);

    public static int GetBundleVersionCode() => Device.Build;

    /// <summary>Version and build number in the form "v1.2.3(45)p". The last letter is always the same.</summary>
    public static string GetVersionDisplayString() => $"v{CurrentVersionStr}({GetBundleVersionCode()})p";
}
