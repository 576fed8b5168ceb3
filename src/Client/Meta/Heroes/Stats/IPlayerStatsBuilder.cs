namespace Client;

/// <summary>Calculates the stats of heroes and weapons, including the player's upgrades.</summary>
public interface IPlayerStatsBuilder
{
    IItemStats BuildCharacterStats(HeroData? heroData, IPlayerItemInventory? playerGame);
    IItemStats BuildWeaponStats(int slot, WeaponData weaponData, HeroData heroData, IPlayerItemInventory? playerGame);
    void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, Dictionary<string, Stat> stats);
    void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, IItemStats stats);
    Dictionary<string, IStatModifier>? GetAppliedModifiers(HeroData heroData, IPlayerItemInventory? playerGame, string appliedWeaponId);

    /// <param name="appliedTo">Empty for the hero, "p" for the primary or "s" for the secondary weapon.</param>
    Dictionary<string, IStatModifier>? GetAppliedModifiers(UpgradeTreeNodeData? treeNodeData, string appliedTo);
}
