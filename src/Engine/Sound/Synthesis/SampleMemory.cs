using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Samples in native memory, which can be freed at once. The garbage collector might keep an array for minutes.</summary>
sealed unsafe class SampleMemory<T>(int length) : IDisposable where T : unmanaged
{
    T* first = (T*)NativeMemory.AllocZeroed((nuint)length, (nuint)sizeof(T));

    ~SampleMemory() => NativeMemory.Free(first);

    /// <summary>Number of samples; 0 after the memory has been freed.</summary>
    public int Length { get; private set; } = length;

    /// <summary>The samples. The span is valid only until this object is disposed or no longer referenced, since the finaliser frees the memory, too.</summary>
    public Span<T> Span => new(first, Length);

    public void Dispose()
    {
        Length = 0;
        NativeMemory.Free(first);
        first = null;
        GC.SuppressFinalize(this);
    }
}
