namespace VelMora.Core;

/// <summary>A template, and the number of copies that the pool creates in advance.</summary>
public sealed class StartupPool
{
    public Template prefab = null!;
    public int size = 1;
}
