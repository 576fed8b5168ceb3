namespace Protocol.Rooms;

/// <summary>The squads of a shooter match. The fields for mini-games hold a single id, which is the same in all shooter modes.</summary>
public sealed class PumbleWarComp : Payload
{
    public string CurrentMiniGame = "";
    public int CurrentMiniGameIndex;
    public List<string> SquadIds = [];
    public List<string> miniGameList = [];

    public PumbleWarComp()
    {
    }

    public PumbleWarComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("cmg", ref CurrentMiniGame);
        fields.Int("cmgi", ref CurrentMiniGameIndex);
        fields.Texts("sqs", ref SquadIds);
        fields.Texts("mgl", ref miniGameList);
    }
}
