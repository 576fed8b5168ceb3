using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Returns unneeded memory to the system.</summary>
static partial class ProcessMemory
{
    // Options of mallopt, each with its value in bytes.
    const int kMapThreshold = -3, kLargeBlock = 256 * 1024;
    const int kTrimThreshold = -1, kMemoryPerFrame = 16 << 20;

    /// <summary>
    /// Makes the C library of Linux return large blocks to the system at once. Otherwise it would keep the memory of old images, hundreds of megabytes after a
    /// while.
    /// </summary>
    internal static void GiveBackLargeParts()
    {
        CallLibrary(() => SetOption(kMapThreshold, kLargeBlock));
        // The graphics driver allocates up to 12 MB anew in each frame of a match with eight players. If that went back to the system every time, a frame would
        // take three times as long.
        CallLibrary(() => SetOption(kTrimThreshold, kMemoryPerFrame));
    }

    /// <summary>Collects all garbage, compacts the heap and returns free memory to the system.</summary>
    internal static void Tidy()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Settle();
        GiveBackFreeParts();
    }

    /// <summary>Moves all living objects to the oldest generation. A collection that has to move young ones takes ten times as long.</summary>
    internal static void Settle()
    {
        // Each collection moves the young objects that are still in use to the next older generation.
        for (int i = 0; i < GC.MaxGeneration; i++) GC.Collect(generation: 1, GCCollectionMode.Forced, blocking: true, compacting: false);
    }

    /// <summary>Returns free memory to the system, for example that of small images or the graphics driver. Can be called from any thread.</summary>
    internal static void GiveBackFreeParts() => CallLibrary(() => Trim(kept: 0));

    static void CallLibrary(Func<int> call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try { call(); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { } // Other C libraries don't have these functions.
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
