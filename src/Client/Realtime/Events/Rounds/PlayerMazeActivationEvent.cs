namespace Client;

/// <summary>A player has entered or left the maze.</summary>
public sealed class PlayerMazeActivationEvent : CoreEvent
{
    public string Id = "";
}
