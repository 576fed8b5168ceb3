namespace Client;

/// <summary>A mini-game and the zone that it is played in.</summary>
public sealed class MiniGameHolder
{
    public int miniTask;
    public Collider game = null!;
}
