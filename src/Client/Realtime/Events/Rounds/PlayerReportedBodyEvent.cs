namespace Client;

/// <summary>Somebody found an eliminated player.</summary>
public sealed class PlayerReportedBodyEvent : CoreEvent
{
    public string ReporterId = "";
    public string BodyId = "";
    public long BodyReportedAnimationTimeout;
}
