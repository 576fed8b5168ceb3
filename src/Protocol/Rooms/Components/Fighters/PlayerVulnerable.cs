namespace Protocol.Rooms;

/// <summary>The player stands outside the safe circle.</summary>
public sealed class PlayerVulnerable : Payload
{
    public bool isVulnerable;

    public PlayerVulnerable()
    {
    }

    public PlayerVulnerable(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ivn", ref isVulnerable);
}
