namespace Protocol.Rooms;

/// <summary>The player whose client runs the bots of a squad.</summary>
public sealed class SquadOwner : Payload
{
    public string pid = "";

    public SquadOwner()
    {
    }

    public SquadOwner(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("pid", ref pid);
}
