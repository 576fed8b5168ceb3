/*
 * Gives access to a tree's variables by name, which may yield null; Interval is static, so all
 * trees share it.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class BehaviorTree : Component
{
    public string Data { get; set; } = "";
    public SharedVariable? Variable(string name) => throw new NotImplementedException();
    public void Set<T>(string name, T value) => throw new NotImplementedException();
    public static float Interval { get; set; }
}
