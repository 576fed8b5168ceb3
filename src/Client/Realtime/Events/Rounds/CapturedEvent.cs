namespace Client;

/// <summary>A cop has captured a robber.</summary>
public sealed class CapturedEvent : CoreEvent
{
    public string RobberId = "";
    public string CopId = "";
}
