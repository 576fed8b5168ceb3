namespace Protocol.Rooms;

/// <summary>Health of a fighter and why it changed.</summary>
public sealed class PlayerHealth : Payload
{
    public int health;

    public PlayerHealth()
    {
    }

    public PlayerHealth(KeyValues sfsObj) => Read(sfsObj);

    public Type UpdateReason;

    /// <summary>What changed the health.</summary>
    public enum Type
    {
        None,
        Bullet,
        Storm,
        Fire,
        Grass,
        Down,
        Revive,
        Grenade,
    }

    protected override void Walk(Fields fields)
    {
        fields.Int("h", ref health);
        fields.Enum("ur", ref UpdateReason);
    }
}
