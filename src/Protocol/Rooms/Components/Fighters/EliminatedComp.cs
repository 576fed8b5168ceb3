namespace Protocol.Rooms;

/// <summary>Tells whether a player is eliminated. At a Pool Party, eliminated players can return later in the match.</summary>
public sealed class EliminatedComp : Payload
{
    public bool Eliminated;

    public EliminatedComp()
    {
    }

    public EliminatedComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("e", ref Eliminated);
}
