using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Hands memory that the game no longer needs back to the system.</summary>
static partial class ProcessMemory
{
    const int kMapThreshold = -3, kLarge = 256 * 1024;
    const int kTrimThreshold = -1, kOfOneFrame = 16 << 20;

    /// <summary>Without this the C library of Linux keeps every picture's memory for later ones, hundreds of megabytes after a while.</summary>
    internal static void GiveBackLargeParts()
    {
        TellTheLibrary(() => SetOption(kMapThreshold, kLarge));
        // What the graphics driver needs anew in every frame must not go back to the system each time: a frame would take three times as long.
        // In a fight of eight it is up to 12 MB.
        TellTheLibrary(() => SetOption(kTrimThreshold, kOfOneFrame));
    }

    internal static void Tidy()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Settle();
        GiveBackFreeParts();
    }

    /// <summary>Nothing stays young: what a collection has to move makes it ten times as long.</summary>
    internal static void Settle()
    {
        for (int generation = 0; generation < GC.MaxGeneration; generation++) GC.Collect(1, GCCollectionMode.Forced, blocking: true, compacting: false);
    }

    /// <summary>The holes that small pictures and the graphics driver have left; from any thread.</summary>
    internal static void GiveBackFreeParts() => TellTheLibrary(() => Trim(0));

    static void TellTheLibrary(Func<int> call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try { call(); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { } // another C library has other ways
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
