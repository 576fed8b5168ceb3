namespace VelMora.Core;

/// <summary>How many copies of a template are made before anybody asks for one.</summary>
public sealed class StartupPool
{
    public Template prefab = null!;
    public int size = 1;
}
