namespace Protocol.Rooms;

/// <summary>Tells whether the players who share a block of tiles in the coin game belong to one squad. Otherwise they are rivals.</summary>
public sealed class GoForGoldMode : Payload
{
    public bool GFGSquadMode = true;

    public GoForGoldMode()
    {
    }

    public GoForGoldMode(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("sast", ref GFGSquadMode);
}
