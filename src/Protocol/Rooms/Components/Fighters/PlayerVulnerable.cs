namespace Protocol.Rooms;

/// <summary>Tells whether a player stands in the storm, outside the safe circle.</summary>
public sealed class PlayerVulnerable : Payload
{
    public bool isVulnerable;

    public PlayerVulnerable()
    {
    }

    public PlayerVulnerable(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ivn", ref isVulnerable);
}
