using Engine;

namespace Arena;

/// <summary>Tells everybody who listens that something happened, at once.</summary>
public static class Bus<T> where T : struct
{
    public static Action<T>? Raised { get; set; }
    public static void Raise(T what) => Safely.Call(Raised, what);
}
