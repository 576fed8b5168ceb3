/*
 * Maps a player's name and outfit to short keys. Walk names each field once, and the Fields it
 * receives decides whether to read or write, so both directions use the same keys.
 */
namespace Protocol.Rooms.Acs;

/// <summary>Name and outfit of a player in an actor-component room.</summary>
public sealed class Avatar : Payload, IAvatar
{
    public string Name = "";
    public string Hat = "";
    public string HeroId = "";
    public int Color;
    public string Pet = "";

    public Avatar()
    {
    }

    public Avatar(KeyValues sfsObj) => Read(sfsObj);

    public string DisplayName => Name;
    /// <summary>
    /// HeroId and Color are fields, which can't implement interface properties, so these two
    /// forward to them.
    /// </summary>
    string IAvatar.HeroId => HeroId;
    int IAvatar.Color => Color;
    public string SkinId => "";

    public bool IsHeroEquipped() => EquippedItem.IsChosen(HeroId, EquippedItem.DefaultSkin);
    public bool IsHatEquipped() => EquippedItem.IsChosen(Hat, EquippedItem.DefaultHat);

    protected override void Walk(Fields fields)
    {
        fields.Text("nm", ref Name);
        fields.Text("ht", ref Hat);
        fields.Text("sk", ref HeroId);
        fields.Int("clr", ref Color);
        fields.Text("pet", ref Pet);
    }
}
