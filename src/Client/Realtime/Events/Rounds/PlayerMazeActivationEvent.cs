namespace Client;

/// <summary>A player entered or left the maze.</summary>
public sealed class PlayerMazeActivationEvent : CoreEvent
{
    public string Id = "";
}
