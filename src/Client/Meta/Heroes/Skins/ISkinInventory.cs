namespace Client;

/// <summary>Which skin each hero wears.</summary>
public interface ISkinInventory
{
    HeroSkinData? GetEquippedSkin(string? heroBaseId);

    /// <summary>Without a skin the hero wears his own clothes again.</summary>
    void EquipSkin(string baseHeroId, HeroSkinData? skinData, Action<bool>? callback);
    bool IsSkinEquipped(HeroSkinData skinData);
}
