using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public static class Bus<T> where T : struct
{
    public static Action<T>? Raised { get; set; }
    public static void Raise(T what) => throw new NotImplementedException();
}
