namespace Protocol.Rooms;

/// <summary>Describes how the player was last knocked out or, if that came later, the revenge or domination that the player scored.</summary>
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
