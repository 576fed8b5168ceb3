namespace Protocol.Rooms;

/// <summary>Tells whether a player is hidden in a bush.</summary>
public sealed class PlayerHidden : Payload
{
    public bool isHidden;

    public PlayerHidden()
    {
    }

    public PlayerHidden(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ih", ref isHidden);
}
