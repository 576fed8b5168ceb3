using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Loads the native libraries for speech, if the system has them.</summary>
static class SpeechLibraries
{
    public static nint Find(params string[] names)
    {
        foreach (string name in names)
            if (NativeLibrary.TryLoad(name, out nint library)) return library;
        return 0;
    }

    public static nint Export(nint library, string name) => library == 0 ? 0 : NativeLibrary.GetExport(library, name);
}
