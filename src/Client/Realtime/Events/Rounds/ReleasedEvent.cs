namespace Client;

/// <summary>A captured robber has been freed.</summary>
public sealed class ReleasedEvent : CoreEvent
{
    public string RobberId = "";
    public string ReleaserId = "";
}
