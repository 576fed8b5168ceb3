namespace Client;

/// <summary>A mini-game and the zone in which it can be opened.</summary>
public sealed class MiniGameHolder
{
    public int miniTask;
    public Collider game = null!;
}
