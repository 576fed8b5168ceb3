using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Tells the C library of Linux how to treat the memory of pictures.</summary>
static partial class NativeMemory
{
    const int kMapThreshold = -3, kLarge = 256 * 1024;

    /// <summary>Without this it keeps every picture's memory for later ones, hundreds of megabytes after a while.</summary>
    internal static void GiveBackLargeParts()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(kMapThreshold, kLarge); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { } // another C library has other ways
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
