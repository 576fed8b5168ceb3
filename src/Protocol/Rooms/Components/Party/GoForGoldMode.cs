namespace Protocol.Rooms;

/// <summary>Tells whether the members of a squad share a block of tiles in the coin game, or rivals do.</summary>
public sealed class GoForGoldMode : Payload
{
    public bool GFGSquadMode = true;

    public GoForGoldMode()
    {
    }

    public GoForGoldMode(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("sast", ref GFGSquadMode);
}
