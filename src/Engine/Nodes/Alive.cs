using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Tells whether something still exists; ask it after every <c>await</c>.</summary>
public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
}
