namespace Protocol.Rooms;

/// <summary>Tells whether a player is using a health power-up from a slot.</summary>
public sealed class PlayerHealing : Payload
{
    public bool isHealing;

    public PlayerHealing()
    {
    }

    public PlayerHealing(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ihl", ref isHealing);
}
