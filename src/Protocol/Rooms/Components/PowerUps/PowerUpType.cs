/*
 * Ties the fields of a power-up to short message keys. The constructor that takes KeyValues hands
 * them to Read, which fills the fields through Walk; the same Walk serves for writing.
 */
namespace Protocol.Rooms;

/// <summary>A power-up that lies on the map. Our server doesn't send it.</summary>
public sealed class PowerUpType : Payload
{
    public string powerUpType = "";
    public string powerUpId = "";
    public int position;
    public int powerUpTime;
    public int reloadTime;
    public bool isActive;
    public int startAfterTime;
    public int powerUpSetIndex;
    public bool isActivationNeeded;

    public PowerUpType()
    {
    }

    public PowerUpType(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        // A field without an entry here is neither read nor written, so a new field needs one,
        // with its own key.
        fields.Text("pwty", ref powerUpType);
        fields.Text("pwid", ref powerUpId);
        fields.Int("pwpos", ref position);
        fields.Int("pwtmr", ref powerUpTime);
        fields.Int("rdtmr", ref reloadTime);
        fields.Bool("act", ref isActive);
        fields.Int("satmr", ref startAfterTime);
        fields.Int("psindx", ref powerUpSetIndex);
        fields.Bool("iactn", ref isActivationNeeded);
    }
}
