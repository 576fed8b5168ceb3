namespace Client;

/// <summary>A player has reported the body of an eliminated player.</summary>
public sealed class PlayerReportedBodyEvent : CoreEvent
{
    public string ReporterId = "";
    public string BodyId = "";
    public long BodyReportedAnimationTimeout;
}
