using Engine;

namespace Arena;

/// <summary>Passes each event of one type to all its handlers immediately.</summary>
public static class Bus<T> where T : struct
{
    public static Action<T>? Raised { get; set; }
    public static void Raise(T what) => Safely.Call(Raised, what);
}
