using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Samples outside the collector's heap, where a song that has ended would leave a hole of its size for minutes.</summary>
sealed unsafe class SampleMemory<T>(int length) : IDisposable where T : unmanaged
{
    T* first = (T*)NativeMemory.AllocZeroed((nuint)length, (nuint)sizeof(T));

    ~SampleMemory() => NativeMemory.Free(first);

    /// <summary>0 once it has been given back.</summary>
    public int Length { get; private set; } = length;

    /// <summary>Holds only while somebody keeps this object.</summary>
    public Span<T> Span => new(first, Length);

    public void Dispose()
    {
        Length = 0;
        NativeMemory.Free(first);
        first = null;
        GC.SuppressFinalize(this);
    }
}
