namespace Protocol.Rooms;

/// <summary>The player stands in a bush.</summary>
public sealed class PlayerHidden : Payload
{
    public bool isHidden;

    public PlayerHidden()
    {
    }

    public PlayerHidden(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ih", ref isHidden);
}
