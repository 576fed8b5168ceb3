namespace Protocol.Rooms;

/// <summary>A player's hero with its stats.</summary>
public sealed class Hero : Payload, IAvatar
{
    public string heroAvatarId = "";
    public int health;
    public float speed;
    public int damage;
    public int respawn_speed;
    public int healthRegen;
    public int powerUpCooldownTimer;
    public int level;
    public int type;

    public Hero()
    {
    }

    public Hero(KeyValues sfsObj) => Read(sfsObj);

    public string heroSkinId = "";

    // The player's name and colour are in the Avatar component, so they are empty here.
    public string DisplayName => "";
    public string HeroId => heroAvatarId;
    public int Color => 0;
    public string SkinId => heroSkinId;

    public bool IsHeroEquipped() => true;

    protected override void Walk(Fields fields)
    {
        fields.Text("hid", ref heroAvatarId);
        fields.Int("hlt", ref health);
        fields.Float("spd", ref speed);
        fields.Int("dmg", ref damage);
        fields.Int("rsp_spd", ref respawn_speed);
        fields.Int("hlt_rgn", ref healthRegen);
        fields.Int("pcdt", ref powerUpCooldownTimer);
        fields.Int("lvl", ref level);
        fields.Int("typ", ref type);
        // A hero without a skin is sent without this key.
        bool isLeftOut = fields.IsWriting && heroSkinId.Length == 0;
        if (!isLeftOut) fields.Text("skid", ref heroSkinId);
    }
}
