/*
 * Carries the spawn id, type and two activation flags of a power-up through the one field list in
 * Walk.
 */
namespace Protocol.Rooms;

/// <summary>The power-up that a player holds, and whether it is active.</summary>
public sealed class EquippedPowerUpV2 : Payload
{
    public string powerUpSpawnId = "";
    public string powerUpType = "";
    public bool isActivationNeeded;
    /// <summary>
    /// Independent of the flag above: nothing here links them, so the code that sets them must.
    /// </summary>
    public bool isActivated;

    public EquippedPowerUpV2()
    {
    }

    public EquippedPowerUpV2(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("pwspid", ref powerUpSpawnId);
        fields.Text("pwtyp", ref powerUpType);
        fields.Bool("actnd", ref isActivationNeeded);
        fields.Bool("isact", ref isActivated);
    }
}
