namespace Client;

/// <summary>Makes the number tables of heroes and weapons, upgrades included.</summary>
public interface IPlayerStatsBuilder
{
    IItemStats BuildCharacterStats(HeroData? heroData, IPlayerItemInventory? playerGame);
    IItemStats BuildWeaponStats(int slot, WeaponData weaponData, HeroData heroData, IPlayerItemInventory? playerGame);
    void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, Dictionary<string, Stat> stats);
    void ApplyModifers(Dictionary<string, IStatModifier>? appliedMods, IItemStats stats);
    Dictionary<string, IStatModifier>? GetAppliedModifiers(HeroData heroData, IPlayerItemInventory? playerGame, string appliedWeaponId);

    /// <param name="appliedTo">Empty for the hero, p or s for his weapons.</param>
    Dictionary<string, IStatModifier>? GetAppliedModifiers(UpgradeTreeNodeData? treeNodeData, string appliedTo);
}
