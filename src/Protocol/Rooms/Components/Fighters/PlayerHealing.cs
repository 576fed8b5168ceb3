namespace Protocol.Rooms;

/// <summary>The player heals by himself.</summary>
public sealed class PlayerHealing : Payload
{
    public bool isHealing;

    public PlayerHealing()
    {
    }

    public PlayerHealing(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ihl", ref isHealing);
}
