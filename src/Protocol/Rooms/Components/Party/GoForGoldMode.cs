namespace Protocol.Rooms;

/// <summary>Whether squads play the coin game.</summary>
public sealed class GoForGoldMode : Payload
{
    public bool GFGSquadMode = true;

    public GoForGoldMode()
    {
    }

    public GoForGoldMode(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("sast", ref GFGSquadMode);
}
