namespace Protocol.Rooms;

/// <summary>Tells whether a player is eliminated from the match or, at a Pool Party, sits out a round.</summary>
public sealed class EliminatedComp : Payload
{
    public bool Eliminated;

    public EliminatedComp()
    {
    }

    public EliminatedComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("e", ref Eliminated);
}
