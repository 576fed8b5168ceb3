namespace Client;

/// <summary>A player has found the way out of the maze.</summary>
public sealed class PlayerMazeCompletedEvent : CoreEvent
{
    public string Id = "";
}
