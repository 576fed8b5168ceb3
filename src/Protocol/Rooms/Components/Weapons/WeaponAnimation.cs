namespace Protocol.Rooms;

/// <summary>A shot as the other players see it: the shooter's position, weapon and aim.</summary>
public sealed class WeaponAnimation : Payload
{
    /// <summary>Position of the shooter, in thousandths of a unit.</summary>
    public int dirx;
    public int diry;

    /// <summary>Scale of the weapon: 1, or -1 in a direction in which it is mirrored.</summary>
    public int wsclx;
    public int wscly;

    /// <summary>Direction of the shot: a vector of length 1, in thousandths.</summary>
    public int aimx;
    public int aimy;

    /// <summary>True if the figure faces right.</summary>
    public bool ifr;
    public string playerId = "";

    public WeaponAnimation()
    {
    }

    public WeaponAnimation(KeyValues sfsObj) => Read(sfsObj);

    public const string PLAYER_ID = "pid";

    protected override void Walk(Fields fields)
    {
        fields.Int("dx", ref dirx);
        fields.Int("dy", ref diry);
        fields.Int("wx", ref wsclx);
        fields.Int("wy", ref wscly);
        fields.Int("ax", ref aimx);
        fields.Int("ay", ref aimy);
        fields.Bool("ir", ref ifr);
        fields.Text(PLAYER_ID, ref playerId);
    }
}
