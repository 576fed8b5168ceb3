/*
 * Ties the state of a gun to short message keys. Reading and writing both go through Walk, so a
 * key or type changed there changes both directions at once.
 */
namespace Protocol.Rooms;

/// <summary>A gun with its owner and ammo. Our server doesn't send it.</summary>
public sealed class Gun : Payload
{
    public string gunId = "";
    public string gunName = "";
    public string gunBelongsTo = "";
    public string gunType = "";
    public int bulletCount;
    public int bulletLeft;
    public bool canFire;
    public int damageBy;
    public bool isPowerUp;
    public int powerUpBy;
    public int burstShootBulletCount;

    public Gun()
    {
    }

    public Gun(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("gid", ref gunId);
        fields.Text("gnm", ref gunName);
        fields.Text("pid", ref gunBelongsTo);
        fields.Text("gty", ref gunType);
        fields.Int("bcn", ref bulletCount);
        fields.Int("blf", ref bulletLeft);
        // Not to be confused with the field ifr of WeaponAnimation, which has the key "ir".
        fields.Bool("ifr", ref canFire);
        fields.Int("dmg", ref damageBy);
        fields.Bool("ipu", ref isPowerUp);
        // A number here, but a Bool under the same key in UpdateSettings: keys are separate for
        // each payload.
        fields.Int("pub", ref powerUpBy);
        fields.Int("bsblc", ref burstShootBulletCount);
    }
}
