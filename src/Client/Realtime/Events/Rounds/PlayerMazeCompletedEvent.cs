namespace Client;

/// <summary>A player found the way through the maze.</summary>
public sealed class PlayerMazeCompletedEvent : CoreEvent
{
    public string Id = "";
}
