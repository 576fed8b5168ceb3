namespace Client;

/// <summary>A cop caught a robber.</summary>
public sealed class CapturedEvent : CoreEvent
{
    public string RobberId = "";
    public string CopId = "";
}
