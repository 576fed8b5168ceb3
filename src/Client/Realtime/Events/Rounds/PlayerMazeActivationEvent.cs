namespace Client;

/// <summary>A captured robber has stepped onto the door of the maze, or off it.</summary>
public sealed class PlayerMazeActivationEvent : CoreEvent
{
    public string Id = "";
}
