namespace Protocol.Rooms;

/// <summary>Tells whether a fighter is outside the safe zone of a team match, where they lose health.</summary>
public sealed class PlayerVulnerable : Payload
{
    public bool isVulnerable;

    public PlayerVulnerable()
    {
    }

    public PlayerVulnerable(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ivn", ref isVulnerable);
}
