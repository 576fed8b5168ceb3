namespace Protocol.Rooms;

/// <summary>How a match ended: the winning squad, the ranking and the reason.</summary>
public sealed class WinnerComp : Payload
{
    public string WinnerSquadId = "";
    public List<string> Winners = [];
    public WinnerReason WinReason;

    public WinnerComp()
    {
    }

    public WinnerComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("wnr", ref WinnerSquadId);
        fields.Texts("wnrs", ref Winners);
        fields.Enum("wnrr", ref WinReason);
    }
}
