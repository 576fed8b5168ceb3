namespace Protocol.Rooms;

/// <summary>The player is out of the match.</summary>
public sealed class EliminatedComp : Payload
{
    public bool Eliminated;

    public EliminatedComp()
    {
    }

    public EliminatedComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("e", ref Eliminated);
}
