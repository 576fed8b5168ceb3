namespace Protocol.Rooms;

/// <summary>What was special about the last kill of or by a player.</summary>
public sealed class PumbleWarPlayerKillEffect : Payload
{
    public string opponentPlayerId = "";
    public PumbleWarPlayerKillEffectStatus killEffectStatus;
    /// <summary>Of the weapon that did it; below 0: a grenade.</summary>
    public int WeaponSlot;

    public PumbleWarPlayerKillEffect()
    {
    }

    public PumbleWarPlayerKillEffect(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("opid", ref opponentPlayerId);
        fields.Enum("efst", ref killEffectStatus);
        fields.Int("ty", ref WeaponSlot);
    }
}
