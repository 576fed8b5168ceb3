using Engine;

namespace Arena;

/// <summary>Passes events of one type to all handlers, at once.</summary>
public static class Bus<T> where T : struct
{
    public static Action<T>? Raised { get; set; }
    public static void Raise(T what) => Safely.Call(Raised, what);
}
