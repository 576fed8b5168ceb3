using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Samples in native memory, which can be freed as soon as a song has ended. The garbage collector might keep that much memory for minutes.
/// </summary>
sealed unsafe class SampleMemory<T>(int length) : IDisposable where T : unmanaged
{
    T* first = (T*)NativeMemory.AllocZeroed((nuint)length, (nuint)sizeof(T));

    ~SampleMemory() => NativeMemory.Free(first);

    /// <summary>Number of samples; 0 after the memory has been freed.</summary>
    public int Length { get; private set; } = length;

    /// <summary>The samples. The span is valid only while this object is referenced, since the finaliser frees the memory.</summary>
    public Span<T> Span => new(first, Length);

    public void Dispose()
    {
        Length = 0;
        NativeMemory.Free(first);
        first = null;
        GC.SuppressFinalize(this);
    }
}
