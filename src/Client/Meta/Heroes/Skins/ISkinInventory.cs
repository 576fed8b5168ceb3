namespace Client;

/// <summary>The skins that the heroes wear.</summary>
public interface ISkinInventory
{
    HeroSkinData? GetEquippedSkin(string? heroBaseId);

    /// <summary>Equips a skin. Null gives the hero the default look.</summary>
    void EquipSkin(string baseHeroId, HeroSkinData? skinData, Action<bool>? callback);
    bool IsSkinEquipped(HeroSkinData skinData);
}
