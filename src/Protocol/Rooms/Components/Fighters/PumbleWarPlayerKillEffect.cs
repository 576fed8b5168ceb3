namespace Protocol.Rooms;

/// <summary>
/// Describes how the player was last knocked out. If the player has taken revenge or dominated an opponent since then, describes that instead.
/// </summary>
public sealed class PumbleWarPlayerKillEffect : Payload
{
    public string opponentPlayerId = "";
    public PumbleWarPlayerKillEffectStatus killEffectStatus;

    /// <summary>Slot of the weapon that knocked the player out; -1 for a grenade.</summary>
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
