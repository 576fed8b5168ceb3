namespace Client;

/// <summary>A caught robber was set free.</summary>
public sealed class ReleasedEvent : CoreEvent
{
    public string RobberId = "";
    public string ReleaserId = "";
}
