namespace Client;

/// <summary>A mini-game and the zone in which it can be opened.</summary>
public sealed class MiniGameHolder
{
    /// <summary>Number of the mini-game in <see cref="QZ_MiniTasks.QZMiniTasks"/>.</summary>
    public int miniTask;
    /// <summary>The zone, despite the name.</summary>
    public Collider game = null!;
}
